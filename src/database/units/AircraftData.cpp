/*
 * Names the stored fields of an aircraft record and of the modifiers that set one quality apart
 * from another. AircraftData holds such modifiers twice, as a single set and as a list with one
 * entry for each quality, so both types are described to FIELDS here. AttributeDataContainer has
 * no entry, since it serves only as a return value.
 */
#include "database/units/AircraftData.h"

#include "core/types/SkillLabel.h"
#include "core/types/SoundFxLabel.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"

namespace Vask {

// The second argument is the base type, `void` where there is none. A member added to either
// struct needs its name added here too, or FIELDS does not know of it.
FIELDS(AircraftAttributes, void, healthMod, speedMod, hardMod, fireResistanceMod, iceResistanceMod,
       electricResistanceMod, windResistanceMod, shootingAngle, damageMod, critMod, specialAbilityID, dropQuality,
       attribute1Type, attribute2Type, specialAircraftIcon, secondNegativ)
FIELDS(AircraftData, DatabaseItem, maxUpgradeLevel, localizationKey, baseHealth, baseSpeed, baseScorePoints, radius,
       setRadiusManually, collisionDamage, maxTilt, tiltFactor, hoverFactor, maxTiltDegrees, idleSpeedMod, isMassive,
       medalDropConfig, colliderData, engineType, playIdleSound, hardCutSound, idleSound, outlineSprite,
       outlineSpritePositionZ, outlineSpriteSortingOrder, aircraftPrefabPath, aircraftName, lockPrefabPath, weaponDatas,
       weaponSlotDatas, backupWeaponSlotDatas, weakSpotData, effectData, hasHealthStates, onlySmoking, immunities,
       spriteFaction, defaultFaction, upgradeData, selectableAsPlayerCampaignList, availableFromStart, menuIcon,
       dropIcon, menuIconLocked, menuIconTeaser, resultsIcon, menuUnlockMakro, menuOrderInSelection,
       menuUnlockBossIdentity, comboValue, despawnExtraDistance, alwaysUseOwnReloadTime, aircraftAttributes,
       aircraftQualityAttributes, difficultyModule, weaponSyncValue, overwrittenReloadTimeValue, overwriteReloadTime,
       defaultPreviewFlightPathID, defaultPreviewFlightPathVariantID, specificPreviewFlightVariant)

} // namespace Vask
