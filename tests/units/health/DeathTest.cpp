/*
 * Kills an aircraft under each of three death handlers and follows how it leaves play. Add builds
 * the aircraft on the handler's own object, Kill starts the death, and stepped frames or clip
 * events carry it on to the moment the object is switched off. The tests also check that what the
 * death changed is put back, so the aircraft can be used again.
 */
#include "units/Sky.h"

#include "engine/animation/Animator.h"
#include "units/health/SpecialDeathHandlers.h"
#include "units/health/WeakSpot.h"

using namespace Vask;

namespace {

class DeathTest : public Sky {
protected:
    /// Puts an aircraft with a turret into play.
    Aircraft* Add(const engine::Ref<DeathHandler>& handler) {
        // The turret has to exist before Initialize, which looks it up by localPath to make the
        // weak spot.
        AircraftData record;
        record.colliderData.AddCollider({});
        record.weakSpotData.resize(1);
        record.weakSpotData[0].localPath = "Turret";
        record.weakSpotData[0].isOptional = true;
        auto* aircraft = handler->object->Add<Aircraft>();
        Make("Turret", aircraft->object);
        aircraft->Initialize(AircraftSetup{.faction = FACTION::AXIS, .aircraftData = record});
        aircraft->SetGotActivated(true);
        return aircraft;
    }
    static void Kill(const Aircraft* aircraft) { aircraft->healthHandler->KillIt(nullptr, false); }
};

} // namespace

TEST_F(DeathTest, AHeavyCraftSinksForLong) {
    auto* handler = Make<JunkerDeathHandler>();
    // Equal limits take chance out of the fall time, so the frame counts below hold in each run.
    handler->timeForCrashDownMin = handler->timeForCrashDownMax = 1;
    Aircraft* junker = Add(handler);
    const float size = junker->object->LocalScale().x;
    Kill(junker);
    EXPECT_TRUE(junker->weakSpots[0]->isDead);
    // After 330 frames it is still falling and has shrunk by over a quarter; by frame 370 it is
    // gone and has its size back.
    Step(330);
    EXPECT_TRUE(junker->object->IsActive());
    EXPECT_LT(junker->object->LocalScale().x, size * 0.75f);
    EXPECT_GT(junker->object->Position().y, 1);
    Step(40);
    EXPECT_FALSE(junker->object->IsActive());
    EXPECT_FLOAT_EQ(junker->object->LocalScale().x, size);
}

TEST_F(DeathTest, AnAirshipIsGoneWhenItsClipSaysSo) {
    auto* handler = Make<ZeppelinDeathHandler>();
    SceneObject* hull = Make("Hull", handler->object);
    auto* animator = hull->Add<engine::Animator>();
    auto* receiver = hull->Add<ZeppelinAnimationEventReceiver>();
    Aircraft* airship = Add(handler);
    EXPECT_FALSE(animator->IsEnabled());
    Kill(airship);
    EXPECT_TRUE(animator->IsEnabled());
    // However long it takes, the airship waits for its clip: DeathEvent hides the turret, and
    // ReparentEvent then ends the death.
    Step(600);
    SceneObject* turret = airship->weakSpots[0]->object;
    EXPECT_TRUE(turret->IsActive());
    receiver->DeathEvent();
    EXPECT_FALSE(turret->IsActive());
    EXPECT_TRUE(airship->object->IsActive());
    receiver->ReparentEvent();
    EXPECT_FALSE(airship->object->IsActive());
    EXPECT_TRUE(turret->IsActiveSelf()) << "it can be used again";
    EXPECT_FALSE(animator->IsEnabled());
}

TEST_F(DeathTest, ASimpleOneAlwaysExplodesAtOnce) {
    auto* handler = Make<SimpleDeathHandler>();
    // A large value that would make the aircraft sink if this handler heeded it.
    handler->fallDown = 1000;
    Aircraft* aircraft = Add(handler);
    const float size = aircraft->object->LocalScale().x;
    Kill(aircraft);
    Step(100);
    EXPECT_GT(aircraft->object->LocalScale().x, size * 0.9f) << "it does not go down";
    Step(110);
    EXPECT_FALSE(aircraft->object->IsActive());
}
