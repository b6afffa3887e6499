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
    /// What steers now, or did last. NONE until a finger steers, also after each pause or cutscene.
    PlayerInputType currentInputType = PlayerInputType::NONE;

    // ---- buttons on the screen
    bool TouchFireTrigger = false;                                  // the fire button is held, or automatic fire is on
    bool SpecialSkillTriggered = false;                             // pressed since the last call of GetSpecial
    std::int64_t specialPressedAt = -1;                             // frame of the last press; -1 before the first
    std::int64_t dashPressedAt = -1;                                // frame of the last press; -1 once DashCheck has seen it
    std::vector<Ref<PlayerInput>> sharingButtons;                   // all other players; the fire and dash buttons are for all

    bool GetFireState() const { return TouchFireTrigger; }
    // Called by the buttons on the screen. Fire and dash also count for all who share the buttons, the special skill
    // only for this player.
    void SetFire(bool isFiring);
    void SetDashFlag();
    void SetSpecialFlag();
    /// Returns true once for each press. A press that is not asked for by the next frame is lost.
    bool DashCheck();
    /// Returns whether the special skill was asked for since the last call. This counts only while the player may fly
    /// and no cutscene is shown, unless `forceResult` is set.
    bool GetSpecial(bool forceResult);
    /// Whether the special button was pressed in this frame or the one before, even if no skill follows.
    bool IsSpecialPressed() const;

    // ---- actions on a pad
    GamePadButtonBinding bindingGamePadFire = GamePadButton::kButtonA;
    GamePadButtonBinding bindingGamePadPause = GamePadButton::kButtonMenu;
    GamePadButtonBinding bindingGamePadBack = GamePadButton::kButtonB;
    GamePadButtonBinding bindingGamePadReplay = GamePadButton::kButtonY;
    GamePadButtonBinding bindingGamePadDash = GamePadButton::kButtonPushAnalogLeft;
    GamePadButtonBinding bindingGamePadLeftBumper = GamePadButton::kButtonLeftShoulderUpper;
    GamePadButtonBinding bindingGamePadRightBumper = GamePadButton::kButtonRightShoulderUpper;

    /// Whether any of these buttons went down in this frame.
    bool WentDown(const GamePadButtonBinding& buttons) const { return Ask(buttons, &GamePadButtonBinding::ButtonDown); }
    bool IsHeld(const GamePadButtonBinding& buttons) const { return Ask(buttons, &GamePadButtonBinding::ButtonPressed); }
    /// Whether a finger went down on the screen or, unless `skipDeviceCheck` is set, any button on the player's pad. For a player
    /// without a pad, the buttons of all unused pads count.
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
    /// Whether the pause button was pressed, or Escape. Except to end a pause, this does not count during a skip, while
    /// the cinematic bars move or hide the battle, or at the start of a level.
    bool GetPause() const;

    /// Returns the direction of the d-pad or left stick of the player's own pad, 1 long at most. Every call also marks
    /// that pad as in use.
    Vec2 GetMovement();

private:
    using Question = bool (GamePadButtonBinding::*)(const GamePadDevice&) const;
    bool Ask(const GamePadButtonBinding& buttons, Question question) const;

    void OnReleasePlayerMotion() { currentInputType = PlayerInputType::NONE; }
};

} // namespace Vask
