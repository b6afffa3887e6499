#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

class GroundUnitSpawner;

/// Wakes what stands on the map when the picture comes near it.
class BackgroundObjectsManager : public Component {
public:
    bool groundUnitsMayShoot = true;

    /// With half the height of a view that is as wide as the map.
    void Initialize(float /*maxOrthographicSize*/) {}
    void InitializeMissionObjects() {}
    // So far it chooses nothing, so there is no next one.
    SceneObject* GetNextActivatedMissionObject() const { return nullptr; }
    GroundUnitSpawner* GetNextActivatedGroundUnit(bool /*permanent*/, int /*unitNumber*/) const { return nullptr; }
    void ForceGroundUnitActivation(GroundUnitSpawner* /*gus*/) {}
    /// Of every ground unit; `forced` also of those that were silenced one by one.
    void ToggleGroundUnitShooting(bool enabled, bool /*forced*/) { groundUnitsMayShoot = enabled; }
};

} // namespace Vask
