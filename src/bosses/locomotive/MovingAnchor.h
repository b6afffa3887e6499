#pragma once

#include "units/VaskModularUnit.h"

namespace Vask {

class WeakSpot;

/// The unseen carrier of one part of the train, which rocks on it. A wagon that moves up from another carrier slides into place.
class MovingAnchor : public VaskModularUnit, public IHasMotion {
public:
    Ref<WeakSpot> anchoredWeakSpot;         // null once the wagons have moved up
    float contractionSpeed = 0;             // units a second

    using VaskModularUnit::Initialize;
    /// `index` is its place in the train.
    void Initialize(WeakSpot* part, float newContractionSpeed, ALTITUDE* newAltitude, float baseSpeed, float maxTilt, int index);
    /// Takes over another part, or null, and returns the former one. The new part keeps its place in the world.
    WeakSpot* SwapAnchoredObjet(WeakSpot* newAnchoredObject);
    /// Returns the part that the anchor carries; null if there is none, or a dead one.
    WeakSpot* LivingPart() const;

    /// Degrees about z, in the world. SetHeading keeps the other two angles.
    float Heading() const;
    void SetHeading(float degrees);
    /// Moves by `step` units at most. Returns the distance that is left.
    float Approach(Vec2 place, float step);

    void Tick() override;

private:
    float idleTilt = 0;                     // degrees
    float timer = 0;
};

} // namespace Vask
