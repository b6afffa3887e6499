#include "wingmen/WingmanBaseMotion.h"

#include "wingmen/Wingman.h"

namespace Vask {

WingmanBaseMotion::WingmanBaseMotion(Wingman* wingman, bool blockedDuringCutsceneMotion)
    : BasicFlightMotion(wingman, FACING::ANGLE, 90), blockedDuringCutsceneMotion(blockedDuringCutsceneMotion) {}

} // namespace Vask
