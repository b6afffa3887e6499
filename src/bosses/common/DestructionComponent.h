#pragma once

#include "core/types/ComponentTypes.h"

#include <vector>

namespace engine {
class ParticleSystem;
class Renderer;
}

namespace Vask {

/// A piece of a wreck. Once it is released it waits, breaks off, flies away, bursts, and is switched off.
class DestructionComponent : public Component {
public:
    enum class DestructionState : std::uint8_t { INACTIVE, START, DELAYED, Flying, FINAL };
    using Effects = std::vector<Ref<engine::ParticleSystem>>;

    /// Seconds from the piece's release until its start effects play; soon after that, it flies off. With 0, the piece waits for
    /// `flyingTime` instead, and flies off without start and flying effects.
    float countdown = 0;
    float flyingTime = 0;
    Vec2 emissionVector{0};                 // units a second
    bool relativeEmission = false;          // `emissionVector` is relative to the piece's rotation at its release
    /// Turns the flight away from `emissionVector` by a small angle: this many degrees times the seconds of a frame. The angle
    /// does not grow, so the piece flies in another direction, but not in a curve.
    float curveVelocity = 0;
    float rotationSpeed = 0;                // degrees a second
    Vec2 swingingAmplitude{0};              // the most units by which the swinging moves the piece in one frame
    float swingingFrequency = 0;
    float shiveringStrength = 0;
    float finalScaleModification = 1;
    Effects startEffects, flyingEffects, finalEffects;

    DestructionState state = DestructionState::INACTIVE;

    /// Releases the piece.
    void DestroyMe();
    void Tick() override;

private:
    void Fly(float step);
    void Burst();

    float timer = 0;
    Vec3 previousShiver{0};
    float currentScaleModification = 1;
};

/// Counter-clockwise.
Vec2 TurnedByDegrees(Vec2 way, float degrees);
/// Shakes the object: takes back its last random offset, and adds another.
void ShiverInPlace(SceneObject& shivering, float strength, Vec3& previousShiver);

} // namespace Vask
