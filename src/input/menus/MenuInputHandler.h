#pragma once

#include "core/Singleton.h"
#include "core/types/InputTypes.h"

#include <memory>

namespace Vask {

class GamePadDevice;

/// Reads pads and keys for menus, popups and tools. If `device` is null, calls read every pad that nobody plays with.
/// While the main menu changes its screen, calls report nothing, except that GetButtonDown still sees keys.
class MenuInputHandler : public Singleton<MenuInputHandler> {
public:
    using Pad = std::shared_ptr<GamePadDevice>;
    using MenuVibrationType = Vask::MenuVibrationType;

    Pad m_PlayerOneDevice;              // player one's pad; in the main menu the pad in slot 0. Null if there is none

    /// Whether the button went down in this frame. With `includeMouse`, a click counts as A outside the main menu.
    static bool GetButtonDown(GamePadButton button, const Pad& device, bool includeMouse, bool includeKeyboard);
    /// Whether the button is held.
    static bool GetButton(GamePadButton button, const Pad& device, bool includeKeyboard);
    /// Returns 0 within the dead zone. Keys count before sticks.
    static float GetAxis(GamePadAxis axis, const Pad& device, float deadZone, bool includeKeyboard);
    static bool GetAxisPositiv(GamePadAxis axis, const Pad& device, float deadZone, bool includeKeyboard);
    static bool GetAxisNegativ(GamePadAxis axis, const Pad& device, float deadZone, bool includeKeyboard);
    static bool GetAnyButtonPressed(const Pad& device, bool includeKeyboard);
    static bool GetAnyAxisMoved(const Pad& device, bool includeKeyboard);

    /// Whether a key stands for the button, or this pad has it.
    static bool IsButtonSupported(GamePadButton button, const Pad& device);
    static bool IsAxisSupported(GamePadAxis axis, const Pad& device);

    /// Does nothing without a pad.
    static void Vibrate(MenuVibrationType type, const Pad& device);

    /// Finds out again which pad is player one's.
    void GetNewP1Device();

    void OnCreate() override;
    void Tick() override;

private:
    static bool IsAxisLeaning(float side, GamePadAxis axis, const Pad& device, float deadZone, bool includeKeyboard);
    void OnGamePadDisconnected(const Pad& pad);
};

} // namespace Vask
