/*
 * Keeps one player's pad, connection state and pilot in step with the pads that come and go. The
 * constructor subscribes to the pad events; CheckDisconnect then marks the slot as waiting, and
 * TakeIfWaiting fills it with a free pad. A waiting slot is one that still holds a pad but has
 * m_IsConnected false, so these two fields must be changed together.
 */
#include "frontend/hub/PlayerInfo.h"

#include "engine/base/Text.h"
#include "frontend/hub/MainMenuController.h"
#include "input/pads/GamePadController.h"
#include "input/PlayerInput.h"

namespace Vask {

PlayerInfo::PlayerInfo(Pad device, int number) : m_PlayerNumber(number) {
    // ChangeDevice would take null for the keyboard, so an empty slot must not call it.
    if (device) ChangeDevice(std::move(device));
    GamePadController::GamePadConnected->Add(this, &PlayerInfo::TakeIfWaiting);
    GamePadController::GamePadDisconnected->Add(this, &PlayerInfo::CheckDisconnect);
}

PlayerInfo::~PlayerInfo() {
    GamePadController::GamePadConnected->Remove(this, &PlayerInfo::TakeIfWaiting);
    GamePadController::GamePadDisconnected->Remove(this, &PlayerInfo::CheckDisconnect);
}

void PlayerInfo::ChangeDevice(Pad device) {
    if (device) device->InUse = true;
    // Read before the move below, which empties `device` and would make every player a keyboard
    // user.
    m_KeyboardUser = !device;
    m_InternalDevice = std::move(device);
    m_IsConnected = true;
}

void PlayerInfo::WaitForDevice(Pad device) {
    ChangeDevice(std::move(device));
    // Must follow ChangeDevice, which marks the slot as connected.
    m_IsConnected = false;
}

void PlayerInfo::SetFree() {
    // Without a stored pad the slot no longer counts as waiting, so TakeIfWaiting passes it over.
    m_InternalDevice = nullptr;
    m_IsConnected = false;
}

void PlayerInfo::SetCharacter(WINGMAN_NAME pilot) {
    m_Character = pilot;
    // No pilot gives -1, while a pilot that is not found keeps the previous index.
    m_CharacterIndex = pilot == WINGMAN_NAME::_MAX ? -1 : MainMenuController::IndexOfPilot(pilot).value_or(m_CharacterIndex);
}

void PlayerInfo::ChangeCampaign() {
    const std::span<const WINGMAN_NAME> pilots = MainMenuController::ChosenCampaignWingman();
    // The index -1 becomes a huge unsigned number and fails the range check. A player with index 2
    // gets pilots[2] of the new campaign.
    if (m_Character != WINGMAN_NAME::_MAX && std::size_t(m_CharacterIndex) < pilots.size()) m_Character = pilots[std::size_t(m_CharacterIndex)];
}

std::shared_ptr<PlayerInput> PlayerInfo::GeneratePlayerInput() {
    // Each call for a slot with a pad makes a new PlayerInput, so one returned earlier is no
    // longer the slot's own.
    if (!m_KeyboardUser && m_InternalDevice) m_PlayerInput = std::make_shared<PlayerInput>(m_InternalDevice->Index());
    return m_PlayerInput;
}

void PlayerInfo::ClearAllEvents() {
    OnConnect.Clear();
    OnDisconnect.Clear();
}

void PlayerInfo::TakeIfWaiting(const Pad& device) {
    const bool isOfFirst = m_PlayerNumber == 1 || device->Index() == 0;      // the menu itself chooses the first player's pad
    if (isOfFirst || m_IsConnected || !m_InternalDevice || device->InUse) return;
    // The pad is stored before the event fires, so listeners already see it in Device().
    ChangeDevice(device);
    OnConnect();
}

void PlayerInfo::CheckDisconnect(const Pad& device) {
    if (device != m_InternalDevice) return;
    // The lost pad stays in m_InternalDevice, which is what keeps the slot waiting.
    m_IsConnected = false;
    OnDisconnect();
}

std::string PlayerInfo::ToString() const {
    return engine::ToText("-----PlayerInfo-----\nCharacter: ", m_Character, "\nPlayerNumber: ", m_PlayerNumber, "\nIsKeyboard User: ", m_KeyboardUser,
                          "\nDevice Index: ", m_InternalDevice ? engine::ToText(m_InternalDevice->Index()) : "null",
                          "\nIsConnected: ", m_IsConnected, "\n");
}

} // namespace Vask
