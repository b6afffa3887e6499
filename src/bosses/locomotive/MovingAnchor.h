#pragma once

#include "units/VaskModularUnit.h"

namespace Vask {

class WeakSpot;

/// Carries one part of the train, invisibly, and lets it rock. When a wagon is destroyed, the wagons behind it each go to the next
/// anchor ahead, and slide into place there.
class MovingAnchor : public VaskModularUnit, public IHasMotion {
public:
    Ref<WeakSpot> anchoredWeakSpot;         // null if no wagon is left for this place
    float contractionSpeed = 0;             // units a second

    using VaskModularUnit::Initialize;
    /// `index` is its place in the train, 0 for the locomotive.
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
