#pragma once

#include "core/types/CoreTypes.h"
#include "core/types/DatabaseTypes.h"
#include "core/types/EngineTypes.h"
#include "core/types/UnitTypes.h"
#include "core/types/WingmanTypes.h"

#include <string>
#include <string_view>
#include <vector>

/// The fixed numbers that make the game feel as it does, by topic. Times are seconds.
namespace Vask::GameConstants {

inline constexpr char StoryBookOutroDirectory[] = "Storybook_Scenarios";

/// Returns what the pilot suffers from while the computer flies the aircraft.
constexpr HINDRANCE_TYPE WingmanToHindrance(WINGMAN_NAME pilot) { return HINDRANCE_TYPE(pilot); }

/// The place in the formation; -1 for the two leaders, who have none.
int GetWingmanDefaultPosition(WINGMAN_NAME pilot);
/// The leader first.
std::vector<WINGMAN_NAME> GetCampaignWingmanNames(CampaignFaction campaign, bool includeLeader);
WINGMAN_NAME GetFirstPlayerWingmanName(CampaignFaction campaign);
bool WingmanCampaignValid(WINGMAN_NAME pilot, CampaignFaction campaign);
CharacterIdentity WingmanNameToCharacterIdentity(WINGMAN_NAME pilot);
/// The text key of the name.
std::string GetWingmanTranslationMakro(WINGMAN_NAME pilot);
Color GetPlayerColor(int playerIndex);
FACTION GetCampaignFaction(CampaignFaction campaign);
FACTION GetCampaignEnemyFaction(CampaignFaction campaign);
/// Seconds.
float GetRespawnTime(GameDifficulty difficulty);
/// Throws for an unknown campaign.
std::string GetSceneNameByLevelPath(std::string_view levelPrefabPath, CampaignFaction campaign);
/// Returns the path of the aircraft's ghost, or an empty text if it has none.
std::string GetGhostVariantPrefabPath(std::string_view guid);

} // namespace Vask::GameConstants
