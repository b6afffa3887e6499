#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/SaveTypes.h"

namespace Vask {

/// For a level that is opened directly: what the profile shall say. A level that comes from the menu does not ask it.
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

    /// What helps to look at a level in the making.
    void ShowEverything();
    void TransmitData() const;
};

} // namespace Vask
