#pragma once

#include "engine/object/Event.h"
#include "wingmen/Wingman.h"

namespace Vask {

class Attractor;
class DashButton;
class Player;
class PlayerAircraftInfoHUD;

/// The aircraft that a player flies. When it dies it waits below the picture until the run goes on or ends.
class PlayerAircraft : public Wingman {
public:
    PlayerAircraft() { isPlayer = true; }

    Ref<Player> player;
    Ref<Attractor> attractor;
    Ref<PlayerAircraftInfoHUD> playerHud;       // the ring around it
    Ref<DashButton> dashButton;                 // on this player's display
    engine::Event<bool> onSubtractLife;         // it is revived; true if that takes a life

    void RegisterDashButton(Ref<DashButton> button) { dashButton = button; }
    void OnAircraftInitialized() override;
    void RegisterAsPilot() override {}          // players use their skills themselves
    /// The circle shows only if the options allow it.
    void SetHighlightVisibility(bool showOutline, bool showCircle);

    // ---- hits
    void OnDealDamage(float damageDealed, HealthHandler* healthHandler) override;
    /// Shakes the screen. Called when something has rammed the aircraft.
    void ForceShake() { TriggerScreenEffects(1); }

    // ---- death and return
    void OnDeath(int forcedDeathType) override;
    void ExplosionEffectPlayer();
    /// Hides it below the picture until somebody revives it.
    void SendHimToHell();
    /// Revives it. It flies in from below, unless the level is moving it.
    void OnReviveAircraft();

    void UpdateMe() override;

private:
    void TriggerScreenEffects(float effectStrength) const;
    void OnPlayerDeath();
    void RaisedFromHell();
    void FlyIn();
    /// Lets it fire and be hurt again.
    void EndFlyIn();

    bool subtractionAllowed = true;
    bool blockNextExplosionFx = false;
    float moveToBattleAreaTimer = 0;            // seconds until it fights again
    engine::Blocks flyIn;                       // it neither fires nor dies on its way back into view
};

} // namespace Vask
