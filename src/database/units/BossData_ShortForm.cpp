/*
 * Turns the short form in which authors write a boss into the full form that BossData's fields
 * hold. PrepareSource goes through the difficulties and has each written phase spelled out for
 * each of them: entries are filtered by `only`, keys renamed, healths scaled and left-out parts
 * derived. Guns are filtered before weak spots, because weak spots refer to guns by index. The
 * healths that result then give the values at which power-ups fall. ScaledHealth uses the same
 * difficulty factors on a plain number.
 */
#include "database/units/BossData.h"

#include "engine/content/FieldData.h"

#include <map>
#include <ranges>

namespace Vask {

namespace {

using engine::Data;

// ScaledHealth uses the difficulty's number as an index here, so the order must be that of
// GameDifficulty's values. It is also the order in which PrepareSource lists the difficulties,
// which makes HARD the fallback of GetPhaseDataByDifficulty.
constexpr std::pair<const char*, float> bossHealthByDifficulty[] = {{"EASY", 0.75f}, {"NORMAL", 1}, {"HARD", 1.6f}};
// What each further player adds: to the boss's own health, this fraction of it; to the health of each weak spot, this fraction of
// the health that the phase's weakest weak spot has.
constexpr float bossHealthPerExtraPlayer = 0.05f;

/// Returns a copy with other names for some keys. An empty name drops the key.
Data Renamed(const Data& written, const std::map<std::string_view, std::string_view>& names) {
    // Copies the whole node and then empties it, so that the result starts from the written node
    // and not from a blank one.
    Data renamed = written;
    renamed.Members().clear();
    for (const auto& [key, value] : written.Members()) {
        const auto name = names.find(key.Text());
        // A key without an entry in `names` keeps its name. This lets authors mix keys of the full
        // form into the short one.
        if (name == names.end()) renamed.Set(key.Text(), value);
        else if (!name->second.empty()) renamed.Set(name->second, value);
    }
    return renamed;
}

/// Returns the entries that count on this difficulty. An entry may list its difficulties under `only`.
Data::List ThoseOf(const Data& list, std::string_view difficulty, engine::FieldReader& reader) {
    // Keeps the written order, on which the indexes of the guns rest.
    Data::List those;
    for (const Data& item : list) {
        const Data& only = item["only"];
        for (const Data& name : only)
            if (GameDifficulty known; !engine::FromName(name.Text(), known)) reader.Report(name, "a difficulty is EASY, NORMAL or HARD");
        if (!only.IsNone() && !only.IsList()) reader.Report(only, "`only` is a list of difficulties");
        // An entry without `only` counts on each difficulty; one with `only` HARD is left out of
        // the lists for EASY and NORMAL.
        if (only.IsNone() || std::ranges::count(only, difficulty, &Data::Text)) those.push_back(item);
    }
    return those;
}

Data SpellOutGun(const Data& gun) {
    Data slot = Renamed(gun, {{"gun", ""}, {"only", ""}, {"on", "weaponSlotRelativeAnchor"}, {"at", "weaponSlotRelativeAnchorPosition"},
                              {"angle", "initialAngle"}, {"slot", "slotIndex"}, {"sound", "useSound"}});
    // The single gun becomes a list of one. Without `gun`, a `weaponUpgradePath` written in full
    // stays as it was copied.
    if (gun.Find("gun")) slot.Set("weaponUpgradePath", Data::List{gun["gun"]});
    return slot;
}

/// Returns the `effectData` for phases that have none of their own: fire and debuffs show on the weak spots.
Data EffectsOn(const Data::List& weakSpots) {
    // A spot of radius 1 gets an effect of radius 0.6 and two visuals. At radius 2, the 1.2 is cut
    // to 0.9. A spot of exactly 0.8 still gets one visual.
    constexpr float part = 0.6f, largest = 0.9f, large = 0.8f;
    Data::List effects;
    for (const Data& spot : weakSpots) {
        const Data& circle = spot["colliderSketch"];
        const float radius = circle["mainColliderRadius"].Float(1);
        // The path is stored in pieces below "top": `Body/Tail` becomes top, Body, Tail.
        Data::List anchor;
        anchor.emplace_back("top");
        for (const auto& name : std::views::split(spot["localPath"].Text(), '/')) anchor.emplace_back(std::string(name.begin(), name.end()));
        effects.push_back(Data::Map{{"customAnchor", true}, {"anchorPathTiles", std::move(anchor)},
                                    {"radius", std::min(radius * part, largest)}, {"fxVisualCount", radius > large ? 2 : 1}});
    }
    return effects;
}

// `guns` must be the list already filtered for this difficulty, in the order of the phase's slots,
// because the indexes set below are positions in it.
Data SpellOutWeakSpot(const Data& written, const Data& immunities, const Data::List& guns, float toughness) {
    Data spot = Renamed(written, {{"only", ""}, {"at", ""}, {"radius", ""}, {"part", "localPath"}, {"optional", "isOptional"}, {"guns", "weaponSlotIndexes"}});
    // 100 counts if no health is written. With a toughness of 1.6, a health of 150 becomes 240.
    spot.Set("health", std::lround(written["health"].Float(100) * toughness));
    // The boss's immunities stand in only where the spot has none of its own; the two are not
    // merged.
    if (!spot.Find("immunities") && !immunities.IsNone()) spot.Set("immunities", immunities);
    // A sketch written in full wins, and `at` and `radius` then have no effect.
    if (!spot.Find("colliderSketch")) {
        Data& circle = spot.Set("colliderSketch", Data::Map{{"mainColliderRadius", written["radius"].Float(1)}});
        if (written.Find("at")) circle.Set("mainCollider", written["at"]);
    }
    // Indexes that the author wrote are kept as they are.
    if (spot.Find("weaponSlotIndexes")) return spot;
    // Set even if no gun matches, so that the list is then empty and not absent.
    Data& carried = spot.Set("weaponSlotIndexes", Data::EmptyList());
    // A spot carries the guns on its own part and on the parts below it. The added slashes make
    // `Wing` match `Wing/Left` but not `WingTip`.
    for (std::size_t i = 0; i < guns.size(); ++i)
        if ((guns[i]["on"].Text() + "/").starts_with(written["part"].Text() + "/")) carried.Add(i);
    return spot;
}

Data SpellOutPhase(const Data& written, const Data& source, std::string_view difficulty, float toughness, engine::FieldReader& reader) {
    Data phase = Renamed(written, {{"guns", ""}, {"weakSpots", ""}, {"body", ""}, {"healthOnHard", ""}, {"ways", "flightVariantIDs"},
                                   {"speed", "flightVariantBaseSpeed"}, {"hide", "inactivePhaseObjects"}});
    // Filtered once and used for both the slots and the weak spots, so that the indexes in the one
    // fit the order of the other.
    const Data::List guns = ThoseOf(written["guns"], difficulty, reader);
    Data::List slots, spots, body, crowds;
    for (const Data& gun : guns) slots.push_back(SpellOutGun(gun));
    for (const Data& spot : ThoseOf(written["weakSpots"], difficulty, reader))
        spots.push_back(SpellOutWeakSpot(spot, source["immunities"], guns, toughness));
    for (const Data& circle : ThoseOf(written["body"], difficulty, reader))
        body.push_back(Renamed(circle, {{"only", ""}, {"on", "mainColliderAnchorPath"}, {"at", "mainCollider"}, {"radius", "mainColliderRadius"}}));

    // Compares healths that already include the difficulty. The iterator points into `spots`, so
    // it must be used before the list is moved into the phase.
    const auto weakest = std::ranges::min_element(spots, {}, [](const Data& spot) { return spot["health"].Integer(); });
    // The bonus is cut to a whole number before it is multiplied: a weakest spot of 130 gives 6,
    // thus 6, 12 and 18 for two, three and four players. Below 20 it is 0. Without weak spots
    // there is no weakest one to read, and the list stays empty.
    for (int players = 2; players <= 4 && !spots.empty(); ++players)
        crowds.push_back(Data::Map{{"settingsType", "MULTIPLAYER"}, {"multiplayerAmount", players},
                                   {"healthBonus", int((*weakest)["health"].Float() * bossHealthPerExtraPlayer) * (players - 1)}});
    if (!phase.Find("difficultyModule")) phase.Set("difficultyModule", Data::Map{{"difficultySettingsMultiplayer", std::move(crowds)}});
    // Needs the spelled-out spots, and so has to come before they are moved away below.
    if (!phase.Find("effectData")) phase.Set("effectData", EffectsOn(spots));
    phase.Set("_weaponSlotData", std::move(slots));
    phase.Set("weakSpotData", std::move(spots));
    phase.Set("colliderData", Data::Map{{"colliderSketches", std::move(body)}});
    // Repeats the same path entry once for each of the `ways`, since the two lists are matched by
    // position.
    phase.Set("flightTypeDBItemIDs", Data::List(written["ways"].Count(), source.Find("paths") ? source["paths"] : Data("EnemyPaths")));
    return phase;
}

} // namespace

// A health of 1000 on HARD with three players gives 1000 * 1.6 * 1.1 = 1760. The index is not
// checked: `difficulty` has to be one of the table's three, and `players` at least 1.
float BossData::ScaledHealth(float health, GameDifficulty difficulty, int players) {
    return health * bossHealthByDifficulty[std::size_t(difficulty)].second * (1 + bossHealthPerExtraPlayer * float(players - 1));
}

void BossData::PrepareSource(Data& source, engine::FieldReader& reader) {
    // Without `phases` the boss is already written in full and stays untouched.
    if (!source.Find("phases")) return;
    Data::List difficulties, hurdles;
    for (const auto& [difficulty, shared] : bossHealthByDifficulty) {
        const bool isHard = std::string_view(difficulty) == "HARD";
        // On HARD, a phase's own `healthOnHard` replaces the boss's and is not multiplied with it:
        // with 1.25 for the boss and 1.5 for the phase, the phase gets 1.6 * 1.5 = 2.4. Other
        // difficulties ignore both.
        const auto toughness = [&](const Data& of) { return shared * (isHard ? of["healthOnHard"].Float(source["healthOnHard"].Float(1)) : 1); };
        Data::List phases, powerUps;
        // Sums up what one player must shoot down on this difficulty: the boss's own health and
        // the weak spots of all phases, without the optional ones. The spots' healths are scaled
        // already and must not be scaled again.
        float health = source["health"].Float(0) * toughness(source);
        for (const Data& written : source["phases"])
            for (const Data& spot : phases.emplace_back(SpellOutPhase(written, source, difficulty, toughness(written), reader))["weakSpotData"])
                health += spot["isOptional"].Bool() ? 0 : spot["health"].Float();
        // `powerUps` holds fractions of that sum: 0.5 of 800 becomes a hurdle at 400.
        for (const Data& part : source["powerUps"]) powerUps.emplace_back(int(part.Float() * health));
        difficulties.push_back(Data::Map{{"gameDifficulty", difficulty}, {"phases", std::move(phases)}});
        hurdles.push_back(Data::Map{{"gameDifficulty", difficulty}, {"healthValues", std::move(powerUps)}});
    }
    // Without `powerUps`, hurdles written in full are left alone.
    if (source.Remove("powerUps")) source.Set("powerUpDropHurdles", std::move(hurdles));
    // The short keys go only now, because each round of the loop reads them. `health` stays, as it
    // is a field of BossData too.
    source.Remove("phases");
    source.Remove("paths");
    source.Remove("healthOnHard");
    source.Set("bossDifficulties", std::move(difficulties));
}

} // namespace Vask
