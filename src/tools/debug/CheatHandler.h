#pragma once

#include "core/types/ComponentTypes.h"

#include <string>
#include <vector>

namespace engine {
class Button;
class Text;
}

namespace Vask {

ENUM(CheatLabels, WEAPON_LVL, TURRET_LVL, IMMORTAL)

/// Shows the state of a cheat. A CheatHandler on a parent object updates it after each cheat.
class CheatLabelComponent : public Component {
public:
    CheatLabels cheatLabelType = CheatLabels::WEAPON_LVL;
    Ref<engine::Text> cheatLabel;       // may be null
    Ref<engine::Button> cheatButton;    // only used for IMMORTAL: brighter while the leader is immortal
};

/// The developers' cheats for a running level. Without a leader, those for weapons do nothing.
class CheatHandler : public Component {
public:
    Ref<SceneObject> DebugHud;

    void UpdateLabels();
    static std::string GetCurrentWeaponStateAsString();
    static std::string GetCurrentTurretStateAsString();
    static bool IsLeaderImmortal();

    void CheatUpgradeWeapon();
    void CheatDegradeWeapon();
    void CheatUpgradeTurret();
    void CheatDegradeTurret();
    /// Toggles god mode for each living pilot of the squad.
    void CheatImmortal();
    /// Only hides the debug HUD, in spite of its name.
    void ToggleDebugHud();
    void ToggleCombatLog();

    void OnFirstTick() override;

private:
    std::vector<Ref<CheatLabelComponent>> cheatComponents;
};

} // namespace Vask
