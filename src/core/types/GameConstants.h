#pragma once

#include "core/types/CoreTypes.h"
#include "core/types/DatabaseTypes.h"
#include "core/types/EngineTypes.h"
#include "core/types/UnitTypes.h"
#include "core/types/WingmanTypes.h"

#include <string>
#include <string_view>
#include <vector>

/// Fixed facts about pilots, players, campaigns and levels. The game's fixed numbers are in the same namespace, but in other
/// headers: those in `core/constants/`, one for each topic. Their times are seconds.
namespace Vask::GameConstants {

inline constexpr char StoryBookOutroDirectory[] = "Storybook_Scenarios";

constexpr HINDRANCE_TYPE WingmanToHindrance(WINGMAN_NAME pilot) { return HINDRANCE_TYPE(pilot); }

/// Returns the pilot's place in the formation, or -1 for the two leaders, who have none.
int GetWingmanDefaultPosition(WINGMAN_NAME pilot);
/// Returns the campaign's pilots, the leader first.
std::vector<WINGMAN_NAME> GetCampaignWingmanNames(CampaignFaction campaign, bool includeLeader);
WINGMAN_NAME GetFirstPlayerWingmanName(CampaignFaction campaign);
bool WingmanCampaignValid(WINGMAN_NAME pilot, CampaignFaction campaign);
CharacterIdentity WingmanNameToCharacterIdentity(WINGMAN_NAME pilot);
/// Returns the text key of the pilot's name.
std::string GetWingmanTranslationMakro(WINGMAN_NAME pilot);
Color GetPlayerColor(int playerIndex);
FACTION GetCampaignFaction(CampaignFaction campaign);
FACTION GetCampaignEnemyFaction(CampaignFaction campaign);
/// Returns after how many seconds a dead wingman comes back, unless a skill shortens that time.
float GetRespawnTime(GameDifficulty difficulty);
/// Returns the path of the level's scene. Throws for an unknown campaign.
std::string GetSceneNameByLevelPath(std::string_view levelPrefabPath, CampaignFaction campaign);
/// Returns the path of the template for the aircraft's ghost, an enemy that takes its place when its pilot is cursed. Returns an
/// empty text if the ghost looks like the aircraft itself.
std::string GetGhostVariantPrefabPath(std::string_view guid);

} // namespace Vask::GameConstants
