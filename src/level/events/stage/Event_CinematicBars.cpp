/*
 * Opens or closes a cutscene around the cinematic bars. Opening switches the game state, keeps the
 * squad from being hurt and ties the other players to the first one. Closing starts to hide the
 * bars, lifts the newest protection, and leaves the rest to a routine that waits until the screen
 * is free. The level-wide counter `openings` connects the events, so that a late closing does not
 * end a cutscene that began after it.
 */
#include "level/events/stage/Event_CinematicBars.h"

#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "input/Player.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "story/cutscenes/SkipHandler.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/Attractor.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

FIELDS(Event_CinematicBars, LevelEvent)

void Event_CinematicBars::Begin() {
    if (record->showBars) Open();
    else Close();
    for (const auto& player : GlobalController::Instance()->players) {
        if (!player || !player->aircraft) continue;
        player->aircraft->SetHighlightVisibility(!record->hidePlayerOutlines, !record->hidePlayerCircle);
        if (Ref attractor = player->aircraft->attractor) attractor->ToggleAttractorRadius(record->showBars);
    }
    OnEventFinished(0);
}

void Event_CinematicBars::Open() {
    Ref game = GameController::Instance();
    if (Ref bars = CinematicBarsController::OfLevel()) {
        if (record->coverFullScreen) bars->CoverScreen(false, false);
        else bars->ShowBars(record->allowSkipping);
    }
    game->SwitchGameState(GameState::CUTSCENE);
    // The handler removes itself when it runs, so it moves the map after one skip only.
    if (record->useFixMapPositionAfterSkip) SkipHandler::Instance()->OnResetSkipping.Add(this, &Event_CinematicBars::GotoMapPositionAfterSkip);

    ++*openings;
    // Each opening gets its own group of blocks, so that Close can drop the newest group while
    // that of an earlier cutscene stays in force.
    auto& immortals = currentlyActiveWingman->emplace_back();
    for (Wingman* wingman : WingmanManager::Instance()->GetLevelWingmen()) immortals.push_back(wingman->Hold(Freedom::BE_HURT));
    game->EnslaveMultiPlayer();
}

void Event_CinematicBars::Close() {
    if (Ref bars = CinematicBarsController::OfLevel()) bars->HideBars(record->restoreHud, true, 0);
    // If this is 1 and another cutscene opens while the bars still move, `openings` becomes 2, and
    // EndScene then leaves the game state alone.
    closedOpening = *openings;
    Start(SwitchGameStateWithDelay());

    // A closing without an opening finds the list empty, and pop_back must not be called on an
    // empty vector.
    if (!currentlyActiveWingman->empty()) currentlyActiveWingman->pop_back();
    Ref participants = GameController::Instance()->activeBattleParticipants;
    // Walks over a copy, so that DeRegister can take ghosts out of the original list without
    // disturbing the loop.
    const auto ghosts = participants->activeGhostAircrafts;
    for (const Ref<Aircraft>& ghost : ghosts) {
        if (!ghost) continue;
        participants->DeRegister(ghost.Get());
        ghost->object->SetActive(false);
    }
}

Routine Event_CinematicBars::SwitchGameStateWithDelay() {
    Ref bars = CinematicBarsController::OfLevel();
    while ((bars && bars->CurrentlyCovering()) || GlobalController::GameIsPaused) co_await NextFrame();
    EndScene();
}

// Frees the other players, who had to follow the first one. Lets the fight go on, unless another cutscene has begun or the level
// is over.
void Event_CinematicBars::EndScene() {
    Ref game = GameController::Instance();
    // Both the routine and GiveBack call this method. Emptying closedOpening makes the second call
    // return early, as does a call for an event that only opened the bars.
    const std::optional<int> closed = std::exchange(closedOpening, std::nullopt);
    if (!closed || !game) return;
    const GameState state = game->StateBehindPause();
    // Looks at the state behind a pause, so that GiveBack decides rightly while the game is
    // paused. A state such as LEVEL_SUCCESS is not overwritten.
    if (*closed == *openings && (state == GameState::CUTSCENE || state == GameState::LEVEL_START)) game->SwitchGameState(GameState::GAMEPLAY);
    game->FreeEnslavedPlayers(0);
}

void Event_CinematicBars::GotoMapPositionAfterSkip() {
    SkipHandler::Instance()->OnResetSkipping.Remove(this, &Event_CinematicBars::GotoMapPositionAfterSkip);
    if (Ref camera = CameraSystem::Instance()) camera->currentBackgroundPosition = {camera->currentBackgroundPosition.x, record->mapSkipTargetY, 0};
}

} // namespace Vask
