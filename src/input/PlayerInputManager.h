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

    float VirtualJoystickSensitivity = 1;           // from the options; PlayerMotion applies it
    engine::BlockCount blocked;                     // while blocked, nobody steers

    /// Adds a player whose aircraft the finger steers, too, in the way that the options say.
    void RegisterSinglePlayer(Player& player);
    /// Returns the aircraft that the finger or the joystick steers. The other players' aircraft keep their places beside it.
    PlayerAircraft* LeadingAircraft() const;

    InputStyles InputStyle() const { return inputStyleCurrent; }
    void SetInputStyle(InputStyles style);

    /// Whether a finger steers the squad.
    bool IsSteered() const { return !inputDisabled && IsTouched(); }
    /// Returns where to fly and how fast, with a length of 1 at most: for the leading aircraft, unless another one is given.
    Vec2 GetInput(const Aircraft* steered = nullptr);
    /// Returns how far above the finger the aircraft flies, in units, so that the finger does not hide it.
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
    void HoldSquad();
    bool IsTouched() const;
    float Scale() const;                // size of things at the leader's altitude; 1 at the highest
    Vec2 PlaceBesideLead(const Player& player) const;
    float OffsetFactor() const;
    bool IsInputDisabled() const;

    std::vector<Ref<Player>> players;
    Ref<Player> lead;
    // These three are measured from the place of the campaign's leader pilot in the squad, and have to be multiplied by Scale.
    Vec2 heldPlace{0};                          // the point of the squad that follows the finger
    // How far the leader pilot's place has to stay from the screen's left and lower edges, and from its right and upper edges:
    Vec2 lowMargin{0}, highMargin{0};

    InputStyles inputStyleCurrent = InputStyles::NONE;
    bool inputDisabled = false;
    float playerOffset = 0;
    float playerOffsetScreenFactor = 1;
};

} // namespace Vask
