#pragma once

#include "core/types/ComponentTypes.h"
#include "motion/motions/BasicFlightMotion.h"

namespace Vask {

class FormationTarget;
struct SpawnUnitData;

/// Follows a target at a distance for a while, then flies straight on.
class FollowPlayerMotion : public BasicFlightMotion {
public:
    static constexpr float untilDeath = -1;

    struct Manner {
        float distance = 0;                     // units from the target
        float followDuration = untilDeath;      // seconds
        bool stayAtBottom = false;              // at the lower edge of the battle area, below the target
        bool backsOff = false;                  // keeps its distance even if the target comes closer
    };

    /// Follows the target that the record names, at the record's distance.
    FollowPlayerMotion(IHasMotion* movingObject, const SpawnUnitData& spawnUnitData, float followDuration);
    FollowPlayerMotion(IHasMotion* movingObject, FACING facing, float facingAngle, SceneObject* target, const Manner& manner);
    /// Follows the target while it is alive and in the battle area, but no longer than `manner.followDuration`.
    FollowPlayerMotion(IHasMotion* movingObject, FormationTarget* target, const Manner& manner);

    void UpdateBaseMotion() override;
    float GetRotation() override;

private:
    void ChooseTarget();
    bool IsFollowing() const;
    Vec2 PlaceBelow(Vec2 target) const;
    Vec2 PlaceNear(Vec2 target) const;

    Manner manner;
    Ref<FormationTarget> formationTarget;
    bool useFormationTarget = false;
    bool targetIsMissionObject = false;         // the aircraft that the players protect
    float followTimer = 0;
    Vec2 currentSpeed{0};
};

} // namespace Vask
