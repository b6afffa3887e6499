/*
 * Gives a new record a random ID in GUID form, which the asset's own GUID replaces after loading,
 * and fills in a missing name and subfolder from the path.
 */
#include "database/DatabaseItem.h"

#include "engine/object/Fields.h"

#include <random>

namespace Vask {

FIELDS(DatabaseItem, engine::Asset, locked, DBItemID, DBItemName, DBItemSubFolder)

DatabaseItem::DatabaseItem() : DBItemID(GenerateDBItemID()) {}

std::string DatabaseItem::GenerateDBItemID() {
    static std::mt19937_64 random{std::random_device()()};
    constexpr std::string_view digits = "0123456789abcdef";
    std::string id(36, '-');
    std::uint64_t bits = 0;
    int left = 0;
    for (std::size_t i = 0; i < id.size(); ++i) {
        if (i == 8 || i == 13 || i == 18 || i == 23) continue;
        // One random number yields 16 hex digits, so the 32 digits of an ID take two.
        if (left == 0) bits = random(), left = 16;
        id[i] = digits[bits % 16];
        bits /= 16;
        --left;
    }
    return id;
}

void DatabaseItem::OnAfterDeserialize() {
    if (!guid.empty()) DBItemID = guid;
    if (path.empty()) return;
    if (DBItemName.empty()) DBItemName = Name();
    // The folders between class and name, such as "Fighters" in "…/Database/AircraftData/Fighters/Falcon.asset".
    constexpr std::string_view root = "/Database/";
    std::size_t start = path.find(root);
    std::size_t end = path.rfind('/');
    if (!DBItemSubFolder.empty() || start == std::string::npos) return;
    start = path.find('/', start + root.size());
    // In the example, start is at the slash before Fighters and end at the one before Falcon.
    // Without a subfolder both are the same slash, and nothing is taken.
    if (start < end) DBItemSubFolder = path.substr(start + 1, end - start - 1);
}

} // namespace Vask
