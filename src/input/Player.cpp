/*
 * Keeps a player's connection state in step with pads that come and go. The constructor subscribes
 * to both pad events, and their handlers compare the pad's slot with the one in the player's
 * input.
 */
#include "input/Player.h"

#include "input/InputMaster.h"
#include "input/PlayerInput.h"

namespace Vask {

Player::Player(std::shared_ptr<PlayerInput> input, int playerNumber, WINGMAN_NAME wingmanName, std::string aircraftGUID,
               std::shared_ptr<GamePadDevice> device)
    : multiPlayerID(playerNumber), wingmanName(wingmanName), aircraftGUID(std::move(aircraftGUID)), input(std::move(input)),
      gamepadDevice(std::move(device)) {
    GamePadController::GamePadConnected->Add(this, &Player::OnGamePadConnected);
    GamePadController::GamePadDisconnected->Add(this, &Player::OnGamePadDisconnected);
}

void Player::SetIsConnected(bool connected) {
    // Set before the callback, so that listeners who ask IsConnected see the new state. The
    // callback runs even if nothing changed.
    isConnected = connected;
    OnConnectionChange(connected);
}

void Player::OnGamePadConnected(const std::shared_ptr<GamePadDevice>& pad) {
    Ref master = InputMaster::Instance();
    if (!master || !master->gamePadController) SetIsConnected(false);
    else if (pad->Index() == input->gamePadIndex) SetIsConnected(true);
}

void Player::OnGamePadDisconnected(const std::shared_ptr<GamePadDevice>& pad) {
    if (pad->Index() == input->gamePadIndex) SetIsConnected(false);
}

// The input and the pad stay, so the same Player can go on into the next level.
void Player::Reset() {
    aircraft = nullptr;
    playerUi = nullptr;
    playerMotion = nullptr;
}

} // namespace Vask
