#pragma once

#include "engine/object/ClassInfo.h"
#include "engine/object/Name.h"

#include <vector>

namespace engine {

/// All fields of a class by their names, found without comparing texts.
class FieldTable {
public:
    struct Entry {
        Name name;
        const Field* field = nullptr;
        std::ptrdiff_t offset = 0;
    };

    static const FieldTable& Of(const ClassInfo& type);

    /// Data mostly has the fields in their order: `expected` is where the last search ended.
    const Entry* Find(Name name, std::size_t& expected) const;
    const std::vector<Entry>& Entries() const { return entries; }

private:
    explicit FieldTable(const ClassInfo& type);

    std::vector<Entry> entries;         // in order of declaration, the base's first
    std::vector<std::uint16_t> slots;   // by the address of the name; 0 for free, else index + 1
};

} // namespace engine
