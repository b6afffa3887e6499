#pragma once

#include "engine/object/Asset.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace Vask {

class DatabaseItem;

/// Statistics count units and weapons by the StatisticsHash of their GUID. This asset finds the record for such a hash.
class StatisticsIDHelper : public engine::Asset {
public:
    struct IDContainer {
        std::int32_t HashID = 0;        // the StatisticsHash of DBID
        std::string DBID;               // the record's GUID
        std::string Name;               // the record's DBItemName

        IDContainer() = default;
        explicit IDContainer(const DatabaseItem& record);
    };

    std::vector<IDContainer> IDContainers;

    /// Loads this asset from the game's content. Null if there is none.
    static engine::Ref<StatisticsIDHelper> Load();

    /// Called while the game's content is packed. Lists all aircraft, ground units, bosses and weapons.
    void OnPack();
    /// Computes each HashID. Load calls this itself, because the content may come without them.
    void UpdateHashIDs();

    // These search the list. If nothing fits, they return "NONE" or -1.
    std::string GetNameByID(std::int32_t id) const;
    std::string GetDbIDbyID(std::int32_t id) const;
    std::int32_t GetHashIDbyDbID(std::string_view guid) const;

private:
    const IDContainer* Find(std::int32_t id) const;
};

} // namespace Vask
