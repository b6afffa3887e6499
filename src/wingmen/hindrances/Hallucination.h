#pragma once

#include "units/contacts/SimpleCollidingObject.h"

namespace engine {
class ParticleSystem;
}

namespace Vask {

class HallucinatingHindrance;
class Wingman;

/// Something that a pilot imagines. It is on the screen for all players, but only that pilot can catch it, by flying into it. It
/// grows, stays for a while, and shrinks away.
class Hallucination : public SimpleCollidingObject {
public:
    using SimpleCollidingObject::Setup;
    void Setup(SceneObject& anchor, Wingman& wingman, HallucinatingHindrance& owner, float colliderRadius);
    void Spawn(ALTITUDE* newAltitude, const IHaveRenderer* relativeTo) override;
    /// Sets the seconds from its appearance until it shrinks.
    void SetTimes(float lifetime) { ttl = lifetime; }
    void Vanish();
    /// Returns whether it is growing or fully grown.
    bool IsThere() const { return state == State::Growing || state == State::Shown; }

    bool CanBeRammed() const override { return false; }
    void CollisionDetected(Collider& ownCollider, Collider& otherCollider) override;
    void Tick() override;
    void Movement() override;
    void ReturnToSpawner() override;

private:
    enum class State : std::uint8_t { Away, Growing, Shown, Shrinking };

    void CollectMe();

    Ref<Wingman> hallucinatingWingman;
    Ref<HallucinatingHindrance> hindrance;
    Ref<engine::ParticleSystem> hallucinationEffect;
    State state = State::Away;
    float grown = 0;                    // 0 to 1
    float ttl = 0;                      // seconds left
};

} // namespace Vask
