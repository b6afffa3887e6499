#pragma once

#include "engine/base/Static.h"
#include "motion/motions/BasicFlightMotion.h"

namespace Vask {

class Wingman;

/// Keeps a wingman at its place in the formation. Without a place, or while `followLeader` is off, it flies straight on.
class WingmanBaseMotion : public BasicFlightMotion {
public:
    /// With `blockedDuringCutsceneMotion`, the wingman stops following the formation while it appears in a cutscene.
    WingmanBaseMotion(Wingman* wingman, bool blockedDuringCutsceneMotion);

    static inline engine::LevelStatic<bool> followLeader = true;     // false while an event moves the leader alone
    bool ClampToBattleArea = false;

    void UpdateBaseMotion() override;
    Vec3 GetPosition() override { return newPosition; }
    float GetRotation() override { return 0; }
    void Reset() override;

private:
    Vec3 ClampedToBattleArea(Vec3 position) const;

    Ref<Wingman> wingman;
    Vec3 velocity{0};
    bool blockedDuringCutsceneMotion;
};

} // namespace Vask
