#pragma once

#include "core/types/ComponentTypes.h"
#include "motion/motions/BasicFlightMotion.h"

namespace Vask {

class Wingman;

/// Keeps an enemy that a skill has made a puppet at a place beside the leader, without the leader's swaying. It never ends.
class LeaderPuppetMotion : public BasicFlightMotion {
public:
    /// The anchor's local position is the place, relative to the leader. If it is null, the place is ahead of the formation.
    LeaderPuppetMotion(IHasMotion* puppet, SceneObject* anchor);

    void UpdateBaseMotion() override;
    float GetRotation() override;
    void Reset() override { newPosition = Moved().Position(); }

private:
    Ref<Wingman> leader;
    Ref<SceneObject> anchor;
    Vec3 velocity;
};

} // namespace Vask
