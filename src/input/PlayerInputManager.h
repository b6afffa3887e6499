#pragma once

#include "core/types/InputTypes.h"
#include "core/update/InitializableBehaviour.h"
#include "engine/base/BlockCount.h"

namespace Vask {

class Aircraft;
class DirectTouchInput;
class Player;
class PlayerAircraft;
class VirtualJoystick;

/// Turns fingers into steering, in the style that the player has chosen. There is one for a level, and all its players
/// follow the same finger.
class PlayerInputManager : public InitializableBehaviour<> {
public:
    Ref<VirtualJoystick> virtualJoystick;
    Ref<DirectTouchInput> directTouchInput;

    float VirtualJoystickSensitivity = 1;           // as in the options; whoever steers applies it
    engine::BlockCount blocked;                     // nobody steers

    /// From now on this player's aircraft is steered too, as the options say.
    void RegisterSinglePlayer(Player& player);
    /// The one that flies to the finger: the last of those who fly and steer the right way. The others keep their places beside it.
    PlayerAircraft* LeadingAircraft() const;

    InputStyles InputStyle() const { return inputStyleCurrent; }
    void SetInputStyle(InputStyles style);

    /// A finger has hold of the squad.
    bool IsSteered() const;
    /// Where to fly and how fast: no longer than 1. For the leading aircraft, unless another is named.
    Vec2 GetInput(const Aircraft* steered = nullptr);
    /// Units that the aircraft keeps above the finger, so that the player sees it.
    float PlayerOffset() const { return playerOffset * playerOffsetScreenFactor; }

    void Tick() override;

protected:
    Routine InitializeInternalAsync() override { co_await NextFrame(); }

private:
    void SetPlayerOffset(float offset) { playerOffset = offset; }
    void SetVirtualJoystickSensitivity(float sensitivity) { VirtualJoystickSensitivity = sensitivity; }

    void ChooseLead();
    void SetInputType(PlayerInputType type) const;
    Vec2 WayOfSquad() const;
    void HoldPlace();
    float Scale() const;
    Vec2 PlaceBesideLead(const Player& player) const;
    float OffsetFactor() const;
    bool IsInputDisabled() const;

    std::vector<Ref<Player>> players;
    Ref<Player> lead;
    Vec2 heldPlace{0};                  // in the squad, above the finger
    Vec2 leastPlace{0}, greatestPlace{0};       // for which there is room at the edges

    InputStyles inputStyleCurrent = InputStyles::NONE;
    bool inputDisabled = false;
    float playerOffset = 0;
    float playerOffsetScreenFactor = 1;
};

} // namespace Vask
