/*
 * Keeps the settings as one JSON object in memory, which the getters and setters reach through
 * `Values`. That function loads the file at the first call and again when the data folder has
 * changed. Between loads, reads and changes touch memory alone, until `Save` writes the whole
 * object back. A damaged file is renamed, so the next `Save` doesn't write over it.
 */
#include "engine/base/Preferences.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Static.h"

#include <nlohmann/json.hpp>

#include <limits>

namespace engine {

namespace {

using Json = nlohmann::json;

constexpr size_t LongestFile = 1 << 20;

struct Store {
    std::string path;
    Json values = Json::object();

    void Read() {
        values = Json::object();
        if (!FileExists(path)) return;
        if (auto text = ReadFile(path, LongestFile)) {
            Json read = Json::parse(*text, nullptr, false);
            if (read.is_object()) {
                // Lists, nested objects, booleans and nulls are dropped here, so the next `Save`
                // writes the file without them.
                for (auto& [key, value] : read.items())
                    if (value.is_number() || value.is_string()) values[key] = std::move(value);
                return;
            }
        }
        LogWarning("The preferences file is damaged, so all preferences start anew; the old file is now ", path, ".broken");
        RenameFile(path, path + ".broken");
    }
};

Json& Values() {
    static Static<Store> store;
    std::string path = JoinPath(DataFolder(), "preferences.json");
    // `ResetStatics` empties `path`, so the next call reads the file again. Changes that were not
    // saved are lost then.
    if (store->path != path) {
        store->path = path;
        store->Read();
    }
    return store->values;
}

const Json* Find(std::string_view key) {
    const Json& values = Values();
    auto at = values.find(key);
    return at == values.end() ? nullptr : &*at;
}

}  // namespace

int Preferences::GetInt(std::string_view key, int otherwise) {
    const Json* value = Find(key);
    if (!value || !value->is_number_integer()) return otherwise;
    auto number = value->get<int64_t>();
    using Limits = std::numeric_limits<int>;
    // A stored 3000000000 doesn't fit an int and gives `otherwise`, not a wrapped number.
    return number >= Limits::min() && number <= Limits::max() ? static_cast<int>(number) : otherwise;
}

std::string Preferences::GetString(std::string_view key, std::string_view otherwise) {
    const Json* value = Find(key);
    return value && value->is_string() ? value->get<std::string>() : std::string(otherwise);
}

void Preferences::SetInt(std::string_view key, int value) { Values()[std::string(key)] = value; }
void Preferences::SetString(std::string_view key, std::string_view value) { Values()[std::string(key)] = value; }

bool Preferences::Has(std::string_view key) { return Find(key); }
void Preferences::Remove(std::string_view key) { Values().erase(std::string(key)); }

bool Preferences::Save() {
    // Loads the file if nothing has yet, so saving first keeps the stored settings.
    const Json& values = Values();
    // `replace` writes U+FFFD for bytes that are not UTF-8, where the default handler would throw.
    return WriteFileWhole(JoinPath(DataFolder(), "preferences.json"),
                          values.dump(4, ' ', false, Json::error_handler_t::replace) + "\n");
}

}  // namespace engine
