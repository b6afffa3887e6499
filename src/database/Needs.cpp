/*
 * Tells which fields content must write for a record, depending on its class and sometimes on its
 * values. There is one overload of Ask for each class. TableOf wraps the overloads in functions
 * that take an untyped pointer and keys them by type, and NeedsOf looks a type up there. A caller
 * thus gets a function for the class first and then calls it with a record of exactly that class.
 * The names are plain strings, so a renamed field must be renamed here by hand.
 */
#include "database/Needs.h"

#include "core/types/SkillTypes.h"
#include "database/GlobalData.h"
#include "database/levels/FlightPathData.h"
#include "database/levels/LevelData.h"
#include "database/pilots/CharacterData.h"
#include "database/pilots/PilotData.h"
#include "database/units/AircraftData.h"
#include "database/units/BossData.h"
#include "database/units/GroundUnitData.h"

#include <typeindex>
#include <unordered_map>

namespace Vask {

namespace {

// Needs holds views and copies no text, so the names passed here must outlive the list. String
// literals do.
void Add(Needs& needs, std::initializer_list<std::string_view> more) { needs.insert(needs.end(), more); }

// ---- units

Needs Ask(const AircraftData& aircraft) {
    Needs needs{"aircraftPrefabPath", "radius", "colliderData", "weaponSlotDatas", "effectData", "spriteFaction"};
    if (aircraft.isMassive) Add(needs, {"immunities"});      // so that nobody forgets to protect a giant from the puppeteer skill
    // An aircraft that players can select in at least one campaign also appears in menus and can
    // be upgraded, so it needs texts, upgrade data and icons. Other aircraft get by without them.
    if (!aircraft.selectableAsPlayerCampaignList.empty())
        Add(needs, {"localizationKey", "maxUpgradeLevel", "upgradeData", "aircraftQualityAttributes", "outlineSprite", "menuIcon",
                    "menuIconLocked", "menuIconTeaser", "menuUnlockMakro", "dropIcon", "resultsIcon"});
    return needs;
}

Needs Ask(const GroundUnitData&) {
    return {"prefabPath", "unitType", "baseScorePoints", "colliderData", "deathPrefab", "weaponSlots", "effectData"};
}

// Covers only the boss itself. Its phases and weak spots are classes with their own overloads and
// entries in the table.
Needs Ask(const BossData&) { return {"prefabPath", "bossIdentity", "baseScorePoints", "bossDifficulties", "powerUpDropHurdles", "dropConfiguration", "immunities"}; }
Needs Ask(const BossData::BossPhaseData&) { return {"weakSpotData", "effectData"}; }

Needs Ask(const WeakSpotData&) { return {"localPath", "health", "colliderSketch"}; }

// ---- weapons

Needs Ask(const WeaponData& weapon) {
    // Returns before the other rules, so a weapon without bullets needs no projectile, reload time
    // or sound, even if hasMuzzleFX is set.
    if (weapon.numberOfBullets == 0) return {"prefabPath"};         // a searchlight: its record is a weapon that never fires
    Needs needs{"projectileWeaponData", "timeToReload", "soundEffect"};
    // A weapon with bullets needs three fields, or five with a muzzle effect.
    if (weapon.hasMuzzleFX) Add(needs, {"muzzleFX", "muzzleFxSize"});
    return needs;
}

Needs Ask(const ProjectileWeaponData&) { return {"projectileData", "damageMin", "damageMax", "flightSpeed"}; }
Needs Ask(const ProjectileData&) { return {"prefabPath", "colliderData"}; }
Needs Ask(const DebuffData&) { return {"debuffType", "duration"}; }

// ---- drops

Needs Ask(const DropBag&) { return {"dropBagID", "dropItems"}; }
Needs Ask(const DropItem&) { return {"dropType"}; }
Needs Ask(const DropConfiguration&) { return {"dropBagID"}; }

// ---- levels and people

Needs Ask(const LevelData&) {
    return {"prefabPath", "blocks", "missionDataContainer", "gameplayPoolData", "cActionPoolData", "cQuietPoolData", "cloudsActive"};
}
Needs Ask(const SpawnUnitData&) { return {"aircraftDataIDs", "flightTypeDBItemID", "flightVariantID"}; }
Needs Ask(const FlightPathData&) { return {"startPoint"}; }
Needs Ask(const CutsceneData&) { return {"cutscenePrefab", "cutsceneDuration"}; }
Needs Ask(const EventObjectData&) { return {"objectPrefab"}; }
Needs Ask(const CharacterData&) { return {"characterIdentity", "characterNameMakroString", "characterLabelData", "portraitImage", "bannerColor"}; }
Needs Ask(const WingmanData::WingmanInfo&) { return {"wingmanName", "wingmanFaction", "wingmanStartAircraft", "mNpcUpgradePathID"}; }

// ---- skills

Needs Ask(const PilotSkillData::Skill& skill) {
    Needs needs{"skillLabel", "skillType", "skillNameMenuBase", "skillDescriptionMenuBase", "menuIconBase", "buffIconsBase", "skillRanks"};
    // Only active skills need button icons: they must write nine fields, the others seven.
    if (skill.skillType == SkillType::ACTIVE) Add(needs, {"buttonIconsBase", "buttonIconsBaseGreyedOut"});
    return needs;
}

Needs Ask(const PilotClassData::SkillInfo&) { return {"skillLabel", "skillCosts", "skillIndex"}; }

// ---- missions

Needs Ask(const MissionData_AirRace&) { return {"enemyID", "playerRole", "maxHitsEasy", "maxHitsMedium", "maxHitsHard"}; }
// The number of aircraft is set for three difficulties, but `hp` is a single value for all of
// them.
Needs Ask(const MissionData_AirRefuel&) { return {"targetAircraftID", "hp", "requiredAircraftCountEasy", "requiredAircraftCount", "requiredAircraftCountHard"}; }
Needs Ask(const MissionData_PickUp&) { return {"collectsRequiredEasy", "collectsRequired", "collectsRequiredHard"}; }
Needs Ask(const MissionData_Defense&) { return {"fosterlingID", "fosterlingHPEasy", "fosterlingHP", "fosterlingHPHard"}; }
// The difficulties are named differently here: the name without a suffix stands beside Hard and
// Extreme, while the missions around it pair it with Easy and Hard.
Needs Ask(const MissionData_Destruction&) {
    return {"destroysRequired", "destroysRequiredHard", "destroysRequiredExtreme", "hitsPerTarget", "hitsPerTargetHard", "hitsPerTargetExtreme", "dropDuration"};
}
Needs Ask(const MissionData_Drop&) { return {"dropName", "dropsRequiredEasy", "dropsRequired", "dropsRequiredHard"}; }
Needs Ask(const MissionData_Stealth&) { return {"alarmDuration", "allowedAlarmsEasy", "allowedAlarms", "allowedAlarmsHard"}; }
Needs Ask(const MissionData_War&) { return {"killsRequiredEasy", "killsRequired", "killsRequiredHard"}; }
Needs Ask(const MissionData_TakeOver&) { return {"requiredAircraftCountEasy", "requiredAircraftCount", "requiredAircraftCountHard"}; }

// Makes one entry for each class in `Records`. The function in it casts the pointer back to that
// class without a check, so a record of another class must never be passed to it. It captures
// nothing, which lets it convert to the plain pointer AskForNeeds.
template<class... Records>
const std::unordered_map<std::type_index, AskForNeeds>& TableOf() {
    // Built on the first call and kept until the program ends, so later lookups cost only a search
    // in the map.
    static const std::unordered_map<std::type_index, AskForNeeds> table{
        {typeid(Records), [](const void* record) { return Ask(*static_cast<const Records*>(record)); }}...};
    return table;
}

} // namespace

AskForNeeds NeedsOf(const std::type_info& type) {
    // A new overload of Ask takes effect only once its class is listed here. MissionData_AceFight
    // and MissionData_Survival are not in the list, so they give null, which means that they need
    // nothing.
    const auto& table = TableOf<AircraftData, GroundUnitData, BossData, BossData::BossPhaseData, WeakSpotData, WeaponData, ProjectileWeaponData, ProjectileData, DebuffData,
                                DropBag, DropItem, DropConfiguration, LevelData, SpawnUnitData, FlightPathData, CutsceneData, EventObjectData,
                                CharacterData, WingmanData::WingmanInfo, PilotSkillData::Skill, PilotClassData::SkillInfo, MissionData_AirRace,
                                MissionData_AirRefuel, MissionData_PickUp, MissionData_Defense, MissionData_Destruction, MissionData_Drop,
                                MissionData_Stealth, MissionData_War, MissionData_TakeOver>();
    // Matches the exact type: a derived class is not found through its base.
    const auto found = table.find(type);
    return found == table.end() ? nullptr : found->second;
}

} // namespace Vask
