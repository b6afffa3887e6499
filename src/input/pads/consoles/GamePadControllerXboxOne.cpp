/*
 * Tracks the main user and brings the primary user's pad to slot 0. The swap is announced as
 * disconnections followed by connections, after which the pad's user becomes the main user and the
 * reengagement screen, if there is one, checks again.
 */
#include "input/pads/consoles/GamePadControllerXboxOne.h"

#include "content/platform/ReengagementScreen.h"
#include "engine/base/Log.h"
#include "input/pads/consoles/GamePadDeviceXboxOne.h"

#include <algorithm>

namespace Vask {

void GamePadControllerXboxOne::LogNotSupported() { engine::LogError("This Platform does not support GamePadControllerXboxOne"); }

void GamePadControllerXboxOne::Update() {
    GamePadController::Update();
    LogNotSupported();
}

void GamePadControllerXboxOne::SetMainUserID(int id) {
    // Also raised when both IDs are equal, for instance by a reset while the ID is 0.
    MainUserChanged(mainUserID, id);
    mainUserID = id;
}

void GamePadControllerXboxOne::RegisterUserID(const std::shared_ptr<GamePadDeviceXboxOne>& device) {
    // Handlers of the event still find the former pad in MainUserDevice.
    SetMainUserID(device->UserId());
    MainUserDevice = device;
}

void GamePadControllerXboxOne::ResetUserID() {
    SetMainUserID(0);
    MainUserDevice = nullptr;
}

void GamePadControllerXboxOne::SetPrimaryUserGamepad(const GamePadDeviceXboxOne& device) { PrimaryUserGamepadID = device.ControllerIndex; }

void GamePadControllerXboxOne::OnPrimaryUserChanged(GamePadDevice* primaryDevice) {
    if (!primaryDevice) return engine::LogInfo("PrimaryDeviceNull");
    // Searches by address. A pad that is in no slot ends in the error, without showing the screen.
    const auto found = std::ranges::find(gamePads, primaryDevice, [](const Pad& pad) { return pad.get(); });
    if (found == gamePads.end()) return engine::LogError("Something went Wrong");
    if (found == gamePads.begin()) engine::LogInfo("PrimaryDevice is at [0]");
    else MoveToFirstSlot(int(found - gamePads.begin()));
    if (Ref screen = ReengagementScreen::Instance()) screen->ShowAndCheck();
}

void GamePadControllerXboxOne::MoveToFirstSlot(int slot) {
    // These copies keep hold of both pads while the slots change below.
    const Pad primary = gamePads[std::size_t(slot)], other = gamePads[0];
    if (other) (*GamePadDisconnected)(other);
    (*GamePadDisconnected)(primary);
    MakeFirst(primary);
    (*GamePadConnected)(primary);
    // Slot 0 may have been empty, in which case only the primary pad is announced.
    if (other) (*GamePadConnected)(other);
    if (auto device = std::dynamic_pointer_cast<GamePadDeviceXboxOne>(primary)) RegisterUserID(device);
}

} // namespace Vask
