#include "story/cutscenes/SkipHandler.h"

#include "engine/object/Fields.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "world/screen/ScreenEffects.h"

namespace Vask {

FIELDS(SkipHandler, UpdateBaseMono)

bool SkipHandler::IsSkippingActive(bool andScreenCovered) const {
    if (currentSkippingState == SkippingState::OFF) return false;
    if (!andScreenCovered) return true;
    Ref effects = ScreenEffects::Instance();
    return effects && effects->cinematicBars && effects->cinematicBars->CurrentlyFullyCovering();
}

} // namespace Vask
