/*
 * Keeps a level's mission as text plus a class number, because the record behind it can be one of
 * several classes derived from MissionData. The field lists name what is stored for each class,
 * and the container's own list names the text and the number but not the live record. So the
 * record has to be turned into text before the container is written, and made again from that text
 * after it is read. Content from authors is packed into the same two fields.
 */
#include "database/levels/MissionData.h"

#include "core/types/SoundFxLabel.h"
#include "database/RecordTypes.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"

namespace Vask {

using DialogueObject = MissionData::DialogueObject;
// The second argument is the base class, or void where there is none. The alias above gives the
// nested type a plain name for the macro.
FIELDS(DialogueObject, void, dialogueMakro, characterIdentity, dialogueDuration, dialoguePortraitPosition,
       progressTrigger)
FIELDS(MissionData, void, missionLevelID, missionType, dialogueObjects)

FIELDS(MissionData_AceFight, MissionData, useSlowMoMissionSuccess, pauseLevelExecutionAtEnd)
FIELDS(MissionData_AirRace, MissionData, playerRole, enemyID, enemyAltitude, fakeStart, insideOffset, positionOffset,
       keepOriginalLayers, noSlowDown, maxHitsEasy, maxHitsMedium, maxHitsHard, useCustomResetTime, customResetTime)
FIELDS(MissionData_AirRefuel, MissionData, targetAircraftID, requiredAircraftCount, requiredAircraftCountEasy,
       requiredAircraftCountHard, hp)
FIELDS(MissionData_PickUp, MissionData, useSignalSound, signalSoundLabel, hiddenObjects, overwriteColliderSize,
       colliderSize, hiddenObjectHintRate, randomSfxStart, collectsRequired, collectsRequiredEasy, collectsRequiredHard,
       missionIcon)
FIELDS(MissionData_Defense, MissionData, fosterlingID, fosterlingHP, fosterlingHPEasy, fosterlingHPHard,
       fosterlingAltitude, spawnPosition, wounded, playIdleSound)
FIELDS(MissionData_Destruction, MissionData, destroysRequired, hitsPerTarget, destroysRequiredHard,
       destroysRequiredExtreme, hitsPerTargetHard, hitsPerTargetExtreme, hpBarOffset, dropDuration, setHitsPerPlayer,
       collRadius1, collOffset1, collRadius2, collOffset2, useSecondCol, useGroundUnitsAsTarget, arrowActivationDelay,
       useHpBar)
FIELDS(MissionData_Drop, MissionData, dropsRequired, dropsRequiredEasy, dropsRequiredHard, dropName)
FIELDS(MissionData_Stealth, MissionData, allowedAlarms, allowedAlarmsEasy, allowedAlarmsHard, alarmDuration,
       alertSaturation, alertBackgroundColor)
FIELDS(MissionData_Survival, MissionData)
FIELDS(MissionData_War, MissionData, killsRequiredEasy, killsRequired, killsRequiredHard, specificTarget, targetIdList,
       isGroundUnit, maxTargetLabels)
FIELDS(MissionData_TakeOver, MissionData, requiredAircraftCount, requiredAircraftCountEasy, requiredAircraftCountHard,
       limitInteractionToPlayerOne, shootingRate, shootingChance, dialogueTriggeringAircraft)

FIELDS(MissionDataContainer, void, missionData_serialized, selectedMissionDataType, missionRewardXPEasy,
       missionRewardXP, missionRewardXPHard, missionIcon, selectedTranslationMacro, translationMacro)

void MissionDataContainer::OnBeforeSerialize() {
    // Without a record, text and number stay as they are, so a container that was read but has no
    // record yet keeps its stored mission.
    if (!missionData) return;
    missionData_serialized = ContainerSerializer::SerializeMissionData(*missionData);
    // Text and number must come from the same record, since reading uses the number to tell what
    // the text describes.
    selectedMissionDataType = TypeIndexOf(*missionData);
}

void MissionDataContainer::OnAfterDeserialize() {
    // Empty text means no stored mission, and `missionData` keeps its value, which is null in a
    // new container.
    if (missionData_serialized.empty()) return;
    missionData = ContainerSerializer::DeSerializeMissionData(missionData_serialized, selectedMissionDataType);
}

void MissionDataContainer::PrepareSource(engine::Data& source, engine::FieldReader& reader) {
    // Both strings must match the member names in the container's field list.
    ContainerSerializer::PackMissionData(source, reader, "missionData_serialized", "selectedMissionDataType");
}

} // namespace Vask
