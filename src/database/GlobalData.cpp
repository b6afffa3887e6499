/*
 * Lists the fields of the global record and its parts for the FIELDS macro, and answers lookups in
 * that record. The lookups by name, ID or faction share one helper, First, which searches a list
 * from the front and returns a pointer into it. The level numbers build on this: the current level
 * comes from the GameController, its campaign from its side, and its number from its place in that
 * campaign.
 */
#include "database/GlobalData.h"

#include "database/levels/LevelData.h"
#include "engine/content/FieldData.h"
#include "engine/content/Template.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"

namespace Vask {

// The second argument names the base class: void for the plain structs, DatabaseItem for the
// records that derive from it.
FIELDS(CampaignData, void, campaignFaction, campaignLevels, prologueLevelID, outroLevelID)
using FormationData = GlobalData::FormationData;
FIELDS(FormationData, void, formationSpots, formationName, formationPreview, formationSpace, subFormationSpace,
       formationReloadMods, formationShootingStartMods, formationSpawnIDs)
using ScrollTextInfo = GlobalData::ScrollTextInfo;
FIELDS(ScrollTextInfo, void, centerString, leftString, rightString, rightStringStatistics)
void ScrollTextInfo::PrepareSource(engine::Data& source, engine::FieldReader& reader) {
    if (!source.IsMap()) return;
    // Written into the source because the field's own default in the struct is KILLED_AIRCRAFT, so
    // a line without a statistic would otherwise show one.
    if (!source.Find("rightStringStatistics")) source.Set("rightStringStatistics", "NONE");
    const engine::Data* center = source.Find("centerString");
    TextKey key;
    // Only the checks of the reader matter here, so the key it fills is dropped. The statistic can
    // be read without a test because it was set above if it was absent.
    if (center && source["rightStringStatistics"].Text() != "NAME") reader.ReadValue(*center, engine::FieldTypeOf<TextKey>(), &key);
}
using ScrollTextData = GlobalData::ScrollTextData;
FIELDS(ScrollTextData, void, scrollTextName, scrollTextID, scrollTexts)
using SpawnUnitPreset = GlobalData::SpawnUnitPreset;
FIELDS(SpawnUnitPreset, void, spawnPresetName, spawnUnitData, spawnPresetID)
FIELDS(GlobalData, DatabaseItem, formationData, dropBags, scrollTextData, campaignData, spawnUnitPresets, puppetMotions,
       vibrationData, promoMetaData)
FIELDS(CutsceneData, DatabaseItem, cutscenePrefab, cutsceneIdentity, cutsceneDescription, cutsceneDuration)
FIELDS(EventObjectData, DatabaseItem, objectPrefab, commentsString)

namespace {

// Compares `wanted` with the member `key` of one entry after another, so with duplicates the
// earlier entry wins. The pointer refers to the vector's own element and is valid only until that
// vector changes.
template<class Entry, class Key>
const Entry* First(const std::vector<Entry>& entries, const auto& wanted, Key Entry::*key) {
    auto found = std::ranges::find(entries, wanted, key);
    return found == entries.end() ? nullptr : &*found;
}

} // namespace

const GlobalData::FormationData* GlobalData::GetFormationDataByName(std::string_view formationName) const {
    return First(formationData, formationName, &FormationData::formationName);
}
const GlobalData::ScrollTextData* GlobalData::GetSpecificScrollText(std::string_view textID) const {
    return First(scrollTextData, textID, &ScrollTextData::scrollTextID);
}
const CampaignData* GlobalData::GetCampaignData(CampaignFaction faction) const {
    return First(campaignData, faction, &CampaignData::campaignFaction);
}
const GlobalData::SpawnUnitPreset* GlobalData::GetSpawnPresetByID(std::string_view presetID) const {
    return First(spawnUnitPresets, presetID, &SpawnUnitPreset::spawnPresetID);
}
const GlobalData::SpawnUnitPreset* GlobalData::GetSpawnPresetByName(std::string_view presetName) const {
    return First(spawnUnitPresets, presetName, &SpawnUnitPreset::spawnPresetName);
}
const PuppetMotion* GlobalData::GetPuppetMotion(std::string_view motionID) const {
    return First(puppetMotions, motionID, &PuppetMotion::motionID);
}

// The third entry of campaignLevels is 2 steps from the start and so has the number 3. The
// prologue and outro have fields of their own, so they count as 0 unless the list holds them too.
int GlobalData::GetLevelNumber(const LevelData& level) const {
    const CampaignData* campaign = GetCampaignData(level.campaignSide);
    if (!campaign) return 0;
    auto found = std::ranges::find(campaign->campaignLevels, level.DBItemID);
    return found == campaign->campaignLevels.end() ? 0 : int(found - campaign->campaignLevels.begin()) + 1;
}

// Gives 0 as well while there is no game or the game has no current level.
int GlobalData::GetCurrentLevelNumber() const {
    Ref game = GameController::Instance();
    return game && game->currentLevelData ? GetLevelNumber(*game->currentLevelData) : 0;
}

} // namespace Vask
