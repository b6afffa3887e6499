#pragma once

#include "input/pads/GamePadController.h"

#include <cstdint>

namespace Vask {

class GamePadDeviceXboxOne;

/// The pads of a console on which every pad belongs to a signed-in user. The main user's pad has slot 0. Not used on this
/// platform, where it logs an error.
class GamePadControllerXboxOne final : public GamePadController {
public:
    GamePadControllerXboxOne() { LogNotSupported(); }

    engine::Event<int, int> MainUserChanged;            // the old and the new user ID; raised before the new one is stored
    std::shared_ptr<GamePadDeviceXboxOne> MainUserDevice;
    std::uint64_t PrimaryUserGamepadID = 0;

    int MainUserID() const { return mainUserID; }
    void SetMainUserID(int id);
    void RegisterUserID(const std::shared_ptr<GamePadDeviceXboxOne>& device);
    void ResetUserID();
    void SetPrimaryUserGamepad(const GamePadDeviceXboxOne& device);
    /// Swaps the slots of this pad and the one in slot 0. Both count as disconnected and connected again.
    void OnPrimaryUserChanged(GamePadDevice* primaryDevice);

    void Update() override;

private:
    static void LogNotSupported();
    void MoveToFirstSlot(int slot);

    int mainUserID = 0;
};

} // namespace Vask
