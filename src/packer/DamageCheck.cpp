/*
 * Works out, for each level that is not a test level, how much health one hit of its enemies
 * takes, and reports damage that is too high or too low to count. Run gathers the enemies from
 * waves, mission, bosses and ground units, each with the factors that the level puts on its
 * damage. CheckUnit looks up the unit's record, CheckGuns searches it for weapons, and CheckGun
 * compares each hit with the limits. `limit` and `harder` belong to the level at hand, so Run sets
 * them before any check. What HitOf finds out about a weapon does not depend on the level, and is
 * kept for the later ones.
 */
#include "packer/DamageCheck.h"

#include "core/constants/Weapons.h"
#include "database/events/EventData_Missions.h"
#include "database/events/EventData_Stage.h"
#include "database/events/EventData_World.h"
#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include "packer/MissionCheck.h"
#include "packer/Specimen.h"
#include "weapons/beams/Flamethrower.h"
#include "weapons/beams/LaserBeam.h"
#include "weapons/shots/DamagingArea.h"

namespace packer {

using engine::Data;

namespace {

/// Damage on two difficulties, in points of health. Also used for factors by which damage is multiplied.
struct Damage {
    float onNormal = 0, onHard = 0;
};

/// The health that one hit of a weapon takes; 0 for weapons that take none.
struct Hit {
    Damage most;                            // the highest, in a game of one player
    Damage least;                           // the lowest, with any number of players; `onNormal` covers EASY too
};

class DamageCheck {
public:
    DamageCheck(Items& items, engine::Problems& problems) : items(items), problems(problems) {}

    void Run(const Item& item) {
        const MissionLevel level(item, item.data, items, problems);
        // In later chapters more damage is fair, because skills have raised the squad's health by then.
        limit = item.data["chapterNumber"].Integer(1) > 2 ? Damage{75, 100} : Damage{60, 80};
        // Only waves and the recruits in CheckMission are multiplied by this. Bosses, the enemy of
        // an air race and ground units do not get it.
        harder = item.data["enemiesOnHard"]["damageModifier"].Float(1);
        CheckWaves(item.data);
        CheckMission(level);
        for (const auto* boss : level.Events<Vask::EventData_Boss>()) CheckUnit(boss->bossDataDBItemID, {1, 1}, item.data);
        for (const auto* woken : level.Events<Vask::EventData_BackgroundSpawn>()) CheckGroundUnits(level, *woken);
    }

private:
    void CheckWaves(const Data& level) {
        for (const Data& block : level["blocks"])
            for (const Data& element : block["elements"]) {
                const Data& wave = element["spawnUnit"];
                // Only the text PLAYER exempts a wave. One that names no faction is checked.
                if (wave["isFaction"].Text() == "PLAYER") continue;
                const float modifier = wave["modifiers"]["damageModifier"].Float(1);
                // If the wave's modifier is 1.5 and `harder` is 1.2, its damage is multiplied by
                // 1.5 on NORMAL and by 1.8 on HARD.
                for (const Data& aircraft : wave["aircraftDataIDs"]) CheckUnit(aircraft.Text(), {modifier, modifier * harder}, wave);
            }
    }

    void CheckMission(const MissionLevel& level) {
        // The cast gives null both for another kind of mission and for a level without one.
        if (const auto* race = dynamic_cast<const Vask::MissionData_AirRace*>(level.mission.get())) CheckUnit(race->enemyID, {1, 1}, level.data);
        for (const auto* event : level.Events<Vask::EventData_SpawnTakeOverEnemy>()) {
            if (!event->BringsRecruits()) continue;
            const float modifier = event->virtualSpawnData->modifiers.damageModifier;
            for (const auto& aircraft : event->virtualSpawnData->aircraftDataIDs) CheckUnit(aircraft, {modifier, modifier * harder}, level.data);
        }
    }

    // The event activates only some ground units of a faction, but changes the damage of others too. So this checks all of them.
    void CheckGroundUnits(const MissionLevel& level, const Vask::EventData_BackgroundSpawn& woken) {
        // The modifier counts only if its flag, the second one, is there and set. A value of 0
        // counts as not given: it would turn each hit into 0, and every armed unit would be
        // reported as too weak.
        const bool isSaid = woken.usedModifiers.size() > 1 && woken.usedModifiers[1] && woken.groundUnitModifiers.y != 0;
        const float modifier = isSaid ? woken.groundUnitModifiers.y : 1;
        for (const Data* spawner : level.OnMap("GroundUnitSpawner")) {
            const Data& unit = (*spawner)["spawnerConfiguration"];
            // A spawner that names no faction counts as AXIS.
            const bool isOfSide = unit["faction"].IsText() ? unit["faction"].Text() == engine::NameOf(woken.spawnFaction) : woken.spawnFaction == Vask::FACTION::AXIS;
            if (const Item* record = isOfSide ? items.Find(unit["unitData"].Text()) : nullptr) CheckUnit(record->guid, {modifier, modifier}, level.data);
        }
    }

    // A GUID without a record is passed over without a message.
    void CheckUnit(std::string_view guid, Damage modifier, const Data& where) {
        if (const Item* unit = RecordOf(guid)) CheckGuns(*unit, unit->data, modifier, where);
    }

    // Weapons can be listed at any depth of a unit's data, so this calls itself for the entries of
    // lists and the values of maps. Below `weaponUpgradePath` it goes no deeper, but takes each
    // entry as the GUID of a weapon. `unit` stays the same all the way down, because the messages
    // name it.
    void CheckGuns(const Item& unit, const Data& data, Damage modifier, const Data& where) {
        for (const Data& part : data) CheckGuns(unit, part, modifier, where);
        for (const auto& [key, value] : data.Members()) {
            if (key.Text() != "weaponUpgradePath") CheckGuns(unit, value, modifier, where);
            else for (const Data& gun : value) CheckGun(unit, gun.Text(), modifier, where);
        }
    }

    // A gun whose highest hit on NORMAL is 40 does 64 in a wave with modifier 1.6. That is
    // reported in chapter 2, where 60 is the limit, but not in chapter 3, where it is 75.
    void CheckGun(const Item& unit, std::string_view guid, Damage modifier, const Data& where) {
        const Hit& hit = HitOf(guid);
        const auto check = [&](const char* difficulty, float damage, float most) {
            // Rounding comes before the comparison: with a limit of 60, damage of 60.4 passes,
            // while 60.5 becomes 61 and is reported.
            if (std::round(damage) > most)
                problems.Add(where, engine::ToText("a shot of ", engine::PathName(unit.Stem()), " does ", std::round(damage), " damage on ", difficulty, "; at most ", most, " is allowed"));
        };
        check("NORMAL", hit.most.onNormal * modifier.onNormal, limit.onNormal);
        check("HARD", hit.most.onHard * modifier.onHard, limit.onHard);
        // `least.onNormal` may stem from EASY, which thus gets the factor of NORMAL.
        const float least = std::min(hit.least.onNormal * modifier.onNormal, hit.least.onHard * modifier.onHard);
        // Here a half goes to the even number, so 0.5 becomes 0 and is reported, while 0.6 passes.
        // Weapons that take no health at all are left out by the first condition. It also ensures
        // that RecordOf finds the weapon for the message, since HitOf returns more than 0 only for
        // a weapon with a record.
        if (hit.most.onNormal > 0 && engine::RoundHalfEven(least) < 1)
            problems.Add(where, engine::ToText("a hit of ", engine::PathName(unit.Stem()), " with its ", engine::PathName(RecordOf(guid)->Stem()),
                                               " does ", least, " damage on some difficulty or with several players, too little to take any health"));
    }

    // Enters a hit of 0 first and fills it in afterwards, so a weapon without a record or without
    // damage is also looked up only once. The returned reference stays valid when more weapons are
    // added, because a std::map does not move its entries.
    const Hit& HitOf(std::string_view guid) {
        const auto [known, isNew] = hits.try_emplace(std::string(guid));
        Hit& hit = known->second;
        const Item* weapon = isNew ? RecordOf(guid) : nullptr;
        if (!weapon) return hit;
        Vask::WeaponData record;
        ValueReader().Read(weapon->data, record);
        if (!record.projectileWeaponData || record.projectileWeaponData->damageMax <= 0) return hit;
        using enum Vask::GameDifficulty;
        const float part = PartOfAHit(weapon->data["projectileWeaponData"]["projectileData"].Text());
        const auto bonus = [&](Vask::GameDifficulty difficulty, int players) { return record.difficultyModule.DamageBonus(difficulty, players); };
        // With damageMax 20, a bonus of 5 and a part of 0.1, one hit does 2.5.
        const auto most = [&](Vask::GameDifficulty difficulty) { return part * (record.projectileWeaponData->damageMax + bonus(difficulty, 1)); };
        const auto least = [&](Vask::GameDifficulty difficulty) {
            // The bonus depends on the number of players, so the lowest of those for one to four
            // players counts.
            return part * (record.projectileWeaponData->damageMin + std::min({bonus(difficulty, 1), bonus(difficulty, 2), bonus(difficulty, 3), bonus(difficulty, 4)}));
        };
        hit = {{most(NORMAL), most(HARD)}, {std::min(least(EASY), least(NORMAL)), least(HARD)}};
        return hit;
    }

    /// Returns which part of the weapon's damage one hit does. Lasers, flames and damaging areas hit again and again.
    float PartOfAHit(std::string_view projectile) {
        const Item* record = items.Find(projectile);
        const std::string ending = record ? "/Resource/" + record->data["prefabPath"].Text() + ".prefab" : "";
        // Every path ends with the empty text, so without the test for it a projectile without a
        // record would match the first item.
        const auto shot = std::ranges::find_if(items.All(), [&](const Item& item) { return !ending.empty() && item.path.ends_with(ending); });
        if (shot == items.All().end()) return 1;
        // The first component that hits repeatedly decides. A shot with none of them does its
        // whole damage at once.
        for (const Data& component : shot->data["components"]) {
            const std::string& name = component.IsText() ? component.Text() : component.Members()[0].key.Text();
            const engine::ClassInfo* type = engine::ClassInfo::Find(name);
            if (type == &engine::ClassInfo::Of<Vask::LaserBeam>()) return Vask::GameConstants::Weapons::DAMAGE_TICK_LASER;
            if (type && type->Is(engine::ClassInfo::Of<Vask::Flamethrower>())) return Vask::GameConstants::Weapons::DAMAGE_TICK_FLAME;
            // If the data gives no damageTick, the one that a new DamagingArea starts with
            // applies.
            if (type && type->Is(engine::ClassInfo::Of<Vask::DamagingArea>())) return component[name]["damageTick"].Float(Vask::DamagingArea().damageTick);
        }
        return 1;
    }

    const Item* RecordOf(std::string_view guid) {
        const Items::Search search = items.Find(guid, typeid(engine::Asset), nullptr);
        return search.found.empty() ? nullptr : search.found[0];
    }

    Items& items;
    engine::Problems& problems;
    Damage limit;
    float harder = 1;                                       // on HARD, multiplies the damage of the level's waves
    std::map<std::string, Hit, std::less<>> hits;           // by the GUID of the weapon
};

} // namespace

// One DamageCheck serves all levels, so a weapon that occurs in several is worked out once.
void CheckDamage(Items& items, engine::Problems& problems) {
    DamageCheck check(items, problems);
    for (const Item& level : items.All())
        if (level.className == "LevelData" && !level.data["testLevel"].Bool()) check.Run(level);
}

} // namespace packer
