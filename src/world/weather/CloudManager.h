#pragma once

#include "core/types/WorldTypes.h"
#include "core/update/InitializableBehaviour.h"
#include "engine/base/Curve.h"

#include <array>
#include <vector>

namespace engine { class Sprite; }

namespace Vask {

class CloudInstance;
class CloudSpace;
class LevelData;
struct ALTITUDE;
struct CloudLayerSettings;

/// The clouds of a level. Each altitude has two layers, one of which drifts faster, and each layer has three by three patches of
/// clouds (CloudSpace). All are made while the level loads; only those of the camera's altitude are visible. The manager is a
/// child of the game's camera.
class CloudManager : public InitializableBehaviour<Ref<LevelData>> {
public:
    std::vector<Ref<engine::Sprite>> m_CloudBig, m_CloudMedium, m_CloudSmall, m_CloudTiny;      // some drawings of each size
    Ref<CloudSpace> m_CloudSpaceTemplate;
    Ref<CloudInstance> m_CloudInstancePrefab;
    engine::Curve m_DensityCurve = engine::Curve::Linear();     // from the density asked for to the share of clouds, both 0..1

    /// Null outside of levels.
    static Ref<CloudManager> Instance();

    // Densities go from 0 to 100, durations are seconds. In a level without clouds nothing happens.
    void SetDensity(ALTITUDE_ENUM targetAltitude, float newDensity, float duration);
    void SetColor(ALTITUDE_ENUM targetAltitude, Color newColor, float duration);
    /// Puts all clouds back to where they were when the level began.
    void ResetCloudPositions();

    // ---- read by CloudSpace
    float LevelScrollSpeed = 0;
    Vec3 NegativeCameraVector() const { return m_NegativCameraMovement; }
    float Aspect() const;

    void OnCreate() override;
    void Tick() override;

protected:
    Routine InitializeInternalAsync(Ref<LevelData> levelData) override;

private:
    void BuildLayer(ALTITUDE_ENUM altitude, const CloudLayerSettings& settings, float modifier, ALTITUDE_ENUM sortedAt);
    void OnLayerChange(ALTITUDE* target, float duration);
    float ShownDensity(float density) const { return 100 * m_DensityCurve.Evaluate(density / 100); }
    std::vector<Ref<CloudSpace>>& SpacesAt(ALTITUDE_ENUM altitude) { return m_CloudSpaces.at(std::size_t(altitude)); }

    std::array<std::vector<Ref<CloudSpace>>, 3> m_CloudSpaces;
    Vec3 m_PrevMainCameraPos;
    Vec3 m_NegativCameraMovement;
};

} // namespace Vask
