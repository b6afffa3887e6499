#include "database/DifficultyModule.h"

#include "engine/object/Fields.h"

namespace Vask {

using DifficultySetting = DifficultyModule::DifficultySetting;
FIELDS(DifficultySetting, void, settingsType, gameDifficulty, multiplayerAmount, healthBonus, damageBonus)
FIELDS(DifficultyModule, void, difficultySettingsMode, difficultySettingsMultiplayer)

namespace {

/// Returns the bonus for the difficulty plus the one for the number of players. Of several entries for the same difficulty or
/// number, the first counts. `settingsType` is ignored.
template<class Number>
Number Bonus(const DifficultyModule& module, GameDifficulty difficulty, int players, Number DifficultySetting::*bonus) {
    Number sum = 0;
    auto ofMode = std::ranges::find(module.difficultySettingsMode, difficulty, &DifficultySetting::gameDifficulty);
    if (ofMode != module.difficultySettingsMode.end()) sum += (*ofMode).*bonus;
    auto ofPlayers = std::ranges::find(module.difficultySettingsMultiplayer, players, &DifficultySetting::multiplayerAmount);
    if (ofPlayers != module.difficultySettingsMultiplayer.end()) sum += (*ofPlayers).*bonus;
    return sum;
}

} // namespace

int DifficultyModule::HealthBonus(GameDifficulty difficulty, int players) const {
    return Bonus(*this, difficulty, players, &DifficultySetting::healthBonus);
}

float DifficultyModule::DamageBonus(GameDifficulty difficulty, int players) const {
    return Bonus(*this, difficulty, players, &DifficultySetting::damageBonus);
}

} // namespace Vask
