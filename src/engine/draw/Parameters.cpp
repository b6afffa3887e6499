/*
 * Stores shader parameters under numbers that stand for their names. Each value is held as a Vec4
 * whatever it means, so the getters cannot tell kinds apart: GetFloat on a colour returns its red.
 */
#include "engine/draw/Parameters.h"

#include "engine/base/Static.h"

#include <algorithm>
#include <string>

namespace engine {

int ParameterId(std::string_view name) {
    static std::vector<std::string> names;
    auto found = std::find(names.begin(), names.end(), name);
    // An id is the name's position in this list, so names must never be removed or sorted. Ids
    // follow the order of first use and may differ between runs, so don't save them.
    if (found == names.end()) found = names.emplace(names.end(), name);
    return int(found - names.begin());
}

void Parameters::Set(int id, Vec4 value) {
    // Replacing in place keeps one entry for each id, which lets Find stop at the first match.
    for (Entry& entry : entries)
        if (entry.id == id) return void(entry.value = value);
    entries.push_back({id, value});
}

void Parameters::Remove(int id) {
    std::erase_if(entries, [id](const Entry& entry) { return entry.id == id; });
}

// The result points into `entries`; use it before the next Set or Remove.
const Vec4* Parameters::Find(int id) const {
    for (const Entry& entry : entries)
        if (entry.id == id) return &entry.value;
    return nullptr;
}

float Parameters::GetFloat(int id, float otherwise) const {
    const Vec4* found = Find(id);
    return found ? found->x : otherwise;
}

Color Parameters::GetColor(int id, Color otherwise) const {
    const Vec4* found = Find(id);
    return found ? Color{found->x, found->y, found->z, found->w} : otherwise;
}

Vec4 Parameters::GetVector(int id, Vec4 otherwise) const {
    const Vec4* found = Find(id);
    return found ? *found : otherwise;
}

Parameters& GlobalParameters() {
    static Static<Parameters> parameters;
    return *parameters;
}

} // namespace engine
