#pragma once

#include "bosses/common/DestructionComponent.h"
#include "core/types/CoreTypes.h"
#include "core/types/DatabaseTypes.h"
#include "core/types/WorldTypes.h"
#include "engine/base/Curve.h"
#include "engine/object/Routine.h"
#include "units/VaskModularUnit.h"

#include <memory>

namespace engine {
class Animator;
}

namespace Vask {

class BossShredder;
class FlightPathData;
class ShiverMotion;

/// Names the path that a wreck flies.
class ShredderPath : public Component {
public:
    Guid<FlightPathData> flightTypeDBItemID;
    std::string flightVariantID;
};

/// A part of a wreck's fall. Its curves are read from 0, when the phase begins, to 1, when it ends. Times are seconds, angles
/// degrees.
struct ShredderPhase {
    enum class DestructionPhaseState : std::uint8_t { START, ONGOING_DESTRUCTION, END };

    float duration = 0;
    engine::Curve motionCurve;                  // the speed on a flight path, else a factor of `speedVector` and `rotationSpeed`
    /// If set, the shredder itself flies this path, and the fields from `speedVector` to `shiveringStrength` are ignored.
    Ref<ShredderPath> flightPath;
    float flightpathShiverStrength = 0;
    Vec2 speedVector{0};                        // units a second
    bool alwaysLookInFlightDirection = false;
    float rotationSpeed = 0;
    engine::Curve radialForce;                  // degrees by which `speedVector` turns in every frame
    Vec2 swingingAmplitude{0};
    float swingingFrequency = 0;
    float shakingStartAmplitude = 0, shakingEndAmplitude = 0;
    engine::Curve shakingFrequency = engine::Curve::EaseInOut();
    float shiveringStrength = 0;

    DestructionComponent::Effects effects;
    engine::Curve effectsEmissionFactor = engine::Curve::EaseInOut();
    bool relativeStartingPosition = true;
    /// If relative, units from where the wreck is. Otherwise from the middle of the battle area, as a fraction of its size.
    Vec2 startingPosition{0};
    bool relativeStartingAngle = false;         // in spite of its name, true turns the wreck to `startingAngle`, and false by it
    float startingAngle = 0;
    Vec3 finalScale{1};
    std::vector<Ref<DestructionComponent>> components;      // pieces of the wreck that are released when the phase begins

    /// Plays one frame of this phase. Once `duration` is over, the next call only returns true.
    bool DestructionInProgress(SceneObject& mainObject, float deltaTime, BossShredder& destructor);

private:
    void Begin(SceneObject& mainObject, BossShredder& destructor);
    void Push(SceneObject& mainObject, float progress, float deltaTime);
    void SetEmission(float progress) const;

    DestructionPhaseState state = DestructionPhaseState::START;
    float timer = 0;
    Vec3 previousShiver{0}, previousSwing{0};
    std::vector<float> originalEmissionFactors;
};

/// Takes a wreck through its phases, one after the other. Then it explodes and is switched off.
class BossShredder : public VaskModularUnit, public IHasMotion {
public:
    Ref<engine::Animator> animator;             // plays the wreck's idle motion
    std::vector<ShredderPhase> phases;
    Ref<engine::ParticleSystem> finalExplosion;
    Ref<SceneObject> movedObject;               // what the phases move; null for the shredder's own object
    bool triggerDestruction = false;            // the fall runs while this is set

    void Setup(ALTITUDE_ENUM altitudeEnum);
    /// Starts the fall. The animator slows down to a stop.
    void TriggerDestruction();
    /// Leaves this object and its children visible when the final explosion hides the wreck.
    void RemoveRenderer(const SceneObject* component);
    /// Flies along this path; null stops the flight.
    void Follow(const ShredderPath* path, float shiverStrength);

    void Tick() override;

private:
    Routine StopAnimtator(float duration);
    void Explode();

    std::size_t phasePointer = 0;
    float timer = 0;                            // seconds that are left of the explosion
    std::vector<Ref<engine::Renderer>> graphicalRepresentation;
    std::shared_ptr<ShiverMotion> shiver;
};

} // namespace Vask
