#pragma once

#include "content/AsyncOp.h"
#include "core/Singleton.h"
#include "database/Database.h"
#include "database/DatabaseOrganizer.h"
#include "engine/base/OrderedMap.h"
#include "engine/object/Callback.h"

namespace Vask {

class CharacterData;
class GlobalData;
class LevelData;
class PilotClassData;

/// Reads records over several frames, and finds them for the menus. When all records of a kind have arrived, they are in
/// the Database too. The helper lives until the game is closed.
class DatabaseLoadingHelper : public Singleton<DatabaseLoadingHelper> {
public:
    using Completion = engine::Callback<void()>;

    /// Reads which records the installed content has, but only once. `force` forgets all records and starts anew.
    void Initialize(bool force);

    /// Starts loading all records of a kind. `onCompletion` is called when the first one has arrived, or if there are none;
    /// but never if an earlier call has begun to load records of this kind.
    void LoadAssetsOfType(DatabaseItemType kind, const Completion& onCompletion = {});
    /// Start loading only the records that this level's events need, and call `onCompletion` at once.
    void LoadAssetsOfTypeBoss(const LevelData& level, const Completion& onCompletion = {});
    void LoadAssetsOfTypeCutscene(const LevelData& level, const Completion& onCompletion = {});
    /// Starts loading every kind of which nothing has arrived yet; levels, cutscenes, bosses and event objects only if included.
    void LoadAllMissingAssets(bool includeLeveldata, bool includeCutsceneData, bool includeBossData,
                              bool includeEventObjectData);
    /// Empties the list of a kind, for the Database as well.
    void ReleaseData(DatabaseItemType kind);

    /// Whether all records of a kind have come. Changes nothing.
    bool IsComplete(DatabaseItemType kind) const;
    /// Returns the same as IsComplete. But until the kind is complete, each call loads all its records once more, so that they
    /// are listed twice.
    bool GetIsLoadingCompleteForType(DatabaseItemType kind);
    /// Whether all kinds are complete, after a LoadAllMissingAssets that included all of them. `progress` goes from 0 to 1. Each
    /// call loads the kinds that have arrived in part once more, like the function above.
    bool GetIsLoadingComplete(float& progress, std::string& currentKindName);

    // ---- records; an empty list or null until all records of their kind have arrived
    const RecordList* GetData(DatabaseItemType kind);
    std::vector<PilotClassData*> GetPilotClassData();
    PilotClassData* GetPilotClassData(CampaignFaction pilotFaction);
    std::vector<CharacterData*> GetCharacterData();
    CharacterData* GetCharacterData(std::string_view guid);
    CharacterData* GetCharacterData(CharacterIdentity identity);
    std::vector<CharacterData*> GetCharacterData(CampaignFaction faction);
    AircraftData* GetAircraftData(std::string_view guid);
    // The next two read the record at once if it has not arrived yet.
    LevelData* GetLevelData(std::string_view guid);
    GlobalData* GetGlobalData();

    // ---- summaries of records for the menus, known before the records are loaded; null if there is none
    const DatabaseOrganizer::AbstractLevelData* GetAbstractLevelData(std::string_view guid) const;
    const DatabaseOrganizer::AbstractAircraftData* GetAbstractAircraftData(std::string_view guid) const;
    const DatabaseOrganizer::AbstractAircraftTeaserData* GetAbstractAircraftTeaserData(std::string_view guid) const;
    const DatabaseOrganizer& Organizer() const { return organizer; }
    /// Returns the GUIDs of a campaign's levels, without test levels.
    std::vector<std::string> GetCampaignLevels(CampaignFaction campaign);
    /// Returns the resource path of a level's record. Empty until all levels have arrived.
    std::string GetLevelDataPath(std::string_view guid);

    void Tick() override;

private:
    struct Kind {
        int expected = 0;
        int delivered = 0;                      // records that have arrived, or could not be loaded
        bool isFirstLoading = true;             // no record has arrived yet
        bool isComplete = false;                // the records have been added to the Database
        std::shared_ptr<RecordList> records = std::make_shared<RecordList>();
    };
    struct Request {
        std::shared_ptr<AsyncOp<Ref<DatabaseItem>>> operation;
        DatabaseItemType kind;
        Completion onCompletion;
        std::string path;
    };

    Kind* Find(DatabaseItemType kind);
    const Kind* Find(DatabaseItemType kind) const { return const_cast<DatabaseLoadingHelper*>(this)->Find(kind); }
    void Ask(const DatabaseOrganizer::DatabaseLoadingInfo& info, const Completion& onCompletion);
    void LoadOfLevel(DatabaseItemType kind, std::vector<std::string> guids, const Completion& onCompletion);
    void Complete(const Request& request);

    DatabaseOrganizer organizer;
    engine::OrderedMap<DatabaseItemType, Kind> kinds;   // in the order in which the organizer lists them
    std::vector<Request> requests;
    bool isInitialized = false;
    bool includesLevels = false;                // whether the last LoadAllMissingAssets included levels
    bool includesCutscenes = false;
    bool includesBosses = false;
};

} // namespace Vask
