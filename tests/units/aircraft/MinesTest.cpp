/*
 * Drives mines, a rotor and a delayed trigger by hand and checks when each of them acts. Most
 * tests set the frame time in VaskTime themselves and call UpdateMe directly, so the results
 * follow from the number of calls; the trigger test steps the scene instead.
 */
#include "units/Sky.h"

#include "core/time/VaskTime.h"
#include "engine/animation/Animator.h"
#include "units/AnimDelayedTrigger.h"
#include "units/aircraft/Mines.h"
#include "units/aircraft/RotorAnimator.h"
#include "weapons/guns/ShootingHandler.h"

using namespace Vask;

namespace {

class MinesTest : public Sky {
protected:
    // Gives the unit two default colliders, because the tests use index 0 as the body and index 1
    // as the sensor.
    template<class T>
    T* Lay() {
        AircraftData record;
        record.colliderData.AddCollider({});
        record.colliderData.AddCollider({});
        auto* mine = Make<T>();
        mine->Initialize(AircraftSetup{.faction = FACTION::AXIS, .aircraftData = record});
        mine->SetGotActivated(true);
        return mine;
    }
};

} // namespace

TEST_F(MinesTest, AMineThatSensesAPlayerGoesOffLater) {
    auto* mine = Lay<CrowMine>();
    user->playerHealth = 100;
    auto* visitor = Lay<Aircraft>();
    Collider& sensor = *mine->colliderHandler->Colliders[1];
    Collider& nose = *visitor->colliderHandler->Colliders[0];
    // Each step counts as half a second, so wait(6) stands for three seconds.
    const auto wait = [&](int steps) {
        VaskTime::gameplayAndFX.deltaTime = 0.5f;
        for (int i = 0; i < steps; ++i) mine->UpdateMe();
    };
    mine->CollisionDetected(sensor, nose);
    wait(6);
    EXPECT_FALSE(mine->IsDead) << "it is no player";

    visitor->faction = FACTION::PLAYER;
    mine->CollisionDetected(sensor, nose);
    // Two seconds after the contact the mine is still whole; further down, five steps, or 2.5
    // seconds, are enough. The fuse therefore ends somewhere between the two.
    wait(4);
    EXPECT_FALSE(mine->IsDead);
    mine->SetGotActivated(false);
    // One update while the mine is deactivated must cancel the running fuse. Otherwise the three
    // seconds that follow would set it off.
    wait(1);
    mine->SetGotActivated(true);
    wait(6);
    EXPECT_FALSE(mine->IsDead) << "it has calmed down";

    mine->CollisionDetected(sensor, nose);
    wait(5);
    EXPECT_TRUE(mine->IsDead);
}

TEST_F(MinesTest, APoisonMineNeverFires) { EXPECT_TRUE(Lay<PoisonMine>()->shootingHandler->isBlockedFromExternal()); }

TEST_F(MinesTest, ARotorsWidthSwings) {
    auto* rotor = Make<RotorAnimator>();
    VaskTime::gameplayAndFX.deltaTime = 0.05f;
    // One width is expected for each update of 0.05 seconds, and a width may last for two updates.
    for (const float width : {1.3f, 1.3f, 1.0f, 0.9f, 0.9f, 1.2f}) {
        rotor->UpdateMe();
        EXPECT_FLOAT_EQ(rotor->object->LocalScale().x, width);
    }
}

TEST_F(MinesTest, ATriggerComesAfterItsDelay) {
    auto* trigger = Make<AnimDelayedTrigger>();
    auto* animator = Make<engine::Animator>(trigger->object);
    animator->states = std::make_shared<engine::AnimatorStates>();
    auto& states = animator->states->list;
    states.resize(2);
    states[0].ways = {{engine::Hash("SequenceTrigger"), engine::AnimatorStates::Way::When::Is, 1, 1}};
    // IsIn("Open") finds the state by this hash, so the animator has to leave state 0 by its one
    // way before the last check can hold.
    states[1].hash = engine::Hash("Open");
    Step();
    trigger->SetTrigger(0.5f);
    Step(25);
    EXPECT_FALSE(animator->IsIn("Open"));
    Step(10);
    EXPECT_TRUE(animator->IsIn("Open"));
}
