#pragma once

#include "engine/object/Event.h"
#include "input/pads/consoles/GamePadDeviceNamed.h"

#include <cstdint>

namespace Vask {

/// A pad that belongs to one of the console's users.
class GamePadDeviceXboxOne final : public GamePadDeviceNamed {
public:
    GamePadDeviceXboxOne(int index, std::uint64_t controllerIndex, std::uint32_t joystickIndex)
        : GamePadDeviceNamed(index), ControllerIndex(controllerIndex), JoystickIndex(joystickIndex) {}

    const std::uint64_t ControllerIndex;
    const std::uint32_t JoystickIndex;

    /// Raised when the pad gets another user. UserId then has its new value already, except for the pad's first user.
    engine::Event<> OnUserChange;
    engine::Event<GamePadDevice*> PrimaryUserChanged;   // raised when the pad has become the primary user's

    bool IsPrimaryUser() const { return m_IsPrimaryUser; }
    void SetIsPrimaryUser(bool isPrimary);
    bool UserIdSet() const { return userIdSet; }
    int UserId() const { return userId; }
    void SetUserId(int id);

    float GetAxis(GamePadAxis axis) const override;
    bool GetAnyAxisMoved() const override { return IsAnyStickBeyond(0.15f); }

private:
    bool m_IsPrimaryUser = false;
    bool userIdSet = false;
    int userId = -66666;
};

} // namespace Vask
