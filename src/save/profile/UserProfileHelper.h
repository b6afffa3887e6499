#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/SaveTypes.h"

namespace Vask {

/// Settings that the profile gets for a level that is opened directly. Levels that are started from the menu do not use them.
class UserProfileHelper : public Component {
public:
    float debugLevelScrollSpeed = 1;
    GameplayVersion gameplayVersion = GameplayVersion::CONSOLE_VERSION;
    int playerHealth = 100;
    int playerLives = 3;
    bool showDebugLog = false;
    bool showCombatInfo = false;
    bool showCombatInfoDamage = false;
    bool showCombatInfoHeal = false;
    bool showCombatInfoPlayer = false;
    bool showDebugHud = false;
    bool useImageEffects = true;

    /// Switches on all displays that help to look at a level in the making.
    void ShowEverything();
    void TransmitData() const;
};

} // namespace Vask
