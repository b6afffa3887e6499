/*
 * Shows the players' remaining health as a share of the most they could have, and succeeds when
 * the level ends. Damage, revival, healing and changes of health all lead to the same full
 * recalculation, so no event has to carry an amount.
 */
#include "missions/kinds/Mission_Survival.h"

#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "missions/MissionManager.h"
#include "save/statistics/GlobalStatisticsManager.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/HealthHandler.h"
#include "wingmen/WingmanManager.h"

namespace Vask {

FIELDS(Mission_Survival, Mission)

void Mission_Survival::Initialize(const MissionData& missionData) {
    Mission::Initialize(missionData);
    SetMissionState(State::Active);
    missionManager->SetMissionProgress(1.0f);
    maxExtraLives = GameController::Instance()->availablePlayerExtraLives;
}

void Mission_Survival::RegisterCallbacks(bool listens) {
    if (!missionManager) return;
    Listen(listens, missionManager->onLevelFinish, &Mission_Survival::OnLevelFinish);
    Listen(listens, missionManager->onPlayerAircraftDamaged, &Mission_Survival::OnPlayerDamaged);
    Listen(listens, missionManager->onPlayerRevived, &Mission_Survival::OnPlayerDamaged);
    Listen(listens, missionManager->onPlayerHealed, &Mission_Survival::OnPlayerDamaged);
    Listen(listens, missionManager->onApplyHealthMod, &Mission_Survival::OnApplyHealthMod);
}

// Shows how much health is left. An extra life counts as the full health of all players.
void Mission_Survival::OnPlayerDamaged() {
    const int lives = std::max(GameController::Instance()->availablePlayerExtraLives, 0);
    // The maximum only grows, so an extra life gained later raises the full mark instead of
    // pushing the share above it.
    maxExtraLives = std::max(maxExtraLives, lives);
    float health = 0, fullHealth = 0;
    for (const PlayerAircraft* aircraft : WingmanManager::Instance()->GetActivePlayerAircrafts()) {
        health += aircraft->healthHandler->hp;
        fullHealth += aircraft->healthHandler->currentMaxHp;
    }
    // With 150 of 200 health, 1 life left and 2 at most, this gives (150 + 200) / (200 + 400),
    // about 0.58. Without active aircraft the last value stays, which also avoids a division by
    // zero.
    if (fullHealth > 0) missionManager->SetMissionProgress((health + fullHealth * float(lives)) / (fullHealth + fullHealth * float(maxExtraLives)));
}

void Mission_Survival::OnLevelFinish() {
    if (Ref statistics = GlobalStatisticsManager::Instance()) statistics->RegisterHitpointsAfterSurvival(missionManager->missionProgressInfo.currentValue);
    Succeed();
}

} // namespace Vask
