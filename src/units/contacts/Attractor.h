#pragma once

#include "engine/object/Event.h"
#include "units/VaskModularUnit.h"

namespace Vask {

class Wingman;

/// The circle around a player's aircraft within which pickups fly to it.
class Attractor : public VaskModularUnit, public IHasColliderHandler {
public:
    Ref<Wingman> correspondingWingman;
    engine::Event<> onCollect;
    bool attractionToTheMax = false;        // the circle covers the whole screen

    using VaskModularUnit::Initialize;
    void Initialize(Wingman& wingman);
    void ToggleAttractorRadius(bool attractAll);
    void CollisionDetected(Collider& ownCollider, Collider& otherCollider) override;
};

} // namespace Vask
