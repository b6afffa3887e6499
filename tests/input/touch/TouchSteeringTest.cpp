/*
 * Checks what direction the input manager works out from fingers, for direct and relative touch
 * and for the joysticks. The fixture builds the smallest scene that can be steered: a camera, a
 * battle area, a running game, touch areas and an aircraft flown by its PlayerMotion. Tests place
 * the aircraft, put or move a finger in units of the battle area, and compare GetInput with the
 * expected vector, which is never longer than 1. The helpers for fingers let one frame pass each,
 * so calls that must share a frame go to the input feed directly.
 */
#include "core/time/VaskTime.h"
#include "engine/draw/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "input/Player.h"
#include "input/PlayerInput.h"
#include "input/PlayerInputManager.h"
#include "input/touch/DirectTouchInput.h"
#include "input/touch/VirtualJoystick.h"
#include "motion/MotionHandler.h"
#include "motion/motions/AutopilotMotion.h"
#include "motion/motions/PlayerMotion.h"
#include "save/profile/UserProfile.h"
#include "support/SceneTest.h"
#include "units/aircraft/PlayerAircraft.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"

using namespace Vask;
using engine::InputFeed;
using enum InputStyles;

namespace {

/// An aircraft in the middle of a battle area of 20 x 10 units, which fills the height of the picture.
class TouchSteeringTest : public SceneTest {
protected:
    // The objects declared below are made before this body runs, so the manager and the aircraft
    // can be used here. The touch areas are tied to the manager before the player is registered
    // with it.
    TouchSteeringTest() {
        auto* camera = Make<engine::Camera>();
        camera->object->SetPosition({0, 0, -10});
        auto* cameras = Make<CameraSystem>();
        cameras->gameCamera = camera;
        cameras->gameCameraBounds = Make<BattleArea>()->battleAreaBounds = {Vec3(0), Vec3(20, 10, 1000)};
        Make<GlobalController>()->InternalCurrentGameState = GameState::GAMEPLAY;
        Make<GameController>()->ToggleGameAction(true);
        user->selectedProfile = std::make_shared<SaveProfile>();
        MakeTouchAreas();

        player.aircraft = aircraft;
        player.playerMotion = std::make_shared<PlayerMotion>(aircraft, player.input);
        aircraft->motionHandler->RegisterBehaviour(player.playerMotion);
        manager->RegisterSinglePlayer(player);
    }

    void MakeTouchAreas() {
        auto* canvas = Make<engine::Canvas>();
        // The size is what the rectangle has beyond its anchors: 0 with anchors everywhere fills
        // the parent, while anchors in the middle make it the plain size in pixels.
        const auto putImage = [this](const char* name, SceneObject* parent, engine::Anchors anchors, Vec2 size) {
            SceneObject* object = Make(name, parent);
            auto& rectangle = engine::RectTransform::Of(*object);
            rectangle.SetAnchors(anchors);
            rectangle.SetSizeDelta(size);
            return object->Add<engine::Image>();
        };
        engine::Image* area = putImage("Touch", canvas->object, engine::Anchors::Everywhere, {0, 0});
        manager->directTouchInput = area->object->Add<DirectTouchInput>();
        manager->directTouchInput->InteractionArea = area;

        SceneObject* stick = Make("Stick", canvas->object);
        engine::RectTransform::Of(*stick).SetAnchors(engine::Anchors::Everywhere);
        engine::RectTransform::Of(*stick).SetSizeDelta({0, 0});
        manager->virtualJoystick = joystick = stick->Add<VirtualJoystick>();
        joystick->InteractionArea = putImage("Area", stick, engine::Anchors::Everywhere, {0, 0})->object;
        // Half of these 200 pixels is the full throw of the normal joystick, so a thumb 50 pixels
        // off gives an input of 0.5.
        base = putImage("Base", stick, engine::Anchors::MiddleCenter, {200, 200});
        // Base and knob let touches through, so that these reach the area of the joystick behind
        // them.
        base->isRayTarget = false;
        joystick->MyRectTransform = &base->Rectangle();
        joystick->Joystick = &putImage("Knob", base->object, engine::Anchors::MiddleCenter, {80, 80})->Rectangle();
        joystick->Joystick->object->Get<engine::Image>()->isRayTarget = false;
        joystick->VisualRepresentation = {base};
        // Short enough for ten frames to finish a fade, but longer than a single frame, so tests
        // can catch it halfway.
        joystick->FadingDuration = 0.1f;
    }

    static constexpr float pixelsPerUnit = 72;      // 720 for 10 units
    static constexpr Vec2 middle{640, 360};
    // For example, {-4, -2} becomes (640 - 288, 360 - 144) = (352, 216).
    static Vec2 PixelOf(Vec2 place) { return middle + place * pixelsPerUnit; }

    void PutFinger(Vec2 place, int id = 0) {
        InputFeed::PutFinger(id, PixelOf(place));
        Step();
    }
    void MoveFinger(Vec2 place, int id = 0) {
        InputFeed::MoveFinger(id, PixelOf(place));
        Step();
    }
    void LiftFinger(int id = 0) {
        InputFeed::LiftFinger(id);
        Step();
    }
    void ExpectInput(Vec2 expected, const char* why = "") {
        // The manager works out its answer when asked, so a test may move the aircraft and expect
        // a new value without a step.
        const Vec2 input = manager->GetInput();
        EXPECT_NEAR(input.x, expected.x, 1e-3f) << why;
        EXPECT_NEAR(input.y, expected.y, 1e-3f) << why;
    }

    // Sets up a second player as the constructor does the first. It is a method of its own because
    // a squad would change what the other tests expect.
    void AddFriend() {
        companion.aircraft = wingman = Make<PlayerAircraft>();
        companion.playerMotion = std::make_shared<PlayerMotion>(wingman, companion.input);
        wingman->motionHandler->RegisterBehaviour(companion.playerMotion);
        manager->RegisterSinglePlayer(companion);
    }

    UserProfile* user = Make<UserProfile>();
    PlayerInputManager* manager = Make<PlayerInputManager>();
    PlayerAircraft* aircraft = Make<PlayerAircraft>();
    VirtualJoystick* joystick = nullptr;
    engine::Image* base = nullptr;
    Player player{std::make_shared<PlayerInput>(PlayerInput::AnyUnusedPad), 1, WINGMAN_NAME::DORRAN_QUILL, "", nullptr};
    PlayerAircraft* wingman = nullptr;
    Player companion{std::make_shared<PlayerInput>(PlayerInput::AnyUnusedPad), 2, WINGMAN_NAME::TAMSIN_LARKIN, "", nullptr};
};

} // namespace

TEST_F(TouchSteeringTest, TheAircraftComesToLieAboveTheFinger) {
    struct Case {
        Vec2 finger, aircraft, input;
    };
    // The input is the way still to go, up to a length of 1. The aircraft aims 0.75 units above
    // the finger, so a finger at {3, -0.75} calls it to {3, 0} and the 3 units are cut to 1. A
    // finger one unit above the lower edge at -5 has half that offset, 0.375, and one on the edge
    // has none.
    const Case cases[] = {
        {{0, 0}, {0, 0}, {0, 0.75f}},
        {{3, -0.75f}, {0, 0}, {1, 0}},
        {{-2, 2}, {-2, 2.75f}, {0, 0}},
        {{1, -4}, {1, -4}, {0, 0.375f}},        // near the lower edge the aircraft comes closer to the finger
        {{1, -5}, {1, -5}, {0, 0}},             // and reaches the edge
    };
    for (const Case& each : cases) {
        aircraft->object->SetPosition(Vec3(each.aircraft, 0));
        PutFinger(each.finger);
        ExpectInput(each.input);
        EXPECT_EQ(player.input->currentInputType, PlayerInputType::TOUCH);
        LiftFinger();
        ExpectInput({0, 0});
    }
    user->selectedProfile->optionsValues.SetPlayerOffset(0.25f);
    PutFinger({1, 0});
    aircraft->object->SetPosition({1, 0, 0});
    // The finger is at the same place as the aircraft, so what remains is the offset that was just
    // set.
    ExpectInput({0, 0.25f}, "the options count at once");
}

TEST_F(TouchSteeringTest, ARelativeFingerDragsTheAircraftFromAnywhere) {
    user->selectedProfile->optionsValues.SetSelectedInputStyle(RELATIVE);
    aircraft->object->SetPosition({2, 1, 0});
    // The finger lands far from the aircraft and must not call it over. It notes where both are,
    // and from then on the aircraft owes the finger's movement.
    PutFinger({-4, -3});
    ExpectInput({0, 0});
    MoveFinger({-4, -2.5f});
    ExpectInput({0, 0.5f});
    // The finger is now 3 units right of where it began and at its first height, so the upward
    // part is gone and the rest is cut to 1.
    MoveFinger({-1, -3});
    ExpectInput({1, 0});
}

TEST_F(TouchSteeringTest, ARelativeFingerTakesHoldWhereTheAircraftComesToIt) {
    user->selectedProfile->optionsValues.SetSelectedInputStyle(RELATIVE);
    const auto flyIn = std::make_shared<AutopilotMotion>(aircraft, AutopilotMotion::Flight{});
    aircraft->motionHandler->ImmediateBehaviourChange(flyIn);
    // Far below the area, which ends at -5. If the finger took hold here, it would pull the
    // aircraft down again once the player flies it.
    aircraft->object->SetPosition({0, -18, 0});
    PutFinger({0, 0});
    aircraft->object->SetPosition({0, -4, 0});
    Step();
    // Without the autopilot the PlayerMotion registered by the fixture flies again.
    aircraft->motionHandler->UnregisterSpecificMotion(flyIn.get());
    Step();
    ExpectInput({0, 0});
    MoveFinger({0, 0.5f});
    ExpectInput({0, 0.5f});

    aircraft->motionHandler->ImmediateBehaviourChange(flyIn);
    aircraft->object->SetPosition({0, -4, 0});
    Step();
    aircraft->motionHandler->UnregisterSpecificMotion(flyIn.get());
    Step();
    // The hold from before is kept: its goal is at -3.5, half a unit above the aircraft at -4. A
    // hold taken anew would give 0.
    ExpectInput({0, 0.5f}, "a finger that stays down leads it back to where it was");
}

TEST_F(TouchSteeringTest, AFingerLeadsTheSquadToOnePlaceThoughItsPlayersFlyInOneByOne) {
    AddFriend();
    const auto flyIn = std::make_shared<AutopilotMotion>(aircraft, AutopilotMotion::Flight{});
    for (PlayerAircraft* each : {aircraft, wingman}) each->motionHandler->ImmediateBehaviourChange(flyIn);
    Step();
    // With the offset of 0.75 this finger aims at the middle, where the aircraft already are.
    PutFinger({0, -0.75f});
    for (PlayerAircraft* each : {aircraft, wingman}) {
        each->motionHandler->UnregisterSpecificMotion(flyIn.get());
        // The frame in between makes the two join one after the other, so the lead passes to the
        // wingman while the finger is down. The goal must not shift with it.
        Step();
    }
    EXPECT_EQ(manager->LeadingAircraft(), wingman);
    EXPECT_LT(glm::length(manager->GetInput()), 0.1f) << "the aircraft is already there";
}

TEST_F(TouchSteeringTest, OneFingerSteers) {
    PutFinger({3, -0.75f});
    // The second finger points the opposite way, so it would show at once if it had a say.
    PutFinger({-3, -0.75f}, 1);
    ExpectInput({1, 0});
    LiftFinger(1);
    ExpectInput({1, 0});
    LiftFinger();
    ExpectInput({0, 0});
    PutFinger({-3, -0.75f}, engine::Touch::mouse);
    ExpectInput({-1, 0}, "the left mouse button is a finger");
}

TEST_F(TouchSteeringTest, OthersMayFlyTheAircraft) {
    PutFinger({3, -0.75f});
    const auto other = std::make_shared<AutopilotMotion>(aircraft, AutopilotMotion::Flight{});
    // While another motion flies the aircraft inside the battle area, the finger gives no input.
    aircraft->motionHandler->ImmediateBehaviourChange(other);
    Step();
    ExpectInput({0, 0});
    // The area ends at -10, so this is outside, and the finger counts though the autopilot is
    // still in charge.
    aircraft->object->SetPosition({-12, 0, 0});
    Step();
    ExpectInput({1, 0}, "outside the battle area a finger counts all the same");
    aircraft->object->SetPosition({0, 0, 0});
    aircraft->motionHandler->UnregisterSpecificMotion(other.get());
    Step();
    ExpectInput({1, 0});

    // The block counts its holders: after two additions and one release it still holds.
    manager->blocked.Add();
    manager->blocked.Add();
    manager->blocked.Release();
    Step();
    ExpectInput({0, 0}, "one of two still holds it");
    manager->blocked.Release();
    // One release more than there were additions. The surplus must not keep the finger from
    // steering.
    manager->blocked.Release();
    Step();
    ExpectInput({1, 0});
}

TEST_F(TouchSteeringTest, AJoystickComesUpBelowTheFinger) {
    OptionsValueContainer& options = user->selectedProfile->optionsValues;
    options.SetSelectedInputStyle(JOYSTICK_NORMAL);
    EXPECT_EQ(base->color.a, 0);
    PutFinger({-4, -2});
    ExpectInput({0, 0});
    // The base jumps to the finger and has no deflection there, so the first touch steers nowhere.
    EXPECT_EQ(Vec2(base->object->Position()), PixelOf({-4, -2}));
    EXPECT_GT(base->color.a, 0);
    EXPECT_LT(base->color.a, 1);
    Step(10);
    EXPECT_EQ(base->color.a, 1);

    // Half the radius of 100 pixels.
    InputFeed::MoveFinger(0, PixelOf({-4, -2}) + Vec2(50, 0));
    Step();
    ExpectInput({0.5f, 0});
    EXPECT_EQ(player.input->currentInputType, PlayerInputType::VIRTUAL_JOYSTICK);
    // The thumb is 8 units right and 8 up from the base. The input keeps that direction at length
    // 1, so both parts are 0.7071.
    MoveFinger({4, 6});
    ExpectInput({0.7071f, 0.7071f});
    // Full input moves the knob 80 pixels, not the whole radius of 100.
    EXPECT_NEAR(glm::length(joystick->Joystick->AnchoredPosition()), 80, 1e-3f) << "the knob stays on its base";

    // The touch returns at every stage of the fade, from its first frames to after its end, and
    // each time the stick must come up fresh under the thumb.
    for (int frames = 1; frames <= 12; ++frames) {
        SCOPED_TRACE(engine::ToText("it fades out, and the thumb is back after ", frames, " frames"));
        Step(10);
        LiftFinger();
        ExpectInput({0, 0});
        // LiftFinger has already let one frame pass, so the thumb is away for `frames` frames in
        // all.
        Step(frames - 1);
        // The place alternates between 0 and 1, so a base that stayed where it last was would be
        // noticed.
        const Vec2 thumb(frames % 2, 0);
        PutFinger(thumb);
        EXPECT_EQ(Vec2(base->object->Position()), PixelOf(thumb));
        MoveFinger(thumb + Vec2(0.1f, 0));
        // 0.1 units are 7.2 pixels, and 7.2 of 100 is 0.072.
        ExpectInput({0.072f, 0}, "a little");
        MoveFinger(thumb + Vec2(4, 0));
        ExpectInput({1, 0}, "far");
    }
    GlobalController::Instance()->InternalCurrentGameState = GameState::PAUSED;
    Step(2);
    ExpectInput({0, 0});
    GlobalController::Instance()->InternalCurrentGameState = GameState::GAMEPLAY;
    Step(2);
    ExpectInput({1, 0}, "a thumb that lies still goes on after a pause");
    LiftFinger();
    Step(10);
    EXPECT_EQ(base->color.a, 0);

    // Two quick taps, the second of which comes while the stick is still fading from the first.
    PutFinger({0, 0});
    LiftFinger();
    PutFinger({0, 0});
    LiftFinger();
    Step(10);
    EXPECT_FALSE(joystick->IsTouched()) << "no touch is waiting any more";

    options.SetSelectedInputStyle(JOYSTICK_BIG);
    PutFinger({0, 0});
    // The big joystick needs a longer way for full input: 133.3 pixels, where the normal one needs
    // 100.
    InputFeed::MoveFinger(0, middle + Vec2(0, 133.3f));
    Step();
    ExpectInput({0, 1});
    EXPECT_LT(joystick->JoystickDeviation().y, 1.001f);
}

TEST_F(TouchSteeringTest, AFixedJoystickIsGrabbedWhereItStands) {
    manager->SetInputStyle(JOYSTICK_NORMAL);
    // With false the joystick does not come to the finger. It stays visible in the middle of the
    // screen, even with no touch.
    joystick->ActivateNormalJoystick(false);
    Step(30);
    EXPECT_EQ(base->color.a, 1);
    // This is 576 pixels left of the base and 288 below it, so it does not grab the stick.
    PutFinger({-8, -4});
    EXPECT_FALSE(joystick->IsTouched());
    LiftFinger();

    // Grabbed 20 pixels off the centre, the stick still gives no input. The next move goes to 70
    // pixels and yields 0.5, so the way counts from the grab and not from the centre, which would
    // give 0.7.
    InputFeed::PutFinger(0, PixelOf({0, 0}) + Vec2(20, 0));
    Step();
    ExpectInput({0, 0});
    InputFeed::MoveFinger(0, PixelOf({0, 0}) + Vec2(70, 0));
    Step();
    ExpectInput({0.5f, 0});
    LiftFinger();
    Step(30);
    EXPECT_EQ(base->color.a, 1);
}

TEST_F(TouchSteeringTest, AJoystickThatIsNotWantedFadesAway) {
    manager->SetInputStyle(JOYSTICK_NORMAL);
    PutFinger({0, 0});
    Step(10);
    // The finger is still down when the style changes. The input must end at once, and the stick
    // must fade even though the manager gets blocked meanwhile.
    manager->SetInputStyle(NONE);
    ExpectInput({0, 0});
    manager->blocked.Add();
    Step(10);
    EXPECT_EQ(base->color.a, 0);

    manager->blocked.Release();
    LiftFinger();
    manager->SetInputStyle(JOYSTICK_NORMAL);
    PutFinger({0, 0});
    Step(10);
    GlobalController::Instance()->InternalCurrentGameState = GameState::PAUSED;
    // The frame that passes here is the first in the pause, and it is enough to let go of the
    // stick.
    MoveFinger({1, 0});
    EXPECT_FALSE(joystick->IsTouched()) << "a pause takes it out of the player's hand";
    manager->blocked.Add();
    Step(10);
    EXPECT_EQ(base->color.a, 0) << "also while nobody steers";
}
