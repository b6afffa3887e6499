/*
 * Lists by name the fields of ShootingPatternSegment and ShootingPattern for the FIELDS macro.
 */
#include "weapons/guns/ShootingPattern.h"

namespace Vask {

FIELDS(ShootingPatternSegment, void, weaponsToFire, delayToNext, specialSignal, prewarmTrigger, makeEditorNewLine)
FIELDS(ShootingPattern, void, delayToNext, shootingPatternSegments, nextPattern)

} // namespace Vask
