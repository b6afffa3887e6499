#pragma once

#include "audio/HeldSound.h"
#include "database/units/DebuffData.h"
#include "units/contacts/SimpleCollidingObject.h"

namespace engine {
class ParticleSystem;
}

namespace Vask {

class Boss;
class Wingman;

/// A circle in which time runs differently for the squad. In one kind, aircraft fire faster, and deal and take more damage, up to
/// a second longer than they stay. In the other, they heal and lose all debuffs.
class TimeAnomaly : public SimpleCollidingObject {
public:
    std::vector<Ref<engine::ParticleSystem>> anomalieFx;    // one for each aircraft of the squad, shown while it is inside
    Ref<engine::ParticleSystem> timeAnomalyFx;              // the effect of the circle itself
    bool inUse = false;

    void SetupFastForward(Boss& boss, float seconds, float damageAmplifierMod, float shootingRateMod);
    /// `damageMod` has no effect, because DebuffHandler ignores debuffs of the type EARTH.
    void SetupRewind(Boss& boss, float seconds, float secondsPerPulse, float healing, float damageMod);
    using SimpleCollidingObject::Spawn;
    void Spawn(ALTITUDE* newAltitude, const IHaveRenderer* relativeTo) override;
    void StopNow();

    void Tick() override;
    void Movement() override {}
    void ReturnToSpawner() override;
    void CollisionDetected(Collider& ownCollider, Collider& otherCollider) override;
    void OnDeactivated() override;

private:
    void SetupZone(Boss& boss, float radius, float seconds);
    void HandOutEffects();
    void Change(Wingman& wingman) const;

    bool fastForwardTime = false;
    DebuffData debuff;
    float timeToLive = 0, timeToLiveTimer = 0;              // seconds; for ever at 0
    float healTickDuration = 0, healPerSecond = 0, healTimer = 0;
    bool healingPulseActive = false;                        // whether aircraft inside are healed in this frame
    std::vector<std::pair<Ref<Wingman>, Ref<engine::ParticleSystem>>> worn;
    HeldSound sfx;
    bool endSFX = false;                                    // nobody has been inside since the last frame
};

} // namespace Vask
