/*
 * Describes levels and prepares them for play. The timeline is a list of blocks, whose elements
 * hold a spawn unit or an event through shared pointers; PrepareSource brings an event that is
 * written directly on an element into the nested form. A plain copy of a level shares units and
 * events with the original, whereas CopyForRun gives the copy its own. Harden changes spawn units
 * in place through these pointers, so it belongs on a level that shares its units with no other.
 */
#include "database/levels/LevelData.h"

#include "content/ResourceUtil.h"
#include "core/types/GameConstants.h"
#include "database/events/EventData_Camera.h"
#include "engine/base/Log.h"
#include "engine/content/Data.h"
#include "engine/content/Template.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "engine/sound/AudioClip.h"

namespace Vask {

FIELDS(SnippetPoolData, void, name, path, fadingTime, type)
FIELDS(CloudControllData, void, m_CloudsActive, m_DensityTopLayer, m_DensityMidLayer, m_DensityLowLayer, m_ParalaxModifierTop,
       m_ParalaxModifierMid, m_ParalaxModifierLow, m_SpeedVariantTopLayer, m_SpeedVariantMidLayer, m_SpeedVariantLowLayer,
       m_CloudBaseColorTop, m_CloudBaseColorMid, m_CloudBaseColorLow, m_MinMaxScale, m_MinMaxAlpha, m_FullCloudsTop,
       m_FullCloudsMid, m_FullCloudsLow)
FIELDS(LevelBlockElement, void, spawnUnit, event, delay, queue, queueMaxAircrafts)
using LevelBlockCondition = LevelBlockData::LevelBlockCondition;
FIELDS(LevelBlockCondition, void, missionSolvedType, missionSolved, wingmanName, gamedifficulty, notGamedifficulty,
       conditionType, isFulfilled, flagIndex, flagBool)
FIELDS(LevelBlockData, void, elements, caption, blockDuration, blockDropValueTotal, slowMoModifier, slowMoDuration,
       backgroundMapPosY, conditions, blockDelayTime, delayToNext, delayCondition)
FIELDS(CamEventObject, void, startTime, endTime, timeToPreviousEvent, previousElementIndex, blockIndex, camEventContainer)
FIELDS(LevelData, DatabaseItem, introName, outroName, gameplayPoolData, cActionPoolData, cQuietPoolData,
       useNewAltitudeHigh, newAltitudeHigh, useNewAltitudeMiddle, newAltitudeMiddle, useNewAltitudeLow, newAltitudeLow,
       specialClipName, useGameplayPool2Data, useCActionPool2Data, useCQuietPool2Data, useStings, gameplayPool2Data,
       cActionPool2Data, cQuietPool2Data, stingsData, cloudControllData, cloudsActive, overwriteCloudsAltitude, overwriteAltitude,
       cloudLayerSettingsLow, cloudLayerSettingsMed, cloudLayerSettingsTop, weatherData, skyLight, loadingHintPrefab,
       loadingHintprefabPath, campaignSide, chapterNumber, levelNumber, testLevel, levelChapterName, levelEpisodeName,
       levelDescription, levelMapPinPosition, levelOutroStorybookPath, enemiesOnHard, levelMaxMedals, levelMaxHiddenUpgradeCoins,
       missionDataContainer, prefabPath, lockLevelPrefabPath, backgroundOffsetX, backgroundOffsetY, menuLevelIcon,
       showSnippets, fadeOutSoundsAtSkip, startingBlock, useBlur, DelayedGuMotionReset, blockExecutionAtDeath,
       scrollSpeed, parallaxSpeeds, blocks, initialPlayerAltitudeEnum, levelSkyObjectPaths, levelSkyObjectNames,
       levelMapObjectNames, levelMissionObjectNames, levelGroundUnitNames, playerImmortal, outroSceneLevel,
       lastCampaignLevel, camToolEvents, camToolOnlyFirstBlock, camToolRemoveCamEvents)

std::vector<engine::AudioClip*> SnippetPoolData::LoadSnippets(const SnippetPoolData* pool, float& fadingTime) {
    // Set in both cases, so the caller gets -1 as the fading time when there is no pool.
    fadingTime = pool ? pool->fadingTime : -1;
    if (pool) return LoadSnippets(pool->path);
    engine::LogInfo("Invalid SnippetData");
    return {};
}

std::vector<engine::AudioClip*> SnippetPoolData::LoadSnippets(std::string_view resourcePath) {
    if (resourcePath.empty()) return {};
    return ResourceUtil::LoadAllResources<engine::AudioClip>(resourcePath);
}

// The spawn unit wins if both are set; with neither, the result is null. The element keeps its
// share of the ownership.
ILevelBlockElement* LevelBlockElement::Get() const {
    if (spawnUnit) return spawnUnit.get();
    return event.get();
}

// Turns {EventData_TimeStop: {playSound: false}, delay: 2} into {event: {EventData_TimeStop:
// {playSound: false}}, delay: 2}. Only the first such member is wrapped.
void LevelBlockElement::PrepareSource(engine::Data& source, engine::FieldReader&) {
    if (!source.IsMap()) return;
    for (engine::Data::Member& member : source.Members()) {
        if (!member.key.Text().starts_with("EventData_")) continue;
        // The container takes the old key and value before the next line overwrites them.
        engine::Data container = engine::Data::Map{{member.key, std::move(member.value)}};
        member = {"event", std::move(container)};
        return;
    }
}

// Returns the altitude after the last layer change in timeline order, not the one at the start:
// LOW with changes to HIGH and then MIDDLE gives MIDDLE. Conditions and delays of blocks are not
// considered.
ALTITUDE_ENUM LevelData::GetPlayerAltitude() const {
    ALTITUDE_ENUM altitude = initialPlayerAltitudeEnum;
    for (const LevelBlockData& block : blocks)
        for (const LevelBlockElement& element : block.elements)
            if (element.event)
                if (auto* change = dynamic_cast<EventData_LayerChange*>(element.event->eventData.get()))
                    altitude = change->targetAltitudeEnum;
    return altitude;
}

// The components x, y and z run from the lowest altitude to the highest. Any other value gets the
// neutral factor 1.
float LevelData::GetParallaxModifier(ALTITUDE_ENUM altitude) const {
    switch (altitude) {
        case ALTITUDE_ENUM::HIGH: return parallaxSpeeds.z;
        case ALTITUDE_ENUM::MIDDLE: return parallaxSpeeds.y;
        case ALTITUDE_ENUM::LOW: return parallaxSpeeds.x;
        default: return 1;
    }
}

std::unique_ptr<LevelData> LevelData::CopyForRun() const {
    auto copy = std::make_unique<LevelData>(*this);
    copy->missionDataContainer.OnAfterDeserialize();
    for (LevelBlockData& block : copy->blocks)
        for (LevelBlockElement& element : block.elements) {
            // Until here the copied element points to the original's unit, so changes such as
            // those of Harden would reach the original too.
            if (element.spawnUnit) element.spawnUnit = std::make_shared<SpawnUnitData>(*element.spawnUnit);
            if (!element.event) continue;
            element.event = std::make_shared<EventDataContainer>(*element.event);
            // The copy's record is made from the event's JSON text, which is still missing if a tool has made the event.
            if (element.event->eventData_serialized.empty()) element.event->OnBeforeSerialize();
            element.event->OnAfterDeserialize();
        }
    return copy;
}

// Health, damage and speed are multiplied, while start delay and reload are added, so 1 is neutral
// for the first three and 0 for the other two. A health modifier of 2 with 1.5 in enemiesOnHard
// becomes 3. Calling this twice applies the changes twice.
void LevelData::Harden() {
    const SpawnUnitData::Modifiers& more = enemiesOnHard;
    for (LevelBlockData& block : blocks)
        for (LevelBlockElement& element : block.elements) {
            // Events, and units of any faction but the campaign's enemy, keep their values.
            if (!element.spawnUnit || element.spawnUnit->isFaction != GameConstants::GetCampaignEnemyFaction(campaignSide)) continue;
            SpawnUnitData::Modifiers& own = element.spawnUnit->modifiers;
            own.healthModifier *= more.healthModifier;
            own.damageModifier *= more.damageModifier;
            own.speedModifier *= more.speedModifier;
            own.startShootDelayModifier += more.startShootDelayModifier;
            own.reloadModifier += more.reloadModifier;
        }
}

} // namespace Vask
