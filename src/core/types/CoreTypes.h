#pragma once

#include "engine/object/Enum.h"

namespace Vask {

ENUM(GameState,
     LEVEL_START, GAMEPLAY, PAUSED, CUTSCENE, LEVEL_SUCCESS, CONTINUE_SCREEN, GAME_OVER, INBETWEEN_LEVEL, PLAYER_DYING,
     PLAYER_DESPAWNING, MAIN_MENU, STORYBOOK, GAME_OVER_SCREEN, RESULTS_SCREEN)

ENUM(GameDifficulty, NONE = -1, EASY, NORMAL, HARD)

/// Marks an entry of DifficultyModule as one for the difficulty or for the number of players. The game ignores the mark, and goes
/// by the list that the entry is in.
ENUM(DifficultySettingsType, DIFFICULTY, MULTIPLAYER)

/// What a slow-motion event slows.
ENUM(SlowMoEffectTarget, Gameplay, GameplayAndPlayer)

ENUM(LoadingTarget, MENU, LEVEL, STORYBOOK)

/// The two campaigns.
ENUM(CampaignFaction, ALLIES, AXIS)

/// The eight pilots: the leader and three wingmen of the allies, then those of the axis.
ENUM(WINGMAN_NAME,
     DORRAN_QUILL, HARLAN_ASHVALE, IVRA_TELFORD, TAMSIN_LARKIN, VARRO_KETTEL, LISBET_MORROW, ELDRIC_DRESCHER,
     CEDRIC_WENDEL, _MAX)

/// Percent of health at and below which a unit looks like this.
ENUM(HealthStates, FULL = 100, SMOKING = 60, BURNING = 30, DYING = 0)

} // namespace Vask
