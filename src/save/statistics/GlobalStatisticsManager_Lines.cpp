#include "save/statistics/GlobalStatisticsManager.h"

#include "core/types/GameConstants.h"
#include "database/DatabaseLoadingHelper.h"
#include "flow/game/GlobalController.h"
#include "save/profile/UserProfile.h"
#include "save/profile/UserProfileController.h"
#include "save/statistics/StatisticsIDHelper.h"
#include "story/text/Language.h"

#include <fmt/core.h>

#include <cmath>
#include <functional>
#include <map>

namespace Vask {

namespace {

template<class Key>
struct Chosen {
    std::optional<Key> key;
    double value = 0;
};

/// Returns the entry whose value beats those of all others, among the entries that `admits` accepts. The key is empty if no value
/// beats `start`.
template<class Key, class Value, class Beats, class Admits>
Chosen<Key> Choose(const StatisticsData::Map<Key, Value>& map, double start, Beats beats, Admits admits) {
    Chosen<Key> best;
    for (const auto& [key, value] : map)
        if (admits(key) && beats(double(value), best.key ? best.value : start)) best = {key, double(value)};
    return best;
}

template<class Key, class Value, class Beats = std::greater<>>
Chosen<Key> Choose(const StatisticsData::Map<Key, Value>& map, double start = 0, Beats beats = {}) {
    return Choose(map, start, beats, [](const Key&) { return true; });
}

std::string Whole(double number) { return fmt::format("{:.0f}", std::round(number)); }

/// Returns one part of a time in two digits, such as its minutes. `unit` is the length of that part in seconds, 60 for minutes.
/// `round` is the number at which it begins again with 0, also 60 for minutes.
std::string Digits(double seconds, double unit, double round) {
    return fmt::format("{:02.0f}", std::fmod(std::floor(std::round(seconds * 1000) / 1000 / unit), round));
}

std::string MinutesAndSeconds(double seconds, double none) { return seconds == none ? "-:-" : Digits(seconds, 60, 60) + ":" + Digits(seconds, 1, 60); }

/// Returns a record's name without the rank or side behind it: "TwinGun" for TwinGun_3, "Dart" for Dart_Allies.
std::string_view Family(std::string_view name) { return name.substr(0, name.find('_')); }

/// Returns a record's name in separate words: "Support Bomber" for SupportBomber.
std::string InWords(std::string_view name) {
    std::string words;
    for (const char letter : name) {
        const bool beginsWord = std::isupper(static_cast<unsigned char>(letter)) && !words.empty() && std::islower(static_cast<unsigned char>(words.back()));
        if (beginsWord) words += ' ';
        words += letter;
    }
    return words;
}

/// Writes the value of one line of the statistics screen.
struct LineWriter {
    const StatisticsData& data;
    const StatisticsIDHelper* records;
    CampaignFaction campaign;
    std::optional<CampaignFaction> pilotsOf;
    const char* afterName;
    StatisticsContainer& line;

    std::string Name(const std::string& key) const { return Language::Get(key) + afterName; }
    /// Returns the name that players see for a record, or an empty text if it has none. `key` is the beginning of the text's
    /// key, such as "T_AIRCRAFT_".
    static std::string TextOf(std::string key, std::string_view name) {
        for (const char letter : Family(name)) key += char(std::toupper(static_cast<unsigned char>(letter)));
        const std::string text = Language::Get(key);
        return text == key ? "" : text;
    }
    std::string RecordOf(int hash) const { return records ? records->GetNameByID(hash) : "NONE"; }
    std::string RecordName(int hash) const {
        const std::string name = RecordOf(hash);
        if (name == "NONE") return "-";
        const std::string text = TextOf("T_AIRCRAFT_", name);
        return text.empty() ? InWords(Family(name)) : text;
    }
    /// Returns the name that players see for a weapon. Only guns have names of their own. All other weapons belong to skills.
    std::string WeaponName(int hash) const {
        const std::string name = RecordOf(hash);
        if (name == "NONE") return "-";
        const std::string text = TextOf("T_WEAPON_", name);
        return text.empty() ? Language::Get("T_WEAPON_OF_SKILL") : text;
    }
    /// Returns one value for each gun. In `weapons`, every upgrade of a gun has a value of its own, and these are added up.
    /// Values of what has no record, such as collisions, stay as they are.
    template<class Value>
    StatisticsData::Map<int, Value> Guns(const StatisticsData::Map<int, Value>& weapons) const {
        std::map<std::string, int> firstSteps;
        StatisticsData::Map<int, Value> guns;
        for (const auto& [hash, value] : weapons) {
            const std::string name = RecordOf(hash);
            guns[name == "NONE" ? hash : firstSteps.emplace(Family(name), hash).first->second] += value;
        }
        return guns;
    }
    std::string PilotName(WINGMAN_NAME pilot) const {
        line.m_RelatedWingman = pilot;
        return pilot == WINGMAN_NAME::_MAX ? "-" : Name(GameConstants::GetWingmanTranslationMakro(pilot));
    }

    template<class Value, class Beats = std::greater<>>
    std::string Pilot(const StatisticsData::Map<WINGMAN_NAME, Value>& map, const char* times, double start = 0, Beats beats = {}) const {
        const Chosen best = Choose(map, start, beats, [&](WINGMAN_NAME pilot) {
            return !pilotsOf || (pilot < WINGMAN_NAME::_MAX && (pilot >= WINGMAN_NAME::VARRO_KETTEL) == (pilotsOf == CampaignFaction::AXIS));
        });
        line.m_NumericValue = best.value;
        return fmt::format("{} ({}{})", PilotName(best.key.value_or(WINGMAN_NAME::_MAX)), Whole(best.value), best.key ? times : "");
    }

    template<class Value>
    std::string OfCampaign(const StatisticsData::Map<CampaignFaction, Value>& map) const {
        const Value* value = map.Find(campaign);
        return Whole(value ? double(*value) : 0);
    }

    std::string Record(const Chosen<int>& best) const { return fmt::format("{} ({})", RecordName(best.key.value_or(0)), Whole(best.value)); }

    /// Returns the name of the skill that stands for this kind of healing, and the points healed. For healing over time this is
    /// a repair in the allies' campaign, and a life drain in that of the axis.
    std::string Heal(const Chosen<HealInfoType>& best) const {
        const char* const skills[] = {"T_SKILL_REPAIR", campaign == CampaignFaction::AXIS ? "T_SKILL_LIFE_DRAIN" : "T_SKILL_REPAIR_ALL"};
        return fmt::format("{} ({})", best.key ? Language::Get(skills[std::size_t(*best.key)]) : "-", Whole(best.value));
    }

    static std::string Level(const Chosen<std::string>& best, const char* unknown, bool namesPrologue = false) {
        Ref levels = DatabaseLoadingHelper::Instance();
        const auto* level = levels && best.key ? levels->GetAbstractLevelData(*best.key) : nullptr;
        if (!level) return unknown;
        if (namesPrologue && level->ChapterNumber == 0 && level->LevelNumber == 0)
            return fmt::format("{} ({}x)", Language::Get("T_CAMPAIGN_ALLIES_PROLOGUE"), Whole(best.value));
        return fmt::format("{} - {} ({}x)", level->ChapterNumber, level->LevelNumber, Whole(best.value));
    }

    /// Returns the level that was played most; of equals, the last. The credits, a level that is not on the map, do not count.
    Chosen<std::string> MostPlayed() const {
        Ref profile = UserProfileController::Instance();
        const std::string credits = profile ? profile->GetOutroID(campaign) : "";
        return Choose(data.LevelsPlayedCount, 0, std::greater_equal(), [&](const std::string& level) { return level != credits; });
    }

    std::string Boss(const Chosen<std::string>& best) const { return best.key ? fmt::format("{} ({}x)", Name(*best.key), Whole(best.value)) : "-"; }

    std::string Fight(const Chosen<std::string>& best) const {
        if (!best.key) return "-";
        return fmt::format("{} ({:02.0f}:{:02.0f})", Name(*best.key), std::floor(best.value / 60), std::floor(std::fmod(best.value, 60)));
    }

    std::string Value(StatisticsValues kind) const {
        using enum StatisticsValues;
        switch (kind) {
        case KILLED_AIRCRAFT: return Whole(data.KilledAircraftsCount);
        case ACTIVE_ABILITY_KILLS: return Whole(data.ActiveAbilityKills);
        case MOST_KILLED_AIRCRAFT_TYPE: return Record(Choose(data.KilledAircraftTypes));
        case MOST_DEADLY_WEAPON: {
            const Chosen best = Choose(Guns(data.KilledWithWeapon));
            return fmt::format("{} ({})", WeaponName(best.key.value_or(0)), Whole(best.value));
        }
        case MOST_DEADLY_CHARACTER: return Pilot(data.KillsByCharacter, "");
        case MAX_DAMAGE: return fmt::format("{} ({})", Whole(data.MaxDamage), PilotName(data.MaxDamageDone));
        case TOTAL_DAMAGE: return Whole(line.m_NumericValue = double(data.TotalDamage));
        case HIGHEST_DAMAGE_WEAPON_TOTAL: {
            const Chosen best = Choose(Guns(data.TotalDamageByWeapon));
            return fmt::format("{} ({})", Whole(best.value), WeaponName(best.key.value_or(0)));
        }
        case HIGHEST_DAMAGE_CHARACTER_TOTAL: return Pilot(data.TotalDamageByCharacter, "");
        case LEAST_DAMAGE_CHARACTER_TOTAL: return Pilot(data.TotalDamageByCharacter, "", 6666666, std::less());
        case TOTAL_SHOTS_FIRED: return Whole(double(data.TotalShotsFired));
        case TOTAL_CRIT_AMOUNT: return Whole(double(data.TotalCritAmount));
        case MAX_HEAL: return Whole(data.MaxHeal);
        case HIGHEST_HEAL_TYPE: return Heal(Choose(data.MaxHealByType));
        case MAX_OVERHEAL: return Whole(data.MaxOverheal);
        case HIGHEST_OVERHEAL_TYPE: return Heal(Choose(data.MaxOverhealByType));
        case MISSIONS_SUCCEEDED_BY_CAMPAIGN: return OfCampaign(data.MissionsAccomplishedByCampaign);
        case MOST_ACCOMPLISHED_MISSION_TYPE: {
            const Chosen best = Choose(data.MissionsAccomplishedByMissionType);
            if (!best.key) return "- (-)";
            return fmt::format("{} ({})", Name(GlobalStatisticsManager::TranslateMissionTypeToMakro(*best.key)), Whole(best.value));
        }
        case LONGEST_TIME_STEALTH: return MinutesAndSeconds(data.LongestTimeStealthUndetected, 0);
        case SHORTEST_WAR_MISSION: return MinutesAndSeconds(data.ShortestWarMission, StatisticsData::NoTime);
        case HIGHEST_HEALTH_AFTER_SURVIVAL: return Whole(data.HighestHealthAfterSurvival) + "%";
        case SHORTEST_PICKUP_MISSION: return MinutesAndSeconds(data.ShortestCollectMission, StatisticsData::NoTime);
        case LEVELS_FINISHED_BY_CAMPAIGN: return OfCampaign(data.LevelsFinishedByCampaign);
        case CHAPTERS_FINISHED_BY_CAMPAIGN: return OfCampaign(data.ChaptersFinishedByCampaign);
        case MOST_PLAYED_LEVEL: return Level(MostPlayed(), "? - ?", true);
        case PLAYER_DEATH_COUNT: return Whole(data.PlayerDeathCount);
        case PLAYER_DEATH_BY_CAMPAIGN: return OfCampaign(data.PlayerDeathCountByCampaign);
        case MOST_KILLED_CHARACTER: return Pilot(data.DeathByCharacter, "x");
        case LEAST_KILLED_CHARACTER: return Pilot(data.DeathByCharacter, "x", 6666, std::less());
        case LEVEL_WITH_MOST_WINGMEN_DEATH: return Level(Choose(data.WingmanDeathPerLevel), "? - ? (0x)");
        case LEVEL_WITH_MOST_PLAYER_DEATH: return Level(Choose(data.PlayerDeathPerLevel), "? - ? (0x)");
        case DEADLIEST_BOSS: return Boss(Choose(data.PlayerDeathByBoss));
        case MOST_KILLED_BOSS: return Boss(Choose(data.BossKills));
        case MOST_BOSS_TRIES: return Boss(Choose(data.BossTries));
        case SHORTEST_BOSS_FIGHT: return Fight(Choose(data.ShortestBossFightByBoss, 999999999, std::less()));
        case LONGEST_BOSS_FIGHT: return Fight(Choose(data.LongestBossFightByBoss, -1));
        case TOTAL_MEDALS_COLLECTED: return Whole(double(data.TotalMedalCount));
        case MEDALS_COLLECTED_BY_CAMPAIGN: return OfCampaign(data.MedalCountByCampaign);
        case TOTAL_PLAYTIME: return Digits(data.TotalPlaytime, 3600, 24) + ":" + MinutesAndSeconds(data.TotalPlaytime, -1);
        case TOTAL_MILES_FLOWN: return Whole(double(data.TotalMilesFlown));
        case TOTAL_MILES_BY_CAMPAIGN: return OfCampaign(data.MilesFlownByCampaign);
        case MOST_FLIGHT_AIRCRAFT: {
            const Chosen best = Choose(data.AircraftFlightCount);
            return Record({records && best.key ? records->GetHashIDbyDbID(*best.key) : -1, best.value});
        }
        case MULTIPLAYER_SESSION_COUNT: return Whole(data.MultiplayerSessionCount);
        default: return {};
        }
    }
};

} // namespace

std::string GlobalStatisticsManager::TranslateMissionTypeToMakro(MissionType type) {
    static constexpr const char* names[] = {"BEATACE", "HUNTDOWN", "REFUEL", "RESCUE", "DEFEND", "DESTROY", "DROPPACKAGE", "STEALTH", "SURVIVE", "KILL"};
    return std::size_t(type) < std::size(names) ? std::string("T_MISSIONS_") + names[std::size_t(type)] : "";
}

std::optional<StatisticsContainer> GlobalStatisticsManager::GetStatisticsContainerByValue(StatisticsValues kind, bool ofSession, bool withLineBreak,
                                                                                          bool ofBothSides) {
    if (kind == StatisticsValues::NONE || kind == StatisticsValues::NAME || kind == StatisticsValues::TITLE) return {};
    Initialize(false);
    Ref global = GlobalController::Instance();
    Ref user = UserProfile::Instance();
    std::optional<CampaignFaction> side;
    if (!ofBothSides && global && (global->selectedFaction == CampaignFaction::ALLIES || global->selectedFaction == CampaignFaction::AXIS))
        side = global->selectedFaction;
    const bool breaks = withLineBreak && user && user->selectedProfile && user->selectedProfile->optionsValues.internalLanguae == Languages::JAPANESE;

    StatisticsContainer line{.m_Name = "T_STATISTICS_" + engine::NameOf(kind), .m_Value = {}};
    const LineWriter writer{ofSession ? SessionStatistics : GlobalStatisticsData(), m_IDHelper.Get(), m_CurCampaignFaction, side, breaks ? "\n" : "", line};
    line.m_Value = writer.Value(kind);
    return line;
}

} // namespace Vask
