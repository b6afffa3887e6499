/*
 * Runs a switcher of three steps on a clock set by hand and checks which objects are shown after
 * each stage. The first step, which has no delay, is done inside Activate, the others need ticks,
 * and the end is signalled after the last.
 */
#include "bosses/common/Switcher.h"
#include "core/time/VaskTime.h"
#include "support/SceneTest.h"

using namespace Vask;

namespace {

struct Listener : engine::Living {
    int ends = 0;
    void OnEnd() { ++ends; }
};

} // namespace

TEST_F(SceneTest, AGunGivesWayToItsWreckStepByStep) {
    auto* switcher = Make<Switcher>();
    Listener listener;
    switcher->onSwitchEnd.Add(&listener, &Listener::OnEnd);
    switcher->Activate();
    EXPECT_FALSE(switcher->active()) << "it has no steps";

    SceneObject* gun = Make("Gun");
    SceneObject* fire = Make("Fire");
    SceneObject* wreck = Make("Wreck");
    fire->SetActive(false);
    wreck->SetActive(false);
    switcher->switchItems.resize(3);
    switcher->switchItems[0].objectsToHide = {gun};
    switcher->switchItems[1].objectsToShow = {fire};
    switcher->switchItems[2].switchDelay = 0.5f;
    switcher->switchItems[2].objectsToHide = {fire};
    switcher->switchItems[2].objectsToShow = {wreck};
    switcher->Activate();
    EXPECT_FALSE(gun->IsActive()) << "at once";
    EXPECT_FALSE(fire->IsActive());
    VaskTime::gameplayAndFX.deltaTime = 0.1f;
    switcher->Tick();
    EXPECT_TRUE(fire->IsActive());
    // At 0.1 seconds a tick, the delay of 0.5 is not over after these five ticks; the sixth ends
    // it.
    for (int i = 0; i < 5; ++i) switcher->Tick();
    EXPECT_FALSE(wreck->IsActive());
    switcher->Tick();
    EXPECT_TRUE(wreck->IsActive());
    EXPECT_FALSE(fire->IsActive());
    // Just one signal: the first Activate, with no steps, did not send any.
    EXPECT_EQ(listener.ends, 1);
    EXPECT_FALSE(switcher->active());
}
