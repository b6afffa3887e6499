/*
 * Loads records asynchronously, kind by kind, and hands each finished list to the Database.
 * Initialize copies the organizer's index and counts how many assets to expect of each kind. The
 * loading methods then queue one request per asset, and Tick collects the finished ones until the
 * kind has as many as expected. Getters that go through GetData start the loading themselves and
 * come back empty until the kind is complete, so their callers have to ask again in a later frame.
 */
#include "database/DatabaseLoadingHelper.h"

#include "content/ResourceUtil.h"
#include "database/GlobalData.h"
#include "database/levels/LevelData.h"
#include "database/pilots/CharacterData.h"
#include "database/pilots/PilotData.h"
#include "engine/base/Log.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(DatabaseLoadingHelper, UpdateBaseMono)

namespace {

/// Returns the records that are of class T.
template<class T>
std::vector<T*> As(const RecordList* records) {
    std::vector<T*> all;
    // A null list gives an empty result. Records that were destroyed or are of another class drop
    // out through the cast.
    if (records)
        for (const Ref<DatabaseItem>& record : records->Items())
            if (T* found = dynamic_cast<T*>(record.Get())) all.push_back(found);
    return all;
}

template<class T, class Value>
T* First(const std::vector<T*>& records, Value T::*field, const auto& wanted) {
    auto found = std::ranges::find_if(records, [&](const T* record) { return record->*field == wanted; });
    return found == records.end() ? nullptr : *found;
}

template<class Summary>
const Summary* ByGuid(const std::vector<Summary>& all, std::string_view guid) {
    auto found = std::ranges::find(all, guid, &Summary::DatabaseID);
    return found == all.end() ? nullptr : &*found;
}

} // namespace

void DatabaseLoadingHelper::Initialize(bool force) {
    if (isInitialized && !force) return;
    engine::KeepAcrossScenes(object);
    // The old lists must go, because Database::FindItems returns a class's first list and would
    // otherwise keep finding the outdated one.
    if (force) Database::UnloadDatabase();
    // Open requests are dropped without running their callbacks; otherwise their results would
    // count towards the new kinds.
    requests.clear();
    kinds.Clear();

    const auto* ofGame = ResourceUtil::LoadResourceAsset<DatabaseOrganizer>("DatabaseOrganizer");
    organizer = ofGame ? *ofGame : DatabaseOrganizer();
    organizer.Initialize();
    Database::DerivedDatabaseItemTypes->clear();
    for (std::string_view name : organizer.DerivedDatabaseItemTypes) {
        // Cuts off a namespace, so "Vask.PilotData" becomes "PilotData". A name without a dot
        // stays whole, since npos + 1 is 0.
        const engine::ClassInfo* type = engine::ClassInfo::Find(name.substr(name.rfind('.') + 1));
        if (type) Database::DerivedDatabaseItemTypes->push_back(type);
        else engine::LogError("There is no record class ", name);
    }
    if (organizer.DatabaseLoadingInfos.empty()) engine::LogError("Loadinginfo.Count == 0");
    if (organizer.AbstractLevelDataInfos.empty()) engine::LogError("AbstractLevelDataInfos.Count == 0");
    // Counts only entries with a path, just as LoadAssetsOfType requests only those. If the two
    // differed, a kind could wait forever for an asset that was not requested.
    for (const auto& info : organizer.DatabaseLoadingInfos) kinds[info.ItemType].expected += !info.ItemPath.empty();
    isInitialized = true;
}

DatabaseLoadingHelper::Kind* DatabaseLoadingHelper::Find(DatabaseItemType kind) { return kinds.Find(kind); }

void DatabaseLoadingHelper::Ask(const DatabaseOrganizer::DatabaseLoadingInfo& info, const Completion& onCompletion) {
    std::string path = info.ItemPath + "/" + info.ItemName;
    requests.push_back({ResourceUtil::LoadResourceAsync<DatabaseItem>(path), info.ItemType, onCompletion, path});
}

void DatabaseLoadingHelper::LoadAssetsOfType(DatabaseItemType kind, const Completion& onCompletion) {
    const std::size_t before = requests.size();
    for (const auto& info : organizer.DatabaseLoadingInfos)
        if (info.ItemType == kind && !info.ItemPath.empty()) Ask(info, onCompletion);
    // With nothing to load, no request could run the callback, so it runs here at once.
    if (requests.size() == before) onCompletion();
}

// The copy in guids is used up by the loop: erasing an ID shows that it was wanted, and keeps a
// second entry with the same ID from being requested. The callback runs as soon as the requests
// are queued, before their records have arrived.
void DatabaseLoadingHelper::LoadOfLevel(DatabaseItemType kind, std::vector<std::string> guids,
                                        const Completion& onCompletion) {
    for (const auto& info : organizer.DatabaseLoadingInfos)
        if (info.ItemType == kind && !info.ItemPath.empty() && std::erase(guids, info.DatabaseID) > 0) Ask(info, {});
    onCompletion();
}

void DatabaseLoadingHelper::LoadAssetsOfTypeBoss(const LevelData& level, const Completion& onCompletion) {
    const auto* summary = ByGuid(organizer.AbstractLevelDataInfos, level.DBItemID);
    LoadOfLevel(DatabaseItemType::BOSSDATA, summary ? summary->BossIDs : std::vector<std::string>(), onCompletion);
}

void DatabaseLoadingHelper::LoadAssetsOfTypeCutscene(const LevelData& level, const Completion& onCompletion) {
    const auto* summary = ByGuid(organizer.AbstractLevelDataInfos, level.DBItemID);
    LoadOfLevel(DatabaseItemType::CUTSCENEDATA, summary ? summary->CutsceneIDs : std::vector<std::string>(), onCompletion);
}

void DatabaseLoadingHelper::LoadAllMissingAssets(bool includeLeveldata, bool includeCutsceneData, bool includeBossData,
                                                 bool includeEventObjectData) {
    // Kept for GetIsLoadingComplete, which leaves these kinds out of its check when they are not
    // included.
    includesLevels = includeLeveldata;
    includesCutscenes = includeCutsceneData;
    includesBosses = includeBossData;
    for (const auto& [kind, state] : kinds) {
        const bool isIncluded = kind == DatabaseItemType::LEVELDATA ? includeLeveldata
                              : kind == DatabaseItemType::CUTSCENEDATA ? includeCutsceneData
                              : kind == DatabaseItemType::BOSSDATA ? includeBossData
                              : kind == DatabaseItemType::EVENTOBJECTDATA ? includeEventObjectData
                                                                          : true;
        if (isIncluded && state.isFirstLoading) LoadAssetsOfType(kind);
    }
}

void DatabaseLoadingHelper::ReleaseData(DatabaseItemType kind) {
    // The Database shares this list once the kind is complete, so the records can no longer be
    // found through it there either. The kind still counts as complete.
    if (Kind* state = Find(kind)) state->records->Clear();
}

void DatabaseLoadingHelper::Tick() {
    // Callbacks may add requests, which wait for the next frame.
    std::vector<Request> waiting = std::exchange(requests, {});
    for (std::size_t i = 0; i < waiting.size(); ++i)
        if (waiting[i].operation->IsDone()) Complete(waiting[i]);
    std::erase_if(waiting, [](const Request& request) { return request.operation->IsDone(); });
    // Unfinished requests go in front of those the callbacks have added, which keeps them in the
    // order of asking.
    requests.insert(requests.begin(), std::make_move_iterator(waiting.begin()), std::make_move_iterator(waiting.end()));

    for (auto& [kind, state] : kinds) {
        // A kind is handed over when all its expected assets are in: with 3 expected, it stays
        // back at 2 delivered. isComplete then keeps the same list from being added again in the
        // next frame.
        if (state.isFirstLoading || state.isComplete || state.delivered < state.expected) continue;
        if (const engine::ClassInfo* type = ClassOfKind(kind)) Database::Add(*type, state.records);
        state.isComplete = true;
    }
}

void DatabaseLoadingHelper::Complete(const Request& request) {
    Kind* state = Find(request.kind);
    if (!state) return;
    // Failed loads count as well; otherwise one missing asset would keep the kind from becoming
    // complete.
    ++state->delivered;
    if (DatabaseItem* record = request.operation->Result.Get()) {
        state->records->Add(record);
    } else {
        engine::LogInfo("Null Asset! in type: ", request.kind);
        engine::LogInfo("Operation Info: ", request.path);
        engine::LogError("#####DatabaseOrganizer need New Validation!!!#####");
    }
    const bool isLast = state->delivered >= state->expected;
    // The callback comes with the first usable record, not the last. With 3 expected, a failed
    // first load returns here, and a record from the second clears isFirstLoading and runs that
    // request's callback; the third returns again. If all three fail, the third still runs it
    // because it is the last.
    if (!state->isFirstLoading || (state->records->Items().empty() && !isLast)) return;
    state->isFirstLoading = false;
    request.onCompletion();
}

bool DatabaseLoadingHelper::IsComplete(DatabaseItemType kind) const {
    const Kind* state = Find(kind);
    return state && state->isComplete;
}

// Completion is only noted in Tick, so the call that starts the loading still returns false.
bool DatabaseLoadingHelper::GetIsLoadingCompleteForType(DatabaseItemType kind) {
    if (!IsComplete(kind)) LoadAssetsOfType(kind);
    return IsComplete(kind);
}

bool DatabaseLoadingHelper::GetIsLoadingComplete(float& progress, std::string& currentKindName) {
    int complete = 0;
    bool isAllComplete = true;
    for (const auto& [kind, state] : kinds) {
        if (kind == DatabaseItemType::LEVELDATA && !includesLevels) continue;
        if (kind == DatabaseItemType::CUTSCENEDATA && !includesCutscenes) continue;
        if (kind == DatabaseItemType::BOSSDATA && !includesBosses) continue;
        if (state.isComplete) {
            ++complete;
            continue;
        }
        // Names the first kind that is still loading. If all are complete, the caller's string
        // stays as it was.
        if (isAllComplete) currentKindName = engine::NameOf(kind);
        isAllComplete = false;
        if (!state.isFirstLoading) LoadAssetsOfType(kind);
    }
    const int all = int(kinds.Size()) - (includesLevels ? 0 : 1);
    // With no kinds at all, the divisor would be 0 or -1, so the progress counts as full.
    progress = all > 0 ? float(complete) / float(all) : 1.0f;
    return isAllComplete;
}

const RecordList* DatabaseLoadingHelper::GetData(DatabaseItemType kind) {
    return GetIsLoadingCompleteForType(kind) ? Find(kind)->records.get() : nullptr;
}

std::vector<PilotClassData*> DatabaseLoadingHelper::GetPilotClassData() {
    // Makes this getter usable before anyone else has initialised the helper; once that is done,
    // the call returns at once.
    Initialize(false);
    return As<PilotClassData>(GetData(DatabaseItemType::PILOTCLASSDATA));
}

PilotClassData* DatabaseLoadingHelper::GetPilotClassData(CampaignFaction pilotFaction) {
    return First(GetPilotClassData(), &PilotClassData::pilotCampaign, pilotFaction);
}

std::vector<CharacterData*> DatabaseLoadingHelper::GetCharacterData() {
    return As<CharacterData>(GetData(DatabaseItemType::CHARACTERDATA));
}

CharacterData* DatabaseLoadingHelper::GetCharacterData(std::string_view guid) {
    const RecordList* records = GetData(DatabaseItemType::CHARACTERDATA);
    return records ? dynamic_cast<CharacterData*>(records->Find(guid)) : nullptr;
}

CharacterData* DatabaseLoadingHelper::GetCharacterData(CharacterIdentity identity) {
    return First(GetCharacterData(), &CharacterData::characterIdentity, identity);
}

std::vector<CharacterData*> DatabaseLoadingHelper::GetCharacterData(CampaignFaction faction) {
    // Sides are told apart by name: a character is kept if the name of its identity contains the
    // word chosen here. Any faction other than ALLIES selects "AXIS", so new identities need one
    // of the two words in their names.
    const std::string_view side = faction == CampaignFaction::ALLIES ? "ALLIES" : "AXIS";
    std::vector<CharacterData*> characters = GetCharacterData();
    std::erase_if(characters, [&](const CharacterData* character) {
        return engine::NameOf(character->characterIdentity).find(side) == std::string::npos;
    });
    return characters;
}

AircraftData* DatabaseLoadingHelper::GetAircraftData(std::string_view guid) {
    const RecordList* records = GetData(DatabaseItemType::AIRCRAFTDATA);
    return records ? dynamic_cast<AircraftData*>(records->Find(guid)) : nullptr;
}

// Asks the Database directly, which reads the level records at once if it has no list of them, so
// this does not wait for Tick.
LevelData* DatabaseLoadingHelper::GetLevelData(std::string_view guid) { return Database::FindItem<LevelData>(guid); }

GlobalData* DatabaseLoadingHelper::GetGlobalData() {
    std::vector<GlobalData*> found = As<GlobalData>(GetData(DatabaseItemType::GLOBALDATA));
    // Until the kind is complete, GetData returns null, so the Database supplies the records
    // without waiting for the requests.
    if (found.empty()) found = Database::FindItems<GlobalData>();
    return found.empty() ? nullptr : found.front();
}

const DatabaseOrganizer::AbstractLevelData* DatabaseLoadingHelper::GetAbstractLevelData(std::string_view guid) const {
    if (organizer.AbstractLevelDataInfos.empty())
        engine::LogError("Abstract LevelData is Null or Empty - No Problem if you started from GameScene, else it is a Bug!");
    return ByGuid(organizer.AbstractLevelDataInfos, guid);
}

const DatabaseOrganizer::AbstractAircraftData* DatabaseLoadingHelper::GetAbstractAircraftData(std::string_view guid) const {
    return ByGuid(organizer.AbstractAircraftDataInfos, guid);
}

const DatabaseOrganizer::AbstractAircraftTeaserData* DatabaseLoadingHelper::GetAbstractAircraftTeaserData(std::string_view guid) const {
    return ByGuid(organizer.AbstractAircraftTeaserDataInfos, guid);
}

std::vector<std::string> DatabaseLoadingHelper::GetCampaignLevels(CampaignFaction campaign) {
    Initialize(false);
    std::vector<std::string> levels;
    // The organizer's summaries are enough here, so the level records need not be loaded.
    for (const auto& level : organizer.AbstractLevelDataInfos)
        if (level.LevelFaction == campaign && !level.IsTestLevel) levels.push_back(level.DatabaseID);
    return levels;
}

std::string DatabaseLoadingHelper::GetLevelDataPath(std::string_view guid) {
    if (!GetIsLoadingCompleteForType(DatabaseItemType::LEVELDATA)) return "";
    const auto* info = ByGuid(organizer.DatabaseLoadingInfos, guid);
    // DatabaseLoadingInfos lists assets of various kinds, so an ID found there may belong to
    // something other than a level, which gives an empty string as well.
    return info && info->ItemType == DatabaseItemType::LEVELDATA ? info->ItemPath + "/" + info->ItemName : "";
}

} // namespace Vask
