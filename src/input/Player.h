#pragma once

#include "core/CoreTypes.h"
#include "core/EngineTypes.h"

#include <memory>
#include <string>

namespace Vask {

class GamePadDevice;
class HUD_PlayerUI_Element;
class PlayerAircraft;
class PlayerInput;

/// Somebody at this device who plays, and what is theirs in the running level.
class Player : public engine::Living {
public:
    Player(std::shared_ptr<PlayerInput> input, int playerNumber, WINGMAN_NAME wingmanName, std::string aircraftGUID,
           std::shared_ptr<GamePadDevice> device)
        : multiPlayerID(playerNumber), wingmanName(wingmanName), aircraftGUID(std::move(aircraftGUID)), input(std::move(input)),
          gamepadDevice(std::move(device)) {}

    int multiPlayerID;                                  // from 1
    WINGMAN_NAME wingmanName;
    std::string aircraftGUID;
    std::shared_ptr<PlayerInput> input;
    std::shared_ptr<GamePadDevice> gamepadDevice;       // null for who plays without

    Ref<PlayerAircraft> aircraft;
    Ref<HUD_PlayerUI_Element> playerUi;

    /// Between two levels.
    void Reset() {
        aircraft = nullptr;
        playerUi = nullptr;
    }
};

} // namespace Vask
