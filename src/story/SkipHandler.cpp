/*
 * Tells whether a skip is running and, on request, whether the bars have also closed completely.
 * If the screen effects or the bars are missing, the stricter question is answered with false.
 */
#include "story/SkipHandler.h"

#include "engine/object/Fields.h"
#include "story/CinematicBarsController.h"
#include "world/ScreenEffects.h"

namespace Vask {

FIELDS(SkipHandler, UpdateBaseMono)

bool SkipHandler::IsSkippingActive(bool andScreenCovered) const {
    if (!m_SkippingStarted || !andScreenCovered) return m_SkippingStarted;
    Ref effects = ScreenEffects::Instance();
    return effects && effects->cinematicBars && effects->cinematicBars->currentBarState == CinematicBarState::COVERING;
}

} // namespace Vask
