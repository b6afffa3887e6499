/*
 * Answers questions about pilots, campaigns, difficulties and levels from small constant tables
 * and from arithmetic on enum values. Pilots are numbered in blocks of four, one block for each
 * campaign with its leader first, and the position table, the campaign list and the campaign check
 * all rely on that order. The functions share no changing state, so they can be called in any
 * order. Unknown input gives a fallback value, except that the scene path throws for an unknown
 * campaign.
 */
#include "core/types/GameConstants.h"

#include "core/constants/GeneralIngame.h"
#include "core/constants/Player.h"

#include "engine/base/Log.h"

#include <algorithm>
#include <array>
#include <stdexcept>

namespace Vask::GameConstants {

namespace {

constexpr int pilotCount = int(WINGMAN_NAME::_MAX);
constexpr int pilotsPerCampaign = pilotCount / 2;

// Indexed by the pilot's number, so the order must match WINGMAN_NAME. An entry left out at the
// end would become 0, which is a real position.
constexpr std::array<int, pilotCount> defaultPositions = {-1, 2, 1, 0, -1, 0, 2, 1};

struct Ghost {
    std::string_view aircraft;      // GUID
    std::string_view prefab;
};
constexpr Ghost ghosts[] = {
    {"65cd95a5-6be2-486a-93ed-a259fc17067d", "AIRCRAFT_Axis_Ghost_Me163"},
    {"008cb754-ee94-4ab4-bacb-879aebb00022", "AIRCRAFT_Axis_Ghost_HortenFlyingWing"},
    {"e98868ab-0db5-4fc8-ad87-17713bbca7ff", "AIRCRAFT_Axis_Ghost_Stuka"},
    {"523138bf-9018-42b1-be06-38a40d9f7fb9", "AIRCRAFT_Axis_Ghost_FiatCR42"},
    {"696ab1ce-f873-4fb9-af0b-1409a9f09073", "AIRCRAFT_Axis_Ghost_Messerschmitt"},
    {"7a5486d7-7f7c-44de-a938-6be7fb2c0e16", "AIRCRAFT_Axis_Ghost_BA350"},
    {"750909d7-bc6a-4944-b166-93cdba48905c", "AIRCRAFT_Axis_Ghost_CrowPlane"},
    {"31068e24-f75f-4c04-860b-5514b601a76b", "AIRCRAFT_Axis_Ghost_FW189"},
    {"9c236887-b7f3-48a0-9f1e-268127527278", "AIRCRAFT_Axis_Ghost_HydraPlane"},
    {"ff4d55e1-5a16-4140-be07-1806beb4b316", "AIRCRAFT_Axis_Ghost_ME262HG"},
};

// _MAX is the count, not a pilot. Negative numbers are refused too, so a pilot that passes can be
// used as an array index.
bool IsPilot(WINGMAN_NAME pilot) { return int(pilot) >= 0 && pilot < WINGMAN_NAME::_MAX; }

} // namespace

int GetWingmanDefaultPosition(WINGMAN_NAME pilot) {
    if (IsPilot(pilot)) return defaultPositions[std::size_t(pilot)];
    engine::LogError("Wingman not specified!!!!");
    // Differs from -1, which stands for a leader.
    return -2;
}

std::vector<WINGMAN_NAME> GetCampaignWingmanNames(CampaignFaction campaign, bool includeLeader) {
    std::vector<WINGMAN_NAME> names;
    // Checked first, because GetFirstPlayerWingmanName takes every value other than AXIS for
    // ALLIES.
    if (campaign != CampaignFaction::ALLIES && campaign != CampaignFaction::AXIS) return names;
    const int leader = int(GetFirstPlayerWingmanName(campaign));
    // For AXIS the leader is 4, so this adds pilots 4 to 7, or 5 to 7 without the leader.
    for (int pilot = includeLeader ? leader : leader + 1; pilot < leader + pilotsPerCampaign; pilot++)
        names.push_back(WINGMAN_NAME(pilot));
    return names;
}

WINGMAN_NAME GetFirstPlayerWingmanName(CampaignFaction campaign) {
    return campaign == CampaignFaction::AXIS ? WINGMAN_NAME::VARRO_KETTEL : WINGMAN_NAME::DORRAN_QUILL;
}

bool WingmanCampaignValid(WINGMAN_NAME pilot, CampaignFaction campaign) {
    // Integer division gives the campaign: pilot 3 / 4 = 0 is ALLIES, pilot 4 / 4 = 1 is AXIS.
    return IsPilot(pilot) && CampaignFaction(int(pilot) / pilotsPerCampaign) == campaign;
}

CharacterIdentity WingmanNameToCharacterIdentity(WINGMAN_NAME pilot) {
    return IsPilot(pilot) ? CharacterIdentity(pilot) : CharacterIdentity();
}

std::string GetWingmanTranslationMakro(WINGMAN_NAME pilot) {
    if (!IsPilot(pilot)) return "";
    const std::string& name = engine::NameOf(pilot);
    // Keeps only the part before the first underscore: HARLAN_ASHVALE gives
    // T_CHARACTER_NAME_HARLAN.
    return "T_CHARACTER_NAME_" + name.substr(0, name.find('_'));
}

Color GetPlayerColor(int playerIndex) {
    switch (playerIndex) {
        case 0: return Player::P1_COLOR;
        case 1: return Player::P2_COLOR;
        case 2: return Player::P3_COLOR;
        case 3: return Player::P4_COLOR;
        default: return {};
    }
}

FACTION GetCampaignFaction(CampaignFaction campaign) {
    return campaign == CampaignFaction::AXIS ? FACTION::AXIS : FACTION::ALLIES;
}

FACTION GetCampaignEnemyFaction(CampaignFaction campaign) {
    switch (campaign) {
        case CampaignFaction::ALLIES: return FACTION::AXIS;
        case CampaignFaction::AXIS: return FACTION::ALLIES;
        default: return FACTION::ATTACK_ALL;
    }
}

float GetRespawnTime(GameDifficulty difficulty) {
    switch (difficulty) {
        // The constants' names run one step ahead of the difficulties: EASY takes the one named
        // NORMAL.
        case GameDifficulty::EASY: return GeneralIngame::NPC_RESPAWN_TIME_NORMAL;
        case GameDifficulty::NORMAL: return GeneralIngame::NPC_RESPAWN_TIME_HARD;
        case GameDifficulty::HARD: return GeneralIngame::NPC_RESPAWN_TIME_EXTREME;
        default: return 0;
    }
}

std::string GetSceneNameByLevelPath(std::string_view levelPrefabPath, CampaignFaction campaign) {
    std::string_view folder;
    switch (campaign) {
        case CampaignFaction::ALLIES: folder = "Scenes/LevelScenes/ALLIES/"; break;
        case CampaignFaction::AXIS: folder = "DLC/AxisCampaign/Scenes/LevelScenes/AXIS/"; break;
        default: throw std::invalid_argument("Unknown level campaign!");
    }
    // Without a slash, rfind returns npos, and npos + 1 wraps to 0, so the whole text is kept. For
    // ALLIES, "Levels/L1.prefab" becomes "Scenes/LevelScenes/ALLIES/L1".
    std::string level(levelPrefabPath.substr(levelPrefabPath.rfind('/') + 1));
    constexpr std::string_view ending = ".prefab";
    if (auto at = level.find(ending); at != std::string::npos) level.erase(at, ending.size());
    return std::string(folder) + level;
}

std::string GetGhostVariantPrefabPath(std::string_view guid) {
    // Compares the text exactly, so the GUID must be in lower case with hyphens, as in the table.
    auto ghost = std::ranges::find(ghosts, guid, &Ghost::aircraft);
    return ghost == std::end(ghosts) ? "" : "Aircrafts/GhostPlanes/" + std::string(ghost->prefab);
}

} // namespace Vask::GameConstants
