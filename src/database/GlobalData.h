#pragma once

#include "core/types/SaveTypes.h"
#include "database/DatabaseItem.h"
#include "database/DlcPromoMetaData.h"
#include "database/GlobalVibrationData.h"
#include "database/PuppetMotion.h"
#include "database/levels/SpawnUnitData.h"
#include "database/units/DropData.h"

namespace Vask {

class LevelData;

/// A campaign with its levels in the order in which they are played.
struct CampaignData {
    CampaignFaction campaignFaction = CampaignFaction::ALLIES;
    std::vector<Guid<LevelData>> campaignLevels;
    Guid<LevelData> prologueLevelID;
    Guid<LevelData> outroLevelID;
};

/// The settings for the game as a whole, such as its campaigns, drops and scrolling texts. There is only one such record.
class GlobalData : public DatabaseItem {
public:
    /// A named pattern. Only the skill ARMY_CALL uses such patterns: its bombers drop their bombs on the marked spots.
    struct FormationData {
        std::vector<bool> formationSpots;       // whether a spot is marked: 7 spots a row, from the upper left
        std::string formationName;
        Ref<engine::Sprite> formationPreview;
        float formationSpace = 0;
        float subFormationSpace = 0;
        std::vector<float> formationReloadMods;
        std::vector<float> formationShootingStartMods;
        std::vector<int> formationSpawnIDs;
    };
    /// A line of a scrolling text: one part in the middle, or two at the sides.
    struct ScrollTextInfo {
        std::string centerString;
        TextKey leftString;
        TextKey rightString;
        /// If this names a statistic, its name and value replace the texts at the sides.
        StatisticsValues rightStringStatistics = StatisticsValues::KILLED_AIRCRAFT;

        /// Called by the builder, which packs the game's content. Sets the statistic to NONE if authors give none. Checks that
        /// the text in the middle is a text key, except with the statistic NAME, which marks a name that is shown without
        /// translation.
        static void PrepareSource(engine::Data& source, engine::FieldReader& reader);
    };
    struct ScrollTextData {
        std::string scrollTextName;
        std::string scrollTextID;
        std::vector<ScrollTextInfo> scrollTexts;
    };
    /// A named formation that bosses and some enemies call in. Change only a copy: see SpawnUnitData::CloneMe.
    struct SpawnUnitPreset {
        std::string spawnPresetName;
        std::shared_ptr<SpawnUnitData> spawnUnitData;
        std::string spawnPresetID;
    };

    std::vector<FormationData> formationData;
    std::vector<DropBag> dropBags;
    std::vector<ScrollTextData> scrollTextData;
    std::vector<CampaignData> campaignData;
    std::vector<SpawnUnitPreset> spawnUnitPresets;
    std::vector<PuppetMotion> puppetMotions;
    GlobalVibrationData vibrationData;
    std::vector<DlcPromoMetaData> promoMetaData;

    // Return the first entry that fits, or null.
    const FormationData* GetFormationDataByName(std::string_view formationName) const;
    const ScrollTextData* GetSpecificScrollText(std::string_view textID) const;
    const CampaignData* GetCampaignData(CampaignFaction faction) const;
    const SpawnUnitPreset* GetSpawnPresetByID(std::string_view presetID) const;
    const SpawnUnitPreset* GetSpawnPresetByName(std::string_view presetName) const;
    const PuppetMotion* GetPuppetMotion(std::string_view motionID) const;

    /// Returns the level's place in its campaign, from 1, or 0 if it is in none.
    int GetLevelNumber(const LevelData& level) const;
    /// Returns the same for the level that is being played.
    int GetCurrentLevelNumber() const;
};

class CutsceneData : public DatabaseItem {
public:
    Ref<engine::Template> cutscenePrefab;
    std::string cutsceneIdentity;
    std::string cutsceneDescription = "Descriptional text...";
    float cutsceneDuration = 5;                 // seconds
};

/// The template of an object for level events. The game loads these records, but no event uses them.
class EventObjectData : public DatabaseItem {
public:
    Ref<engine::Template> objectPrefab;
    std::string commentsString;
};

} // namespace Vask
