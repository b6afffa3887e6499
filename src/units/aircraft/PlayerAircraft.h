#pragma once

#include "engine/object/Event.h"
#include "wingmen/Wingman.h"

namespace Vask {

class Attractor;
class DashButton;
class Player;
class PlayerAircraftInfoHUD;

/// The aircraft that a player flies. After its death it waits below the screen until it is revived or the run ends.
class PlayerAircraft : public Wingman {
public:
    PlayerAircraft() { isPlayer = true; }

    Ref<Player> player;
    Ref<Attractor> attractor;
    Ref<PlayerAircraftInfoHUD> playerHud;       // the ring around the aircraft
    Ref<DashButton> dashButton;                 // in this player's part of the HUD
    engine::Event<bool> onSubtractLife;         // raised when the aircraft is revived; always passes true

    void RegisterDashButton(Ref<DashButton> button) { dashButton = button; }
    void OnAircraftInitialized() override;
    void RegisterAsPilot() override {}          // PilotSystem::SetupPlayers does this for players
    /// Shows or hides outline and circle. The circle appears only if the options allow it.
    void SetHighlightVisibility(bool showOutline, bool showCircle);

    // ---- being hit
    void OnDealDamage(float damageDealed, HealthHandler* healthHandler) override;
    /// Shakes the screen. Called when something has rammed the aircraft.
    void ForceShake() { TriggerScreenEffects(1); }

    // ---- death and revival
    void OnDeath(int forcedDeathType) override;
    void ExplosionEffectPlayer();
    /// Hides the aircraft below the screen until it is revived.
    void SendHimToHell();
    /// Revives the aircraft. It flies in from below, unless a level event or the formation moves it.
    void OnReviveAircraft();

    void UpdateMe() override;

private:
    void TriggerScreenEffects(float effectStrength) const;
    void OnPlayerDeath();
    void RaisedFromHell();
    void FlyIn();
    /// Lets the aircraft fire and be hurt again.
    void EndFlyIn();

    bool subtractionAllowed = true;
    bool blockNextExplosionFx = false;
    float moveToBattleAreaTimer = 0;            // seconds until the aircraft can fire and be hurt again
    engine::Blocks flyIn;                       // keep it from firing and being hurt until that timer ends
};

} // namespace Vask
