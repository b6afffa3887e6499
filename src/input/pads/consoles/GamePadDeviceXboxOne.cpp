/*
 * Ties a pad to its user, announces changes of user and primary user, and reads the axes.
 */
#include "input/pads/consoles/GamePadDeviceXboxOne.h"

#include "engine/input/Input.h"
#include "input/InputMaster.h"
#include "input/pads/consoles/GamePadControllerXboxOne.h"

#include <cmath>

namespace Vask {

void GamePadDeviceXboxOne::SetIsPrimaryUser(bool isPrimary) {
    m_IsPrimaryUser = isPrimary;
    if (!isPrimary) return;
    // Done before the event, so that handlers find PrimaryUserGamepadID up to date.
    if (Ref master = InputMaster::Instance())
        if (auto* pads = dynamic_cast<GamePadControllerXboxOne*>(master->gamePadController.get())) pads->SetPrimaryUserGamepad(*this);
    PrimaryUserChanged(this);
}

void GamePadDeviceXboxOne::SetUserId(int id) {
    if (!userIdSet) {
        // UserIdSet is still false here, which tells handlers that this is the first user.
        OnUserChange();
        userId = id;
        userIdSet = true;
    } else if (std::exchange(userId, id) != id) {
        // Setting the same ID again raises nothing.
        OnUserChange();
    }
}

float GamePadDeviceXboxOne::GetAxis(GamePadAxis axis) const {
    const float value = engine::Input::Axis(NameOf(axis));
    // A value of 0.1 is passed on, but is too small for GetAnyAxisMoved.
    if (std::abs(value) < 0.07f) return 0;
    return axis == GamePadAxis::kAxisLeftAnalogY ? -value : value;
}

} // namespace Vask
