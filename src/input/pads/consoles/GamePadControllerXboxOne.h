#pragma once

#include "input/pads/GamePadController.h"

#include <cstdint>

namespace Vask {

class GamePadDeviceXboxOne;

/// The pads of a console with users, of whom the main one has slot 0. Nobody makes one on this platform, and it says so.
class GamePadControllerXboxOne final : public GamePadController {
public:
    GamePadControllerXboxOne() { LogNotSupported(); }

    engine::Event<int, int> MainUserChanged;            // the old one and the new one, before it is stored
    std::shared_ptr<GamePadDeviceXboxOne> MainUserDevice;
    std::uint64_t PrimaryUserGamepadID = 0;

    int MainUserID() const { return mainUserID; }
    void SetMainUserID(int id);
    void RegisterUserID(const std::shared_ptr<GamePadDeviceXboxOne>& device);
    void ResetUserID();
    void SetPrimaryUserGamepad(const GamePadDeviceXboxOne& device);
    /// It changes places with the pad in slot 0. For everybody else both go and come again.
    void OnPrimaryUserChanged(GamePadDevice* primaryDevice);

    void Update() override;

private:
    static void LogNotSupported();
    void MoveToFirstSlot(int slot);

    int mainUserID = 0;
};

} // namespace Vask
