/*
 * Plays the snake boss's fight in a running level and checks the rules of its phases one by one.
 * Each test opens the level, steps the game until a condition holds, changes the state of the boss
 * or the planes by hand, steps on and compares. The same boss object runs through all phases, so a
 * reference taken after opening stays in use while the phase index moves on. The first two tests
 * use the plain fixture: one plays the whole fight, the other listens to the idle sounds of two
 * bosses.
 */
#include "bosses/BossProof.h"
#include "bosses/common/BossWeapon.h"
#include "bosses/snake/Boss_Snake.h"
#include "bosses/snake/Snake.h"
#include "bosses/snake/SnakeEgg.h"
#include "bosses/snake/TimeAnomaly.h"
#include "engine/draw/LineRenderer.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/sound/Sound.h"
#include "engine/sound/SoundBank.h"
#include "flow/game/GameController.h"
#include "flow/loading/LevelLoadingHelper.h"
#include "input/Player.h"
#include "input/PlayerInput.h"
#include "input/vibration/VibrationManager.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/missiles/BossMissiles.h"
#include "wingmen/FormationTarget.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"

namespace Vask {

// Fixture for the tests that start at a chosen phase. They share one level and two helpers that
// act on whatever is active at the moment of the call, so planes or meteors that appear later are
// not covered by an earlier call.
class SnakeFight : public BossProof {
protected:
    static constexpr char level[] = "LEVEL_AXIS_05_05";

    // The level must be open before the boss is looked up, so the reference is fetched last. It is
    // typed, which gives the tests the snake's own fields without a cast.
    Boss_Snake& OpenAt(int phase, int players = 1) {
        OpenFight({.level = level, .players = players}, phase);
        return TheBoss<Boss_Snake>();
    }
    // Kills just the meteors in flight at this moment. Waits therefore call it from inside their
    // condition, so that it runs again at each check and catches later volleys too.
    static void ShootMeteorsDown() {
        for (SnakeMeteor* meteor : engine::FindAllAnywhere<SnakeMeteor>(engine::ActiveOnly))
            if (meteor->state == ProjectileState::FLYING) meteor->healthHandler->KillIt(nullptr, true);
    }
    /// Holds the squad's fire, so that only the test hurts the boss.
    static void HoldAllFire() {
        for (Wingman* pilot : WingmanManager::Instance()->GetGoodGuys(true, false)) pilot->shootingHandler->SetBlockedFromExternal(true);
    }
};

TEST_F(BossProof, Snake) {
    // The counter lives in the closure, so the helper acts on calls 30, 60, 90 and so on. It must
    // be mutable for that, and the copy handed to Prove counts for itself.
    const auto fight = [frame = 0](Boss& boss) mutable {
        if (++frame % 30) return;
        auto& snake = dynamic_cast<Boss_Snake&>(boss);
        HealthHandler& health = *snake.snake->healthHandler;
        // Direct damage stops at METEORS, where the fight moves on by other means. Before that
        // each hit takes 4 percent of the full bar, rounded up: with 1010 health that is 40.4, so
        // 41.
        if (snake.currentPhaseIndex < Boss_Snake::METEORS) health.DealDamage(std::ceil(health.currentMaxHp * 0.04f), nullptr, true);
        for (SnakeMeteor* meteor : engine::FindAllAnywhere<SnakeMeteor>(engine::ActiveOnly))
            if (meteor->state == ProjectileState::FLYING) meteor->healthHandler->KillIt(nullptr, true);
        // The last phase counts hits instead of health. The counter is raised only once the snake
        // is ready for it.
        if (snake.snake->readyForTheFinalBlow) snake.snake->FinalBlowCounter += 10;
    };
    Prove({.level = "LEVEL_AXIS_05_05", .help = fight});
}

TEST_F(BossProof, CarrierAndSnakeAreNeverSilent) {
    for (const char* level : {"LEVEL_AXIS_04_05", "LEVEL_AXIS_05_05"}) {
        SCOPED_TRACE(level);
        OpenFight({.level = level});
        const auto idleSounds = [] {
            std::vector<engine::PlayedSound> sounds = engine::Sound::Playing();
            // A sound may have no group, so that is tested before the name is read; such sounds
            // are dropped as well.
            std::erase_if(sounds, [](const auto& sound) { return !sound.Group() || sound.Group()->Name() != "BossIdle"; });
            return sounds;
        };
        StepUntil([&] { return !idleSounds().empty(); }, 2);
        // Silencing the first idle sound by hand makes the next wait prove that another one
        // starts, not that the old one is still playing.
        for (engine::PlayedSound& sound : idleSounds()) sound.Stop();
        StepUntil([&] { return !idleSounds().empty(); }, 1);
    }
}

TEST_F(SnakeFight, AMeteorThatGetsThroughTurnsTimeBack) {
    Boss_Snake& boss = OpenAt(Boss_Snake::METEORS);
    HoldAllFire();
    const int volleys = boss.p5MeteorCountTotal;
    EXPECT_GT(volleys, 1);
    HealthHandler& health = *boss.snake->healthHandler;
    // No meteor is shot during this wait, so one can get through. From the next wait on every
    // flying one is shot down, and the counter must then stand at exactly 1.
    StepUntil([&] { return health.hp > 2; }, 40);
    StepUntil([&] { ShootMeteorsDown(); return boss.currentPhaseIndex == Boss_Snake::TIME_ZONES; }, 60);
    EXPECT_EQ(boss.timeWarpCounter, 1);
    EXPECT_FALSE(boss.IsKilled());

    StepUntil([&] { return !boss.snake->IsSnakeOutsideVisibleArea(); }, 20);
    EXPECT_EQ(boss.snake->faction, boss.faction) << "the squad's shots hit it again";
    boss.EndCurrentPhase();
    StepUntil([&] { return boss.currentPhaseIndex == Boss_Snake::METEORS; }, 10);
    // The index changes first; two more steps give the new phase time to set its number of
    // volleys, which must now equal the one time warp and no longer the larger number from the
    // start.
    Step(2);
    EXPECT_EQ(boss.p5MeteorCountTotal, 1) << "one volley for each meteor that got through";
    // This time no meteor is let through, so the same phase leads on to CONVERSION instead of back
    // to TIME_ZONES, and the warp counter is cleared.
    StepUntil([&] { ShootMeteorsDown(); return boss.currentPhaseIndex == Boss_Snake::CONVERSION; }, 60);
    EXPECT_EQ(boss.timeWarpCounter, 0);
    EXPECT_LE(health.hp, 2);
}

TEST_F(SnakeFight, NobodyIsHurtBetweenItsBars) {
    Boss_Snake& boss = OpenAt(Boss_Snake::FORCE_FIELD, 2);
    const auto bars = CinematicBarsController::OfLevel();
    const auto isSafe = [](const Wingman* pilot) { return pilot->healthHandler->isImmortal(); };
    // The second player is out when the first bars come, so the check on the whole squad also
    // covers a plane that returns while they are shown.
    Kill(PlayerPlane(1));
    for (const int phase : {Boss_Snake::FORCE_FIELD, Boss_Snake::FEEDING, Boss_Snake::HANGING}) {
        SCOPED_TRACE(phase);
        // Both conditions are needed: the index can already name the phase while the bars are
        // still on screen, and during that time the squad is meant to be immortal.
        StepUntil([&] { return boss.currentPhaseIndex == phase && !bars->CurrentlyActive(); }, 60);
        StepSeconds(1);
        EXPECT_FALSE(isSafe(PlayerPlane()));
        boss.EndCurrentPhase();
        StepUntil([&] { return bars->CurrentlyActive(); }, 5);
        const auto squad = WingmanManager::Instance()->GetLevelWingmen();
        EXPECT_TRUE(std::ranges::all_of(squad, isSafe)) << "also those who come back meanwhile";
        if (phase == Boss_Snake::HANGING) continue;
        // The wait ends on whichever comes first, the snake leaving the view or the player losing
        // protection. The check after it tells them apart: if protection ended first, the snake is
        // still visible and the test fails.
        StepUntil([&] { return boss.snake->IsSnakeOutsideVisibleArea() || !isSafe(PlayerPlane()); }, 20);
        EXPECT_TRUE(boss.snake->IsSnakeOutsideVisibleArea()) << "it still flees through the squad";
    }
    StepUntil([&] { return boss.currentPhaseIndex == Boss_Snake::TIME_ZONES && !bars->CurrentlyActive(); }, 60);
    const auto squad = WingmanManager::Instance()->GetGoodGuys(false, false);
    StepUntil([&] { return std::ranges::none_of(squad, isSafe); }, 15);
}

TEST_F(SnakeFight, ItAnswersABeamAsOftenAsAQuickGun) {
    OpenFight({.level = level, .prepare = [] { LevelLoadingHelper::wishes->aircraft = "Comet"; }});
    Boss_Snake& boss = TheBoss<Boss_Snake>();
    // The callback is turned into a plain function pointer and so cannot capture anything. The
    // count is static for that reason and must be reset by hand, since it outlives the test.
    static int answers;
    answers = 0;
    boss.phases[0].WeaponsInSlot(0).front()->shootingHandler->projectileModifications.Add(+[](Projectile*) { ++answers; });
    boss.snake->retaliationLimit = 1;
    for (Wingman* pilot : WingmanManager::Instance()->GetAllActiveWingmen(false)) pilot->shootingHandler->SetBlockedFromExternal(true);
    const SceneObject& body = *boss.snake->segmentTransform[8];
    StepUntil([&] { return BattleArea::Instance()->IsInsideBattleArea(body.Position()); }, 20);
    HoldFire();
    // The plane is put 3 units below the ninth segment before each step, so the beam stays on a
    // body that keeps moving. 180 frames at 60 per second are three seconds.
    for (int frame = 0; frame < 180; ++frame) {
        PlayerPlane()->object->SetPosition(body.Position() - Vec3(0, 3, 0));
        Step();
    }
    // Two beams, ten answers a second each, three seconds: 60 are expected, and 57 to 63 pass.
    EXPECT_NEAR(answers, 2 * 10 * 3, 3) << "two beams for three seconds";
}

TEST_F(SnakeFight, ItSwallowsPilotsWholeAndHealsLessEachTime) {
    Boss_Snake& boss = OpenAt(Boss_Snake::FEEDING);
    HoldAllFire();
    Snake& snake = *boss.snake;
    const auto squad = [] { return WingmanManager::Instance()->GetAllActiveWingmen(false); };
    // Larger than any real meal, so the first comparison passes and only the second meal is
    // measured against an earlier one.
    float healedBefore = 1e9f;
    for (int meal = 0; meal < 2; ++meal) {
        Ref<Wingman> victim = squad().front();
        // An immortal pilot is no fair start: the protection given during the previous meal has to
        // run out first.
        StepUntil([&] { return !victim->healthHandler->isImmortal(); }, 20);
        const float before = snake.healthHandler->hp;
        StepUntil([&] {
            // In front of the mouth, because a touch of the snake's body kills at once.
            victim->object->SetPosition(snake.swallowAnchor->Position() + 0.7f * snake.head->Up());
            // Being swallowed shows in the hierarchy: the plane becomes a child of the anchor in
            // the mouth. Until then it is moved back in front of the mouth at each check, as the
            // head does not keep still.
            return victim->object->Parent() == snake.swallowAnchor;
        }, 20);
        const float healed = snake.healthHandler->hp - before;
        EXPECT_GT(healed, 0);
        EXPECT_LT(healed, healedBefore);
        healedBefore = healed;
        for (const Wingman* other : squad()) EXPECT_TRUE(other->healthHandler->isImmortal());
        StepUntil([&] { return victim->IsDead; }, 6);
        EXPECT_NEAR(victim->object->LocalScale().x, 1, 0.3f) << "it comes back as large as it was";
        StepUntil([&] { return std::ranges::none_of(squad(), [](const Wingman* other) { return other->healthHandler->isImmortal(); }); }, 15);
    }
}

TEST_F(SnakeFight, EggsHatchUnlessTheyAreShot) {
    Boss_Snake& boss = OpenAt(Boss_Snake::HANGING);
    HoldAllFire();
    // An egg that is not ready to be used is one that lies in the level. The result is null while
    // there is none, which lets the same lambda serve as the condition of a wait and as the source
    // of the egg.
    const auto laid = [&]() -> SnakeEgg* {
        const auto found = std::ranges::find(boss.eggs, false, &SnakeEgg::IsReadyToBeUsed);
        return found == boss.eggs.end() ? nullptr : found->Get();
    };
    StepUntil([&] { return laid(); }, 40);
    SnakeEgg& shot = *laid();
    StepSeconds(1);
    shot.healthHandler->KillIt(nullptr, false);
    // A shot egg goes back to the ready ones at once and must leave no enemy behind.
    EXPECT_TRUE(shot.IsReadyToBeUsed);
    EXPECT_TRUE(Enemies().empty());

    StepUntil([&] { return !Enemies().empty(); }, 40);
    Aircraft& hatchling = *Enemies().front();
    EXPECT_GT(boss.eggSpawnMods.healthModifier, 1);
    EXPECT_NEAR(hatchling.healthHandler->hp, float(Record<AircraftData>("SnakeHatchling").baseHealth) * boss.eggSpawnMods.healthModifier, 1);
    const Vec3 nest = hatchling.object->Position();
    StepSeconds(1);
    EXPECT_GT(glm::distance(nest, hatchling.object->Position()), 0.3f);

    Kill(&hatchling);
    // The reference is kept through death on purpose of reuse: the same object must first go
    // inactive and then be activated again by a later egg. Without this wait, the next one could
    // be met by its first life.
    StepUntil([&] { return !hatchling.object->IsActive(); });
    StepUntil([&] { return hatchling.gotActivated(); }, 120);
    for (const auto& entry : hatchling.baseRenderer) EXPECT_TRUE(entry.renderer->IsEnabled()) << "it is seen in its second life, too";
    boss.EndCurrentPhase();
    StepSeconds(6);
    EXPECT_TRUE(std::ranges::all_of(boss.eggs, &SnakeEgg::IsReadyToBeUsed)) << "all go with the phase";
}

TEST_F(SnakeFight, ItSwingsItsHeadOverTheSquad) {
    const Boss_Snake& boss = OpenAt(Boss_Snake::HANGING);
    HoldAllFire();
    StepUntil([&] { return boss.snake->headRotation == Snake::HeadRotation::PINGPONG; }, 30);
    for (int second = 0; second < 3; ++second) {
        StepSeconds(1);
        // The head looks along its Up axis, the same axis that places a victim before the mouth. A
        // negative y means that it points down at the squad.
        EXPECT_LT(boss.snake->head->Up().y, 0) << "it never swings over its own neck";
    }
}

TEST_F(SnakeFight, TimeZonesHurryOrHealWhoeverIsInside) {
    Boss_Snake& boss = OpenAt(Boss_Snake::TIME_ZONES);
    PlayerAircraft& player = *PlayerPlane();
    // Holds the player in the zone by setting the position before each step, so a moving zone
    // cannot slip away. The time is cut to whole frames: 0.5 seconds give 30, 2.5 give 150.
    const auto waitIn = [&](const Ref<TimeAnomaly>& zone, float seconds) {
        StepUntil([&] { return zone->inUse; }, 30);
        for (int frame = 0; frame < int(seconds * 60); ++frame) {
            player.object->SetPosition(zone->object->Position());
            Step();
        }
    };
    // Other hits must not disturb the health measured below, while healing still has to work.
    player.healthHandler->SetImmortal(true);
    const float calm = player.shootingHandler->shootingRateModifier;
    waitIn(boss.p4DamageAnomaly, 0.5f);
    EXPECT_FLOAT_EQ(player.shootingHandler->shootingRateModifier, calm * boss.p4ShootingRateMod);
    EXPECT_FLOAT_EQ(player.healthHandler->damageAmplifier, boss.p4DamageAmplifierMod);

    const float hurt = player.healthHandler->hp = player.healthHandler->currentMaxHp / 2;
    waitIn(boss.p4HealingAnomaly, 2.5f);
    // The quicker fire must end with the first zone, not carry over into the second.
    EXPECT_FLOAT_EQ(player.shootingHandler->shootingRateModifier, calm);
    // In 2.5 seconds two full seconds of healing are expected, with one second's worth of
    // tolerance either way.
    EXPECT_NEAR(player.healthHandler->hp, hurt + 2 * boss.p4AnomalyHealPerSecond, boss.p4AnomalyHealPerSecond);
}

TEST_F(SnakeFight, ItsEyesHoldTheLeaderUntilItIsBeaten) {
    Boss_Snake& boss = OpenAt(Boss_Snake::CONVERSION);
    HoldAllFire();
    HealthHandler& leader = *PlayerPlane()->healthHandler;
    const auto* lightning = boss.leftString->Get<engine::LineRenderer>();
    EXPECT_LE(boss.currentHealth(), 2) << "from now on hits are counted, not health";
    const float untouched = leader.hp = leader.currentMaxHp;
    StepSeconds(1.5f);
    EXPECT_LT(leader.hp, untouched) << "the leader is hurt even before its eyes are lit";
    // A width of zero means that the lightning is not lit, so the damage just measured came
    // without it.
    EXPECT_EQ(lightning->startWidth, 0);
    StepUntil([&] { return lightning->startWidth > 0; }, 20);
    // A quarter of the needed hits leaves three quarters of the bar: with 200 hits, 50 are counted
    // and 150 / 200 is 0.75.
    boss.snake->FinalBlowCounter = boss.p6HitsTillSnakeIsDefeated / 4;
    EXPECT_NEAR(boss.currentHealth() / boss.maxHealth, 0.75f, 0.01f) << "the boss's bar shows how many hits are left";
    const float before = leader.hp = leader.currentMaxHp;       // so that only later hits count
    StepSeconds(2.5f);
    // The wait of 2.5 seconds is longer than one second, so at least one second's damage must be
    // gone.
    EXPECT_LE(leader.hp, before - boss.p6ConversionDPS);
    EXPECT_GT(lightning->startWidth, 0);
    boss.EndCurrentPhase();
    StepSeconds(1);
    EXPECT_EQ(lightning->startWidth, 0);
}

TEST_F(SnakeFight, ItConvertsTheNextLeaderOnceTheFirstIsOut) {
    Boss_Snake& boss = OpenAt(Boss_Snake::CONVERSION, 2);
    HoldAllFire();
    const auto* lightning = boss.leftString->Get<engine::LineRenderer>();
    const PlayerAircraft* next = PlayerPlane(1);
    // Each plane gets its own pad number; otherwise the vibration could not be told apart by
    // player.
    for (const int pad : {0, 1}) PlayerPlane(pad)->player->input->gamePadIndex = pad;
    const auto isFelt = [](int pad) { return VibrationManager::GetValue(pad).LeftValue.HighAmplitude > 0; };
    StepUntil([&] { return lightning->startWidth > 0; }, 20);
    StepUntil([&] { return isFelt(0); }, 1);
    EXPECT_FALSE(isFelt(1));
    // The leader must stay out for the lead to pass on: no extra life may bring him back, and his
    // health must be allowed to drop below one.
    Game()->availablePlayerExtraLives = 0;
    PlayerPlane()->healthHandler->keepHealthAtOne = false;
    Kill(PlayerPlane());
    StepUntil([&] { return WingmanManager::Instance()->leader == next; }, 10);
    StepSeconds(0.2f);
    EXPECT_GT(lightning->startWidth, 0);
    EXPECT_EQ(boss.snake->headPlayerTarget->target->transform(), next->object);
    EXPECT_TRUE(isFelt(1));
}

TEST_F(SnakeFight, TheBodyHangsTogetherAndTheFireHurtsOutside) {
    Boss_Snake& boss = OpenAt(Boss_Snake::FORCE_FIELD);
    const auto& body = boss.snake->segmentTransform;
    // Measures neighbours only: with segments at 0, 1 and 2.5 along a line the result is 1.5, not
    // 2.5.
    const auto widestGap = [&] {
        float widest = 0;
        for (std::size_t i = 1; i < body.size(); ++i) widest = std::max(widest, glm::distance(body[i]->Position(), body[i - 1]->Position()));
        return widest;
    };
    for (int second = 0; second < 12; ++second) {
        StepSeconds(1);
        EXPECT_LT(widestGap(), 1.4f);
    }
    while (boss.currentPhaseIndex < Boss_Snake::TIME_ZONES) {
        SkipPhase();
        StepSeconds(3);
        // After a skipped phase the body may stretch further than in calm flight, hence 2.6
        // instead of 1.4.
        EXPECT_LT(widestGap(), 2.6f) << "in phase " << boss.currentPhaseIndex;
    }

    PlayerAircraft& player = *PlayerPlane();
    // Starts from full health and keeps the plane at this x for 90 frames, so the result is the
    // loss of 1.5 seconds there. At the very edge of the damage radius that must still be at least
    // one second's damage.
    const auto lostAt = [&](float x) {
        player.healthHandler->hp = player.healthHandler->currentMaxHp;
        for (int frame = 0; frame < 90; ++frame) {
            player.object->SetPosition({x, -6.5f, 0});
            Step();
        }
        return player.healthHandler->currentMaxHp - player.healthHandler->hp;
    };
    EXPECT_GE(lostAt(boss.meteorStormDamageRadius), boss.meteorDPS);

    float burns = 0;
    for (const auto* fire : boss.meteorStorm->object->GetAllInChildren<engine::ParticleSystem>(engine::ActiveOnly))
        burns = std::max(burns, fire->shape.radius * fire->object->Scale().x);
    // The extent is half the height of the area, and times 21 / 9 it becomes half the width of a
    // 21:9 screen: 9 units up give 21 to the side.
    EXPECT_GT(burns, BattleArea::Instance()->battleAreaBounds.extents.y * 21 / 9) << "the fire is seen wherever it hurts, even at the sides of a wide screen";
}

} // namespace Vask
