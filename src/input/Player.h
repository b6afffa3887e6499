#pragma once

#include "core/types/CoreTypes.h"
#include "core/types/EngineTypes.h"
#include "engine/object/Callback.h"

#include <memory>
#include <string>

namespace Vask {

class GamePadDevice;
class HUD_PlayerUI_Element;
class PlayerAircraft;
class PlayerInput;
class PlayerMotion;

/// Somebody at this device who plays, and what is theirs in the running level.
class Player : public engine::Living {
public:
    Player(std::shared_ptr<PlayerInput> input, int playerNumber, WINGMAN_NAME wingmanName, std::string aircraftGUID,
           std::shared_ptr<GamePadDevice> device);

    int multiPlayerID;                                  // from 1
    WINGMAN_NAME wingmanName;
    std::string aircraftGUID;
    std::shared_ptr<PlayerInput> input;                 // never null
    std::shared_ptr<GamePadDevice> gamepadDevice;       // with which they joined; null for who plays without

    Ref<PlayerAircraft> aircraft;
    Ref<HUD_PlayerUI_Element> playerUi;
    std::shared_ptr<PlayerMotion> playerMotion;         // steers the aircraft

    /// Whether the pad is there that their input listens to. Who listens to any pad is not cut off by one.
    bool IsConnected() const { return isConnected; }
    void SetIsConnected(bool connected);
    engine::Callback<void(bool)> OnConnectionChange;

    /// Between two levels.
    void Reset();

private:
    void OnGamePadConnected(const std::shared_ptr<GamePadDevice>& pad);
    void OnGamePadDisconnected(const std::shared_ptr<GamePadDevice>& pad);

    bool isConnected = true;
};

} // namespace Vask
