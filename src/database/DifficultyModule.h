#pragma once

#include "core/types/CoreTypes.h"

#include <vector>

namespace Vask {

/// What a unit or weapon gains with the difficulty and with the number of players.
struct DifficultyModule {
    struct DifficultySetting {
        DifficultySettingsType settingsType = DifficultySettingsType::DIFFICULTY;
        GameDifficulty gameDifficulty = GameDifficulty::EASY;
        int multiplayerAmount = 2;
        int healthBonus = 0;
        float damageBonus = 0;
    };

    std::vector<DifficultySetting> difficultySettingsMode{
        {DifficultySettingsType::DIFFICULTY, GameDifficulty::EASY, 0},
        {DifficultySettingsType::DIFFICULTY, GameDifficulty::HARD, 0}};
    std::vector<DifficultySetting> difficultySettingsMultiplayer{
        {DifficultySettingsType::MULTIPLAYER, GameDifficulty::EASY, 2},
        {DifficultySettingsType::MULTIPLAYER, GameDifficulty::EASY, 3},
        {DifficultySettingsType::MULTIPLAYER, GameDifficulty::EASY, 4}};

    /// Return what is added to a unit's maximum health, and to a weapon's damage.
    int HealthBonus(GameDifficulty difficulty, int players) const;
    float DamageBonus(GameDifficulty difficulty, int players) const;
};

} // namespace Vask
