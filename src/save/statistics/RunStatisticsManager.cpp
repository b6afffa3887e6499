/*
 * Keeps the counters of a run and turns enemy deaths into score. After initialization, death
 * events arrive from GameController and from the boss; an aircraft or ground unit passes through
 * Reward to ScoreCalculator, whose result comes back here as an increase of Score, while a boss
 * adds its points directly. Counters change through SetValue or IncreaseValue, which raise the
 * matching event. Tick, which works only during gameplay and cutscenes, counts down the lock on
 * critical hits and measures the distance flown.
 */
#include "save/statistics/RunStatisticsManager.h"

#include "bosses/common/Boss.h"
#include "content/ResourceUtil.h"
#include "core/constants/Score.h"
#include "core/time/VaskTime.h"
#include "database/units/BossData.h"
#include "engine/draw/Camera.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "save/profile/SaveProfile.h"
#include "save/profile/UserProfile.h"
#include "save/statistics/GlobalStatisticsManager.h"
#include "save/statistics/ScoreCalculator.h"
#include "save/statistics/StatisticsIDHelper.h"
#include "story/cutscenes/SkipHandler.h"
#include "units/aircraft/Aircraft.h"
#include "units/ground/GroundUnit.h"
#include "units/pools/BossPreloader.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

FIELDS(RunStatisticsManager, InitializableBehaviourBase, DEBUG)

Routine RunStatisticsManager::InitializeInternalAsync() {
    if (Ref game = GameController::Instance()) {
        game->OnEnemyAircraftDeath.Add(this, &RunStatisticsManager::AircraftDied);
        game->OnGroundUnitDeath.Add(this, &RunStatisticsManager::GroundUnitDied);
    }
    Ref bosses = BossPreloader::Instance();
    if (bosses && bosses->bossReference) bosses->bossReference->onBossKilled.Add(this, &RunStatisticsManager::BossDied);
    m_IDHelper = StatisticsIDHelper::Load();
    // Counting works without the helper, but OnKilled and ShowStats then give "NONE" wherever they
    // would have asked it.
    if (!m_IDHelper) engine::LogError("Helper null in runstats");
    co_await NextFrame();
}

void RunStatisticsManager::Tick() {
    Ref global = GlobalController::Instance();
    const GameState state = global ? global->InternalCurrentGameState : GameState::INBETWEEN_LEVEL;
    if (state != GameState::GAMEPLAY && state != GameState::CUTSCENE) return;
    const float step = VaskTime::gameplayAndFX.deltaTime;
    if (criticalAllowedTimer > 0) criticalAllowedTimer -= step;
    if (SkipHandler::IsSkippingActive()) return;           // time races, and the map stands still
    // Most levels move the map by 0.8 to 2 units a second, which makes 200 to 500 miles an hour.
    constexpr float milesPerUnit = 0.07f;
    // Counts thousandths of a mile: a scroll speed of 1 adds 0.07 * 1000 = 70 a second, about 252
    // miles an hour. A map that scrolls backwards adds nothing instead of taking miles away.
    if (Ref camera = CameraSystem::Instance()) m_FlownMiles += std::max(camera->GetLevelScrollSpeed(), 0.0f) * step * milesPerUnit * 1000;
}

// ---- counters

void RunStatisticsManager::SetValue(Values value, int amount) {
    statistic[std::size_t(value)] = amount;
    RaiseChange(value);
}

// Unlike SetValue, this also passes medals on to the profile and reports killed enemies singly, so
// that an amount of 3 fires the shot-down event three times.
void RunStatisticsManager::IncreaseValue(Values value, int amount) {
    statistic[std::size_t(value)] += amount;
    RaiseChange(value);
    if (value == Values::CollectedMedals)
        if (Ref statistics = GlobalStatisticsManager::Instance()) statistics->RegisterMedalCount(amount);
    if (value == Values::KilledEnemies)
        for (int i = 0; i < amount; ++i) onEnemyPlaneShotDownByPlayer();
}

void RunStatisticsManager::RaiseChange(Values value) {
    if (value == Values::Score) OnScoreChanged(this);
    if (value == Values::CollectedMedals) OnCollectedMedalsChanged(this);
    if (value == Values::KilledEnemies) OnKilledEnemiesChanged(this);
}

// ---- what a dead enemy is worth

void RunStatisticsManager::AircraftDied(Aircraft* aircraft) { Reward(aircraft->scorePoints, aircraft->comboPoints); }
void RunStatisticsManager::GroundUnitDied(GroundUnit* groundUnit) { Reward(groundUnit->scorePoints, groundUnit->comboPoints); }

// Aircraft and ground units both count as KilledEnemies. The counter rises before AddScore, so its
// listeners still see the old score.
void RunStatisticsManager::Reward(int scorePoints, int comboPoints) {
    IncreaseValue(Values::KilledEnemies, 1);
    if (Ref score = ScoreCalculator::Instance()) score->AddScore(scorePoints, comboPoints);
}

static float BossScoreFactor() {
    Ref user = UserProfile::Instance();
    if (!user || !user->selectedProfile) return 1;
    switch (user->selectedProfile->mSelectedGameDifficulty()) {
        case GameDifficulty::NORMAL: return 1.5f;
        case GameDifficulty::HARD: return 2;
        default: return 1;
    }
}

void RunStatisticsManager::BossDied() {
    Ref boss = BossPreloader::Instance()->bossReference;
    if (!boss || !boss->bossData) return;
    // Base points of 1000 give 1500 on NORMAL. They bypass AddScore, so the combo neither
    // multiplies them nor moves on.
    const int points = engine::Truncate(float(boss->bossData->baseScorePoints) * BossScoreFactor());
    IncreaseValue(Values::Score, points);
    Ref score = ScoreCalculator::Instance();
    Ref game = GameController::Instance();
    Ref camera = CameraSystem::Instance();
    if (!score || !game || !camera) return;
    SceneObject* anchor = camera->gameCamera ? camera->gameCamera->object : nullptr;
    using namespace GameConstants::Score;
    // The time bonus shrinks evenly with the length of the fight: half of the maximum time earns
    // half of the largest bonus, and beyond the maximum the condition turns negative, which
    // EnqueueBonusScore treats as zero.
    score->EnqueueBonusScore(points, BONUS_SCORE_BOSS_MAX_MOD, BonusScoreConditionType::TIME, BONUS_SCORE_BOSS_MAX_TIME - float(bossFightDuration),
                             BONUS_SCORE_BOSS_MAX_TIME, anchor);
    score->EnqueueBonusScore(points, BONUS_SCORE_BOSS_MAX_MOD, BonusScoreConditionType::LIVES, float(game->availablePlayerExtraLives), float(game->initialPlayerLives), anchor);
}

} // namespace Vask
