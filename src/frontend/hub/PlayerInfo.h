#pragma once

#include "core/types/CoreTypes.h"
#include "engine/object/Event.h"

#include <memory>
#include <string>

namespace Vask {

class GamePadDevice;
class PlayerInput;

/// One of the four places of the main menu at which somebody may play: with what, and as whom.
class PlayerInfo : public engine::Living {
public:
    using Pad = std::shared_ptr<GamePadDevice>;

    /// It is connected, with a pad or without.
    PlayerInfo(Pad device, int number);
    ~PlayerInfo() override;

    int m_PlayerNumber;                             // from 1
    WINGMAN_NAME m_Character = WINGMAN_NAME::_MAX;
    int m_CharacterIndex = -1;                      // in the campaign's order of pilots
    bool m_IsConnected = true;
    bool m_KeyboardUser = false;                    // keys, mouse or fingers
    std::shared_ptr<PlayerInput> m_PlayerInput;
    engine::Event<> OnConnect, OnDisconnect;        // of its own pad

    const Pad& Device() const { return m_InternalDevice; }
    /// Connects it; without a pad it goes to the keyboard.
    void ChangeDevice(Pad device);
    /// It is asleep.
    void WaitForDevice(Pad device);
    /// Any pad but the first player's will do, if nobody has it: one that wakes up may have another number than before.
    void TakeIfWaiting(const Pad& device);
    void SetFree();
    void SetCharacter(WINGMAN_NAME pilot);
    /// It keeps its place in the order of pilots.
    void ChangeCampaign();
    /// Null where the keyboard has to serve.
    std::shared_ptr<PlayerInput> GeneratePlayerInput();
    void ClearAllEvents();
    std::string ToString() const;

private:
    void CheckDisconnect(const Pad& device);

    Pad m_InternalDevice;
};

} // namespace Vask
