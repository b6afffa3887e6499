#include "packer/LevelCheck.h"

#include "database/levels/FlightPathData.h"
#include "engine/base/Text.h"
#include "engine/content/FieldData.h"

#include <map>

namespace packer {

using Ways = std::vector<std::string>;

static Ways WaysOf(const Item& item) {
    Vask::FlightPathData paths;
    engine::ReadFields(item.data, paths);
    Ways ways;
    for (const Vask::FlightVariant* variant : paths.GetAllFlightVariants()) ways.push_back(variant->id);
    return ways;
}

void CheckWays(Items& items, engine::Problems& problems) {
    std::map<std::string, Ways> byGuid;
    for (const Item& item : items.All())
        if (item.className == "FlightPathData") byGuid[item.guid] = WaysOf(item);
    for (const Item& level : items.All()) {
        if (level.className != "LevelData") continue;
        for (const engine::Data& block : level.data["blocks"])
            for (const engine::Data& element : block["elements"]) {
                const engine::Data& way = element["spawnUnit"]["flightVariantID"];
                const auto ways = byGuid.find(element["spawnUnit"]["flightTypeDBItemID"].Text());
                if (!way.IsText() || ways == byGuid.end() || std::ranges::count(ways->second, way.Text())) continue;
                const std::vector<std::string_view> names(ways->second.begin(), ways->second.end());
                problems.Add(way, engine::ToText("there is no way \"", way.Text(), "\"", engine::Suggest(way.Text(), names)));
            }
    }
}

} // namespace packer
