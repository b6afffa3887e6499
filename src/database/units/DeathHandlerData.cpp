/*
 * Names the stored fields of the presets for going down, and of the asset that holds four of them.
 */
#include "database/units/DeathHandlerData.h"

#include "engine/object/Fields.h"

namespace Vask {

// These names must match the struct's members letter by letter, odd spellings such as
// `accelarationFactor` included.
FIELDS(DeathHandlerPresetInfo, void, simpleExplosion, circling, fallDown, rotating, timeForCrashDownMin,
       timeForCrashDownMax, initialExplosionsTime, initialExplosionsMin, initialExplosionsMax, crashdownExplosionsMin,
       crashdownExplosionsMax, tiltFactor, finalCrashingSpeed, accelarationFactor, turningSpeed, sizeToEllipseFactor,
       ellipseHeightFactor, slowDownFactor, finalRotationSpeed, rotationAccelerationFactor, crashDownDurationfactor,
       finalScaleMin, finalScaleMax)
FIELDS(DeathHandlerData, engine::Asset, m_SmallPreset, m_MediumPreset, m_BigPreset, m_CustomPreset)

} // namespace Vask
