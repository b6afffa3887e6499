#pragma once

#include "core/types/ComponentTypes.h"
#include "database/levels/SkyData.h"

#include <vector>

namespace Vask {

class CloudInstance;
class CloudManager;

/// A patch of sky about as large as the view. It drifts down with all its clouds, and comes back at the top.
/// Densities go from 0 to 100; durations are seconds.
class CloudSpace : public Component {
public:
    std::vector<Vec3> m_CloudAnchor;        // places of the clouds, from the middle of the space
    float CurrentDensity = 0;

    /// Without `fullSize` the space is half as wide and has half the clouds. The higher `paralaxModifier`, the faster it drifts.
    void Initialize(CloudManager* manager, const CloudLayerSettings& layerSettings, float paralaxModifier, float initialDensity,
                    Vec3 startPos, ALTITUDE_ENUM altitude, bool fullSize);

    void SetDensity(float newDensity, float duration, bool force);
    void SetColor(Color newColor, float duration);
    /// Fades all clouds out, then deactivates the space.
    void LayerChangeHide(float duration);
    void LayerChangeShow(float duration);
    void ResetPosition();
    void Randomize();

    /// Updates a cloud in every frame until its fade is over.
    void StartUpdating(CloudInstance* instance);

    void Tick() override;

private:
    void GenerateGrid(bool fullSize);
    void FillWithClouds(ALTITUDE_ENUM altitude);
    std::size_t CountVisible() const;
    void Move();

    Ref<CloudManager> m_Manager;
    CloudLayerSettings m_LayerSettings;
    float m_ParalaxModifier = 0;
    Vec3 m_ResetPosition;
    bool m_IsHidden = false;
    std::vector<Ref<CloudInstance>> clouds;             // in the order in which they appear as the density rises
    std::vector<Ref<CloudInstance>> updatingInstances;
};

} // namespace Vask
