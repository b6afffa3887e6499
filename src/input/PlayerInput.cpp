#include "input/PlayerInput.h"

#include "core/GameController.h"
#include "core/GlobalController.h"
#include "core/LevelLoadingHelper.h"
#include "engine/input/Input.h"
#include "engine/input/Pad.h"
#include "input/Player.h"
#include "story/CinematicBarsController.h"
#include "story/SkipHandler.h"
#include "world/ScreenEffects.h"

namespace Vask {

using engine::Pad;
using engine::PadControl;

static bool IsInUse(const Pad& pad) {
    Ref global = GlobalController::Instance();
    return global && std::ranges::any_of(global->players, [&pad](const std::shared_ptr<Player>& player) {
        return player && player->input && player->input->gamePadIndex == pad.slot;
    });
}

static bool IsPressed(int gamePadIndex, PadControl button) {
    if (gamePadIndex >= 0) {
        const Pad* own = Pad::InSlot(gamePadIndex);
        return own && own->WentDown(button);
    }
    return std::ranges::any_of(Pad::All(), [button](const Pad* pad) { return !IsInUse(*pad) && pad->Value(button) > 0; });
}

bool PlayerInput::GetActionAPressed() const { return IsPressed(gamePadIndex, PadControl::A); }
bool PlayerInput::GetBackPressed() const { return IsPressed(gamePadIndex, PadControl::B); }

bool PlayerInput::GetPause() const {
    Ref settings = LevelLoadingHelper::Instance();
    if (settings && settings->isPreviewLevelWithCamTool) return false;
    if (!IsPressed(gamePadIndex, PadControl::Menu) && !engine::Input::WentDown(engine::Key::Escape)) return false;
    Ref game = GameController::Instance();
    if (!game) return true;
    Ref skip = SkipHandler::Instance();
    Ref effects = ScreenEffects::Instance();
    const bool isCovered = effects && effects->cinematicBars && effects->cinematicBars->CurrentlyCovering();
    return !(skip && skip->IsSkippingActive()) && !isCovered && game->currentGameState() != GameState::LEVEL_START;
}

} // namespace Vask
