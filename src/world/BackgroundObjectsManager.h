#pragma once

#include "core/ComponentTypes.h"

namespace Vask {

/// Wakes what stands on the map when the picture comes near it.
class BackgroundObjectsManager : public Component {
public:
    bool groundUnitsMayShoot = true;

    void InitializeMissionObjects() {}
    /// Of every ground unit; `forced` also of those that were silenced one by one.
    void ToggleGroundUnitShooting(bool enabled, bool /*forced*/) { groundUnitsMayShoot = enabled; }
};

} // namespace Vask
