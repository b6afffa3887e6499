#pragma once

#include "engine/object/Event.h"
#include "units/VaskModularUnit.h"

#include <vector>

namespace Vask {

class WeakSpot;

/// The last enemy of a level. Its weak spots carry its health, a set for each phase of the fight.
class Boss : public VaskModularUnit, public IHasMotion, public IHasColliderHandler, public IHasDebuffHandler {
public:
    std::vector<Ref<WeakSpot>> bossWeakSpotList;            // of all phases

    int phaseCount = 0;
    engine::Event<int> onPhaseFinished;                     // with the number of the phase

    virtual float currentHealth() const { return 0; }
    virtual float maxHealth() const { return 0; }
    /// Of the phase that runs; empty between two.
    virtual std::vector<Ref<WeakSpot>> CurrentWeakSpots() const { return {}; }

    ColliderType GetColliderType() const override { return ColliderType::AIRCRAFT; }
    void CollisionDetected(Collider&, Collider&) override {}
};

} // namespace Vask
