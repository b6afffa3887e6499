#pragma once

#include "core/ComponentTypes.h"

namespace engine {
class Sprite;
}

namespace Vask {

class HUD_BarHandler;

/// A player's corner of the screen.
class HUD_PlayerUI_Element : public Component {
public:
    // How long the upgrades of weapons and turrets last.
    Ref<HUD_BarHandler> weaponTimeBar;
    Ref<HUD_BarHandler> turretTimeBar;

    void ShowTutorialLabels() {}
    /// The icon of a new weapon, and the seconds that it stays.
    void UpdateWeapon(Ref<engine::Sprite> /*newWeapon*/, int /*weaponLevel*/, float /*weaponDuration*/) {}
    void UpdateTurret(Ref<engine::Sprite> /*newTurret*/, int /*turretLevel*/, float /*turretDuration*/) {}
    /// Full again, for so many seconds.
    void ResetWeaponFillBar(float /*newTimer*/) {}
    void ResetTurretFillBar(float /*newTimer*/) {}
};

} // namespace Vask
