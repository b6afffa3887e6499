/*
 * Works out an opacity from the time shown and the current game state.
 */
#include "hud/widgets/FightGlass.h"

#include "flow/game/GameController.h"

#include <algorithm>
#include <cmath>

namespace Vask {

float AlphaOverTheFight(float secondsShown, float least) {
    constexpr float solidSeconds = 0.3f, fadingSeconds = 0.2f;
    const Ref game = GameController::Instance();
    if (!game || game->currentGameState() != GameState::GAMEPLAY) return 1;
    // With `least` at 0.5, 0.4 s is halfway through the fade and gives 0.75.
    return std::lerp(1.0f, least, std::clamp((secondsShown - solidSeconds) / fadingSeconds, 0.0f, 1.0f));
}

} // namespace Vask
