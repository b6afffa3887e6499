/*
 * Plays the fight against Boss_Helicopter phase by phase and checks its warnings, its dive, its
 * fake crash and its death. OpenAt starts a fresh fight at a given phase. Shots are counted by
 * callbacks hung on the guns' shooting handlers, which write to static counters. Those counters
 * outlive a single fight, so they are reset before they are used.
 */
#include "bosses/BossProof.h"
#include "bosses/common/BossWeapon.h"
#include "bosses/helicopter/Boss_Helicopter.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "level/timeline/LevelExecutionManager.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/shots/Projectile.h"

namespace Vask {

class HelicopterFight : public BossProof {
protected:
    Boss_Helicopter& OpenAt(int phase) {
        OpenFight({.level = "LEVEL_AXIS_01_05"}, phase);
        return TheBoss<Boss_Helicopter>();
    }
    /// Counts the shots of the last phase from now on.
    static void CountShots(const Boss_Helicopter& boss) {
        breaths = missiles = 0;
        const std::vector<Ref<BossWeapon>>& guns = boss.phases[2].bossWeaponUnits;
        // The plus sign turns the lambda into a plain function pointer, which cannot capture
        // anything, so the counters have to be static. The guns can be reached before their phase
        // begins. Calling this twice for one boss would count each shot twice.
        guns.at(0)->shootingHandler->projectileModifications.Add(+[](Projectile*) { ++breaths; });
        for (const std::size_t pod : {1, 2}) guns.at(pod)->shootingHandler->projectileModifications.Add(+[](Projectile*) { ++missiles; });
    }

    static inline int breaths, missiles;
};

TEST_F(BossProof, Helicopter) { Prove({.level = "LEVEL_AXIS_01_05"}); }

TEST_F(HelicopterFight, ItsGatlingsGlowUntilTheyFire) {
    Boss_Helicopter& boss = OpenAt(0);
    // The glow is switched off until the gun charges, so the search has to include inactive
    // objects.
    const SceneObject& charge = *boss.phases[0].bossWeaponUnits[0]->defaultWeapon()->object->GetInChildren<engine::ParticleSystem>(engine::WithInactive)->object;
    StepUntil([&] { return charge.IsActive(); }, 12);
    int frames = 0;
    // The comma counts the frame before the glow is tested. At 60 frames a second, 0.7 seconds are
    // 42 frames, so 38 to 46 pass.
    StepUntil([&] { return ++frames, !charge.IsActive(); }, 3);
    EXPECT_NEAR(frames, 0.7f * 60, 4);
}

TEST_F(HelicopterFight, ItWarnsBeforeItDivesWithFire) {
    using State = Boss_Helicopter::P2ActionStates;
    Boss_Helicopter& boss = OpenAt(1);
    static int flames;
    boss.phases[1].WeaponsInSlot(13).front()->shootingHandler->projectileModifications.Add(+[](Projectile*) { ++flames; });
    for (int dive = 0; dive < 2; ++dive) {
        StepUntil([&] { return boss.p2State == State::PREWARNING_DIVE; }, 30);
        const Vec3 place = boss.object->Position();
        flames = 0;
        // Stops 0.1 seconds before the warning ends, so the helicopter must still be warning,
        // nearly motionless and without a shot.
        StepSeconds(boss.p2DivePrewarnTime - 0.1f);
        EXPECT_TRUE(boss.p2State == State::PREWARNING_DIVE);
        EXPECT_LT(glm::distance(boss.object->Position(), place), 0.2f);
        EXPECT_EQ(flames, 0);

        float lowest = place.y, highest = place.y;
        // The extremes are gathered inside the condition because it sees the position all through
        // the dive. The path must go at least 1.5 units below the starting height and 1 unit above
        // it.
        StepUntil([&] {
            lowest = std::min(lowest, boss.object->Position().y);
            highest = std::max(highest, boss.object->Position().y);
            return boss.p2State == State::STRAFING;
        }, 10);
        EXPECT_EQ(flames, 1);
        EXPECT_LT(lowest, place.y - 1.5f);
        EXPECT_GT(highest, place.y + 1);
        // The product is negative only if the two x values have opposite signs, as with -3 and 4.
        // The second round repeats the check from the other side.
        EXPECT_LT(boss.object->Position().x * place.x, 0) << "it crosses the sky";
    }
}

TEST_F(HelicopterFight, ItsLastPhaseBeginsWithItsFakeCrashWhichLeavesItWhole) {
    Boss_Helicopter& boss = OpenAt(2);
    CountShots(boss);
    EXPECT_GT(boss.object->LocalScale().x, 0.95f);
    float smallest = 1, angle = boss.object->Angles().z, turn = 0, jerk = 0;
    StepUntil([&] {
        // The inner exchange yields the last angle and the outer one the last turn. Angles of 10,
        // 14 and 19 give turns of 4 and 5, and so a jerk of 1. DeltaAngle keeps the step past a
        // full circle from looking like a jump.
        const float before = std::exchange(turn, engine::DeltaAngle(std::exchange(angle, boss.object->Angles().z), boss.object->Angles().z));
        jerk = std::max(jerk, std::abs(turn - before));
        smallest = std::min(smallest, boss.object->LocalScale().x);
        EXPECT_NEAR(boss.colliderHandler->Colliders.front()->currentScaleFactor, boss.object->LocalScale().x, 0.01f) << "its collider shrinks with it";
        return boss.rotorState == Boss_Helicopter::RotorState::ONE_ACTIVE;
    }, 12);
    EXPECT_NEAR(smallest, 0.6f, 0.01f);
    EXPECT_LT(jerk, 3) << "it turns back without a jerk";
    // The rotor state is the zero point of this timetable: silence is checked at 1.9 and 2.4
    // seconds, and by 8.9 seconds both kinds of shot must have come.
    StepSeconds(1.9f);
    EXPECT_EQ(breaths + missiles, 0) << "its pods have not unfolded yet";
    StepSeconds(0.5f);
    EXPECT_EQ(breaths + missiles, 0) << "they glow first";
    StepSeconds(6.5f);
    EXPECT_GT(breaths, 0);
    EXPECT_GT(missiles, 0);
    EXPECT_NEAR(boss.object->LocalScale().x, 1, 0.001f);
    EXPECT_LT(std::abs(engine::DeltaAngle(boss.object->Angles().z, 180)), boss.p3WiggleAngleMax + 1);
    EXPECT_TRUE(boss.missileHolderLeft->IsActive());
}

TEST_F(HelicopterFight, ItsGunsFireHoweverLateTheLastPhaseBegins) {
    Boss_Helicopter& boss = OpenAt(1);
    CountShots(boss);
    StepSeconds(1);
    // While execution is blocked, the crash runs its course but the phase index stays at 1. The
    // guns must still start after the block is lifted, although the rotor state changed long
    // before.
    Game()->levelExecutionManager->BlockExecution(true);        // as happens when a dead player returns
    boss.EndCurrentPhase();
    StepUntil([&] { return boss.rotorState == Boss_Helicopter::RotorState::ONE_ACTIVE; }, 12);
    StepSeconds(3);
    EXPECT_EQ(boss.currentPhaseIndex, 1);
    Game()->levelExecutionManager->BlockExecution(false);
    StepUntil([] { return breaths > 0 && missiles > 0; }, 15);
}

// At 1 and 4 seconds the fake crash is still under way, and at 8 it is over, so ONE_ACTIVE is
// expected only in the last round. In each case the helicopter must finish dying and shrink below
// 0.3.
TEST_F(HelicopterFight, WhoShootsItDownInItsFakeCrashHasWon) {
    for (const float seconds : {1.0f, 4.0f, 8.0f}) {
        SCOPED_TRACE(seconds);
        Boss_Helicopter& boss = OpenAt(2);
        StepSeconds(seconds);
        boss.EndCurrentPhase();
        StepUntil([&] { return boss.deathThroesFinished; }, 20);
        EXPECT_TRUE(boss.IsKilled());
        EXPECT_LT(boss.object->LocalScale().x, 0.3f);
        EXPECT_EQ(boss.rotorState == Boss_Helicopter::RotorState::ONE_ACTIVE, seconds > 6);
    }
}

} // namespace Vask
