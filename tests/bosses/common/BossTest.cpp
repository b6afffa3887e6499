/*
 * Plays short fights against a small boss that OpenBare builds from text, and checks the rules of
 * phases, weak spots, difficulty, victory and skipping, besides the modules for patterns, adds and
 * rage. OpenBare goes from template to record to database to preloader, then runs the spawn event
 * and, if asked, the event that begins the first phase. From there a test breaks weak spots to end
 * a phase and runs the next event to begin another.
 */
#include "bosses/BossProof.h"
#include "bosses/common/BossWeapon.h"
#include "bosses/common/EnrageModule.h"
#include "bosses/common/ShootingPatternModule.h"
#include "bosses/common/SpawnModule.h"
#include "content/ResourceUtil.h"
#include "core/time/Waits.h"
#include "core/types/SkillLabel.h"
#include "core/types/SkillTypes.h"
#include "database/events/EventData_Stage.h"
#include "engine/draw/SpriteRenderer.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "skills/debuffs/DebuffHandler.h"
#include "skills/pilot/Pilot.h"
#include "skills/pilot/PilotSkill.h"
#include "skills/pilot/SkillTrial.h"
#include "support/game/Authored.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "units/pools/BossPreloader.h"
#include "weapons/guns/ShootBehaviours.h"
#include "weapons/pool/ProjectilePool.h"
#include "weapons/shots/Projectile.h"
#include "world/screen/ScreenEffects.h"
#include "world/screen/ScreenFxCanvas.h"
#include "world/weather/WeatherManager.h"

namespace Vask {

/// A boss whose phases write down what they do.
class DiaryBoss : public Boss {
public:
    std::string diary;
    int actions = 0;

    void GeneratePhases() override {
        AddPhase({.subPhases = {{0, &DiaryBoss::Once, &DiaryBoss::Twice}, {1, &DiaryBoss::Script}, {BossSubPhase::Lasting, &DiaryBoss::Jumps}}});
        AddPhase({.script = &DiaryBoss::Script});
    }
    void Once(BossSubPhase& subPhase) { diary += engine::ToText("once", subPhase.subPhaseID, " "); }
    bool Twice() {
        diary += "action ";
        // True on every second call, so the step runs twice in each turn: the counter goes 1, 2,
        // and after the jump back 3, 4.
        return ++actions % 2 == 0;
    }
    Routine Script() {
        diary += "begins ";
        co_await WaitOn(*timeRef, 0.5f);
        co_await Seconds(0.5f);
        diary += "ends ";
    }
    Routine Jumps() {
        diary += "jumps ";
        // No step has the ID 99, and the diary shows that this jump changes nothing. The jump to 0
        // starts the round again and drops this script at its next wait, so the last word is not
        // written.
        phases[0].ForcedSubPhaseTransition(99);
        phases[0].ForcedSubPhaseTransition(0);
        co_await NextFrame();
        diary += "never ";
    }
};
FIELDS(DiaryBoss, Boss)

class BossTest : public BossProof {
protected:
    // Both event texts are left without their closing brace, so that a test can add fields such as
    // skipFlag before it closes them.
    static constexpr char spawn[] = "EventData_Boss: {bossDataDBItemID: Ufo, spawnPosition: [0.25, 0.2]";
    static constexpr char next[] = "EventData_Boss: {bossDataDBItemID: Ufo, bossEventType: NextPhase";

    /// Opens a level with a boss of two phases. The first phase has three guns and three weak spots, one of them optional. It has
    /// begun if `fights` is true.
    void OpenBare(std::string components, BattlePlan plan = {}, bool fights = true) {
        Open(plan);
        AddTemplate("Bare", "{components: [" + components + "], children: [{name: A, at: [-2, 0]}, {name: B, at: [2, 0]}, {name: C, at: [0, 2]}]}");
        ReadAuthored(R"(
prefabPath: Bare
idleSpeed: 0
healthOnHard: 2
phases:
  - guns: [{gun: UfoLaserGun, on: A}, {gun: UfoLaserGun, on: B}, {gun: UfoLaserGun}]
    healthOnHard: 1
    body: [{radius: 1}]
    weakSpots: [{part: A, health: 100}, {part: B, health: 200}, {part: C, health: 400, optional: true}]
  - {})", record);
        record.DBItemID = "bare";
        auto records = std::make_shared<RecordList>();
        records->Add(&record);
        // The record has to be in the database before PreloadBoss looks for its ID. The spawn
        // event further down names Ufo, yet the boss that the tests then find is the preloaded
        // one.
        Database::Add(engine::ClassOfType(typeid(BossData)), records);
        EventData_Boss event;
        event.bossDataDBItemID = record.DBItemID;
        BossPreloader::Instance()->PreloadBoss(event);
        RunEvent(engine::ToText(spawn, "}"));
        if (fights) RunEvent(engine::ToText(next, "}"));
    }
    static HealthHandler& Spot(std::size_t index) { return *TheBoss().bossWeakSpotList.at(index)->healthHandler; }

    BossData record;
};

TEST_F(BossTest, StepsTakeTurnsAndAScriptRestsInAPause) {
    OpenBare("DiaryBoss");
    DiaryBoss& boss = TheBoss<DiaryBoss>();
    StepUntil([&] { return boss.diary.ends_with("begins "); });
    Game()->TogglePause();
    StepSeconds(2);
    Game()->TogglePause();
    // Both waits of Script, 0.5 seconds each, have to rest in the pause: had either run on during
    // the two paused seconds, no more than 0.5 would be left here.
    EXPECT_GT(StepUntil([&] { return boss.diary.ends_with("ends "); }), 0.9f);
    StepUntil([&] { return boss.actions == 4; });
    EXPECT_EQ(boss.diary, "once0 action action begins ends jumps once0 action action ");

    Boss::DestroyWeakSpot(boss.bossWeakSpotList[2].Get());
    Boss::DestroyWeakSpot(boss.bossWeakSpotList[0].Get());
    StepSeconds(0.2f);
    EXPECT_EQ(boss.currentHealth(), 200);
    EXPECT_EQ(boss.currentPhaseState, Boss::PhaseState::EXECUTION);
    Boss::DestroyWeakSpot(boss.bossWeakSpotList[1].Get());
    FinishTimeline();
    boss.diary.clear();
    StepSeconds(2);
    EXPECT_EQ(boss.diary, "") << "the script has gone with its phase";

    RunEvent(engine::ToText(next, "}"));
    // The second phase has no weak spots, so its script decides its length: 0.5 + 0.5 seconds, and
    // the kill soon after.
    EXPECT_NEAR(StepUntil([] { return BossPreloader::Instance()->bossKilled; }), 1.1f, 0.1f);
    RunEvent(engine::ToText(next, "}"));
    EXPECT_LT(FinishTimeline(), 0.2f) << "there is no further phase to wait for";
}

TEST_F(BossTest, ItIsSparedOnlyForAPlayerWhoComesBack) {
    const struct {
        GameDifficulty difficulty;
        int players, extraLives;
        float health;
        // The health is that of a weak spot of 100 after scaling: EASY takes it to 75, HARD to
        // 160, and each further player adds a twentieth. Two more on HARD make 160 + 2 * 8 = 176,
        // one more on NORMAL makes 105.
        bool isSpared;
    } rows[] = {{GameDifficulty::EASY, 1, 1, 75, true}, {GameDifficulty::HARD, 3, 1, 160 + 2 * 8, true}, {GameDifficulty::NORMAL, 2, 0, 105, false}};
    for (const auto& row : rows) {
        SCOPED_TRACE(row.players);
        OpenBare("Boss", {.difficulty = row.difficulty, .players = row.players});
        StepSeconds(4);
        EXPECT_EQ(Spot(0).hp, row.health);
        Game()->availablePlayerExtraLives = row.extraLives;
        PlayerAircraft* player = PlayerPlane(row.players - 1);
        player->healthHandler->hp = 80.4f;
        TheBoss().object->SetPosition(player->object->Position());
        // The touch of the boss has to take all 80.4 within a tenth of a second. Then the boss
        // moves away, so that it does not ram the player again.
        StepUntil([&] { return player->healthHandler->hp <= 0; }, 0.1f);
        TheBoss().object->SetPosition({0, 4, 0});
        StepSeconds(0.2f);
        EXPECT_EQ(Spot(0).isImmortal(), row.isSpared);
        StepUntil([&] { return !Spot(0).isImmortal(); });
    }
}

TEST_F(BossTest, NothingThatItLeavesCostsTheVictory) {
    OpenBare("Boss");
    StepSeconds(4);
    PlayerAircraft& player = *PlayerPlane();
    DebuffData fire;
    fire.debuffType = DebuffEffectType::FIRE;
    fire.duration = 10;
    player.debuffHandler->ApplyDebuff(fire, Vec2(0), nullptr, Vec3(0), true);
    Game()->availablePlayerExtraLives = 0;
    // Breaks the weak spots of the first phase. The second phase has not begun, so this is not a
    // victory and the fire has to burn on.
    HitWeakSpots(1);
    FinishTimeline();
    ASSERT_TRUE(player.debuffHandler->CheckForDebuff(DebuffEffectType::FIRE)) << "the fight goes on";

    ProjectilePool::Projectiles shots = ProjectilePool::Instance()->projectilesInUse();
    // The states are compared by order, and those after FLYING count as no longer in flight. What
    // stays are enemy shots that the victory has to end.
    std::erase_if(shots, [](const auto& shot) { return shot->faction == FACTION::PLAYER || shot->state > ProjectileState::FLYING; });
    ASSERT_FALSE(shots.empty());
    RunEvent(engine::ToText(next, "}"));
    StepUntil([] { return BossPreloader::Instance()->bossKilled; });
    for (const auto& shot : shots) EXPECT_GT(shot->state, ProjectileState::FLYING);
    EXPECT_FALSE(player.debuffHandler->CheckForDebuff(DebuffEffectType::FIRE));
    player.healthHandler->DealDamage(1000, nullptr, true);
    EXPECT_EQ(player.healthHandler->hp, 1) << "nothing kills the player after the victory";
}

TEST_F(BossTest, NoLightningAddsToTheFlashesOfItsEnd) {
    OpenBare("Boss", {.record = "weatherData: {useWeather: true, useThunder: true, thunderRate: [1, 1], thunderAmount: [4, 4]}",
                      .prepare = [] { SkillTrial::current->Read("thunderstorm"); }});
    const FxColorOverlay& ofSkill = *ScreenEffects::Instance()->backgroundFx->GetFxOverlay(FxColorOverlayID::ADDITIONAL_FX);
    const auto isLit = [&] { return Game()->weatherManager->weatherBackground->IsEnabled() || ofSkill.GetColor().a > 0; };
    const auto callStorm = [this] { PlayerPlane()->pilotClass->GetSpecificSkill(SkillLabel::THUNDERSTORM)->Trigger(true); };
    StepSeconds(4);
    HitWeakSpots(1);
    FinishTimeline();
    // Shows that lightning does strike in this level; otherwise the darkness checked below would
    // mean nothing.
    StepUntil(isLit);
    callStorm();
    RunEvent(engine::ToText(next, "}"));
    StepUntil([] { return BossPreloader::Instance()->bossKilled; });
    Step(2);
    for (int i = 0; i < 300; ++i, Step()) {
        ASSERT_FALSE(isLit());
        if (i == 150) callStorm();
    }
}

TEST_F(BossTest, ASkippedStretchLeavesEverybodyMortal) {
    Open({.wingmen = 2, .timeline = engine::ToText("- elements: [", spawn, ", skipFlag: true}, ", next, ", immediatePhaseSkip: true}]\n",
                                                   "- elements: [", next, ", skipFlag: true, immediatePhaseSkip: true}]")});
    StepUntil([] { return GlobalController::Instance()->skipTimeScale > 1; });
    EXPECT_TRUE(PlayerPlane()->healthHandler->isImmortal());
    FinishTimeline();
    StepSeconds(1.2f);
    EXPECT_EQ(GlobalController::Instance()->skipTimeScale, 1);
    for (const WINGMAN_NAME pilot : {WINGMAN_NAME::DORRAN_QUILL, WINGMAN_NAME::HARLAN_ASHVALE}) EXPECT_FALSE(PlaneOf(pilot)->healthHandler->isImmortal());
}

TEST_F(BossTest, PatternsKeepTheirTimesAndTheirDifficulty) {
    OpenBare("Boss");
    StepSeconds(3.5f);
    Boss& boss = TheBoss();
    // Each column is a gun, x fires it, and the number is the entry's length in seconds. !0 sends
    // signal 0, a group with *2 plays twice, and a dash is a rest.
    ReadAuthored(R"({patterns: ["x.. 0.2 !0, (.x. 0.2)*2, - 1.5", "xx. 1 !0 repeat"]})", *boss.object->Add<ShootingPatternList>());
    ReadAuthored(R"({difficultyIndex: 2, patterns: ["xxx 9"]})", *boss.object->Add<ShootingPatternList>());
    const PatternWeapons phase = boss.PrepareShootingPatternWeapons(0);
    EXPECT_FALSE(phase.weapons.at(2)) << "no pattern of this difficulty fires the third gun";
    ShootingPatternModule module(phase, boss.timeRef);
    std::string played;
    // Entries of 0.2, 0.2, 0.2, 1.5 and then 1 second each begin at about frames 0, 12, 24, 36,
    // 126, 186 and 246. A sixth of each gap gives the tenths: 2, 2, 2, 15, 10, 10.
    for (int frame = 0, last = 0; frame < 260; ++frame, Step(1)) {
        // Falls between frames 126 and 186: gun A goes with its weak spot, so AB becomes B.
        if (frame == 150) Boss::DestroyWeakSpot(boss.bossWeakSpotList[0].Get());
        if (!module.Update()) continue;
        played += engine::ToText(std::lround((frame - std::exchange(last, frame)) / 6.0), ":", phase.weapons[0]->trigger->trigger ? "A" : "", phase.weapons[1]->trigger->trigger ? "B" : "",
                                 module.SignalBegan(0) ? "! " : " ");
    }
    EXPECT_EQ(played, "0:A! 2:B 2:B 2: 15:AB! 10:B 10:B ") << "each entry begins with the tenths of a second since the last one";
}

TEST_F(BossTest, PartsArriveAndItsEndComes) {
    OpenBare("Boss", {}, false);
    FinishTimeline();
    Boss& boss = TheBoss();
    SceneObject* part = boss.object->Find("A");
    float farthest = -2;
    // From x = -2 the part moves 4 along the axis and 1 beyond, so it turns at 3 and comes to rest
    // at 2, after 3 seconds.
    const engine::RoutineHandle move = boss.Start(boss.MovePart(part, Vec3(1, 0, 0), 3, 4, 1.0f));
    EXPECT_NEAR(StepUntil([&] { return farthest = std::max(farthest, part->LocalPosition().x), !move; }), 3, 0.06f);
    EXPECT_NEAR(farthest, 3, 0.05f);
    EXPECT_NEAR(part->LocalPosition().x, 2, 0.001f);

    bool right = true;
    float speed = 0;
    StepUntil([&] { return !(right = boss.Strafing(boss.object, right, speed, 4, 7, 1, 2, 0.5f)); });
    EXPECT_NEAR(boss.object->Position().x, 7, 0.1f);

    part->SetPosition(boss.object->Find("C")->Position() + Vec3(1, 0, 0));
    // C lies more than 60 degrees away, so one second at 60 degrees a second ends exactly at 60.
    Boss::RotateTowards(part, boss.object->Find("C"), 60, 1);
    EXPECT_NEAR(part->Angles().z, 60, 0.01f);

    boss.Start(boss.DeathRoutine(boss.object, {.deathType = DeathType::ROTATING, .finalCrashingSpeed = 480, .timeTillExplosion = 4, .finalScaleModFactor = 0.2f}));
    StepUntil([&] { return boss.deathThroesFinished; });
    EXPECT_NEAR(boss.object->LocalScale().x, 0.2f, 0.01f);
    EXPECT_LT(glm::length(boss.object->Position()), 0.2f);
}

TEST_F(BossTest, AddsComeInTurnUntilTheyAreKilled) {
    Open({.side = CampaignFaction::AXIS});
    // Two of each are pooled: (1 + 2) * 2 = 6 aircraft, as the unknown name adds none. The second
    // turn brings the pair, so index 1 means the third name, and 7 is passed over.
    SpawnModule adds({"Wraith left", "nobody", "Wraiths right"}, 2, {{0}, {1, 7}}, &VaskTime::gameplayAndFX, FACTION::ALLIES, true);
    EXPECT_EQ(adds.GetAllAircrafts().size(), 6u);
    const auto flyingAfter = [&](float seconds) {
        for (int frame = 0; frame < int(seconds * 60); ++frame, Step(1)) adds.CheckForSpawningAdds(1);
        return Enemies().size();
    };
    EXPECT_EQ(flyingAfter(0.9f), 0u);
    EXPECT_EQ(flyingAfter(0.5f), 1u);
    EXPECT_EQ(flyingAfter(1), 3u);
    EXPECT_EQ(Game()->activeBattleParticipants->ignoreForLevelExecution.size(), 3u);
    adds.KillAllAdds();
    EXPECT_EQ(flyingAfter(4), 0u);
}

TEST_F(BossTest, AnObstacleWeakensComputerPilotsOnly) {
    Open({.wingmen = 1});
    AddTemplate("Cloud", "components: [ColliderHandler: {elementalType: POISON, elementalDebuffDamage: 2, elementalDebuffDuration: 5}, PlayerObstacle: {colliderRadius: 30}]");
    engine::Instantiate(ResourceUtil::LoadResourcePrefab("Cloud"));
    StepUntil([&] { return PlaneOf(WINGMAN_NAME::HARLAN_ASHVALE)->debuffHandler->CheckForDebuff(DebuffEffectType::POISON); }, 6);
    EXPECT_FALSE(PlayerPlane()->debuffHandler->CheckForDebuff(DebuffEffectType::POISON));
}

TEST(EnrageModule, RisesAfterItsCalm) {
    EnrageModule enrage(10, 20);
    // In steps of 5: the calm lasts until 10, and the rise of 20 gives (15 - 10) / 20 = 0.25 at 15
    // and reaches 1 at 30.
    for (const float expected : {0.0f, 0.0f, 0.25f, 0.5f, 0.75f, 1.0f, 1.0f}) EXPECT_FLOAT_EQ(enrage.UpdateEnragedFactor(5), expected);
    // Reset(false) leaves out the calm, so the first step of 5 already gives 5 / 20.
    enrage.Reset(false);
    EXPECT_FLOAT_EQ(enrage.UpdateEnragedFactor(5), 0.25f);
    enrage.Reset(1, 0);
    // The step that ends the calm adds nothing to the rise, even if it is longer than the calm.
    // With a rise of 0 the next update gives 1, even when no time has passed.
    EXPECT_EQ(enrage.UpdateEnragedFactor(5), 0);
    EXPECT_EQ(enrage.UpdateEnragedFactor(0), 1);
}

} // namespace Vask
