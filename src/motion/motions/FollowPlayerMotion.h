#pragma once

#include "core/types/ComponentTypes.h"
#include "motion/motions/BasicFlightMotion.h"

namespace Vask {

class FormationTarget;
struct SpawnUnitData;

/// Keeps its distance to somebody for a while, then flies on along its nose.
class FollowPlayerMotion : public BasicFlightMotion {
public:
    static constexpr float untilDeath = -1;

    struct Manner {
        float distance = 0;
        float followDuration = untilDeath;      // seconds
        bool stayAtBottom = false;              // at the lower edge, below the target
        bool backsOff = false;                  // from a target that is too close, and never through it
    };

    /// Whom the record says, at its distance.
    FollowPlayerMotion(IHasMotion* movingObject, const SpawnUnitData& spawnUnitData, float followDuration);
    FollowPlayerMotion(IHasMotion* movingObject, FACING facing, float facingAngle, SceneObject* target, const Manner& manner);
    /// As long as it is alive and on the battle area.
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
    bool targetIsMissionObject = false;         // whom the players protect
    float followTimer = 0;
    Vec2 currentSpeed{0};
};

} // namespace Vask
