/*
 * Looks up the fields of a class through a hash table over the addresses of their names. Of builds
 * a table at the first request for a class and keeps it, and Find tries the expected entry before
 * it searches the slots.
 */
#include "engine/content/FieldTable.h"

#include <bit>

namespace engine {

namespace {

std::size_t Slot(Name name) { return std::size_t(reinterpret_cast<std::uintptr_t>(&name.Text()) * 0x9E3779B97F4A7C15u >> 40); }

} // namespace

const FieldTable& FieldTable::Of(const ClassInfo& type) {
    // Created with new and not destroyed, and std::unordered_map doesn't move its elements, so
    // returned references stay valid while other classes are added.
    static auto* tables = new std::unordered_map<const ClassInfo*, FieldTable>;
    auto found = tables->find(&type);
    return found != tables->end() ? found->second : tables->emplace(&type, FieldTable(type)).first->second;
}

FieldTable::FieldTable(const ClassInfo& type) {
    type.EachField([&](const Field& field, std::ptrdiff_t offset) { entries.push_back({Name(field.name), &field, offset}); });
    // Five fields give 11, rounded up to 16 slots. A power of two lets a mask replace the
    // division, and the free slots end every search for an unknown name.
    slots.resize(std::bit_ceil(entries.size() * 2 + 1));
    for (std::size_t i = 0; i < entries.size(); ++i) {
        std::size_t at = Slot(entries[i].name) & (slots.size() - 1);
        while (slots[at] && entries[slots[at] - 1].name != entries[i].name) at = (at + 1) & (slots.size() - 1);
        slots[at] = std::uint16_t(i + 1);   // don't reuse the name of a base's field: Find may return either
    }
}

const FieldTable::Entry* FieldTable::Find(Name name, std::size_t& expected) const {
    if (expected < entries.size() && entries[expected].name == name) return &entries[expected++];
    for (std::size_t at = Slot(name) & (slots.size() - 1); slots[at]; at = (at + 1) & (slots.size() - 1))
        if (const Entry& entry = entries[slots[at] - 1]; entry.name == name) {
            // A slot holds the index + 1, which is already the entry behind the found one.
            expected = slots[at];
            return &entry;
        }
    return nullptr;
}

} // namespace engine
