#pragma once

#include "database/DatabaseItem.h"
#include "engine/base/Static.h"

#include <memory>
#include <unordered_map>
#include <vector>

namespace engine {
class ClassInfo;
}

namespace Vask {

/// Records of one class in the order in which they came, and a quick way to each by its GUID.
class RecordList {
public:
    void Add(DatabaseItem* record);     // null leaves an empty place
    void Clear();

    /// In loading order. A record becomes null when it is destroyed with its asset bundle.
    const std::vector<Ref<DatabaseItem>>& Items() const { return items; }
    /// Returns the record added last with this GUID, or null.
    DatabaseItem* Find(std::string_view guid) const;

private:
    struct TextHash : std::hash<std::string_view> { using is_transparent = void; };

    std::vector<Ref<DatabaseItem>> items;
    std::unordered_map<std::string, Ref<DatabaseItem>, TextHash, std::equal_to<>> byGuid;
};

/// All loaded records. DatabaseLoadingHelper adds them over several frames; records that are asked for earlier are read at
/// once.
class Database {
public:
    struct DatabaseItemTypeCollection {
        const engine::ClassInfo* type;
        std::shared_ptr<RecordList> items;      // the loading helper may go on adding to it
    };

    /// Returns all records of exactly this class in loading order, with null for those that are gone. `force` reads them
    /// anew. So does every call once the game has restarted itself because content was installed or removed.
    template<class T>
    static std::vector<T*> FindItems(bool force = false) {
        std::vector<T*> found;
        if (const RecordList* list = ListOf(typeid(T), force))
            for (const auto& item : list->Items()) found.push_back(dynamic_cast<T*>(item.Get()));
        return found;
    }

    /// Returns null if the class has no such record. Write `FindItem<AircraftData>(id)`, or only `FindItem(id)` if `id` is
    /// a Guid<AircraftData>.
    template<class T>
    static T* FindItem(std::string_view guid) { return dynamic_cast<T*>(FindItem(typeid(T), guid)); }
    template<class GuidOfRecord>
    static typename GuidOfRecord::Target* FindItem(const GuidOfRecord& guid) {
        return FindItem<typename GuidOfRecord::Target>(std::string_view(guid));
    }

    /// Adds a list of records. If a class has several lists, FindItems returns the first one, and FindItem searches the last.
    static void Add(const engine::ClassInfo& type, std::shared_ptr<RecordList> items);
    /// Forgets all records; the assets stay.
    static void UnloadDatabase();

    /// The classes whose records may be read. DatabaseLoadingHelper finds their names in the game's content.
    static inline engine::Static<std::vector<const engine::ClassInfo*>> DerivedDatabaseItemTypes;

private:
    static void Load(const engine::ClassInfo& type);
    static const RecordList* LastListOf(const engine::ClassInfo& type);
    static const RecordList* ListOf(const std::type_info& type, bool force);
    static DatabaseItem* FindItem(const std::type_info& type, std::string_view guid);

    static inline engine::Static<std::vector<DatabaseItemTypeCollection>> databaseCollection;
};

} // namespace Vask
