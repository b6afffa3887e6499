/*
 * Reads the number of registered players once, in Initialize, and turns it into factors from two
 * tables.
 */
#include "world/layers/VisibilityManager.h"

#include "engine/object/Fields.h"
#include "flow/game/GlobalController.h"

#include <algorithm>

namespace Vask {

FIELDS(VisibilityManager, UpdateBaseMono)

// For one to four players.
static constexpr float multiplayerShakeMods[] = {1, 0.5f, 0.25f, 0.1f};
static constexpr float multiplayerMods[] = {1, 0.8f, 0.5f, 0.35f};

void VisibilityManager::Initialize() {
    currentPlayerAmount = GlobalController::Instance()->RegisteredPlayerCount;
    // Any other count leaves multiplayerMod as it was, while GetShakeMod treats 6 players like 4.
    if (currentPlayerAmount >= 1 && currentPlayerAmount <= 4) multiplayerMod = multiplayerMods[currentPlayerAmount - 1];
}

float VisibilityManager::GetShakeMod() const { return multiplayerShakeMods[std::clamp(currentPlayerAmount, 1, 4) - 1]; }
float VisibilityManager::GetCloudAlphaMod() const { return std::max(0.25f, multiplayerMod); }
// With four players multiplayerMod is 0.35, so clouds get 0.35 but weather stops at 0.5.
float VisibilityManager::GetWeatherAlphaMod() const { return std::max(0.5f, multiplayerMod); }

} // namespace Vask
