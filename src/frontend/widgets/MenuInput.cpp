/*
 * Answers questions about buttons and directions from the MainMenuController if there is one, and
 * otherwise from MenuInputHandler with the first player's pad. Shoulder and ReadStep then pass
 * what they find through the caller's HeldInput, which decides whether it counts in this frame.
 */
#include "frontend/widgets/MenuInput.h"

#include "core/constants/MainMenu.h"
#include "frontend/hub/MainMenuController.h"
#include "input/HeldInput.h"
#include "input/menus/MenuInputHandler.h"

namespace Vask {

static MenuInputHandler::Pad PadInLevel() {
    Ref input = MenuInputHandler::Instance();
    return input ? input->m_PlayerOneDevice : nullptr;
}

bool MenuInput::ButtonDown(GamePadButton button, bool includeMouse) {
    if (Ref hub = MainMenuController::Instance()) return hub->GetButtonDown(button, nullptr, includeMouse);
    return MenuInputHandler::GetButtonDown(button, PadInLevel(), includeMouse, true);
}

using GameConstants::MainMenu::DEADZONE;

static int MenuDirection(GamePadAxis cross, GamePadAxis stick, float deadZone = DEADZONE, const PlayerInfo* player = nullptr) {
    Ref hub = MainMenuController::Instance();
    // The cross comes first, so it wins when cross and stick point in opposite ways. The stick is
    // read only while the cross gives 0.
    for (GamePadAxis axis : {cross, stick}) {
        const float value = hub ? hub->GetAxis(axis, deadZone, player, !player || player->m_PlayerNumber == 1)
                                : MenuInputHandler::GetAxis(axis, PadInLevel(), deadZone, true);
        if (value != 0) return value > 0 ? 1 : -1;
    }
    return 0;
}

int MenuInput::Horizontal() { return MenuDirection(GamePadAxis::kAxisDPadX, GamePadAxis::kAxisLeftAnalogX); }

int MenuInput::Vertical() { return MenuDirection(GamePadAxis::kAxisDPadY, GamePadAxis::kAxisLeftAnalogY); }

int MenuInput::Vertical(float deadZone) { return MenuDirection(GamePadAxis::kAxisDPadY, GamePadAxis::kAxisLeftAnalogY, deadZone); }

static int PressedShoulder() {
    using enum GamePadButton;
    // The right button wins if both go down in the same frame.
    return MenuInput::ButtonDown(kButtonRightShoulderUpper) ? 1 : MenuInput::ButtonDown(kButtonLeftShoulderUpper) ? -1 : 0;
}

static bool IsAnyAxisMoved() {
    Ref hub = MainMenuController::Instance();
    return hub ? hub->GetAnyAxisMoved() : MenuInputHandler::GetAnyAxisMoved(PadInLevel(), true);
}

int MenuInput::Shoulder(HeldInput& held) {
    const int side = PressedShoulder();
    // Steps is also called when nothing is pressed, so that `held` learns of the release.
    return held.Steps(side != 0, IsAnyAxisMoved()) ? side : 0;
}

MenuInput::Step MenuInput::ReadStep(HeldInput& held) {
    // Vertical counts up as positive but Step counts down as positive, hence the minus: a push
    // down gives -1 there and 1 here.
    const Step step{PressedShoulder(), Horizontal(), -Vertical()};
    return held.Steps(step.tab != 0 || step.right != 0 || step.down != 0, IsAnyAxisMoved()) ? step : Step();
}

bool MenuInput::ButtonDown(GamePadButton button, const PlayerInfo& player) {
    // Needs a MainMenuController, unlike the overload without a player.
    return MainMenuController::Instance()->GetButtonDown(button, &player, false, player.m_PlayerNumber == 1);
}

int MenuInput::Horizontal(const PlayerInfo& player) { return MenuDirection(GamePadAxis::kAxisDPadX, GamePadAxis::kAxisLeftAnalogX, DEADZONE, &player); }

int MenuInput::Vertical(const PlayerInfo& player) { return MenuDirection(GamePadAxis::kAxisDPadY, GamePadAxis::kAxisLeftAnalogY, DEADZONE, &player); }

} // namespace Vask
