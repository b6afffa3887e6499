#include "packer/LevelCheck.h"

#include "database/levels/FlightPathData.h"
#include "engine/base/Text.h"
#include "engine/content/FieldData.h"

#include <map>

namespace packer {

using Ways = std::vector<std::string>;

Ways WaysOf(const Item& item) {
    Vask::FlightPathData paths;
    engine::ReadFields(item.data, paths);
    Ways ways;
    for (const Vask::FlightVariant* variant : paths.GetAllFlightVariants()) ways.push_back(variant->id);
    return ways;
}

/// Returns whether aircraft that look where they fly would suddenly turn round on this path in the middle of the screen.
static bool NeedsFacing(const Item& paths, const std::string& way) {
    return std::ranges::any_of(paths.data["needsFacing"], [&](const engine::Data& name) { return way == name.Text() || way == name.Text() + "Mirrored"; });
}

void CheckWays(Items& items, engine::Problems& problems) {
    std::map<std::string, std::pair<const Item*, Ways>> byGuid;
    for (const Item& item : items.All())
        if (item.className == "FlightPathData") byGuid[item.guid] = {&item, WaysOf(item)};
    for (const Item& level : items.All()) {
        if (level.className != "LevelData") continue;
        for (const engine::Data& block : level.data["blocks"])
            for (const engine::Data& element : block["elements"]) {
                const engine::Data &wave = element["spawnUnit"], &way = wave["flightVariantID"];
                const auto found = byGuid.find(wave["flightTypeDBItemID"].Text());
                if (!way.IsText() || found == byGuid.end()) continue;
                const auto& [paths, ways] = found->second;
                const std::vector<std::string_view> names(ways.begin(), ways.end());
                const std::string& facing = wave["facing"].Text();
                if (!std::ranges::count(names, way.Text())) problems.Add(way, engine::ToText("there is no flight path \"", way.Text(), "\"", engine::Suggest(way.Text(), names)));
                else if ((facing.empty() || facing == "PATH") && NeedsFacing(*paths, way.Text()))
                    problems.Add(way, engine::ToText("aircraft on the path ", way.Text(), " need a fixed direction to look in, such as \"facing: ANGLE, facingAngle: 270\""));
            }
    }
}

/// Calls `visit` with every value that has this key, at any depth.
static void ForEach(const engine::Data& data, std::string_view key, const auto& visit) {
    for (const engine::Data& item : data) ForEach(item, key, visit);
    for (const engine::Data::Member& member : data.Members()) {
        if (member.key.Text() == key) visit(member.value);
        else ForEach(member.value, key, visit);
    }
}

/// Reports events that switch to a pool of music which the level does not have.
static void CheckMusic(const engine::Data& level, engine::Problems& problems) {
    constexpr struct {
        std::string_view type, pool, use;
    } pools[] = {{"GAMEPLAY", "gameplayPoolData", ""}, {"GAMEPLAY_2", "gameplayPool2Data", "useGameplayPool2Data"},
                 {"CS_ACTION", "cActionPoolData", ""}, {"CS_ACTION_2", "cActionPool2Data", "useCActionPool2Data"},
                 {"CS_QUIET", "cQuietPoolData", ""},   {"CS_QUIET_2", "cQuietPool2Data", "useCQuietPool2Data"},
                 {"STING", "stingsData", "useStings"}};
    ForEach(level, "EventData_Snippets", [&](const engine::Data& event) {
        const std::string& command = event["command"].Text();
        if (command == "OUTRO" || command == "END" || command == "ONLY_INTRO") return;
        const std::string_view type = event["snippetType"].IsText() ? std::string_view(event["snippetType"].Text()) : "GAMEPLAY";
        for (const auto& pool : pools)
            if (pool.type == type && (level[pool.pool]["path"].Text().empty() || (!pool.use.empty() && !level[pool.use].Bool())))
                problems.Add(event, engine::ToText("the level has no music for ", type, "; it needs a ", pool.pool, pool.use.empty() ? "" : " and ", pool.use));
    });
}

/// Reports delays that the timeline ignores. After an element it waits for the element's `delay`, or less if only `until`
/// enemies are left. After the last element of a block it waits for the block's `delayToNext` instead.
static void CheckPauses(const engine::Data& level, engine::Problems& problems) {
    for (const engine::Data& block : level["blocks"]) {
        const engine::Data::List& elements = block["elements"].Items();
        for (const engine::Data& element : elements) {
            const bool isLast = &element == &elements.back(), hasDelay = element["delay"].Float() > 0;
            if (isLast && hasDelay) problems.Add(element["delay"], "the last element of a block takes no delay; set delayToNext of the block instead");
            if (!isLast && !hasDelay && element.Find("until")) problems.Add(element["until"], "`until` cuts the delay of an element short, and this element has none");
        }
    }
}

void CheckNames(Items& items, engine::Problems& problems) {
    using engine::Data;
    using Names = std::vector<std::string_view>;
    constexpr std::string_view resources = "/Resource/";
    Names templates, vibrations, playlists;
    for (const Item& item : items.All()) {
        const std::size_t folder = item.path.find(resources);
        if (folder != std::string::npos && item.path.ends_with(".prefab")) templates.push_back(item.Stem().substr(folder + resources.size()));
        for (const Data::Member& curve : item.data["vibrationData"]["levelSpecific"].Members()) vibrations.push_back(curve.key.Text());
        ForEach(item.data, "SoundBank", [&](const Data& bank) {
            for (const Data& playlist : bank["playlists"]) playlists.push_back(playlist["name"].Text());
        });
    }
    const auto demand = [&](const Data& name, const char* kind, const Names& names) {
        if (name.Text().empty() || std::ranges::count(names, name.Text())) return;
        problems.Add(name, engine::ToText("there is no ", kind, " \"", name.Text(), "\"", engine::Suggest(name.Text(), names)));
    };
    for (const auto& [record, field] : {std::pair{"AircraftData", "aircraftPrefabPath"}, {"GroundUnitData", "prefabPath"}, {"WeaponData", "prefabPath"}, {"ProjectileData", "prefabPath"}})
        for (const Item& item : items.All())
            if (item.className == record) demand(item.data[field], "template", templates);
    for (const Item& level : items.All()) {
        if (level.className != "LevelData") continue;
        CheckMusic(level.data, problems);
        CheckPauses(level.data, problems);
        demand(level.data["levelOutroStorybookPath"], "storybook", templates);
        ForEach(level.data, "EventData_ComicStrip", [&](const Data& event) { demand(event["stripPrefabPath"], "comic strip", templates); });
        ForEach(level.data, "EventData_Vibration", [&](const Data& event) { demand(event["curve"], "vibration", vibrations); });
        ForEach(level.data, "EventData_ChangePlaylist", [&](const Data& event) {
            for (const Data& name : event["playlists"]) demand(name, "playlist", playlists);
        });
    }
}

void CheckTrees(const Items& items, engine::Problems& problems) {
    using engine::Data;
    std::map<std::string_view, std::size_t> ranks;      // how many ranks each skill has
    for (const Item& item : items.All())
        for (const Data& skill : item.data["skills"]) ranks[skill["skillLabel"].Text()] = skill["skillRanks"].Count();
    for (const Item& item : items.All())
        for (const Data& tree : item.data["pilotClasses"]) {
            std::vector<const Data*> places;
            for (const Data& node : tree["skillInfos"]) {
                const std::string& skill = node["skillLabel"].Text();
                const std::int64_t rank = node["skillRank"].Integer(1);
                if (rank < 1 || std::size_t(rank) > ranks[skill]) problems.Add(node, engine::ToText(skill, " has no rank ", rank));
                const Data& place = node["skillIndex"];
                if (std::ranges::any_of(places, [&](const Data* taken) { return *taken == place; }))
                    problems.Add(node, engine::ToText(skill, " has the same place in the tree of ", tree["pilotWingman"].Text(), " as another skill; change its skillIndex"));
                places.push_back(&place);
            }
        }
}

} // namespace packer
