#pragma once

#include "engine/content/Data.h"

#include <filesystem>
#include <map>
#include <memory>
#include <set>
#include <string_view>

namespace engine {
class ClassInfo;
class EnumInfo;
}

namespace packer {

/// Finds what the code offers and no content uses: fields that keep their default in all records, values of enumerations that
/// are never chosen, and whole classes of records and components. The code alone does not show that they are unused.
class Survey {
public:
    Survey();
    ~Survey();

    /// Notes that content has a record, a component or a part of one, and which fields of a record `data` sets.
    void See(const engine::Data& data, const engine::ClassInfo& type, bool isRecord);
    /// Notes that content gives this value to some field.
    void Choose(const engine::EnumInfo& names, std::int32_t value);

    /// Lists what no content uses. Leaves out what has its reason in `database/defaults.txt`, fields that no code below `sources`
    /// reads, because setting them would change nothing, and components that code adds to objects itself.
    std::string Tell(const std::filesystem::path& sources) const;

private:
    struct Seen;
    struct Enumeration {
        const engine::EnumInfo* names = nullptr;
        std::set<std::int32_t> chosen;
    };

    void SeeFields(const engine::Data& data, const engine::ClassInfo& type);

    std::map<std::string_view, std::unique_ptr<Seen>> classes;                      // of records
    std::map<const engine::ClassInfo*, std::unique_ptr<class Specimen>> used;       // classes that content has, with their defaults
    std::map<std::string_view, Enumeration> enumerations;
};

} // namespace packer
