/*
 * Plays fights against a train boss and checks its runs, its warning signs, the loss of its wagons
 * and its end. The fixture's helpers look the boss up at each call, so a fight must be open before
 * they are used. The tests steer the player, step the game until a condition holds and then
 * compare places, in world units or in those of the HUD. Whether the last wagon is immortal tells
 * them a warning from a run. The closing test needs no boss: it builds a wreck from scene objects
 * and times its destruction.
 */
#include "bosses/BossProof.h"
#include "bosses/common/BossWeapon.h"
#include "bosses/locomotive/Boss_Locomotive.h"
#include "bosses/locomotive/SignController.h"
#include "engine/animation/Animator.h"
#include "engine/draw/Camera.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GameController.h"
#include "hud/HUDManager.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/contacts/CollisionSystem.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/ShootingHandler.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

class LocomotiveProof : public BossProof {
protected:
    static constexpr char level[] = "LEVEL_ALLIES_02_05";
    // Phase indices count from zero, so the predicate holds throughout the third phase and, in the
    // two before it, only during a run.
    LocomotiveProof() { maySkip = [] { return Train().currentPhaseIndex == 2 || IsRunning(); }; }

    static Boss_Locomotive& Train() { return TheBoss<Boss_Locomotive>(); }
    // The last wagon is immortal during a warning and can be hurt during a run. The list must not
    // be empty, since back() would then be undefined.
    static bool IsRunning() { return !Train().wagons.back()->healthHandler->isImmortal(); }
    static long WagonsLeft() { return std::ranges::count(Train().wagons, false, [](const Ref<WeakSpot>& wagon) { return wagon->isDead; }); }
    // Anchor 0 stands for the whole train: its position and its up axis give the place and the
    // direction of a run.
    static Vec2 Place() { return Train().train[0]->object->Position(); }
    static Vec2 Ahead() { return Train().train[0]->object->Up(); }
    // The index names a place in the train, not a wagon. Wagons move up after a loss, so two calls
    // with the same index hit two different wagons. The damage is ten times the health that
    // Toughen gives.
    static void Destroy(std::size_t anchor) { Train().train[anchor]->anchoredWeakSpot->healthHandler->DealDamage(1e6f, nullptr, true); }
    // The sign is placed in HUD units and the train in world units, so a place goes through the
    // camera to a pixel and then into the HUD's rectangle. A pixel that cannot be converted yields
    // (0, 0).
    static Vec2 OnHud(Vec2 place) {
        const Vec3 pixel = CameraSystem::Instance()->gameCamera->WorldToScreen(Vec3(place, 0));
        return GameController::Instance()->hudManager->activeHUDRect->ScreenToLocal(Vec2(pixel)).value_or(Vec2(0));
    }
    static Vec2 SignOnHud() { return Train().warningSign->object->Get<engine::RectTransform>()->AnchoredPosition(); }
    /// Makes the player immortal, and the train so tough that the squad cannot destroy it.
    static void Toughen() {
        for (const Ref<WeakSpot>& part : Train().bossWeakSpotList)
            if (!part->isDead) part->healthHandler->SetSpawnHP(1e5f, 1e5f);
        // A test that wants to see the player hurt has to switch this off again.
        engine::FindAnywhere<PlayerAircraft>()->healthHandler->godMode = true;
    }
    // Waiting for the end of a run alone would return at once during a warning, so this first
    // waits for a run to begin. Called during a run, it waits just for that run's end.
    void NextWarning() {
        StepUntil(IsRunning);
        StepUntil([] { return !IsRunning(); });
    }
};

TEST_F(LocomotiveProof, Locomotive) { Prove({.level = level, .patience = 90}); }

TEST_F(LocomotiveProof, StraightRunsAimAtThePlayerAndASkipInAWarningEndsOneRunOnly) {
    OpenFight({.level = level});
    Toughen();
    Train().EndCurrentPhase();
    EXPECT_EQ(WagonsLeft(), 8);
    // Each pass steers the player first and expects the next run to be laid through that place.
    // The directions have length 1, because they are compared with the train's up vector by
    // distance.
    const struct { Vec2 player, ahead; } runs[] = {{{-5, 2}, {1, 0}}, {{5, -5}, {-1, 0}}, {{-4, -3}, {0, 1}}, {{4, 1}, {-1, 0}}};
    for (const auto& run : runs) {
        Steer(run.player);
        // The address equals the start of the array in the first pass only. So the run that was
        // skipped must end within a second, and the later ones must last longer.
        const bool isSkipped = &run == runs;
        StepUntil(IsRunning);
        EXPECT_EQ(StepUntil([] { return !IsRunning(); }) < 1, isSkipped);
        EXPECT_LT(glm::distance(Ahead(), run.ahead), 0.1f);
        // This cross product measures how far a vector leads off the line of the run. For ahead
        // (1, 0), the way (3, 2) gives 3 * 0 - 2 * 1 = -2, while (3, 0) gives 0.
        const auto aside = [&](Vec2 way) { return way.x * run.ahead.y - way.y * run.ahead.x; };
        EXPECT_NEAR(aside(Vec2(PlayerPlane()->object->Position()) - Place()), 0, 0.5f);
        EXPECT_NEAR(aside(SignOnHud() - OnHud(Place())), 0, 50) << "the sign shows another way than the train's";
        const Vec2 sign = SignOnHud(), start = Place();
        // The player crosses to the other side during the warning, so a train or sign that still
        // followed him would show in the checks below.
        Steer({run.player.x < 0 ? 7 : -7, run.player.y});
        StepUntil(IsRunning);
        EXPECT_EQ(SignOnHud(), sign);
        for (int i = 0; i < 8; ++i) {
            StepSeconds(0.2f);
            EXPECT_NEAR(aside(Place() - start), 0, 0.01f) << "it leaves its line";
        }
    }
}

TEST_F(LocomotiveProof, ASignStaysOverItsPlaceWhileATabletsViewPans) {
    OpenFight({.level = level, .isTablet = true});
    Toughen();
    // The next entry is then a vertical one, which is why x is the coordinate compared at the end.
    Train().horizontalEntriesBeforeVertical = 0;
    Steer({-1, -3});
    NextWarning();
    Steer({7, -3});
    StepUntil(IsRunning);
    // OnHud is asked after the view has panned, so the sign must have moved along with the place
    // it marks.
    EXPECT_NEAR(SignOnHud().x, OnHud(Place()).x, 50);
}

TEST_F(LocomotiveProof, GapsCloseAndTheThirdLossSparesTheRest) {
    OpenFight({.level = level});
    Toughen();
    Boss_Locomotive& boss = Train();
    const auto canBeTouched = [](const Ref<WeakSpot>& wagon) {
        return std::ranges::count(CollisionSystem::Instance()->Registered(), wagon->colliderHandler->Colliders.front().get()) > 0;
    };
    // Wagon 2 must have been touchable once, or finding it untouchable after its loss would prove
    // nothing.
    StepUntil([&] { return canBeTouched(boss.wagons[2]); });
    Destroy(0);
    EXPECT_FALSE(boss.locomotive->isDead);
    // Anchor 2 starts with wagons[1]. The first blow destroys it, wagons[2] moves up and takes the
    // second, and wagons[3] inherits the anchor. With 8 - 2 = 6 wagons left, anchor 7 is empty.
    Destroy(2);
    Destroy(2);
    EXPECT_EQ(boss.train[2]->anchoredWeakSpot, boss.wagons[3]);
    EXPECT_FALSE(boss.train[7]->anchoredWeakSpot);
    // The wagon belongs to its new anchor at once but still hangs more than 7 units behind it, and
    // closes the gap in the seconds that follow.
    EXPECT_LT(boss.wagons[3]->object->LocalPosition().y, -7) << "it has not jumped";
    StepSeconds(3.5f);
    EXPECT_FALSE(canBeTouched(boss.wagons[1]) || canBeTouched(boss.wagons[2])) << "what is gone kills nobody";
    EXPECT_NEAR(boss.wagons[3]->object->LocalPosition().y, 0, 0.01f);

    StepUntil(IsRunning);
    // The first blow is the third loss, 8 - 3 = 5, and the second must not cost another wagon.
    Destroy(1);
    Destroy(1);
    EXPECT_EQ(WagonsLeft(), 5);
    StepUntil([&] { return !boss.wagons.back()->isDead && boss.runWay; });
    EXPECT_EQ(WagonsLeft(), 5) << "the next phase brings none back";
    EXPECT_EQ(boss.wagons.back()->healthHandler->hp, boss.phase2WagonHealth);
}

TEST_F(LocomotiveProof, FalseSignsGrowInNumberAsFarAsSignsAndPlacesGo) {
    OpenFight({.level = level}, 1);
    Toughen();
    Boss_Locomotive& boss = Train();
    const auto falseSigns = [&] {
        return std::ranges::count(boss.distractingSigns, SignController::SignState::START, [](const auto& sign) { return sign->state; });
    };
    EXPECT_EQ(falseSigns(), 1);
    // Each lost wagon adds a false sign. It has to be destroyed during a run, and NextWarning then
    // waits for the end of that same run.
    for (const int expected : {2, 3}) {
        StepUntil(IsRunning);
        Destroy(1);
        NextWarning();
        EXPECT_EQ(falseSigns(), expected);
    }
    // With every run on the same way as the current one, no other place is left for a false sign.
    // The train must still run.
    for (BossSubPhase& run : boss.phases[1].subPhaseList) run.currentFlightData = boss.runWay;
    NextWarning();
    EXPECT_EQ(falseSigns(), 0);
    StepUntil(IsRunning, 5);
}

TEST_F(LocomotiveProof, AloneItBurnsRamsAndComesBackAndTakesItsTurretsAlong) {
    OpenFight({.level = level}, 2);
    Toughen();
    Boss_Locomotive& boss = Train();
    // The callbacks are plain function pointers and cannot capture, so the counters are static and
    // need a reset at the start.
    static int flames, shots;
    flames = shots = 0;
    boss.currentWeapons()[1]->shootingHandler->projectileModifications.Add(+[](Projectile*) { ++flames; });
    boss.phases[0].bossWeaponUnits.back()->shootingHandler->projectileModifications.Add(+[](Projectile*) { ++shots; });
    Steer({-7, -4});
    StepUntil([&] { return boss.phase3IsRamming; });
    EXPECT_GT(flames, 0);
    const Vec2 home = Place();
    StepUntil([&] { return glm::distance(Place(), Vec2(PlayerPlane()->object->Position())) < 1; }, 5);

    // Puts a fully healed pilot onto the train for two frames and reports any loss of health.
    // Keeping his health at one lets him survive a deadly touch; godMode stays off afterwards.
    const auto hurtsWhoTouchesIt = [&] {
        HealthHandler& pilot = *PlayerPlane()->healthHandler;
        pilot.godMode = false;
        pilot.keepHealthAtOne = true;
        pilot.Heal(pilot.currentMaxHp, nullptr);
        PlayerPlane()->object->SetPosition(Vec3(Place(), 0));
        Step(2);
        return pilot.hp < pilot.currentMaxHp;
    };
    StepUntil([&] { return !boss.phase3IsRamming; }, 5);
    StepUntil([&] { return Place().y > -3; }, 5);
    EXPECT_FALSE(hurtsWhoTouchesIt()) << "it comes back from behind the squad";
    EXPECT_TRUE(boss.locomotive->IsFreeTo(Freedom::BE_TOUCHED)) << "shots hit it on its way";
    StepUntil([&] { return glm::distance(Place(), home) < 0.2f; }, 5);
    Step(5);
    EXPECT_TRUE(hurtsWhoTouchesIt());
    EXPECT_GT(shots, 0);
    EXPECT_LT(glm::distance(Vec2(boss.wagons.back()->object->Position()), Boss::InBattleArea(boss.p3TurretPositions[2])), 0.3f);

    Destroy(0);
    Step(2);
    EXPECT_EQ(WagonsLeft(), 0);
    // A piece that flies must have left the boss's hierarchy, and the animator must be off, or
    // they could go on moving it.
    StepUntil([&] { return boss.components[0]->state == DestructionComponent::DestructionState::Flying; });
    EXPECT_FALSE(boss.components[0]->object->IsChildOf(*boss.object));
    EXPECT_FALSE(boss.bossAnimator->IsEnabled());
}

TEST_F(BattleTest, AShredderPlaysItsPhasesThenExplodesAndIsGone) {
    Open({});
    SceneObject* wreck = SceneObject::Make("Wreck");
    auto* hull = wreck->Add<engine::SpriteRenderer>();
    auto* smoke = SceneObject::Make("Smoke", wreck)->Add<engine::ParticleSystem>();
    auto* piece = SceneObject::Make("Piece", wreck)->Add<DestructionComponent>();
    auto* shredder = wreck->Add<BossShredder>();
    smoke->emission.rate = 40;
    piece->countdown = 0.5f;
    piece->flyingTime = 1;
    piece->emissionVector = {0, 3};
    shredder->finalExplosion = SceneObject::Make("Blast", wreck)->Add<engine::ParticleSystem>();
    shredder->phases.resize(2);
    ShredderPhase& first = shredder->phases[0];
    // Half of speed 4 for one second carries the wreck 2 units to the right, and the smoke's rate
    // of 40 is down to about 20 at half time.
    first.duration = 1;
    first.motionCurve = engine::Curve::Constant(0.5f);
    first.speedVector = {4, 0};
    first.effects = {smoke};
    first.components = {piece};
    shredder->phases[1].finalScale = Vec3(0.5f);
    shredder->Setup(ALTITUDE_ENUM::HIGH);
    shredder->TriggerDestruction();

    StepSeconds(0.5f);
    EXPECT_NEAR(smoke->emission.rate.max, 20, 3);
    EXPECT_NEAR(StepUntil([&] { return !hull->IsEnabled(); }), 0.6f, 0.1f);
    EXPECT_NEAR(wreck->Position().x, 2, 0.1f);
    EXPECT_EQ(wreck->LocalScale().x, 0.5f);
    EXPECT_TRUE(shredder->finalExplosion->IsEnabled());
    EXPECT_NEAR(StepUntil([&] { return !wreck->IsActive(); }), 1, 0.1f);
    // The piece breaks off after 0.5 seconds, when the wreck has gone about 1 unit, and then flies
    // 3 units up instead of following the wreck to x = 2.
    EXPECT_LT(glm::distance(Vec2(piece->object->Position()), Vec2(1.2f, 3)), 0.2f) << "it went its own way from where it broke off";
}

} // namespace Vask
