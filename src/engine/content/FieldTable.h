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

    /// `expected` is the entry to try first. Start with 0; it moves behind each field that is found, because data mostly has the
    /// fields in their order.
    const Entry* Find(Name name, std::size_t& expected) const;
    const std::vector<Entry>& Entries() const { return entries; }

private:
    explicit FieldTable(const ClassInfo& type);

    std::vector<Entry> entries;         // in order of declaration, the base's first
    std::vector<std::uint16_t> slots;   // a hash table by the name's address: index of the entry + 1, or 0
};

} // namespace engine
