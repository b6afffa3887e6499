#pragma once

#include "core/types/CoreTypes.h"
#include "engine/object/Event.h"

#include <memory>
#include <string>

namespace Vask {

class GamePadDevice;
class PlayerInput;

/// One of the four player slots of the main menu: who plays with which device, and as which pilot.
class PlayerInfo : public engine::Living {
public:
    using Pad = std::shared_ptr<GamePadDevice>;

    /// Makes a slot that counts as connected. With a null `device` it has neither a pad nor the keyboard until it gets one by
    /// ChangeDevice.
    PlayerInfo(Pad device, int number);
    ~PlayerInfo() override;

    int m_PlayerNumber;                             // from 1
    WINGMAN_NAME m_Character = WINGMAN_NAME::_MAX;
    int m_CharacterIndex = -1;                      // index in the campaign's order of pilots; -1 for none
    bool m_IsConnected = true;
    bool m_KeyboardUser = false;                    // plays with keys, mouse or fingers
    std::shared_ptr<PlayerInput> m_PlayerInput;
    engine::Event<> OnConnect, OnDisconnect;        // fired when a waiting slot gets a pad, and when its pad is lost

    const Pad& Device() const { return m_InternalDevice; }
    /// Connects the slot with this pad, or with the keyboard for null.
    void ChangeDevice(Pad device);
    /// Keeps the slot for a pad that has fallen asleep.
    void WaitForDevice(Pad device);
    /// Gives this pad to a waiting slot, unless the pad is in use or is the first player's. It need not be the old pad: pads that
    /// wake up may have another number.
    void TakeIfWaiting(const Pad& device);
    void SetFree();
    void SetCharacter(WINGMAN_NAME pilot);
    /// Replaces the player's pilot by the new campaign's pilot with the same m_CharacterIndex.
    void ChangeCampaign();
    /// Returns null for a player with the keyboard.
    std::shared_ptr<PlayerInput> GeneratePlayerInput();
    void ClearAllEvents();
    std::string ToString() const;

private:
    void CheckDisconnect(const Pad& device);

    Pad m_InternalDevice;
};

} // namespace Vask
