#pragma once

#include "core/Singleton.h"
#include "core/types/InputTypes.h"

#include <memory>

namespace Vask {

class GamePadDevice;

/// Through which menus, popups and tools read pads and keys. A question without a pad goes to every pad with which nobody
/// plays. While the main menu changes its screen all is at rest, but for the keys and clicks of GetButtonDown.
class MenuInputHandler : public Singleton<MenuInputHandler> {
public:
    using Pad = std::shared_ptr<GamePadDevice>;
    using MenuVibrationType = Vask::MenuVibrationType;

    Pad m_PlayerOneDevice;              // in the main menu that of slot 0; null for a player without a pad

    /// In this frame. Outside the main menu a click may stand for A.
    static bool GetButtonDown(GamePadButton button, const Pad& device, bool includeMouse, bool includeKeyboard);
    /// Held.
    static bool GetButton(GamePadButton button, const Pad& device, bool includeKeyboard);
    /// 0 up to the dead zone. Keys count before sticks.
    static float GetAxis(GamePadAxis axis, const Pad& device, float deadZone, bool includeKeyboard);
    static bool GetAxisPositiv(GamePadAxis axis, const Pad& device, float deadZone, bool includeKeyboard);
    static bool GetAxisNegativ(GamePadAxis axis, const Pad& device, float deadZone, bool includeKeyboard);
    static bool GetAnyButtonPressed(const Pad& device, bool includeKeyboard);
    static bool GetAnyAxisMoved(const Pad& device, bool includeKeyboard);

    /// By a key, or by this pad.
    static bool IsButtonSupported(GamePadButton button, const Pad& device);
    static bool IsAxisSupported(GamePadAxis axis, const Pad& device);

    /// Nothing without a pad.
    static void Vibrate(MenuVibrationType type, const Pad& device);

    /// Looks again which pad is player one's.
    void GetNewP1Device();

    void OnCreate() override;
    void Tick() override;

private:
    static bool IsAxisLeaning(float side, GamePadAxis axis, const Pad& device, float deadZone, bool includeKeyboard);
    void OnGamePadDisconnected(const Pad& pad);
};

} // namespace Vask
