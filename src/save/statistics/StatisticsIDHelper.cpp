/*
 * Builds and searches a list that leads from a statistics hash back to the record it was made
 * from. OnPack collects the records, Load brings the list back and refreshes its hashes, and the
 * lookups then walk it from the front. The hashes must be up to date before a lookup, which
 * compares or returns the stored HashID.
 */
#include "save/statistics/StatisticsIDHelper.h"

#include "content/ResourceUtil.h"
#include "database/units/AircraftData.h"
#include "database/units/BossData.h"
#include "database/units/GroundUnitData.h"
#include "database/units/WeaponData.h"
#include "engine/content/Assets.h"
#include "engine/object/Fields.h"
#include "save/statistics/StatisticsData.h"

namespace Vask {

using IDContainer = StatisticsIDHelper::IDContainer;
FIELDS(IDContainer, void, HashID, DBID, Name)
FIELDS(StatisticsIDHelper, engine::Asset, IDContainers)

StatisticsIDHelper::IDContainer::IDContainer(const DatabaseItem& record)
    : HashID(StatisticsHash(record.DBItemID)), DBID(record.DBItemID), Name(record.DBItemName) {}

engine::Ref<StatisticsIDHelper> StatisticsIDHelper::Load() {
    auto* helper = AssetBundleManager::Instance() ? ResourceUtil::LoadResourceAsset<StatisticsIDHelper>("StatisticsHelper/StatisticsIDHelper") : nullptr;
    if (helper) helper->UpdateHashIDs();
    return helper;
}

void StatisticsIDHelper::OnPack() {
    for (const DatabaseItem* record : engine::Assets::LoadAll<DatabaseItem>("Assets/")) {
        // The cast gives null for a record of another kind, so only these four kinds and classes
        // derived from them are listed.
        const bool isCounted = dynamic_cast<const AircraftData*>(record) || dynamic_cast<const GroundUnitData*>(record) ||
                               dynamic_cast<const BossData*>(record) || dynamic_cast<const WeaponData*>(record);
        if (isCounted) IDContainers.emplace_back(*record);
    }
}

void StatisticsIDHelper::UpdateHashIDs() {
    for (IDContainer& entry : IDContainers) entry.HashID = StatisticsHash(entry.DBID);
}

// If two entries share a hash, the first one wins. The pointer leads into IDContainers, so it
// holds only until that vector changes.
const IDContainer* StatisticsIDHelper::Find(std::int32_t id) const {
    for (const IDContainer& entry : IDContainers)
        if (entry.HashID == id) return &entry;
    return nullptr;
}

std::string StatisticsIDHelper::GetNameByID(std::int32_t id) const {
    const IDContainer* entry = Find(id);
    return entry ? entry->Name : "NONE";
}

std::string StatisticsIDHelper::GetDbIDbyID(std::int32_t id) const {
    const IDContainer* entry = Find(id);
    return entry ? entry->DBID : "NONE";
}

// Compares the whole GUID and returns the stored hash instead of computing one, so a GUID that is
// not listed gives -1.
std::int32_t StatisticsIDHelper::GetHashIDbyDbID(std::string_view guid) const {
    for (const IDContainer& entry : IDContainers)
        if (entry.DBID == guid) return entry.HashID;
    return -1;
}

} // namespace Vask
