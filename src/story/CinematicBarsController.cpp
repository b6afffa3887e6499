/*
 * Counts the bars as covering while they move in either direction, not only once they are closed.
 */
#include "story/CinematicBarsController.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(CinematicBarsController, Component)

bool CinematicBarsController::CurrentlyCovering() const {
    using enum CinematicBarState;
    return currentBarState == MOVING_IN || currentBarState == MOVING_OUT || currentBarState == COVERING;
}

} // namespace Vask
