/*
 * Gives a menu screen access to the prompts and the vignette of the level that it covers. Prompts
 * and Frame look their objects up on every call and return null if a link in the chain is missing;
 * HideFrame and BringEndScreenBack then leave that part out.
 */
#include "frontend/screens/LevelBehind.h"

#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "frontend/widgets/ControlTextsHandler.h"
#include "hud/HUDManager.h"
#include "input/InputMaster.h"
#include "world/screen/ScreenEffects.h"
#include "world/screen/VignetteOverlay.h"

namespace Vask {

static bool IsLost() { return GlobalController::Instance()->InternalCurrentGameState == GameState::GAME_OVER_SCREEN; }

static Ref<VignetteOverlay> Frame() {
    Ref effects = ScreenEffects::Instance();
    return effects ? effects->vignetteOverlay : nullptr;
}

Ref<ControlTextsHandler> LevelBehind::Prompts() {
    Ref game = GameController::Instance();
    return game && game->hudManager ? game->hudManager->controlTextsHandler : nullptr;
}

bool LevelBehind::IsAtItsEnd() { return IsLost() || GlobalController::Instance()->InternalCurrentGameState == GameState::RESULTS_SCREEN; }

void LevelBehind::HideFrame() {
    if (Ref frame = Frame()) frame->StopVignettes();
}

void LevelBehind::BringEndScreenBack() {
    if (Ref prompts = Prompts()) {
        prompts->ShowLeftButtons(true, {.buttonStrings = {""}, .buttonTypes = {ButtonType::NONE}});
        // The button on the right appears only if the last input came from a gamepad.
        prompts->ShowRightButtons(InputMaster::LastInputType() == InputType::GAMEPAD, {.buttonTypes = {ButtonType::ACTION_A}});
    }
    // The game over screen gets the fire; any other state gets the planes.
    if (Ref frame = Frame()) frame->StartVignette(IsLost() ? VignetteType::FIREFRAME : VignetteType::AIRPLANESFRAME);
}

} // namespace Vask
