/*
 * Holds debug and display settings as component fields and copies them into the shared UserProfile
 * when TransmitData is called.
 */
#include "save/profile/UserProfileHelper.h"

#include "engine/object/Fields.h"
#include "save/profile/UserProfile.h"

namespace Vask {

FIELDS(UserProfileHelper, Component, debugLevelScrollSpeed, gameplayVersion, playerHealth, playerLives, showDebugLog, showCombatInfo,
       showCombatInfoDamage, showCombatInfoHeal, showCombatInfoPlayer, showDebugHud, useImageEffects)

void UserProfileHelper::ShowEverything() {
    // `showDebugLog` is not part of this and keeps its value. The profile sees the new values only
    // after the next TransmitData.
    showCombatInfo = showCombatInfoDamage = showCombatInfoPlayer = showCombatInfoHeal = showDebugHud = true;
}

void UserProfileHelper::TransmitData() const {
    // The profile's own values are overwritten, even by fields that still have their defaults.
    Ref profile = UserProfile::Instance();
    profile->debugLevelScrollSpeed = debugLevelScrollSpeed;
    profile->gameplayVersion = gameplayVersion;
    profile->playerHealth = playerHealth;
    profile->playerLives = playerLives;
    profile->showDebugLog = showDebugLog;
    profile->showCombatInfo = showCombatInfo;
    profile->showCombatInfoDamage = showCombatInfoDamage;
    profile->showCombatInfoHeal = showCombatInfoHeal;
    profile->showCombatInfoPlayer = showCombatInfoPlayer;
    profile->showDebugHud = showDebugHud;
    profile->useImageEffects = useImageEffects;
}

} // namespace Vask
