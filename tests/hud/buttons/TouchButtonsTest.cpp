/*
 * Presses touch buttons with simulated fingers and checks what reaches the player's input and how
 * the buttons look. Widgets go to the middle of the canvas, and the fingers come down there at
 * {640, 360}. Images that only decorate a button are no ray targets, so a touch falls on the
 * button below them. Each button is connected to its input or timer by a set-up call, made after
 * its images have been assigned.
 */
#include "engine/ui/Button.h"
#include "hud/HudTest.h"
#include "hud/buttons/DashButton.h"
#include "hud/buttons/FireTriggerButton.h"
#include "hud/buttons/SpecialAbilityButton.h"
#include "hud/player/HUD_BarHandler.h"
#include "input/PlayerInput.h"
#include "skills/pilot/PilotSystem.h"
#include "units/aircraft/PlayerAircraft.h"

using namespace Vask;
using engine::InputFeed;

namespace {

class TouchButtonsTest : public HudTest {
protected:
    PlayerInput input{PlayerInput::AnyUnusedPad};
};

class FireButtonTest : public TouchButtonsTest {
protected:
    // The three looks must be assigned before Initialize, and they lie on top of the button
    // without catching its touches.
    FireButtonTest() {
        for (auto* look : {&fire->BaseImage, &fire->PressedImage, &fire->AutoImage}) {
            *look = PutImage("Look", fire->object);
            (*look)->isRayTarget = false;
        }
        fire->Initialize(&input);
    }
    // The look is read while the finger is still down: pressed in play, idle in a pause. The two
    // steps after lifting let the button notice the release.
    void Press(float seconds) {
        InputFeed::PutFinger(1, {640, 360});
        StepSeconds(seconds);
        EXPECT_EQ(Look(), VaskTime::isPaused ? 'I' : 'P');
        InputFeed::LiftFinger(1);
        Step(2);
    }
    // Tests the images in the order pressed, automatic, idle, and gives '-' when none is enabled.
    char Look() const { return fire->PressedImage->IsEnabled() ? 'P' : fire->AutoImage->IsEnabled() ? 'A' : fire->BaseImage->IsEnabled() ? 'I' : '-'; }

    FireTriggerButton* fire = PutImage("Fire")->object->Add<FireTriggerButton>();
};

} // namespace

TEST_F(FireButtonTest, FiresWhileHeldAndByItselfAfterATap) {
    // A press of 0.05 seconds is a tap and switches automatic fire; one of 0.5 is a hold and
    // leaves it off. So the third press ends what the second began, and the last tap undoes the
    // one before it.
    const struct {
        float seconds;
        bool firesAfterwards;
    } presses[] = {{0.5f, false}, {0.05f, true}, {0.5f, false}, {0.05f, true}, {0.05f, false}};
    for (const auto& press : presses) {
        Press(press.seconds);
        EXPECT_EQ(input.TouchFireTrigger, press.firesAfterwards);
        EXPECT_EQ(Look(), press.firesAfterwards ? 'A' : 'I');
    }
    VaskTime::SetPause(true);
    Step();
    // A tap in the pause must not switch automatic fire on.
    Press(0.05f);
    EXPECT_FALSE(input.TouchFireTrigger);
    // A finger goes down on the fire button in the pause, for example to close a popup above it. After the pause it fires.
    InputFeed::PutFinger(1, {640, 360});
    Step();
    VaskTime::SetPause(false);
    Step();
    EXPECT_TRUE(input.TouchFireTrigger);
    EXPECT_EQ(Look(), 'P');
    InputFeed::LiftFinger(1);
    Step(2);
    EXPECT_FALSE(input.TouchFireTrigger) << "the finger did not tap the button";

    fire->ToggleAutoFire(true);
    // Automatic fire has just been forced on, so the reset is what stops it.
    fire->ResetAutoFireDuringCutscene();
    Step();
    EXPECT_FALSE(input.TouchFireTrigger);
}

TEST_F(TouchButtonsTest, DashIsThereWherePilotsCanDash) {
    auto* pilots = Make<PilotSystem>();
    auto* aircraft = Make<PlayerAircraft>();
    // The setting is read when a button is initialized, so each round makes a new one. The
    // aircraft learns of its button even if that is hidden.
    for (const bool isEnabled : {false, true}) {
        pilots->dashEnabled = isEnabled;
        auto* dash = PutImage("Dash")->object->Add<DashButton>();
        dash->progressBar = PutImage("Bar", dash->object);
        dash->progressBar->isRayTarget = false;
        dash->Initialize(&input, aircraft);
        EXPECT_EQ(dash->object->IsActive(), isEnabled);
        EXPECT_EQ(dash->progressBar->fillAmount, isEnabled ? 1 : 0);
        EXPECT_EQ(aircraft->dashButton, dash);
    }
    // Both buttons stand at this point, but the first is inactive, so the touch goes to the
    // second.
    Touch({640, 360});
    Step(3);
    EXPECT_TRUE(input.DashCheck());
}

TEST_F(TouchButtonsTest, ASkillIsReadyAgainWhenItsTimeIsOver) {
    auto* skill = PutWidget<SpecialAbilityButton>("Skill");
    skill->buttonImage = PutImage("Icon", skill->object);
    skill->touchButton = PutImage("Touch", skill->object)->object->Add<engine::Button>();
    skill->SetupAbilityButton(10, nullptr, nullptr);
    EXPECT_TRUE(skill->touchButton->interactable);

    skill->SwitchState(ButtonStates::PRESSED);
    // After 0.2 seconds the icon is near its largest size, and after half a second in all the
    // button is waiting.
    StepSeconds(0.2f);
    EXPECT_NEAR(skill->buttonImage->object->LocalScale().x, 1.5f, 0.05f);
    EXPECT_FALSE(skill->touchButton->object->IsActive());
    StepSeconds(0.3f);
    EXPECT_EQ(skill->CurrentButtonState(), ButtonStates::INACTIVE);
    // Ends the wait at once, where the test would otherwise have to step through it. The state
    // changes on the next step.
    skill->ChangeCooldownTimer(0);
    Step();
    EXPECT_EQ(skill->CurrentButtonState(), ButtonStates::ACTIVE);
    EXPECT_EQ(skill->buttonImage->object->LocalScale().x, 1);

    VaskTime::SetPause(true);
    Step();
    EXPECT_FALSE(skill->touchButton->interactable);
}
