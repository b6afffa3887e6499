/*
 * Checks how pads, keys and touch become a player's answers for movement, actions, pause, skills
 * and dash. Tests feed raw input, run a Step so that it is taken in, and then ask one or both of
 * two PlayerInput objects: one bound to slot 1, one that listens to pads not in use. The InUse
 * flag of a pad decides whether the latter hears it, and the global game state has a say in
 * whether pause and skill requests are granted.
 */
#include "input/PlayerInput.h"

#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "flow/loading/LevelLoadingHelper.h"
#include "input/InputMaster.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "support/SceneTest.h"
#include "world/screen/ScreenEffects.h"

using namespace Vask;
using engine::Key;
using engine::PadControl;
using enum GameState;

namespace {

/// Reports its menu button for as long as it is held, as not all pads do.
class HeldMenuPad final : public GamePadDevice {
public:
    using GamePadDevice::GamePadDevice;
    // Set by the test to tell the frame of the press from those in which the button is merely
    // held.
    bool isFirstFrame = false;
    bool GetButtonDown(GamePadButton button) const override { return isFirstFrame && GetButton(button); }
    bool GetButtonUp(GamePadButton) const override { return false; }
    bool GetButton(GamePadButton button) const override { return button == GamePadButton::kButtonMenu; }
    float GetAxis(GamePadAxis) const override { return 0; }
    bool GetAnyButtonPressed() const override { return true; }
    bool GetAnyAxisMoved() const override { return false; }
    void Vibrate(const VibrationKey&) override {}
};

class PlayerInputTest : public SceneTest {
protected:
    static GamePadController& Pads() { return *InputMaster::Instance()->gamePadController; }

    GlobalController* global = Make<GlobalController>();
    InputMaster* master = Make<InputMaster>();
    PlayerInput anyPad{PlayerInput::AnyUnusedPad};
    PlayerInput second{1};              // the player with the pad in slot 1
};

} // namespace

TEST_F(PlayerInputTest, PadsBelongToOnePlayerOrToWhoeverHasNone) {
    struct Case {
        int slot;
        bool isInUse;
        bool second, anyPad;
    };
    // A free pad in slot 1 serves both inputs; once in use it serves second alone, and a used pad
    // in slot 0 serves neither.
    for (const Case& each : {Case{0, false, false, true}, {1, false, true, true}, {1, true, true, false}, {0, true, false, false}}) {
        // A resting button reported for slot 1 makes that pad present, so that second is not
        // without a pad while slot 0 is tried.
        MovePad(PadControl::A, 0, 1);
        Step();
        Pads().gamePads[std::size_t(each.slot)]->InUse = each.isInUse;
        MovePad(PadControl::A, 1, each.slot);
        Step();
        EXPECT_EQ(second.GetActionAPressed(), each.second) << each.slot;
        EXPECT_EQ(anyPad.GetActionAPressed(), each.anyPad) << each.slot;
        Step();
        EXPECT_FALSE(second.GetActionAPressed() || anyPad.GetActionAPressed()) << "once for a press";
        EXPECT_EQ(second.IsActionAPressed(), each.second);
        EXPECT_EQ(anyPad.IsActionAPressed(), each.anyPad);
        MovePad(PadControl::A, 0, each.slot);
        Step();
    }
}

TEST_F(PlayerInputTest, AMissingPadIsSilentAndOthersStandIn) {
    MovePad(PadControl::X, 1, 0);
    Step();
    EXPECT_FALSE(second.GetActionAPressed());
    EXPECT_EQ(second.GetMovement(), Vec2(0));
    EXPECT_EQ(second.currentInputType, PlayerInputType::NONE);
    // While slot 1 has no pad, X on the pad in slot 0 counts for the call with false, but not for
    // the one with true.
    EXPECT_TRUE(second.AnyKeyWasPressed(false));
    EXPECT_FALSE(second.AnyKeyWasPressed(true));

    MovePad(PadControl::X, 0, 1);       // now the second player's pad is there, and at rest
    Step();
    // X in slot 0 is still down, but no longer counts now that second has its own pad.
    EXPECT_FALSE(second.AnyKeyWasPressed(false));
    engine::InputFeed::PutFinger(0, {10, 10});
    for (const bool isNew : {true, false, false}) {
        Step();
        EXPECT_EQ(second.AnyKeyWasPressed(true), isNew);
    }
}

TEST_F(PlayerInputTest, DPadGoesBeforeStick) {
    struct Case {
        Vec2 stick, dPad, movement;
        PlayerInputType type;
    };
    using enum PlayerInputType;
    // A stick at 0.05 on both axes gives nothing, while 0.08 on one passes unscaled. The D-pad
    // replaces the stick entirely, and a diagonal of length 1.41 is cut to length 1, hence 0.7071
    // on each axis.
    const Case cases[] = {
        {{0.05f, 0.05f}, {0, 0}, {0, 0}, NONE},
        {{0.08f, 0}, {0, 0}, {0.08f, 0}, JOYSTICK},
        {{0.5f, 0}, {0, 1}, {0, 1}, DPAD},
        {{1, 1}, {0, 0}, {0.7071f, 0.7071f}, JOYSTICK},
    };
    for (const Case& each : cases) {
        MovePad(PadControl::LeftStickX, each.stick.x, 1);
        MovePad(PadControl::LeftStickY, each.stick.y, 1);
        // Only the vertical part is sent, so a dPad.x in a case would have no effect.
        MovePad(PadControl::DPadY, each.dPad.y, 1);
        Step();
        const Vec2 movement = second.GetMovement();
        EXPECT_NEAR(movement.x, each.movement.x, 1e-4f);
        EXPECT_NEAR(movement.y, each.movement.y, 1e-4f);
        EXPECT_EQ(second.currentInputType, each.type);
    }
    EXPECT_TRUE(Pads().GetGamePad(1)->InUse);
}

TEST_F(PlayerInputTest, PauseWaitsForTheLevel) {
    Press(Key::Escape);
    Step();
    EXPECT_TRUE(anyPad.GetPause()) << "in the menu";
    Step();
    EXPECT_FALSE(anyPad.GetPause());

    Make<GameController>();
    auto* effects = Make<ScreenEffects>();
    effects->cinematicBars = Make<CinematicBarsController>();
    auto* settings = Make<LevelLoadingHelper>();
    const auto pausesIn = [&](GameState state) {
        global->InternalCurrentGameState = state;
        Press(Key::Escape);
        Step();
        const bool pauses = anyPad.GetPause();
        // Lets the key press lapse, so the next call starts from a fresh one.
        Step();
        return pauses;
    };
    EXPECT_FALSE(pausesIn(LEVEL_START));
    EXPECT_TRUE(pausesIn(GAMEPLAY));
    effects->cinematicBars->currentBarState = CinematicBarState::COVERING;
    EXPECT_FALSE(pausesIn(CUTSCENE));
    effects->cinematicBars->currentBarState = CinematicBarState::SHOWN;
    EXPECT_TRUE(pausesIn(CUTSCENE));
    // Back to the state that blocked the cutscene, to show that the bars do not matter in PAUSED.
    effects->cinematicBars->currentBarState = CinematicBarState::COVERING;
    EXPECT_TRUE(pausesIn(PAUSED)) << "what has opened a pause closes it";
    settings->isPreviewLevelWithCamTool = true;
    EXPECT_FALSE(pausesIn(GAMEPLAY));
}

TEST_F(PlayerInputTest, AHeldMenuButtonPausesOnce) {
    const auto pad = std::make_shared<HeldMenuPad>(1);
    Pads().gamePads[1] = pad;
    for (bool isFirstFrame : {true, false, false}) {
        pad->isFirstFrame = isFirstFrame;
        EXPECT_EQ(anyPad.GetPause(), isFirstFrame);
        EXPECT_EQ(second.GetPause(), isFirstFrame);
    }
}

TEST_F(PlayerInputTest, ARequestForASkillIsAnsweredOnce) {
    auto* game = Make<GameController>();
    game->ToggleGameAction(true);
    const auto answer = [&](GameState state, bool forceResult) {
        global->InternalCurrentGameState = state;
        anyPad.SpecialSkillTriggered = true;
        const bool isGranted = anyPad.GetSpecial(forceResult);
        // Asking with true would grant an open request, so this shows that a refused one is gone
        // too and cannot fire later.
        EXPECT_FALSE(anyPad.GetSpecial(true)) << "the request is used up";
        return isGranted;
    };
    EXPECT_TRUE(answer(GAMEPLAY, false));
    EXPECT_FALSE(answer(CUTSCENE, false));
    EXPECT_TRUE(answer(CUTSCENE, true));
    game->BlockPlayerMotion();
    EXPECT_FALSE(answer(GAMEPLAY, false));
}

TEST_F(PlayerInputTest, WhoWasAwayWhenTheSquadDashedDoesNotFollowLater) {
    anyPad.sharingButtons = {&second};
    anyPad.SetDashFlag();
    Step();
    EXPECT_TRUE(anyPad.DashCheck());
    EXPECT_FALSE(anyPad.DashCheck()) << "once for a press";
    // The flag that second got through sharingButtons goes unasked for eleven steps and expires; a
    // single step, as for anyPad above, is still in time.
    Step(10);
    EXPECT_FALSE(second.DashCheck());
    anyPad.SetDashFlag();
    EXPECT_TRUE(second.DashCheck()) << "the second player is there again";
}
