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

    /// That of the game, for a manager that names what it has counted. None when content has none.
    static engine::Ref<StatisticsIDHelper> Load();

    /// In the packer: lists all that statistics know by their records.
    void OnPack();
    /// Once it is loaded: content need not know the numbers.
    void UpdateHashIDs();

    // The first that fits; "NONE" or -1 without one.
    std::string GetNameByID(std::int32_t id) const;
    std::string GetDbIDbyID(std::int32_t id) const;
    std::int32_t GetHashIDbyDbID(std::string_view guid) const;

private:
    const IDContainer* Find(std::int32_t id) const;
};

} // namespace Vask
