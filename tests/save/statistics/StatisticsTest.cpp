/*
 * Feeds hits, kills, heals and playtime by hand into the managers that count them, and checks the
 * run's score, the saved statistics and the progress of achievements. Most tests send a reused
 * DamageInfo to the RunStatisticsManager; what it counts arrives in the selected profile, and
 * listeners hear of it through its events. The ScoreCalculator turns points and combo into the
 * run's score, while the GlobalStatisticsManager handles the end of a level, the session and the
 * profile. Time moves just when a test calls Step, so limits in frames can be met exactly.
 */
#include "bosses/common/Boss.h"
#include "core/time/VaskTime.h"
#include "database/levels/LevelData.h"
#include "database/units/BossData.h"
#include "engine/base/Files.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "hud/HUDManager.h"
#include "hud/indicators/HUD_ScoreIndicator.h"
#include "hud/labels/BitmapFontLabel.h"
#include "save/profile/UserProfile.h"
#include "save/statistics/AchievementManager.h"
#include "save/statistics/GlobalStatisticsManager.h"
#include "save/statistics/RunStatisticsManager.h"
#include "save/statistics/ScoreCalculator.h"
#include "support/game/BattleTest.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/ground/GroundUnit.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/beams/Flamethrower.h"
#include "weapons/beams/LaserBeam.h"
#include "weapons/guns/Shooter.h"
#include "weapons/shots/Projectile.h"
#include "wingmen/WingmanManager.h"

#include <gmock/gmock.h>

using namespace Vask;
using testing::ElementsAre;

namespace {

/// A player, a wingman and an enemy in a level of the allied campaign.
class StatisticsTest : public SceneTest {
protected:
    StatisticsTest() {
        user->selectedProfile = std::make_shared<SaveProfile>();
        user->selectedProfile->achievements = AchievementManager::AchievementConfig();
        campaign->campaign = CampaignFaction::ALLIES;
        // The list and currentCampaign share one object, so a change made through either is seen
        // by both and by the fixture's own pointer.
        user->selectedProfile->campaignSaveData = {campaign};
        user->selectedProfile->currentCampaign = campaign;
        for (int episode = 0; episode < 7; ++episode)
            campaign->levelSaveData.push_back({.levelIdentity = engine::ToText("Level", episode), .levelChapter = 1, .levelEpisode = episode});
        level.DBItemID = "Level3";
        level.chapterNumber = 1;
        global->startFromMainMenu = true;
        game = Make<GameController>();
        game->currentLevelData = &level;
        game->runStatisticsManager = run;
        run->Initialize();
        // Set directly, without the usual switch of states. Kills count during gameplay but not in
        // a cutscene, so the tests depend on it.
        global->InternalCurrentGameState = GameState::GAMEPLAY;
        player = Plane<PlayerAircraft>("Player", FACTION::PLAYER);
        wingman = Plane<Wingman>("Wingman", FACTION::PLAYER);
        wingman->wingmanName = WINGMAN_NAME::IVRA_TELFORD;
        enemy = Plane<Aircraft>("Enemy", FACTION::AXIS);
    }
    ~StatisticsTest() override { engine::RemovePath(engine::DataFolder()); }

    template<class T>
    T* Plane(const char* record, FACTION faction) {
        T* plane = Make<T>();
        plane->dbID = record;
        plane->faction = faction;
        plane->healthHandler->SetHP(100, 100);
        return plane;
    }
    // Refills the single record of the fixture and returns its address. An earlier result is
    // overwritten by the next call, so it must be used up before.
    DamageInfo* Shot(VaskModularUnit* attacker, VaskModularUnit* victim, float damage = 10) {
        shot->weaponHashID = 7;
        record.SetInfo(attacker, victim, shot, damage);
        return &record;
    }
    int Progress(const char* achievement) const {
        return achievements->GetAchievementByIdentifier(std::string("com.norvi.vask2.") + achievement)->Progress;
    }
    StatisticsData& Saved() const { return user->selectedProfile->statistics; }
    int Score() const { return run->GetValue(RunStatisticsValues::Score); }

    GlobalController* global = Make<GlobalController>();
    UserProfile* user = Make<UserProfile>();
    AchievementManager* achievements = Make<AchievementManager>();
    GlobalStatisticsManager* statistics = Make<GlobalStatisticsManager>();
    WingmanManager* wingmen = Make<WingmanManager>();
    RunStatisticsManager* run = Make<RunStatisticsManager>();
    ScoreCalculator* score = Make<ScoreCalculator>();
    std::shared_ptr<CampaignSaveData> campaign = std::make_shared<CampaignSaveData>();
    LevelData level;
    GameController* game;
    PlayerAircraft* player;
    Wingman* wingman;
    Aircraft* enemy;
    Projectile* shot = Make<Projectile>();
    DamageInfo record;
};

/// Writes down hits, kills and changes of the score.
struct Witness : engine::Living {
    std::vector<std::string> seen;

    explicit Witness(RunStatisticsManager& run) {
        run.OnDamaged.Add(this, &Witness::Damaged);
        run.OnScoreChanged.Add(this, &Witness::Scored);
        run.OnKilledEnemiesChanged.Add(this, &Witness::Killed);
        run.onEnemyPlaneShotDownByPlayer.Add(this, &Witness::ShotDown);
    }
    void Damaged(UnitType attacker, UnitType victim, bool goingToDie, DamageInfo* record) {
        seen.push_back(engine::ToText(attacker, " hits ", victim, " for ", record->m_Damage, goingToDie ? ", deadly" : ""));
    }
    void Scored(RunStatisticsManager* run) { seen.push_back(engine::ToText("score ", run->GetValue(RunStatisticsValues::Score))); }
    void Killed(RunStatisticsManager*) { seen.push_back("killed"); }
    void ShotDown() { seen.push_back("shot down"); }
    // Hands over the notes and empties the list, so each expectation covers just what happened
    // since the last reading.
    std::vector<std::string> Read() { return std::exchange(seen, {}); }
};

} // namespace

// ---- what is counted in one level

TEST_F(StatisticsTest, ListenersLearnWhoHurtsWhom) {
    Witness witness(*run);
    auto* gun = Make<Shooter>();
    // A gun stands for the unit it belongs to, so its hit is reported as one by the player.
    gun->rootUnit = player;
    run->SomethingHasBeenDamaged(Shot(player, enemy), false);
    run->SomethingHasBeenDamaged(Shot(enemy, wingman), true);
    run->SomethingHasBeenDamaged(Shot(gun, Make<GroundUnit>()), false);
    // A hit without an attacker is still reported, as UNKNOWN, whereas a missing record is passed
    // over silently.
    run->SomethingHasBeenDamaged(Shot(nullptr, Make<WeakSpot>()), false);
    run->SomethingHasBeenDamaged(nullptr, true);
    EXPECT_THAT(witness.Read(), ElementsAre("PLAYER hits AIRCRAFT for 10", "AIRCRAFT hits WINGMAN for 10, deadly", "PLAYER hits GROUNDUNIT for 10",
                                            "UNKNOWN hits WEAKSPOT for 10"));
    // The player's 10 and the gun's 10. The enemy's hit and the one of unknown origin add nothing.
    EXPECT_EQ(Saved().TotalDamage, 20u) << "only what the friendly side does";

    // The three kills raise one change event, but one event for each plane shot down.
    run->IncreaseValue(RunStatisticsValues::KilledEnemies, 3);
    EXPECT_THAT(witness.Read(), ElementsAre("killed", "shot down", "shot down", "shot down"));
}

TEST_F(StatisticsTest, OneCriticalHitInHalfASecond) {
    Witness witness(*run);
    const auto strike = [&](float damage) {
        // The flag is set before Shot fills in the record and survives that.
        record.m_IsCritical = true;
        run->SomethingHasBeenDamaged(Shot(player, enemy, damage), false);
    };
    // The hit is doubled to 20, of which the manager itself deals the additional 10. That is why
    // the health falls from 100 to 90.
    strike(10);
    EXPECT_EQ(enemy->healthHandler->hp, 90) << "the extra damage of a critical hit";
    // 18 frames lie within the half second, so the next hit loses its critical flag and stays at
    // 10. After 18 more, 36 have passed since the first one, which is enough: the refused hit did
    // not restart the wait.
    Step(18);
    strike(10);
    EXPECT_EQ(enemy->healthHandler->hp, 90);
    EXPECT_FALSE(record.m_IsCritical);
    Step(18);
    // The extra 50 leaves 40 health, less than the hit itself still takes, so the blow is reported
    // as deadly although the caller said it was not.
    strike(50);
    EXPECT_EQ(enemy->healthHandler->hp, 40);
    EXPECT_THAT(witness.Read(), ElementsAre("PLAYER hits AIRCRAFT for 20", "PLAYER hits AIRCRAFT for 10", "PLAYER hits AIRCRAFT for 100, deadly"));
    EXPECT_EQ(Saved().TotalCritAmount, 2u);
    Step(31);
    enemy->healthHandler->SetHP(500, 500);
    strike(DamageInfo::Shattering);
    EXPECT_EQ(Saved().MaxDamage, 100) << "it only broke, since it was frozen";
    // 20 + 10 + 100 from the first three hits, and the full 500 health of the shattered enemy.
    EXPECT_EQ(Saved().TotalDamage, 630u) << "but all its health is gone";
    enemy->weakSpots.push_back(Make<WeakSpot>());
    strike(5000);
    EXPECT_EQ(Saved().MaxDamage, 100) << "it fell with its last weak spot";
}

TEST_F(StatisticsTest, EveryKillCountsForWhoeverDidIt) {
    run->SomethingDied(Shot(player, enemy));
    EXPECT_EQ(Progress("battleborn"), 1);
    EXPECT_EQ(Saved().KillsByCharacter[WINGMAN_NAME::DORRAN_QUILL], 1);

    // The cast picks the overload for a touch without a shot, which counts for a different
    // achievement.
    record.SetInfo(wingman, enemy, static_cast<Collider*>(nullptr));
    run->SomethingDied(&record);
    EXPECT_EQ(Progress("unfriendlytouch"), 1);
    EXPECT_EQ(Saved().KillsByCharacter[WINGMAN_NAME::IVRA_TELFORD], 1);
    EXPECT_EQ(*Saved().KilledAircraftTypes.Find(StatisticsHash("Enemy")), 2);
    EXPECT_EQ(Progress("naturalselection"), 1) << "both kills were of the same kind";
    user->selectedProfile->axisStatistics.KilledAircraftTypes[1] = 1;
    level.chapterNumber = 0;
    run->SomethingDied(Shot(player, Plane<Aircraft>("Balloon", FACTION::AXIS)));
    level.chapterNumber = 1;
    // One kind each from this campaign, from the axis statistics and from the prologue, which
    // chapter 0 stands for.
    EXPECT_EQ(Progress("naturalselection"), 3) << "the kinds of the other campaign and of the prologue count, too";

    auto* tank = Make<GroundUnit>();
    tank->hashID = 5;
    run->SomethingDied(Shot(wingman, tank));
    EXPECT_EQ(Progress("deathfromabove"), 1);

    // Destroying a part of a boss counts as a kill of that boss.
    BossData data;
    data.DBItemID = "Boss";
    auto* boss = Make<Boss>();
    boss->bossData = &data;
    auto* part = Make<WeakSpot>();
    part->unit = boss;
    run->SomethingDied(Shot(player, part));
    EXPECT_EQ(*Saved().KilledAircraftTypes.Find(StatisticsHash("Boss")), 1);
    EXPECT_EQ(Progress("battleborn"), 1);
    // Two enemies, the balloon, the tank and the boss part.
    EXPECT_EQ(Saved().KilledAircraftsCount, 5);

    global->InternalCurrentGameState = GameState::CUTSCENE;
    run->SomethingDied(Shot(player, enemy));
    run->SomethingDied(Shot(enemy, player));
    EXPECT_EQ(Saved().KilledAircraftsCount, 5) << "scenes of the story are no fight";
    // Unlike the kill, the player's own death is counted even in a cutscene.
    EXPECT_EQ(Saved().PlayerDeathPerLevel["Level3"], 1);
}

TEST_F(StatisticsTest, EachStepOfAFlamethrowerAndOfALaserCounts) {
    const std::pair<Projectile*, const char*> guns[] = {{Make<Flamethrower>(), "greetingsfromhell"}, {Make<LaserBeam>(), "precisecutting"}};
    for (const auto& [beam, achievement] : guns) {
        // Two weapon ids stand for two steps of the same beam. The plain shot further down also
        // carries id 7 and adds nothing, so the type of the projectile decides and not its number.
        for (int weapon : {7, 8}) {
            beam->weaponHashID = weapon;
            record.SetInfo(player, enemy, beam, 10);
            run->SomethingDied(&record);
        }
        EXPECT_EQ(Progress(achievement), 2);
    }
    run->SomethingDied(Shot(player, enemy));
    EXPECT_EQ(Progress("greetingsfromhell") + Progress("precisecutting"), 4);
}

// ---- score

TEST_F(StatisticsTest, CombosMultiplyTheScore) {
    const struct {
        int points, combo, expected;
        const char* multiplier;
    } kills[] = {
        {100, 49, 100, ""},
        {100, 1, 200, "x2"},
        {100, 130, 300, "x3"},          // a kill raises the multiplier by one step at most; the rest counts at the next kill
        {100, 0, 400, "x4"},
        {100, 0, 100, "x4"},
        {100, ScoreCalculator::WHOLE_STEP, 500, "x5"},
    };
    int expected = 0;
    for (const auto& kill : kills) {
        EXPECT_EQ(score->AddScore(kill.points, kill.combo), kill.expected);
        EXPECT_EQ(score->GetMultiplierText(), kill.multiplier);
        expected += kill.expected;
    }
    EXPECT_EQ(Score(), expected);
    // Far more steps than the limit allows; with 0 points they leave the score alone.
    for (int i = 0; i < 40; ++i) score->AddScore(0, ScoreCalculator::WHOLE_STEP);
    EXPECT_EQ(score->GetCurrentCombo(), ScoreCalculator::MAX_MULTIPLIER);

    Step(19 * 60);
    EXPECT_EQ(score->GetCurrentCombo(), ScoreCalculator::MAX_MULTIPLIER);
    // Together 21 times 60 frames without a kill, while 19 times 60 were still allowed.
    Step(2 * 60);
    EXPECT_EQ(score->GetCurrentCombo(), 0) << "nobody was shot down for too long";
    // After the combo has run out it starts from 0, not from 1 as in a fresh run, so the first
    // whole step still pays single points.
    EXPECT_EQ(score->AddScore(100, 50), 100) << "the first step leads back to one";
}

TEST_F(BattleTest, AComboThatGrowsInASceneIsShownAsItIs) {
    Open();
    for (const GameState state : {GameState::GAMEPLAY, GameState::CUTSCENE}) {
        GlobalController::Instance()->SwitchGameState(state);
        ScoreCalculator::Instance()->AddScore(0, ScoreCalculator::WHOLE_STEP);
        EXPECT_EQ(Game()->hudManager->scoreCounter->multiplierLabel->label, ScoreCalculator::Instance()->GetMultiplierText());
    }
}

TEST_F(StatisticsTest, AHitOnTheFormationEndsTheCombo) {
    auto* other = Plane<Wingman>("Other", FACTION::PLAYER);
    // Both take their positions before score is initialized, and a hit on either must end the
    // combo.
    wingmen->activeWingmanAtPosition = {wingman, other};
    score->Initialize();
    for (Wingman* hit : {wingman, other}) {
        // Puts the combo at 0, so three whole steps make exactly 3 for each wingman.
        score->ResetScoreMultiplier();
        for (int i = 0; i < 3; ++i) score->AddScore(0, ScoreCalculator::WHOLE_STEP);
        EXPECT_EQ(score->GetCurrentCombo(), 3);
        // A single point of damage without any record of an attacker is enough.
        hit->healthHandler->DealDamage(1, nullptr, true);
        EXPECT_EQ(score->GetCurrentCombo(), 0);
    }
}

TEST_F(StatisticsTest, BonusesArePaidOneAfterAnother) {
    using enum BonusScoreConditionType;
    // The first two differ just in 3 or 0 measured against 2, and pay 300 and 100. The second
    // payment must still be waiting after 142 frames and be there after 162.
    score->EnqueueBonusScore(100, 2, LIVES, 3, 2, nullptr);
    score->EnqueueBonusScore(100, 2, LIVES, 0, 2, nullptr);
    score->EnqueueBonusScore(100, 2, TIME, 50, 100, nullptr);
    Step(2);
    EXPECT_EQ(Score(), 300);
    Step(140);
    EXPECT_EQ(Score(), 300);
    Step(20);
    EXPECT_EQ(Score(), 400);
}

// ---- what is counted over all levels

TEST_F(StatisticsTest, TheEndOfALevelOpensTheNextOne) {
    user->selectedProfile->mSelectedGameDifficulty() = GameDifficulty::NORMAL;
    // All are won but Level0 and the current Level3. Ending Level3 makes six, and the chapter
    // counts as finished without Level0.
    for (int won : {1, 2, 4, 5, 6}) campaign->levelSaveData[std::size_t(won)].curHighestDifficulty = GameDifficulty::NORMAL;
    statistics->Initialize(true);
    EXPECT_EQ(Saved().LevelsPlayedCount["Level3"], 1);
    statistics->RegisterLevelEnd();
    EXPECT_EQ(campaign->lastPlayedLevelID, "Level3");
    EXPECT_EQ(campaign->levelSaveData[3].curHighestDifficulty, GameDifficulty::NORMAL);
    EXPECT_TRUE(campaign->levelSaveData[4].isUnlocked);
    // Level4 was already won, yet Level5 stays locked: just the level after the one that ended is
    // opened.
    EXPECT_FALSE(campaign->levelSaveData[5].isUnlocked);
    EXPECT_EQ(Saved().LevelsFinishedByCampaign[CampaignFaction::ALLIES], 6);
    EXPECT_EQ(Saved().ChaptersFinishedByCampaign[CampaignFaction::ALLIES], 1);
    EXPECT_EQ(Progress("warveteran"), 6) << "one is missing for all of it";
    campaign->levelSaveData[0].curHighestDifficulty = GameDifficulty::HARD;
    statistics->RegisterLevelEnd();
    // With the seventh level won, the progress jumps from 6 straight to 25.
    EXPECT_EQ(Progress("warveteran"), 25);
}

TEST_F(StatisticsTest, AfterAStartTheyAreOfThePlayersOwnSide) {
    // Without a current level the side is taken from selectedFaction, so the value comes from the
    // axis statistics.
    game->currentLevelData = nullptr;
    global->selectedFaction = CampaignFaction::AXIS;
    user->selectedProfile->axisStatistics.MilesFlownByCampaign[CampaignFaction::AXIS] = 77;
    EXPECT_EQ(statistics->GetStatisticsContainerByValue(StatisticsValues::TOTAL_MILES_BY_CAMPAIGN, false, false, false)->m_Value, "77");
}

TEST_F(StatisticsTest, ManyKillsAtOnce) {
    const auto kill = [&](int kills, int framesBetween) {
        for (int i = 0; i < kills; ++i) {
            Step(framesBetween);
            statistics->RegisterKill(WINGMAN_NAME::DORRAN_QUILL, 1, 2);
        }
    };
    // Density matters, not the total: 40 kills on every second frame earn nothing, nor do the
    // first 7 on successive frames, but 2 more do.
    kill(40, 2);
    EXPECT_EQ(Progress("massdestruction"), 0);
    kill(7, 1);
    EXPECT_EQ(Progress("massdestruction"), 0);
    kill(2, 1);
    EXPECT_EQ(Progress("massdestruction"), 1);
}

TEST_F(StatisticsTest, TheProfileAndTheSessionAreCounted) {
    statistics->RegisterHeal(HealInfoType::SKILL_REPAIR_INSTANT, 0.9f, 0);
    EXPECT_EQ(Progress("masterofengineering"), 0);
    statistics->RegisterHeal(HealInfoType::SKILL_REPAIR_INSTANT, 12.7f, 3);
    // Each heal is cut to whole points by itself: 0.9 gives 0 and 12.7 gives 12, while their sum
    // would have given 13. MaxHeal keeps the fraction.
    EXPECT_EQ(Progress("masterofengineering"), 12);
    EXPECT_EQ(Saved().MaxHeal, 12.7f);
    EXPECT_EQ(statistics->SessionStatistics.MaxOverheal, 3);

    // A profile that is loaded anew takes the place of the old one.
    user->selectedProfile = std::make_shared<SaveProfile>();
    statistics->RegisterPlaytime(60);
    EXPECT_EQ(Saved().TotalPlaytime, 60);
    // Without a profile the session must go on counting, so the two calls add up to 120.
    user->selectedProfile = nullptr;
    statistics->RegisterPlaytime(60);
    EXPECT_EQ(statistics->SessionStatistics.TotalPlaytime, 120);
}
