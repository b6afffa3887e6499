#pragma once

#include "core/types/ComponentTypes.h"
#include "motion/motions/BasicFlightMotion.h"

namespace Vask {

class Wingman;

/// Keeps an enemy that a skill has turned into a puppet at a fixed distance from the squad's leader. The puppet does not copy the
/// small movements with which the leader hovers. The motion never ends.
class LeaderPuppetMotion : public BasicFlightMotion {
public:
    /// The anchor's local position is the puppet's place, measured from the leader. If `anchor` is null, the puppet flies ahead
    /// of the formation.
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
