/*
 * Keeps the loaded records in one shared collection of lists, each tagged with its class. A lookup
 * for a class without a list reads that class's folder on the spot and adds the result. Lists come
 * in through the public Add as well, so a class may have more than one.
 */
#include "database/Database.h"

#include "content/DlcChangeManager.h"
#include "content/ResourceUtil.h"
#include "engine/object/ClassInfo.h"

#include <algorithm>

namespace Vask {

void RecordList::Add(DatabaseItem* record) {
    items.emplace_back(record);
    if (record) byGuid[record->DBItemID] = record;
}

void RecordList::Clear() {
    items.clear();
    byGuid.clear();
}

DatabaseItem* RecordList::Find(std::string_view guid) const {
    auto found = byGuid.find(guid);
    return found == byGuid.end() ? nullptr : found->second.Get();
}

void Database::Add(const engine::ClassInfo& type, std::shared_ptr<RecordList> items) {
    databaseCollection->push_back({&type, std::move(items)});
}

void Database::UnloadDatabase() { databaseCollection->clear(); }

void Database::Load(const engine::ClassInfo& type) {
    // A class that is not among DerivedDatabaseItemTypes gets no list, which sends FindItem on to
    // search the lists of all classes.
    if (std::ranges::count(*DerivedDatabaseItemTypes, &type) == 0) return;
    auto list = std::make_shared<RecordList>();
    const std::string folder = "Database/" + std::string(type.name);
    for (DatabaseItem* record : ResourceUtil::LoadAllResources<DatabaseItem>(folder, &type)) list->Add(record);
    Add(type, std::move(list));
}

const RecordList* Database::LastListOf(const engine::ClassInfo& type) {
    auto& all = *databaseCollection;
    auto last = std::find_if(all.rbegin(), all.rend(), [&](const auto& entry) { return entry.type == &type; });
    return last == all.rend() ? nullptr : last->items.get();
}

const RecordList* Database::ListOf(const std::type_info& wanted, bool force) {
    const engine::ClassInfo& type = engine::ClassInfo::Of(wanted);
    auto isOfType = [&](const auto& entry) { return entry.type == &type; };
    // This drops every list of the class, so a pointer returned by an earlier call may no longer
    // be valid. Use the returned list at once and do not keep it.
    if (force || DlcChangeManager::GAME_IS_RELOADED) std::erase_if(*databaseCollection, isOfType);
    if (std::ranges::none_of(*databaseCollection, isOfType)) Load(type);
    auto first = std::ranges::find_if(*databaseCollection, isOfType);
    return first == databaseCollection->end() ? nullptr : first->items.get();
}

DatabaseItem* Database::FindItem(const std::type_info& wanted, std::string_view guid) {
    const engine::ClassInfo& type = engine::ClassInfo::Of(wanted);
    if (!LastListOf(type)) Load(type);
    if (const RecordList* list = LastListOf(type)) return list->Find(guid);
    // A class without a list may be a base class, so the records of all classes are searched.
    DatabaseItem* found = nullptr;
    // There is no early exit, so if several lists hold the GUID, the one added last wins.
    for (const DatabaseItemTypeCollection& entry : *databaseCollection)
        if (DatabaseItem* item = entry.items->Find(guid)) found = item;
    return found;
}

} // namespace Vask
