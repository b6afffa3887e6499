#pragma once

#include "engine/content/Data.h"

#include <filesystem>
#include <map>
#include <memory>
#include <string_view>

namespace engine {
class ClassInfo;
}

namespace packer {

/// Which fields of the records the whole content leaves at their default, and which kinds of records it does not have at
/// all: a mechanism that nobody switches on looks like any other in the code.
class Survey {
public:
    Survey();
    ~Survey();

    /// A record, or a part of one, as the game will read it.
    void See(const engine::Data& data, const engine::ClassInfo& type);

    /// For each class its fields that the code below `sources` reads, and no record sets, but for those that have their
    /// reason in `database/defaults.txt`; then the classes of records that nothing uses.
    std::string Tell(const std::filesystem::path& sources) const;

private:
    struct Seen;
    std::map<std::string_view, std::unique_ptr<Seen>> classes;
};

} // namespace packer
