/*
 * Lists, for each event struct of the header, its base and its data members by name, so that code
 * working on fields rather than types can handle these records. There is no other logic here:
 * types and defaults stand in the header. The lists name all members that the structs themselves
 * declare, while those of EventData are not repeated.
 */
#include "database/events/EventData_World.h"

#include "engine/object/Fields.h"

namespace Vask {

// The struct comes first, then its base, then its own members. A member that is added or renamed
// in the header needs the same change here.
FIELDS(EventData_SlowMotion, EventData, setting, slowMoFactor, duration, playSoundOutsideCutscene)
FIELDS(EventData_TimeStop, EventData, setTimeStop, freezeAllNonWingman, playSound)
FIELDS(EventData_ColorAction, EventData, colorActionColor, useAlpha, alphaValue, colorizeType, resetColorTime,
       wingmanIdentity)
FIELDS(EventData_LevelColorChange, EventData, newLevelColor, newSaturationValue)
FIELDS(EventData_WeatherModification, EventData, weatherType, weatherMod, changeWeatherColor, weatherModColor, turnOff,
       turnOffType, absoluteValue)
FIELDS(EventData_ChangeCloudDensity, EventData, m_TargetAltitude, m_UpdateCloudDensity, m_NewCloudDensity,
       m_UpdateCloudColor, m_NewCloudColor, m_NewCloudColorAlpha)
FIELDS(EventData_NightLightToggle, EventData, toggle, flickering)
FIELDS(EventData_BackgroundSpawn, EventData, spawnType, usedState, activationCount, inRandomCount, groundUnitModifiers,
       usedModifiers, instantRemoval, spawnFaction, groundUnitsShooting, useFixActivationPosition,
       fixActivationPosition, disableFx, activationOffset, cameraIndependentSpawn, specificID, specificIDRange,
       allowSpawnInCam, useRandomStartDelay, randomStartDelay)
FIELDS(EventData_MapObjectActivation, EventData, actionObjectName, actionObjectActivationType, checkVisibilityOnCam,
       activationDelay, forcedActivation, activationID, useRandomActivationDelay, maxActivationDelay, maxAmount,
       ignoreCam)
FIELDS(EventData_GroundWeaponActivation, EventData, groundWeaponMatrix, damageModifier, reloadExtraTime)
FIELDS(EventData_Visibility, EventData, wingmanCount, wingmanName, visible, includeOutlines, fadeRenderers, fadeValue,
       changeStealthMissionVisibility, stealthMissionVisibility)

} // namespace Vask
