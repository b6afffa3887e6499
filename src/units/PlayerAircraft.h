#pragma once

#include "engine/object/Event.h"
#include "wingmen/Wingman.h"

namespace Vask {

class DashButton;
class Player;

/// The aircraft that a player flies.
class PlayerAircraft : public Wingman {
public:
    PlayerAircraft() { isPlayer = true; }

    Ref<Player> player;
    Ref<DashButton> dashButton;             // on this player's display
    engine::Event<bool> onSubtractLife;     // it is revived; whether that took a life

    void RegisterDashButton(Ref<DashButton> button) { dashButton = button; }
    /// Something has rammed it.
    void ForceShake() {}
    void ExplosionEffectPlayer();
    /// Below the picture, until somebody revives it.
    void SendHimToHell();
    void OnReviveAircraft();
};

} // namespace Vask
