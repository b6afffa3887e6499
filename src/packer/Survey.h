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

/// What the whole content leaves alone: fields of records that keep their default, values of enumerations that nobody
/// chooses, and classes of records and components that it does not have at all. A mechanism that nobody switches on looks
/// like any other in the code.
class Survey {
public:
    Survey();
    ~Survey();

    /// A record, a component, or a part of one, as the game will read it.
    void See(const engine::Data& data, const engine::ClassInfo& type, bool isRecord);
    /// Content gives this value to some field.
    void Choose(const engine::EnumInfo& names, std::int32_t value);

    /// All that, but for what has its reason in `database/defaults.txt`. The code below `sources` has to read such a field,
    /// and does not make such a component by itself.
    std::string Tell(const std::filesystem::path& sources) const;

private:
    struct Seen;
    struct Enumeration {
        const engine::EnumInfo* names = nullptr;
        std::set<std::int32_t> chosen;
    };

    void SeeFields(const engine::Data& data, const engine::ClassInfo& type);

    std::map<std::string_view, std::unique_ptr<Seen>> classes;                      // of records
    std::map<const engine::ClassInfo*, std::unique_ptr<class Specimen>> used;       // as they are made
    std::map<std::string_view, Enumeration> enumerations;
};

} // namespace packer
