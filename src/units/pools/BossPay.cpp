/*
 * Pays out a boss's points and medals while the fight goes on. Each Tick compares the health lost
 * and the weak spots broken with what has been paid for, and on enough progress passes half the
 * lost share to PayPoints and DropMedals. Both work out a running total and hand over only what is
 * missing from it, so rounding errors do not add up. The medals are taken out of the preloader's
 * drop list, which keeps the remainder.
 */
#include "units/pools/BossPay.h"

#include "bosses/common/Boss.h"
#include "database/units/BossData.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "missions/drops/Drop.h"
#include "missions/drops/DropManager.h"
#include "save/profile/SaveProfile.h"
#include "save/profile/UserProfile.h"
#include "save/statistics/RunStatisticsManager.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "units/pools/BossPreloader.h"
#include "wingmen/WingmanManager.h"

#include <algorithm>

namespace Vask {

FIELDS(BossPay, Component)

static float BossScoreFactor() {
    Ref user = UserProfile::Instance();
    if (!user || !user->selectedProfile) return 1;
    switch (user->selectedProfile->mSelectedGameDifficulty()) {
        case GameDifficulty::NORMAL: return 1.5f;
        case GameDifficulty::HARD: return 2;
        default: return 1;
    }
}

// The fraction is cut off: 333 base points on NORMAL give 499.5, hence 499. A boss without data is
// worth 0.
int BossPay::PointsFor(const Boss& boss) {
    return boss.bossData ? engine::Truncate(float(boss.bossData->baseScorePoints) * BossScoreFactor()) : 0;
}

void BossPay::Tick() {
    constexpr float smallestPay = 0.1f, partInFight = 0.5f;
    const Ref bosses = BossPreloader::Instance();
    const Ref<Boss> boss = bosses ? bosses->bossReference : nullptr;
    if (!boss || boss->state != Boss::BossState::ACTIVE || boss->IsKilled() || boss->maxHealth <= 0) return;
    const float lost = 1 - boss->currentHealth() / boss->maxHealth;
    const int broken = int(std::ranges::count_if(boss->bossWeakSpotList, [](const Ref<WeakSpot>& spot) { return spot && spot->healthHandler->hp <= 0; }));
    // Pays only when more health is gone than ever before, so a boss that heals is not paid for
    // twice. A newly broken weak spot then pays at once; otherwise the loss must have grown by a
    // tenth.
    if (lost <= paidHealth || (broken <= paidWeakSpots && lost < paidHealth + smallestPay)) return;
    paidHealth = lost;
    paidWeakSpots = broken;
    PayPoints(lost * partInFight);
    DropMedals(*boss, lost * partInFight);
}

// `part` is the share of the whole sum due so far, not an increment. With 2000 points, a part of
// 0.125 pays 250, a later 0.25 pays another 250, and PayAllPoints then pays the remaining 1500.
void BossPay::PayPoints(float part) {
    const Ref bosses = BossPreloader::Instance();
    const Ref game = GameController::Instance();
    if (!bosses || !bosses->bossReference || !game->runStatisticsManager) return;
    const int due = int(float(PointsFor(*bosses->bossReference)) * part) - paidPoints;
    if (due <= 0) return;
    paidPoints += due;
    game->runStatisticsManager->IncreaseValue(RunStatisticsValues::Score, due);
}

/// The weak spot that is being shot at, as far as one can tell.
static Vec3 PlaceOfHits(const Boss& boss) {
    const auto health = [](const WeakSpot& spot) { return spot.healthHandler->GetCurrentHealthPercentage(); };
    const WeakSpot* weakest = nullptr;
    for (const Ref<WeakSpot>& spot : boss.bossWeakSpotList)
        if (spot && !spot->isDead && (!weakest || health(*spot) < health(*weakest))) weakest = spot.Get();
    // With no living weak spot, the medals appear at the boss's focus point.
    return (weakest ? weakest->object : boss.FocusPoint())->Position();
}

// They fly to a player by themselves, so that the sum stays.
void BossPay::DropMedals(const Boss& boss, float part) {
    const Ref drops = GameController::Instance()->dropManager;
    const std::vector<PlayerAircraft*> players = WingmanManager::Instance()->GetActivePlayerAircrafts();
    if (!drops || players.empty()) return;
    DropItems due;
    for (auto& [item, amount] : BossPreloader::Instance()->droppedBossItems) {
        if (item->dropType != DropType::MEDAL && item->dropType != DropType::BIG_MEDAL) continue;
        // What is left plus what has fallen is the original amount. Of 10 medals, a part of 0.25
        // drops 2; at 0.5, (8 + 2) * 0.5 - 2 drops 3 more. A single medal rounds down to 0 and
        // stays in the list.
        const int missing = int(float(amount + fallen[item.get()]) * part) - fallen[item.get()];
        if (missing <= 0) continue;
        due.emplace_back(item, missing);
        fallen[item.get()] += missing;
        amount -= missing;
    }
    for (Drop* medal : drops->DropSpecificItems(due, PlaceOfHits(boss), nullptr, false, {})) medal->CollectPreparation(players.front());
}

} // namespace Vask
