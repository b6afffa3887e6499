/*
 * Answers menus' questions about buttons and axes, and keeps track of player one's pad. The static
 * queries take one path: first the keys, if the caller includes them, then AskPads, which asks the
 * given pad or goes through the unused ones and stays silent while the main menu changes its
 * screen. The instance holds only player one's pad, which it looks up again in Tick and when that
 * pad is disconnected. Queries don't use that pad on their own; callers have to pass it.
 */
#include "input/menus/MenuInputHandler.h"

#include "database/GlobalData.h"
#include "engine/input/Input.h"
#include "engine/object/Fields.h"
#include "flow/game/GlobalController.h"
#include "frontend/demo/DemoMainMenuController.h"
#include "frontend/hub/MainMenuController.h"
#include "input/InputMaster.h"
#include "input/Player.h"
#include "input/PlayerInput.h"
#include "input/menus/MenuKeyboardKeys.h"
#include "input/vibration/VibrationManager.h"

#include <cmath>

namespace Vask {

FIELDS(MenuInputHandler, UpdateBaseMono)

namespace {

// False as long as there is no GlobalController.
bool IsInMainMenu() {
    Ref global = GlobalController::Instance();
    return global && global->InternalCurrentGameState == GameState::MAIN_MENU;
}

// The hub is asked only in the main menu state, so in any other state input is never silenced
// here.
bool IsMenuInTransition() {
    Ref hub = IsInMainMenu() ? MainMenuController::Instance() : nullptr;
    return hub && hub->IsCanvasInTransition();
}

// Null if the caller leaves keys out and also if there is no key map, so one test covers both.
const MenuKeyboardKeys* Keyboard(bool isIncluded) { return isIncluded ? MenuKeyboardKeys::Instance().Get() : nullptr; }

/// Asks this pad or, if it is null, every pad that nobody plays with. Returns the first answer that is not false or 0.
template<class Question>
auto AskPads(const MenuInputHandler::Pad& device, Question question) -> decltype(question(device)) {
    // The result has the type of the question's answer, so this is false for buttons and 0 for
    // axes.
    if (IsMenuInTransition()) return {};
    if (device) return question(device);
    // Goes by slot order and stops at the first hit: if the first unused pad gives 0 and the
    // second -0.6, the result is -0.6 and no other pad is asked.
    if (Ref master = InputMaster::Instance())
        for (const MenuInputHandler::Pad& pad : master->gamePadController->GetUnusedGamePads())
            if (const auto answer = question(pad)) return answer;
    return {};
}

} // namespace

// ---- reading pads and keys

bool MenuInputHandler::GetButtonDown(GamePadButton button, const Pad& device, bool includeMouse, bool includeKeyboard) {
    if (includeMouse && button == GamePadButton::kButtonA && !IsInMainMenu() && engine::Input::WentDown(engine::Key::MouseLeft)) return true;
    if (auto keys = Keyboard(includeKeyboard); keys && keys->GetButtonDown(button)) return true;
    // IsButtonSupported can be true because of a key alone, so a pad may be asked for a button it
    // lacks and has to answer false itself.
    return AskPads(device, [&](const Pad& pad) { return IsButtonSupported(button, pad) && pad->GetButtonDown(button); });
}

bool MenuInputHandler::GetButton(GamePadButton button, const Pad& device, bool includeKeyboard) {
    if (auto keys = Keyboard(includeKeyboard); keys && keys->GetButton(button)) return !IsMenuInTransition();
    return AskPads(device, [&](const Pad& pad) { return IsButtonSupported(button, pad) && pad->GetButton(button); });
}

float MenuInputHandler::GetAxis(GamePadAxis axis, const Pad& device, float deadZone, bool includeKeyboard) {
    // Keys skip the dead zone and beat the stick: with D held and the left stick at -0.5, the
    // result is 1.
    if (auto keys = Keyboard(includeKeyboard); keys && keys->GetAxis(axis) != 0) return IsMenuInTransition() ? 0 : keys->GetAxis(axis);
    return AskPads(device, [&](const Pad& pad) {
        const float value = IsAxisSupported(axis, pad) ? pad->GetAxis(axis) : 0;
        // Values beyond the dead zone are not rescaled: with a dead zone of 0.25, 0.25 gives 0 and
        // 0.5 gives 0.5.
        return std::abs(value) > deadZone ? value : 0.0f;
    });
}

bool MenuInputHandler::GetAxisPositiv(GamePadAxis axis, const Pad& device, float deadZone, bool includeKeyboard) {
    return IsAxisLeaning(1, axis, device, deadZone, includeKeyboard);
}

bool MenuInputHandler::GetAxisNegativ(GamePadAxis axis, const Pad& device, float deadZone, bool includeKeyboard) {
    return IsAxisLeaning(-1, axis, device, deadZone, includeKeyboard);
}

// The side is 1 or -1. Multiplying by it turns a lean to the wanted side positive, so one test
// serves both directions: -0.8 * -1 = 0.8.
bool MenuInputHandler::IsAxisLeaning(float side, GamePadAxis axis, const Pad& device, float deadZone, bool includeKeyboard) {
    if (auto keys = Keyboard(includeKeyboard); keys && keys->GetAxis(axis) * side > 0) return !IsMenuInTransition();
    // Pads are asked one by one, so -0.6 on one does not hide 0.8 on the next when side is 1.
    // GetAxis looks at the keys again, so a key held to the other side still overrides the stick.
    return AskPads(device, [&](const Pad& pad) { return GetAxis(axis, pad, deadZone, includeKeyboard) * side > 0; });
}

bool MenuInputHandler::GetAnyButtonPressed(const Pad& device, bool includeKeyboard) {
    if (auto keys = Keyboard(includeKeyboard); keys && keys->GetAnyButtonPressed()) return !IsMenuInTransition();
    return AskPads(device, [](const Pad& pad) { return pad->GetAnyButtonPressed(); });
}

bool MenuInputHandler::GetAnyAxisMoved(const Pad& device, bool includeKeyboard) {
    if (auto keys = Keyboard(includeKeyboard); keys && keys->GetAnyAxisMoved()) return !IsMenuInTransition();
    return AskPads(device, [](const Pad& pad) { return pad->GetAnyAxisMoved(); });
}

bool MenuInputHandler::IsButtonSupported(GamePadButton button, const Pad& device) {
    Ref keys = MenuKeyboardKeys::Instance();
    return (keys && keys->IsSupported(button)) || (device && device->IsButtonSupported(button));
}

bool MenuInputHandler::IsAxisSupported(GamePadAxis axis, const Pad& device) {
    Ref keys = MenuKeyboardKeys::Instance();
    return (keys && keys->IsSupported(axis)) || (device && device->IsAxisSupported(axis));
}

void MenuInputHandler::Vibrate(MenuVibrationType type, const Pad& device) {
    // The range test relies on the order of the enum. Within the range, everything but MOVE gets
    // the selection curve.
    if (!device || type < MenuVibrationType::SELECT || type > MenuVibrationType::MOVE) return;
    const auto& curves = VibrationManager::Curves().menuData;
    const VibrationCurve& curve = type == MenuVibrationType::MOVE ? curves.menuMovement : curves.menuSelection;
    VibrationManager::PlayVibration(VibrationType::Misc_Menu, curve, PadSlots::WithFirst(device->Index()));
}

// ---- player one's pad

void MenuInputHandler::OnCreate() {
    Singleton::OnCreate();
    // Compared only after the base class has run, so that an object that is not the singleton's
    // instance does not subscribe.
    if (Instance() == this) GamePadController::GamePadDisconnected->Add(this, &MenuInputHandler::OnGamePadDisconnected);
}

void MenuInputHandler::Tick() {
    // In the main menu the lookup runs every tick, because another pad may have moved into slot 0.
    // Elsewhere a pad is kept until it is disconnected.
    if (!m_PlayerOneDevice || IsInMainMenu()) GetNewP1Device();
}

void MenuInputHandler::OnGamePadDisconnected(const Pad& pad) {
    // GamePadControllerMapped empties the slot before it raises the event, so a lookup by slot
    // cannot find the pad that has just left.
    if (pad == m_PlayerOneDevice) GetNewP1Device();
}

void MenuInputHandler::GetNewP1Device() {
    Ref master = InputMaster::Instance();
    Ref global = GlobalController::Instance();
    // Without both controllers the pad known so far stays.
    if (!master || !global) return;
    // The demo's menu goes before the game state, so its player's pad is taken even in the main
    // menu.
    if (Ref demo = DemoMainMenuController::Instance()) {
        m_PlayerOneDevice = demo->GetPlayerInfo()->Device();
    } else if (IsInMainMenu()) {
        m_PlayerOneDevice = master->gamePadController->GetGamePad(0);
    } else if (const auto& player = global->players[0]) {
        // An empty slot or an index out of range gives null, and Tick then tries again in the next
        // frame.
        m_PlayerOneDevice = master->gamePadController->GetGamePad(player->input->gamePadIndex);
    }
}

} // namespace Vask
