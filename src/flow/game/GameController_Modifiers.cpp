#include "flow/game/GameController.h"

#include "flow/game/GlobalController.h"
#include "frontend/demo/DemoMainMenuController.h"
#include "save/profile/UserProfile.h"

namespace Vask {

// Returns a row of the table, or one that changes nothing if the table has no such row.
static DifficultyModifier RowOf(const std::vector<DifficultyModifier>& table, int row) {
    return row >= 0 && row < int(table.size()) ? table[std::size_t(row)] : DifficultyModifier{.playerLivesChange = 0};
}

// Returns the lives that the demo's menu has shown for this difficulty.
static int DemoLives(GameDifficulty chosen) {
    Ref global = GlobalController::Instance();
    constexpr int endless = 999;
    const auto row = std::size_t(chosen);
    return global->UnlimitedLives || row >= global->demoDifficultyLives.size() ? endless : global->demoDifficultyLives[row];
}

void GameController::SetupModifiers() {
    Ref profile = UserProfile::Instance();
    GameDifficulty& selected = profile->selectedProfile->mSelectedGameDifficulty();
    if (selected == GameDifficulty::NONE) selected = GameDifficulty::NORMAL;

    multiplayer = RowOf(multiplayerModifier, GlobalController::Instance()->RegisteredPlayerCount - 1);
    difficulty = RowOf(difficultySettingsModifier, int(selected));
    initialPlayerLives = std::max(0, profile->playerLives + multiplayer.playerLivesChange + difficulty.playerLivesChange);
    if (DemoMainMenuController::isWanted) initialPlayerLives = DemoLives(selected);
    availablePlayerExtraLives = initialPlayerLives;
}

} // namespace Vask
