/*
 * Builds the lists of records in the builder and joins them when the game starts. OnPack goes by
 * the folder in its own path: inside a Database folder it loads the records and hands each to
 * List, which notes where the record lies and, for a level or an aircraft, constructs a summary;
 * elsewhere it stores only class names. Initialize then appends the packed lists of the base game
 * and the installed DLCs to those of the object it is called on. Kinds and record classes are
 * matched by name alone.
 */
#include "database/DatabaseOrganizer.h"

#include "content/DLCUtil.h"
#include "content/ResourceUtil.h"
#include "database/events/EventData_Stage.h"
#include "database/events/EventData_Story.h"
#include "database/levels/LevelData.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/content/Assets.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"

namespace Vask {

using DatabaseLoadingInfo = DatabaseOrganizer::DatabaseLoadingInfo;
FIELDS(DatabaseLoadingInfo, void, ItemName, ItemPath, DatabaseID, ItemType)
using AbstractLevelData = DatabaseOrganizer::AbstractLevelData;
FIELDS(AbstractLevelData, void, LevelName, ChapterNumber, LevelNumber, LevelFaction, DatabaseID, PinPosition,
       levelDescriptionMacro, IsTestLevel, MenuIcon, MissionTypeNameMacro, LevelMissionType, CutsceneIDs, BossIDs,
       MissionReward, MissionRewardEasy, MissionRewardHard, MissionHintPrefabPath, MissionRequireCount,
       MissionRequireCountEasy, MissionRequireCountHard, MissionRequireMakro, HiddenCoinCount)
using AbstractAircraftData = DatabaseOrganizer::AbstractAircraftData;
FIELDS(AbstractAircraftData, void, AircraftName, DatabaseID, AircraftPrefabPath, AircraftMenuIcon,
       AircraftMenuIconLocked, AircraftMenuIconTeaser, AircraftDropIcon, AircraftResultsIcon, AircraftUnlockMakro,
       AircraftUnlockBossIdentity, AircraftAttributes, AircraftQualityAttributes, AvailableFromStart,
       SelectableAsPlayerCampaignList, AircraftOrderInSelection)
using AbstractAircraftTeaserData = DatabaseOrganizer::AbstractAircraftTeaserData;
FIELDS(AbstractAircraftTeaserData, void, DatabaseID, Dlc, AircraftMenuIconLocked, AircraftMenuIconTeaser)
FIELDS(DatabaseOrganizer, engine::Asset, DatabaseLoadingInfos, AbstractLevelDataInfos, AbstractAircraftDataInfos,
       AbstractAircraftTeaserDataInfos, DerivedDatabaseItemTypes)

namespace {

/// Returns the name of a record class's kind: the name of the class in capitals.
std::string KindName(const engine::ClassInfo& type) {
    std::string name(type.name);
    // The cast is needed because std::toupper is undefined for negative values, which a plain char
    // can have.
    for (char& c : name) c = char(std::toupper(static_cast<unsigned char>(c)));
    return name;
}

// `more` must be another vector than `all`, as a vector cannot insert a range of its own elements.
template<class Item>
void Append(std::vector<Item>& all, const std::vector<Item>& more) { all.insert(all.end(), more.begin(), more.end()); }

} // namespace

// Searches the record classes for the one whose kind is `kind`. NONE is ruled out because every
// class without a kind yields it, so the search would return the first of those.
const engine::ClassInfo* ClassOfKind(DatabaseItemType kind) {
    for (const engine::ClassInfo* type : engine::ClassInfo::Of<DatabaseItem>().Family())
        if (KindOfClass(*type) == kind && kind != DatabaseItemType::NONE) return type;
    return nullptr;
}

// A class named LevelData is looked up as "LEVELDATA", so renaming a class or its enumerator alone
// breaks the match. The result is NONE beforehand, for names that have no kind.
DatabaseItemType KindOfClass(const engine::ClassInfo& type) {
    DatabaseItemType kind = DatabaseItemType::NONE;
    engine::FromName(KindName(type), kind);
    return kind;
}

// Appends without clearing, so a second call on the same object would list everything twice.
// DerivedDatabaseItemTypes is not collected; it stays as it was packed.
void DatabaseOrganizer::Initialize() {
    for (DLC dlc : DLCUtil::DLCs(true)) {
        if (!DLCUtil::IsDLCInstalled(dlc)) continue;
        const auto* more = ResourceUtil::LoadResourceAsset<DatabaseOrganizer>("Database/DatabaseOrganizer", dlc);
        // A DLC without an organizer is left out with a warning, and the others are still
        // collected.
        if (!more) {
            engine::LogWarning(DLCUtil::DLCName(dlc), " has no list of its records");
            continue;
        }
        Append(DatabaseLoadingInfos, more->DatabaseLoadingInfos);
        Append(AbstractLevelDataInfos, more->AbstractLevelDataInfos);
        Append(AbstractAircraftDataInfos, more->AbstractAircraftDataInfos);
        Append(AbstractAircraftTeaserDataInfos, more->AbstractAircraftTeaserDataInfos);
    }
}

void DatabaseOrganizer::OnPack() {
    // Keeps the last slash, which the test below needs. A path without a slash gives an empty
    // folder, because npos + 1 is 0, and is treated like the organizer for the whole game.
    const std::string folder = path.substr(0, path.rfind('/') + 1);
    if (!folder.ends_with("/Database/")) {
        // Visits only values below NONE, so a new kind must be placed before it. Kinds without a
        // record class are skipped.
        for (int kind = 0; kind < int(DatabaseItemType::NONE); ++kind)
            if (const auto* type = ClassOfKind(DatabaseItemType(kind))) DerivedDatabaseItemTypes.emplace_back(type->name);
        return;
    }
    for (const DatabaseItem* record : engine::Assets::LoadAll<DatabaseItem>(folder)) List(*record);
    // Only the base game's organizer goes on to the teasers. A DLC's own organizer is not read
    // before the DLC is installed, so it could not announce its aircraft.
    if (!folder.starts_with(DLCUtil::DLCResourcePath(DLC::BASE_GAME))) return;
    for (DLC dlc : DLCUtil::DLCs(false)) {
        if (DLCStoreMapping::IsDlcPreinstalled(dlc)) continue;
        for (const AircraftData* aircraft : engine::Assets::LoadAll<AircraftData>(DLCUtil::DLCResourcePath(dlc)))
            ListTeaser(*aircraft, dlc);
    }
}

void DatabaseOrganizer::List(const DatabaseItem& record) {
    const std::string place = DLCUtil::AssetToResourcePath(record.path);
    // typeid on a reference gives the record's actual class, so a level gets the kind of
    // LevelData, not that of DatabaseItem.
    DatabaseLoadingInfos.push_back({std::string(engine::PathName(place)), std::string(engine::PathFolder(place)),
                                    record.DBItemID, KindOfClass(engine::ClassInfo::Of(typeid(record)))});
    if (auto* level = dynamic_cast<const LevelData*>(&record)) AbstractLevelDataInfos.emplace_back(*level);
    if (auto* aircraft = dynamic_cast<const AircraftData*>(&record)) AbstractAircraftDataInfos.emplace_back(*aircraft);
}

void DatabaseOrganizer::ListTeaser(const AircraftData& aircraft, DLC dlc) {
    if (aircraft.selectableAsPlayerCampaignList.empty()) return;
    // Menus show the aircraft before its DLC is installed, so only pictures of the base game can be used.
    auto ifAlwaysThere = [](const Ref<engine::Sprite>& icon) {
        // A picture from a DLC becomes an empty Ref, but the teaser itself is still listed.
        return icon && !icon->path.starts_with("Assets/DLC/") ? icon : Ref<engine::Sprite>();
    };
    AbstractAircraftTeaserDataInfos.push_back({aircraft.DBItemID, dlc, ifAlwaysThere(aircraft.menuIconLocked),
                                               ifAlwaysThere(aircraft.menuIconTeaser)});
}

DatabaseOrganizer::AbstractLevelData::AbstractLevelData(const LevelData& level) {
    // Stays as the name unless the level's first event is a level start.
    LevelName = "INVALID FIRST EVENT!!";
    ChapterNumber = level.chapterNumber;
    LevelNumber = level.levelNumber;
    LevelFaction = level.campaignSide;
    DatabaseID = level.DBItemID;
    // The record's y axis points down and the summary's points up: (0.2, -0.3) becomes (0.2, 0.3).
    PinPosition = {level.levelMapPinPosition.x, -level.levelMapPinPosition.y};
    levelDescriptionMacro = level.levelDescription;
    IsTestLevel = level.testLevel;
    MenuIcon = level.menuLevelIcon;
    HiddenCoinCount = level.levelMaxHiddenUpgradeCoins;
    MissionHintPrefabPath = level.loadingHintprefabPath;

    const MissionDataContainer& mission = level.missionDataContainer;
    MissionTypeNameMacro = mission.translationMacro.empty() ? TextKey("T_MISSIONS_SURVIVE") : mission.translationMacro;
    // Stands in when the level has no mission data, which makes it a survival mission. `record`
    // may refer to this object, so it must live until the last use of `record`.
    const MissionData_Survival none;
    const MissionData& record = mission.missionData ? *mission.missionData : static_cast<const MissionData&>(none);
    // Converts by number, so both enums must give the same mission type the same value.
    LevelMissionType = DatabaseOrganizerMissionType(record.missionType);
    // Must come after MissionTypeNameMacro is set, because air races are told apart by that text.
    SetMissionRequirement(record);
    MissionReward = mission.missionRewardXP;
    MissionRewardEasy = mission.missionRewardXPEasy;
    MissionRewardHard = mission.missionRewardXPHard;

    bool isFirst = true;
    for (const LevelBlockData& block : level.blocks)
        for (const LevelBlockElement& element : block.elements) {
            // Null if the element has no event or the event has no data. The casts below then give
            // null too, so they need no check of their own.
            const EventData* record = element.event ? element.event->eventData.get() : nullptr;
            // A subheader that still equals the default of a new EventData_LevelStart counts as
            // not set, and the episode name is used instead.
            if (auto* start = dynamic_cast<const EventData_LevelStart*>(record); start && isFirst)
                LevelName = start->subHeaderTitle == EventData_LevelStart().subHeaderTitle ? level.levelEpisodeName : start->subHeaderTitle;
            // Must follow the title check. Elements without an event don't count: for an empty
            // element and then a level start, the title is taken; for a cutscene and then a level
            // start, it is not.
            if (element.event) isFirst = false;
            if (auto* cutscene = dynamic_cast<const EventData_Cutscene*>(record))
                CutsceneIDs.push_back(cutscene->cutsceneObjectIdentity);
            // Other boss events may name a boss too, but only a spawn adds one to the list.
            if (auto* boss = dynamic_cast<const EventData_Boss*>(record); boss && boss->bossEventType == BossEventType::Spawn)
                BossIDs.push_back(boss->bossDataDBItemID);
        }
    // Keeps the order and the duplicates of the remaining IDs, so a boss that spawns twice is
    // listed twice.
    for (std::vector<std::string>* ids : {&CutsceneIDs, &BossIDs}) std::erase(*ids, "");
}

// Finds the mission's class by trying one cast after another. The first match wins, so a class
// derived from another one in this chain must be tested before it.
void DatabaseOrganizer::AbstractLevelData::SetMissionRequirement(const MissionData& mission) {
    // The counts come in the order normal, easy, hard. Missions that pass only one leave the
    // others at 0: an ace fight gets 1, 0 and 0.
    auto require = [this](const char* text, int normal, int easy = 0, int hard = 0) {
        MissionRequireMakro = text;
        MissionRequireCount = normal;
        MissionRequireCountEasy = easy;
        MissionRequireCountHard = hard;
    };
    if (dynamic_cast<const MissionData_AceFight*>(&mission)) require("T_MISSION_DESC_ACECOMBAT", 1);
    else if (dynamic_cast<const MissionData_Defense*>(&mission)) require("T_MISSION_DESC_DEFEND", 1);
    else if (dynamic_cast<const MissionData_Stealth*>(&mission)) require("T_MISSION_DESC_STEALTH", -1);
    else if (dynamic_cast<const MissionData_Survival*>(&mission)) require("T_MISSION_DESC_SURVIVE", -1);
    else if (dynamic_cast<const MissionData_AirRace*>(&mission)) {
        // Chases and escapes share one class, so only the text key tells them apart. Any key that
        // contains "ESCAPE" in capitals is an escape.
        bool isEscape = MissionTypeNameMacro.find("ESCAPE") != std::string::npos;
        require(isEscape ? "T_MISSION_DESC_ESCAPE" : "T_MISSION_DESC_CHASE", -1);
    } else if (auto* refuel = dynamic_cast<const MissionData_AirRefuel*>(&mission)) {
        require("T_MISSION_DESC_REFUEL", refuel->requiredAircraftCount, refuel->requiredAircraftCountEasy,
                refuel->requiredAircraftCountHard);
    } else if (auto* pickUp = dynamic_cast<const MissionData_PickUp*>(&mission)) {
        require("T_MISSION_DESC_PICKUP", pickUp->collectsRequired, pickUp->collectsRequiredEasy,
                pickUp->collectsRequiredHard);
    } else if (auto* destruction = dynamic_cast<const MissionData_Destruction*>(&mission)) {
        require("T_MISSION_DESC_DESTROY", destruction->destroysRequiredHard, destruction->destroysRequired,
                destruction->destroysRequiredExtreme);
    } else if (auto* drop = dynamic_cast<const MissionData_Drop*>(&mission)) {
        require("T_MISSION_DESC_DROP", drop->dropsRequired, drop->dropsRequiredEasy, drop->dropsRequiredHard);
    } else if (auto* war = dynamic_cast<const MissionData_War*>(&mission)) {
        require("T_MISSION_DESC_SHOOT", war->killsRequired, war->killsRequiredEasy, war->killsRequiredHard);
    } else if (auto* takeOver = dynamic_cast<const MissionData_TakeOver*>(&mission)) {
        require("T_MISSION_DESC_TAKEOVER", takeOver->requiredAircraftCount, takeOver->requiredAircraftCountEasy,
                takeOver->requiredAircraftCountHard);
    } else {
        require("", -1);
    }
}

DatabaseOrganizer::AbstractAircraftData::AbstractAircraftData(const AircraftData& aircraft)
    : AircraftName(aircraft.DBItemName), DatabaseID(aircraft.DBItemID), AircraftPrefabPath(aircraft.aircraftPrefabPath),
      AircraftMenuIcon(aircraft.menuIcon), AircraftMenuIconLocked(aircraft.menuIconLocked),
      AircraftMenuIconTeaser(aircraft.menuIconTeaser), AircraftDropIcon(aircraft.dropIcon),
      AircraftResultsIcon(aircraft.resultsIcon), AircraftUnlockMakro(aircraft.menuUnlockMakro),
      AircraftUnlockBossIdentity(aircraft.menuUnlockBossIdentity), AvailableFromStart(aircraft.availableFromStart),
      SelectableAsPlayerCampaignList(aircraft.selectableAsPlayerCampaignList),
      AircraftOrderInSelection(aircraft.menuOrderInSelection) {
    // Leaves both the attributes and the quality attributes empty for aircraft that no campaign
    // offers to players. The list tested here was already copied by the initializers above.
    if (SelectableAsPlayerCampaignList.empty()) return;
    AircraftAttributes = aircraft.aircraftAttributes;
    AircraftQualityAttributes = aircraft.aircraftQualityAttributes;
}

} // namespace Vask
