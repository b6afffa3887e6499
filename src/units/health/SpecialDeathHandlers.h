#pragma once

#include "core/types/SoundFxLabel.h"
#include "units/health/DeathHandler.h"

namespace engine {
class Animator;
}

namespace Vask {

/// Explodes at once, with an effect and a sound of its own, and does not drift.
class SimpleDeathHandler : public DeathHandler {
public:
    SimpleDeathHandler() { BlockSortingLayerChange = true; }        // it does not fall below others

    bool blockExplosionSound = false;
    SoundFxLabel explosionSound = SoundFxLabel::AircraftAirExplosion;
    FXPoolDict explosionType = FXPoolDict::AircraftExplosionBasicBig;

    void DealDeath(Aircraft* dying, float maximumTilt, int forcedDeathType) override;

protected:
    FXPoolDict ExplosionKind() const override { return explosionType; }
    void PlayExplosionSound() override;
};

/// A heavy craft sinks away, smaller and smaller, and goes on sinking below a large explosion.
class JunkerDeathHandler : public DeathHandler {
public:
    SoundFxLabel explosionSound = SoundFxLabel::AircraftCrashBomber;

    void DealDeath(Aircraft* dying, float maximumTilt, int forcedDeathType) override;
    void LateUpdateMe() override;

private:
    void Sink(float deltaTime);

    float crashingSpeed = 0;                    // units a second
    Vec3 crashVector;                           // its angles
};

/// An airship's death is a clip. Its events say when the fires go out and when the airship is gone.
class ZeppelinDeathHandler : public DeathHandler {
public:
    void PoolingSetup(Aircraft* dying) override;
    void DealDeath(Aircraft* dying, float maximumTilt, int forcedDeathType) override;

    void LateUpdateMe() override {}             // the clip does it all

    /// Stops its effects and hides its turrets.
    void RemoveParts();
    void Reparent() { EndNow(); }

protected:
    void CleanUp() override;

private:
    void ShowParts(bool visible);

    Ref<engine::Animator> animator;
};

/// Stands beside the airship's animator, and passes the events of its death clip on to the death handler.
class ZeppelinAnimationEventReceiver : public Component {
public:
    void OnCreate() override;
    void DeathEvent();
    void ReparentEvent();

private:
    Ref<ZeppelinDeathHandler> deathHandler;
};

} // namespace Vask
