#pragma once

#include "engine/base/Static.h"
#include "motion/BaseMotionBehaviour.h"

namespace Vask {

class Wingman;

/// Keeps an aircraft at its place in the formation.
class WingmanBaseMotion : public BaseMotionBehaviour {
public:
    /// With `blockedDuringCutsceneMotion` it stands still while the aircraft plays in a cutscene.
    WingmanBaseMotion(Wingman* wingman, bool blockedDuringCutsceneMotion)
        : wingman(wingman), blockedDuringCutsceneMotion(blockedDuringCutsceneMotion) {}

    static inline engine::Static<bool> followLeader = true;     // all of them

private:
    Ref<Wingman> wingman;
    bool blockedDuringCutsceneMotion;
};

} // namespace Vask
