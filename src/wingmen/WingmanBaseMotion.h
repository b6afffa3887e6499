#pragma once

#include "engine/base/Static.h"
#include "motion/BasicFlightMotion.h"

namespace Vask {

class Wingman;

/// Keeps an aircraft at its place in the formation.
class WingmanBaseMotion : public BasicFlightMotion {
public:
    /// With `blockedDuringCutsceneMotion` it stands still while the aircraft plays in a cutscene.
    WingmanBaseMotion(Wingman* wingman, bool blockedDuringCutsceneMotion);

    static inline engine::Static<bool> followLeader = true;     // all of them

private:
    bool blockedDuringCutsceneMotion;
};

} // namespace Vask
