#pragma once

#include "core/types/EngineTypes.h"
#include "input/pads/GamePadButtonBinding.h"

namespace Vask {

/// What one player presses, on their own pad or on any pad that nobody plays with, and what they ask for with the buttons
/// on the screen. Touch steers; pads serve menus, popups, pause and back.
class PlayerInput : public engine::Living {
public:
    static constexpr int AnyUnusedPad = -1;

    explicit PlayerInput(int gamePadIndex);

    int gamePadIndex;                                               // the pad's slot, or AnyUnusedPad
    PlayerInputType currentInputType = PlayerInputType::NONE;       // what steers now, or did last

    // ---- buttons on the screen
    bool TouchFireTrigger = false;                                  // held, or firing by itself
    bool SpecialSkillTriggered = false;                             // since somebody asked for it last
    std::int64_t specialPressedAt = -1;                             // the last frame in which somebody did
    std::int64_t dashPressedAt = -1;                                // likewise, until somebody asks for it
    std::vector<Ref<PlayerInput>> sharingButtons;                   // all other players: these buttons are for everybody

    bool GetFireState() const { return TouchFireTrigger; }
    // What the buttons on the screen ask for, of this player and of all who share them.
    void SetFire(bool isFiring);
    void SetDashFlag();
    void SetSpecialFlag();
    /// Once for a press, and at once: who was away meanwhile does not make up for it.
    bool DashCheck();
    /// A request is gone once it was asked for. It counts only while the player may fly and no scene of the story is
    /// shown, unless `forceResult` says so.
    bool GetSpecial(bool forceResult);
    /// Since the last frame began, whether or not a skill comes of it.
    bool IsSpecialPressed() const;

    // ---- actions on a pad
    GamePadButtonBinding bindingGamePadFire = GamePadButton::kButtonA;
    GamePadButtonBinding bindingGamePadPause = GamePadButton::kButtonMenu;
    GamePadButtonBinding bindingGamePadBack = GamePadButton::kButtonB;
    GamePadButtonBinding bindingGamePadReplay = GamePadButton::kButtonY;
    GamePadButtonBinding bindingGamePadDash = GamePadButton::kButtonPushAnalogLeft;
    GamePadButtonBinding bindingGamePadLeftBumper = GamePadButton::kButtonLeftShoulderUpper;
    GamePadButtonBinding bindingGamePadRightBumper = GamePadButton::kButtonRightShoulderUpper;

    /// In this frame.
    bool WentDown(const GamePadButtonBinding& buttons) const { return Ask(buttons, &GamePadButtonBinding::ButtonDown); }
    bool IsHeld(const GamePadButtonBinding& buttons) const { return Ask(buttons, &GamePadButtonBinding::ButtonPressed); }
    /// Any button, or a finger on the screen. Where the pad of their own is missing, the others count.
    bool AnyWentDown(bool skipDeviceCheck = false) const;

    bool GetActionAPressed() const { return WentDown(bindingGamePadFire); }
    bool GetActionBPressed() const { return WentDown(bindingGamePadBack); }
    bool GetBackPressed() const { return WentDown(bindingGamePadBack); }
    bool GetSkipPressed() const { return WentDown(bindingGamePadBack); }
    bool GetLeftStickButtonPressed() const { return WentDown(bindingGamePadDash); }
    bool GetReplayButtonPressed() const { return WentDown(bindingGamePadReplay); }
    bool GetLeftBumperPressed() const { return WentDown(bindingGamePadLeftBumper); }
    bool GetRightBumperPressed() const { return WentDown(bindingGamePadRightBumper); }
    bool IsActionAPressed() const { return IsHeld(bindingGamePadFire); }
    bool AnyKeyWasPressed(bool skipDeviceCheck) const { return AnyWentDown(skipDeviceCheck); }
    /// Escape too. What has opened a pause closes it; else not while a skip runs, the bars move, or the level begins.
    bool GetPause() const;

    /// Where the d-pad or the left stick of their own pad points, no longer than 1. From then on the pad is in use.
    Vec2 GetMovement();

private:
    using Question = bool (GamePadButtonBinding::*)(const GamePadDevice&) const;
    bool Ask(const GamePadButtonBinding& buttons, Question question) const;

    void OnReleasePlayerMotion() { currentInputType = PlayerInputType::NONE; }
};

} // namespace Vask
