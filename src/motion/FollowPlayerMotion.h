#pragma once

#include "core/ComponentTypes.h"
#include "motion/BasicFlightMotion.h"

namespace Vask {

class FormationTarget;
struct SpawnUnitData;

/// Keeps a unit at a distance from its target for a while. Without a target, or when the time is over, it flies on.
class FollowPlayerMotion : public BasicFlightMotion {
public:
    static constexpr float forEver = -1;

    /// Whom the record names. `followDuration` is in seconds.
    FollowPlayerMotion(IHasMotion* movingObject, const SpawnUnitData& spawnUnitData, float followDuration);
    FollowPlayerMotion(IHasMotion* movingObject, FormationTarget* formationTarget, float distance, float followDuration, bool stayAtBottom);
    FollowPlayerMotion(IHasMotion* movingObject, FACING facing, float facingAngle, float distance, SceneObject* target,
                       float followDuration, bool stayAtBottom);

    void UpdateBaseMotion() override;

private:
    void ChooseTarget();
    Vec2 AimPoint(Vec2 position) const;

    float distance = 0;
    float followDuration = forEver;
    float followTimer = 0;
    bool stayAtBottom = false;                  // below the target, at the lower edge of the battle area
    bool useFormationTarget = false;
    Ref<FormationTarget> formationTarget;
    Vec2 currentSpeed{0};
};

} // namespace Vask
