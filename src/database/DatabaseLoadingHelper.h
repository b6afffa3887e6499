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

/// Reads records over several frames, kind by kind, and answers the menus. Once all of a kind are there, the Database
/// knows them too. It stays for the whole run.
class DatabaseLoadingHelper : public Singleton<DatabaseLoadingHelper> {
public:
    using Completion = engine::Callback<void()>;

    /// With `force` it starts afresh, with what is installed now.
    void Initialize(bool force);

    /// Asks for all records of a kind. `onCompletion` is called when the first one has come, or when there is nothing to
    /// come; never when one was there before this call.
    void LoadAssetsOfType(DatabaseItemType kind, const Completion& onCompletion = {});
    /// Only what this level's events need. `onCompletion` is called at once.
    void LoadAssetsOfTypeBoss(const LevelData& level, const Completion& onCompletion = {});
    void LoadAssetsOfTypeCutscene(const LevelData& level, const Completion& onCompletion = {});
    /// Everything of which nothing has come yet; some kinds only when asked for.
    void LoadAllMissingAssets(bool includeLeveldata, bool includeCutsceneData, bool includeBossData,
                              bool includeEventObjectData);
    /// Empties the list of a kind, for the Database as well.
    void ReleaseData(DatabaseItemType kind);

    /// Whether all records of a kind have come. Changes nothing.
    bool IsComplete(DatabaseItemType kind) const;
    /// The same; while it is not, it asks for the records once more, and they come twice.
    bool GetIsLoadingCompleteForType(DatabaseItemType kind);
    /// Of the kinds that the last LoadAllMissingAssets included. The progress runs to 1.
    bool GetIsLoadingComplete(float& progress, std::string& currentKindName);

    // ---- records; none or null until all of their kind are there
    const RecordList* GetData(DatabaseItemType kind);
    std::vector<PilotClassData*> GetPilotClassData();
    PilotClassData* GetPilotClassData(CampaignFaction pilotFaction);
    std::vector<CharacterData*> GetCharacterData();
    CharacterData* GetCharacterData(std::string_view guid);
    CharacterData* GetCharacterData(CharacterIdentity identity);
    std::vector<CharacterData*> GetCharacterData(CampaignFaction faction);
    AircraftData* GetAircraftData(std::string_view guid);
    LevelData* GetLevelData(std::string_view guid);
    /// Reads it at once when it is not there.
    GlobalData* GetGlobalData();

    // ---- what the menus need without the records; null when there is no such thing
    const DatabaseOrganizer::AbstractLevelData* GetAbstractLevelData(std::string_view guid) const;
    const DatabaseOrganizer::AbstractAircraftData* GetAbstractAircraftData(std::string_view guid) const;
    const DatabaseOrganizer::AbstractAircraftTeaserData* GetAbstractAircraftTeaserData(std::string_view guid) const;
    const DatabaseOrganizer& Organizer() const { return organizer; }
    /// GUIDs of a campaign's levels, without those for tests.
    std::vector<std::string> GetCampaignLevels(CampaignFaction campaign);
    /// The resource path of a level's record; empty until all levels are there.
    std::string GetLevelDataPath(std::string_view guid);

    void Tick() override;

private:
    struct Kind {
        int expected = 0;
        int delivered = 0;                      // missing ones count too
        bool isFirstLoading = true;             // nothing has come
        bool isComplete = false;                // the Database knows its list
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
    bool includesLevels = false;                // of the last LoadAllMissingAssets
    bool includesCutscenes = false;
    bool includesBosses = false;
};

} // namespace Vask
