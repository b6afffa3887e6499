/*
 * Checks levels, sounds and skill trees for mistakes that show only when records are seen
 * together. The checks mostly work in two passes: the first gathers what exists from all items,
 * the second compares the references with it, so the order of the items does not matter. `ForEach`
 * finds events and sound parts at whatever depth they are nested. Nothing is changed in the items;
 * findings go to `problems`, tied to the value at fault where there is one. `CheckNames` and
 * `CheckCourses` read events as maps, so they have to run before the items are checked, but
 * `CheckWays` runs after that.
 */
#include "packer/LevelCheck.h"

#include "core/types/GameConstants.h"
#include "database/levels/FlightPathData.h"
#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include "engine/content/FieldData.h"
#include "engine/text/Utf.h"

#include <map>

namespace packer {

using Ways = std::vector<std::string>;

// Reads the record into a real FlightPathData and asks that for its variants. The ids are copied,
// because `paths` is gone when the function returns.
Ways WaysOf(const Item& item) {
    Vask::FlightPathData paths;
    engine::ReadFields(item.data, paths);
    Ways ways;
    for (const Vask::FlightVariant* variant : paths.GetAllFlightVariants()) ways.push_back(variant->id);
    return ways;
}

/// Returns whether aircraft that look where they fly would suddenly turn round on this path in the middle of the screen.
static bool NeedsFacing(const Item& paths, const std::string& way) {
    // An entry covers the path and its mirror image: "Loop" stands for "Loop" and "LoopMirrored".
    return std::ranges::any_of(paths.data["needsFacing"], [&](const engine::Data& name) { return way == name.Text() || way == name.Text() + "Mirrored"; });
}

void CheckWays(Items& items, engine::Problems& problems) {
    std::map<std::string, std::pair<const Item*, Ways>> byGuid;
    // Waves name their record by GUID, so that is the key. The paths are worked out once per
    // record here, not again for each wave.
    for (const Item& item : items.All())
        if (item.className == "FlightPathData") byGuid[item.guid] = {&item, WaysOf(item)};
    for (const Item& level : items.All()) {
        if (level.className != "LevelData") continue;
        for (const engine::Data& block : level.data["blocks"])
            for (const engine::Data& element : block["elements"]) {
                const engine::Data &wave = element["spawnUnit"], &way = wave["flightVariantID"];
                const auto found = byGuid.find(wave["flightTypeDBItemID"].Text());
                // A wave without a path name, or whose GUID belongs to no flight path record, is
                // passed over: there is no list of paths to compare it with.
                if (!way.IsText() || found == byGuid.end()) continue;
                const auto& [paths, ways] = found->second;
                const std::vector<std::string_view> names(ways.begin(), ways.end());
                const std::string& facing = wave["facing"].Text();
                // An unknown name is reported with a suggestion. The direction matters just for a
                // known path, and there a missing `facing` counts the same as "PATH".
                if (!std::ranges::count(names, way.Text())) problems.Add(way, engine::ToText("there is no flight path \"", way.Text(), "\"", engine::Suggest(way.Text(), names)));
                else if ((facing.empty() || facing == "PATH") && NeedsFacing(*paths, way.Text()))
                    problems.Add(way, engine::ToText("aircraft on the path ", way.Text(), " need a fixed direction to look in, such as \"facing: ANGLE, facingAngle: 270\""));
            }
    }
}

/// Calls `visit` with every value that has this key, at any depth.
static void ForEach(const engine::Data& data, std::string_view key, const auto& visit) {
    // Goes through list entries first, then through map members. A value that is visited is not
    // searched further, so the same key nested inside it is not visited.
    for (const engine::Data& item : data) ForEach(item, key, visit);
    for (const engine::Data::Member& member : data.Members()) {
        if (member.key.Text() == key) visit(member.value);
        else ForEach(member.value, key, visit);
    }
}

/// Reports pools without music, and events that switch to a pool which the level does not have.
static void CheckMusic(const engine::Data& level, const std::vector<std::string_view>& music, engine::Problems& problems) {
    // `type` is what an event asks for, `pool` the field with the music's path, `use` the switch
    // that must be on as well (empty if there is none), and `pieces` the middle part of the names
    // of its music files.
    constexpr struct {
        std::string_view type, pool, use, pieces;
    } pools[] = {{"GAMEPLAY", "gameplayPoolData", "", "_gameplay_"}, {"GAMEPLAY_2", "gameplayPool2Data", "useGameplayPool2Data", "_gameplay_"},
                 {"CS_ACTION", "cActionPoolData", "", "_action_"},   {"CS_ACTION_2", "cActionPool2Data", "useCActionPool2Data", "_action_"},
                 {"CS_QUIET", "cQuietPoolData", "", "_quiet_"},      {"CS_QUIET_2", "cQuietPool2Data", "useCQuietPool2Data", "_quiet_"},
                 {"STING", "stingsData", "useStings", "_sting"}};
    for (const auto& pool : pools) {
        const engine::Data& path = level[pool.pool]["path"];
        // A path that ends in "Desert" gives "Music/desert_gameplay_" for the first pool. Both
        // sides are put in lower case for the comparison, so the case of file names does not
        // matter. One piece that begins like this is enough.
        const std::string pieces = engine::ToText("Music/", engine::ToLower(engine::PathName(path.Text())), pool.pieces);
        const auto belongs = [&](std::string_view piece) { return engine::ToLower(piece).starts_with(engine::ToLower(pieces)); };
        // A pool without a path is no mistake in itself; it is reported below if an event asks for
        // it.
        if (!path.Text().empty() && std::ranges::none_of(music, belongs))
            problems.Add(path, engine::ToText("there is no piece of music \"", pieces, "…\""));
    }
    ForEach(level, "EventData_Snippets", [&](const engine::Data& event) {
        const std::string& command = event["command"].Text();
        // Events with these commands are not held to a pool, whatever their type says.
        if (command == "OUTRO" || command == "END" || command == "ONLY_INTRO") return;
        // An event without a type counts as "GAMEPLAY".
        const std::string_view type = event["snippetType"].IsText() ? std::string_view(event["snippetType"].Text()) : "GAMEPLAY";
        // A pool is usable if it has a path and its switch, where it has one, is on. So "STING"
        // needs both `stingsData` and `useStings`. A type that is not in the table is not
        // reported.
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
            // Recognises the last element by its address, which works because the loop and
            // `back()` refer into the same list. Making either a copy would break the test. For an
            // empty list the loop body does not run, so `back()` is not reached.
            const bool isLast = &element == &elements.back(), hasDelay = element["delay"].Float() > 0;
            if (isLast && hasDelay) problems.Add(element["delay"], "the last element of a block takes no delay; set delayToNext of the block instead");
            // With `until: 2` and no delay above 0 there is no wait to shorten. On the last
            // element `until` is not reported.
            if (!isLast && !hasDelay && element.Find("until")) problems.Add(element["until"], "`until` cuts the delay of an element short, and this element has none");
        }
    }
}

void CheckNames(Items& items, engine::Problems& problems) {
    using engine::Data;
    using Names = std::vector<std::string_view>;
    constexpr std::string_view resources = "/Resource/", tunes = "/Music/";
    // These are views into the items' paths and data, so the items must stay unchanged until the
    // function ends.
    Names templates, vibrations, playlists, sounds, buses, music, framing;      // `framing` can begin or end a level: only WAV files
    for (const Item& item : items.All()) {
        const std::size_t folder = item.path.find(resources);
        // Templates are known by their path below the resource folder:
        // "Assets/Resource/Weapons/Cannon.prefab" is entered as "Weapons/Cannon".
        if (folder != std::string::npos && item.path.ends_with(".prefab")) templates.push_back(item.Stem().substr(folder + resources.size()));
        if (const std::size_t at = item.path.find(tunes); at != std::string::npos) {
            // Adding 1 skips just the slash, so the names keep their "Music/", as `CheckMusic` and
            // the fields of a level expect.
            music.push_back(item.Stem().substr(at + 1));
            if (item.path.ends_with(".wav")) framing.push_back(music.back());
        }
        for (const Data::Member& curve : item.data["vibrationData"]["levelSpecific"].Members()) vibrations.push_back(curve.key.Text());
        ForEach(item.data, "SoundBank", [&](const Data& bank) {
            for (const Data& playlist : bank["playlists"]) playlists.push_back(playlist["name"].Text());
            for (const Data& group : bank["groups"]) sounds.push_back(group["name"].Text());
        });
        ForEach(item.data, "SoundDesk", [&](const Data& desk) {
            for (const Data& bus : desk["buses"]) buses.push_back(bus["name"].Text());
        });
    }
    // An empty name passes, so fields that are left out need no test before the call. Otherwise
    // the name must match an entry exactly, including its case.
    const auto demand = [&](const Data& name, const char* kind, const Names& names) {
        if (name.Text().empty() || std::ranges::count(names, name.Text())) return;
        problems.Add(name, engine::ToText("there is no ", kind, " \"", name.Text(), "\"", engine::Suggest(name.Text(), names)));
    };
    for (const auto& [record, field] : {std::pair{"AircraftData", "aircraftPrefabPath"}, {"GroundUnitData", "prefabPath"}, {"WeaponData", "prefabPath"}, {"ProjectileData", "prefabPath"}})
        for (const Item& item : items.All())
            if (item.className == record) demand(item.data[field], "template", templates);
    // Needs the finished lists from the first loop, since a bank may name a bus from a desk in a
    // later item.
    for (const Item& item : items.All()) {
        ForEach(item.data, "soundFxPool", [&](const Data& rows) {
            for (const Data& row : rows) {
                // A row can be the name of a sound group itself or hold names for three phases
                // under `soundFx`. Both forms are tried, and empty names pass.
                demand(row, "sound group", sounds);
                for (const char* phase : {"startFxName", "loopFxName", "endFxName"}) demand(row["soundFx"][phase], "sound group", sounds);
            }
        });
        ForEach(item.data, "SoundBank", [&](const Data& bank) {
            for (const Data& group : bank["groups"]) demand(group["bus"], "bus", buses);
        });
        ForEach(item.data, "StorybookObject", [&](const Data& book) {
            demand(book["ambientSoundName"], "sound group", sounds);
            demand(book["playListName"], "playlist", playlists);
        });
    }
    for (const Item& level : items.All()) {
        if (level.className != "LevelData") continue;
        CheckMusic(level.data, music, problems);
        // Checked against `framing`, not `music`: a piece that exists in another format is still
        // reported here.
        for (const char* field : {"introName", "outroName"}) demand(level.data[field], "piece of music", framing);
        CheckPauses(level.data, problems);
        demand(level.data["levelOutroStorybookPath"], "storybook", templates);
        ForEach(level.data, "EventData_ComicStrip", [&](const Data& event) { demand(event["stripPrefabPath"], "comic strip", templates); });
        ForEach(level.data, "EventData_Vibration", [&](const Data& event) { demand(event["curve"], "vibration", vibrations); });
        ForEach(level.data, "EventData_ChangePlaylist", [&](const Data& event) {
            for (const Data& name : event["playlists"]) demand(name, "playlist", playlists);
        });
    }
}

void CheckCourses(Items& items, engine::Problems& problems) {
    using engine::Data;
    std::map<std::string, const Item*> campaigns;       // levels by side, chapter and number
    for (const Item& level : items.All()) {
        const Data *land = level.data.Find("prefabPath"), *blocks = level.data.Find("blocks");
        // Levels without land or blocks are left out, because the checks below need both.
        if (level.className != "LevelData" || !land || !blocks) continue;
        Vask::CampaignFaction side = Vask::CampaignFaction::ALLIES;
        engine::FromName(level.data["campaignSide"].Text(), side);
        // Side, chapter and number make one key. Chapter and number count as 1 when left out, so
        // two levels of a side that give neither collide.
        const std::string number = engine::ToText(side, " ", level.data["chapterNumber"].Integer(1), "-", level.data["levelNumber"].Integer(1));
        if (!level.data["testLevel"].Bool())
            if (const auto [other, isFree] = campaigns.emplace(number, &level); !isFree)
                problems.AddAt(level.source, engine::ToText("this level and ", engine::PathName(other->second->Stem()), " are both ", number,
                                                            "; write another chapterNumber or levelNumber into the new one, or \"testLevel: true\""));
        // The scene is not named in the level: its name follows from the land's path and the side,
        // so a change of either asks for another scene.
        const std::string scene = engine::ToText("Assets/", Vask::GameConstants::GetSceneNameByLevelPath(land->Text(), side), ".scene");
        if (!items.Find(scene)) problems.Add(*land, engine::ToText("there is no ", scene));
        // With no blocks, `opening` falls back to the empty list of blocks itself, which avoids
        // reading `all[0]` and still leads to the message below.
        const Data::List &all = blocks->Items(), &opening = all.empty() ? all : all[0]["elements"].Items();
        if (opening.empty() || !opening[0].Find("EventData_LevelStart"))
            problems.Add(*blocks, "a level begins with an EventData_LevelStart, or the game waits for it for ever");
        // A level with an outro scene has to contain the event for cinematic bars, others the one
        // that shows the HUD.
        const char* play = level.data["outroSceneLevel"].Bool() ? "EventData_CinematicBars" : "EventData_ShowHUD";
        for (const char* event : {"EventData_PlayerSpawn", play, "EventData_LevelEnd"}) {
            bool isThere = false;
            // The event may stand in any block and at any depth; its position among the others is
            // not checked.
            ForEach(*blocks, event, [&](const Data&) { isThere = true; });
            if (!isThere) problems.Add(*blocks, engine::ToText("the level needs an ", event, ", or the game waits for it for ever"));
        }
        bool hasBoss = false;
        ForEach(*blocks, "EventData_Boss", [&](const Data& event) {
            if (event["bossEventType"].Text() != "NextPhase") hasBoss = true;
            else if (!std::exchange(hasBoss, true))
                problems.Add(event, "no boss has come yet; an EventData_Boss without a bossEventType brings it");
        });
    }
}

void CheckTrees(const Items& items, engine::Problems& problems) {
    using engine::Data;
    std::map<std::string_view, std::size_t> ranks;      // how many ranks each skill has
    // Has to be complete before the trees are read, because a skill and the tree that shows it can
    // be in different items.
    for (const Item& item : items.All())
        for (const Data& skill : item.data["skills"]) ranks[skill["skillLabel"].Text()] = skill["skillRanks"].Count();
    for (const Item& item : items.All())
        for (const Data& tree : item.data["pilotClasses"]) {
            std::vector<const Data*> places;
            for (const Data& node : tree["skillInfos"]) {
                const std::string& skill = node["skillLabel"].Text();
                const std::int64_t rank = node["skillRank"].Integer(1);
                // An unknown skill gets 0 ranks from the map, so even rank 1 is reported. The test
                // for less than 1 is needed for rank 0, which the second comparison would let
                // through.
                if (rank < 1 || std::size_t(rank) > ranks[skill]) problems.Add(node, engine::ToText(skill, " has no rank ", rank));
                const Data& place = node["skillIndex"];
                if (std::ranges::any_of(places, [&](const Data* taken) { return *taken == place; }))
                    problems.Add(node, engine::ToText(skill, " has the same place in the tree of ", tree["pilotWingman"].Text(), " as another skill; change its skillIndex"));
                // Added after the comparison, so a node does not clash with itself. Of two nodes
                // in one place the later is reported.
                places.push_back(&place);
                const auto demand = [&](const std::string& needed, std::int64_t neededRank) {
                    // Looks through the whole tree, so a node may stand before those that it
                    // needs.
                    const auto isMeant = [&](const Data& other) { return other["skillLabel"].Text() == needed && other["skillRank"].Integer(1) == neededRank; };
                    if (std::ranges::none_of(tree["skillInfos"], isMeant))
                        problems.Add(node, engine::ToText(skill, " can never be learned: it needs rank ", neededRank, " of ", needed, ", which is not in this tree"));
                };
                // Rank 3 asks for rank 2 of the same skill; the node for rank 2 then asks for rank
                // 1 in its own turn.
                if (rank > 1) demand(skill, rank - 1);
                // Where `chapter` is set, the number is not a rank and no node has to match it.
                for (const Data& need : node["dependencyLabel"])
                    if (!need["chapter"].Bool()) demand(need["skillLabel"].Text(), need["rankOrChapter"].Integer());
            }
        }
}

} // namespace packer
