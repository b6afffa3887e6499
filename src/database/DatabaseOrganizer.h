#pragma once

#include "core/types/ContentTypes.h"
#include "database/units/AircraftData.h"

namespace engine {
class ClassInfo;
}

namespace Vask {

class LevelData;

/// Return the record class of a kind, or null, and the kind of a record class, or NONE.
const engine::ClassInfo* ClassOfKind(DatabaseItemType kind);
DatabaseItemType KindOfClass(const engine::ClassInfo& type);

/// Lists the folders of all records, and has a summary of each level and aircraft, so that menus need not load the records.
/// The base game and each DLC have an organizer for their own records. One more, for the game as a whole, lists the record
/// classes, and collects the lists of all the others when the game starts.
class DatabaseOrganizer : public engine::Asset {
public:
    struct DatabaseLoadingInfo {
        std::string ItemName;
        std::string ItemPath;               // the record's folder in the resources; empty if the record cannot be loaded
        std::string DatabaseID;             // the record's GUID, here and below
        DatabaseItemType ItemType = DatabaseItemType::NONE;
    };

    struct AbstractLevelData {
        std::string LevelName;              // text key of the title that is shown at the level's start
        int ChapterNumber = 0;
        int LevelNumber = 0;
        CampaignFaction LevelFaction = CampaignFaction::ALLIES;
        std::string DatabaseID;
        Vec2 PinPosition;                   // on the campaign map: 0 is the middle, 0.5 the right or upper edge
        TextKey levelDescriptionMacro;
        bool IsTestLevel = false;
        Ref<engine::Sprite> MenuIcon;
        TextKey MissionTypeNameMacro;
        DatabaseOrganizerMissionType LevelMissionType = DatabaseOrganizerMissionType::ACEFIGHT;
        std::vector<std::string> CutsceneIDs;       // GUIDs of the cutscenes, in the order of the events that show them
        std::vector<std::string> BossIDs;
        int MissionReward = 0;
        int MissionRewardEasy = 0;
        int MissionRewardHard = 0;
        std::string MissionHintPrefabPath;
        int MissionRequireCount = 0;        // how many kills, pickups or the like solve the mission; -1 if it has no such number
        int MissionRequireCountEasy = 0;
        int MissionRequireCountHard = 0;
        TextKey MissionRequireMakro;
        int HiddenCoinCount = 0;

        AbstractLevelData() = default;
        explicit AbstractLevelData(const LevelData& level);

    private:
        void SetMissionRequirement(const struct MissionData& mission);
    };

    struct AbstractAircraftData {
        std::string AircraftName;
        std::string DatabaseID;
        std::string AircraftPrefabPath;
        Ref<engine::Sprite> AircraftMenuIcon;
        Ref<engine::Sprite> AircraftMenuIconLocked;
        Ref<engine::Sprite> AircraftMenuIconTeaser;
        Ref<engine::Sprite> AircraftDropIcon;
        Ref<engine::Sprite> AircraftResultsIcon;
        TextKey AircraftUnlockMakro;
        CharacterIdentity AircraftUnlockBossIdentity = CharacterIdentity::ALLIES_DORRAN_QUILL;
        std::optional<Vask::AircraftAttributes> AircraftAttributes;     // empty if players cannot choose the aircraft
        std::vector<Vask::AircraftAttributes> AircraftQualityAttributes;
        bool AvailableFromStart = false;
        std::vector<CampaignFaction> SelectableAsPlayerCampaignList;
        int AircraftOrderInSelection = 0;

        AbstractAircraftData() = default;
        explicit AbstractAircraftData(const AircraftData& aircraft);
    };

    /// An aircraft of a DLC that players install later. Until then, menus show the aircraft locked.
    struct AbstractAircraftTeaserData {
        std::string DatabaseID;
        DLC Dlc = DLC::BASE_GAME;
        Ref<engine::Sprite> AircraftMenuIconLocked;
        Ref<engine::Sprite> AircraftMenuIconTeaser;
    };

    std::vector<DatabaseLoadingInfo> DatabaseLoadingInfos;
    std::vector<AbstractLevelData> AbstractLevelDataInfos;
    std::vector<AbstractAircraftData> AbstractAircraftDataInfos;
    std::vector<AbstractAircraftTeaserData> AbstractAircraftTeaserDataInfos;
    /// Names of the record classes. Only the organizer for the game as a whole has them.
    std::vector<std::string> DerivedDatabaseItemTypes;

    /// Adds the lists from the organizers of the base game and of all installed DLCs to this one.
    void Initialize();
    /// Called by the builder. Fills the lists: with the record classes in the organizer for the game as a whole, and with the
    /// records in the others.
    void OnPack();

private:
    void List(const DatabaseItem& record);
    void ListTeaser(const AircraftData& aircraft, DLC dlc);
};

} // namespace Vask
