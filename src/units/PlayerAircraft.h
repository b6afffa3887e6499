#pragma once

#include "wingmen/Wingman.h"

namespace Vask {

class Player;

/// The aircraft that a player flies.
class PlayerAircraft : public Wingman {
public:
    PlayerAircraft() { isPlayer = true; }

    Ref<Player> player;

    /// Something has rammed it.
    void ForceShake() {}
    void ExplosionEffectPlayer();
    /// Below the picture, until somebody revives it.
    void SendHimToHell();
    void OnReviveAircraft();
};

} // namespace Vask
