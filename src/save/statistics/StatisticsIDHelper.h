#pragma once

#include "engine/object/Asset.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace Vask {

class DatabaseItem;

/// Finds the record behind a number that stands in statistics.
class StatisticsIDHelper : public engine::Asset {
public:
    struct IDContainer {
        std::int32_t HashID = 0;        // of DBID
        std::string DBID;               // the record's GUID
        std::string Name;               // as authors call it

        IDContainer() = default;
        explicit IDContainer(const DatabaseItem& record);
    };

    std::vector<IDContainer> IDContainers;

    /// Loads this asset from the game's content. Null if there is none.
    static engine::Ref<StatisticsIDHelper> Load();

    /// Called by the builder. Lists all records that statistics refer to.
    void OnPack();
    /// Called after loading, because the content need not have the numbers.
    void UpdateHashIDs();

    // These return the first that fits, or "NONE" or -1 if there is none.
    std::string GetNameByID(std::int32_t id) const;
    std::string GetDbIDbyID(std::int32_t id) const;
    std::int32_t GetHashIDbyDbID(std::string_view guid) const;

private:
    const IDContainer* Find(std::int32_t id) const;
};

} // namespace Vask
