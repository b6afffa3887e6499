#pragma once

#include "core/types/SoundFxLabel.h"
#include "units/health/DeathHandler.h"

namespace engine {
class Animator;
}

namespace Vask {

/// Lets the aircraft explode at once, with an effect and a sound of its own. The explosion does not drift with the map.
class SimpleDeathHandler : public DeathHandler {
public:
    SimpleDeathHandler() { BlockSortingLayerChange = true; }        // the dying aircraft is not drawn below others

    bool blockExplosionSound = false;
    SoundFxLabel explosionSound = SoundFxLabel::AircraftAirExplosion;
    FXPoolDict explosionType = FXPoolDict::AircraftExplosionBasicBig;

    void DealDeath(Aircraft* dying, float maximumTilt, int forcedDeathType) override;

protected:
    FXPoolDict ExplosionKind() const override { return explosionType; }
    void PlayExplosionSound() override;
};

/// Lets a heavy aircraft sink away, smaller and smaller, even while a large explosion covers it.
class JunkerDeathHandler : public DeathHandler {
public:
    SoundFxLabel explosionSound = SoundFxLabel::AircraftCrashBomber;

    void DealDeath(Aircraft* dying, float maximumTilt, int forcedDeathType) override;
    void LateUpdateMe() override;

private:
    void Sink(float deltaTime);

    float crashingSpeed = 0;                    // units a second
    Vec3 crashVector;                           // the aircraft's rotation in degrees, about the x, y and z axes
};

/// Plays an airship's death as an animation clip. The clip's events say when the fires go out and when the airship is gone.
class ZeppelinDeathHandler : public DeathHandler {
public:
    void PoolingSetup(Aircraft* dying) override;
    void DealDeath(Aircraft* dying, float maximumTilt, int forcedDeathType) override;

    void LateUpdateMe() override {}             // the clip turns and shrinks the airship, and its motion handler moves it

    /// Stops the airship's effects and hides its turrets.
    void RemoveParts();
    void Reparent() { EndNow(); }

protected:
    void CleanUp() override;

private:
    void ShowParts(bool visible);

    Ref<engine::Animator> animator;
};

/// Passes the events of the airship's death clip on to the death handler. Belongs on the same object as the airship's animator.
class ZeppelinAnimationEventReceiver : public Component {
public:
    void OnCreate() override;
    void DeathEvent();
    void ReparentEvent();

private:
    Ref<ZeppelinDeathHandler> deathHandler;
};

} // namespace Vask
