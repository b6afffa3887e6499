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

/// A person who plays on this device, and what belongs to them in the running level.
class Player : public engine::Living {
public:
    Player(std::shared_ptr<PlayerInput> input, int playerNumber, WINGMAN_NAME wingmanName, std::string aircraftGUID,
           std::shared_ptr<GamePadDevice> device);

    int multiPlayerID;                                  // from 1
    WINGMAN_NAME wingmanName;
    std::string aircraftGUID;
    std::shared_ptr<PlayerInput> input;                 // never null
    std::shared_ptr<GamePadDevice> gamepadDevice;       // the pad with which they joined; null for a player without one

    Ref<PlayerAircraft> aircraft;
    Ref<HUD_PlayerUI_Element> playerUi;
    std::shared_ptr<PlayerMotion> playerMotion;         // steers the aircraft

    /// Whether the player's own pad is plugged in. Players who listen to any pad are always connected.
    bool IsConnected() const { return isConnected; }
    void SetIsConnected(bool connected);
    engine::Callback<void(bool)> OnConnectionChange;

    /// Forgets what belongs to a level. Called between two levels.
    void Reset();

private:
    void OnGamePadConnected(const std::shared_ptr<GamePadDevice>& pad);
    void OnGamePadDisconnected(const std::shared_ptr<GamePadDevice>& pad);

    bool isConnected = true;
};

} // namespace Vask
