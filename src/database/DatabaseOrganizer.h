#pragma once

#include "core/types/ContentTypes.h"
#include "database/units/AircraftData.h"

namespace engine {
class ClassInfo;
}

namespace Vask {

class LevelData;

/// The record class of a loading kind, and the other way round. Null and NONE for what is neither.
const engine::ClassInfo* ClassOfKind(DatabaseItemType kind);
DatabaseItemType KindOfClass(const engine::ClassInfo& type);

/// Where all records lie, and what the menus must know of levels and aircraft without reading their records. Each
/// content has one, beside its records; the game's own one above them tells which classes of records there are.
class DatabaseOrganizer : public engine::Asset {
public:
    struct DatabaseLoadingInfo {
        std::string ItemName;
        std::string ItemPath;               // the folder of resources; empty for what cannot be loaded
        std::string DatabaseID;             // the record's GUID, here and below
        DatabaseItemType ItemType = DatabaseItemType::NONE;
    };

    struct AbstractLevelData {
        std::string LevelName;              // the text key of its first event
        int ChapterNumber = 0;
        int LevelNumber = 0;
        CampaignFaction LevelFaction = CampaignFaction::ALLIES;
        std::string DatabaseID;
        Vec2 PinPosition;                   // y downwards
        TextKey levelDescriptionMacro;
        bool IsTestLevel = false;
        Ref<engine::Sprite> MenuIcon;
        TextKey MissionTypeNameMacro;
        DatabaseOrganizerMissionType LevelMissionType = DatabaseOrganizerMissionType::ACEFIGHT;
        std::vector<std::string> CutsceneIDs;       // of the records that its events need, once for each event
        std::vector<std::string> BossIDs;
        int MissionReward = 0;
        int MissionRewardEasy = 0;
        int MissionRewardHard = 0;
        std::string MissionHintPrefabPath;
        int MissionRequireCount = 0;        // -1 for a mission without a number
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
        std::optional<Vask::AircraftAttributes> AircraftAttributes;     // none for those that players cannot choose
        std::vector<Vask::AircraftAttributes> AircraftQualityAttributes;
        bool AvailableFromStart = false;
        std::vector<CampaignFaction> SelectableAsPlayerCampaignList;
        int AircraftOrderInSelection = 0;

        AbstractAircraftData() = default;
        explicit AbstractAircraftData(const AircraftData& aircraft);
    };

    /// An aircraft of a content that is not installed, shown locked.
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
    std::vector<std::string> DerivedDatabaseItemTypes;      // names of the record classes; only in the game's own one

    /// Adds what the organizers of all installed contents list.
    void Initialize();
    /// Lists the records that lie beside it.
    void OnPack();

private:
    void List(const DatabaseItem& record);
    void ListTeaser(const AircraftData& aircraft, DLC dlc);
};

} // namespace Vask
