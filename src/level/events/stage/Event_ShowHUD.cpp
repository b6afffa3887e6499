/*
 * Splits the HUD into buttons and top displays, and shows or hides either or both, as the record's
 * type says. Begin picks the direction, sets the cracks in the glass to match if asked to, and
 * after showing hands the game over to play.
 */
#include "level/events/stage/Event_ShowHUD.h"

#include "audio/Sounds.h"
#include "core/types/SoundFxLabel.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "hud/HUDManager.h"
#include "hud/player/HUD_PlayerUI_Element.h"
#include "input/Player.h"
#include "world/screen/CrackedGlass.h"
#include "world/screen/ScreenEffects.h"

#include <algorithm>

namespace Vask {

FIELDS(Event_ShowHUD, LevelEvent)

void Event_ShowHUD::Begin() {
    // Changes take at least half a second: a record with 0 or 0.2 gets 0.5.
    const float duration = std::max(0.5f, record->eventDuration);
    if (Ref hud = GameController::Instance()->hudManager) {
        if (record->showHud) Show(*hud, duration);
        else Hide(*hud, duration);
    }
    Ref effects = ScreenEffects::Instance();
    if (record->includeGlassCracks && effects && effects->crackedGlass) effects->crackedGlass->SetGlassCrackSystemAlpha(record->showHud ? 1 : 0);
    if (record->showHud) BeginGameplay();
    OnEventFinished(0);
}

void Event_ShowHUD::Show(HUDManager& hud, float duration) const {
    // The two tests exclude one type each, so any type other than TOPDISPLAY and BUTTONS passes
    // both and shows everything.
    if (record->hudType != HudType::TOPDISPLAY) hud.ShowHud(record->specificButtonGroup, duration);
    if (record->hudType != HudType::BUTTONS) {
        hud.ShowTopDisplays();
        if (!record->useOnlyAlpha) hud.ShowSpecificTopDisplay(record->specificDisplayGroup, record->excludedDisplayGroups, duration, true);
    }
    if (record->hudType == HudType::ALL) Sounds::Play(SoundFxLabel::UiAppereance);
    const auto& first = GlobalController::Instance()->players.front();
    if (first && first->playerUi) first->playerUi->ShowTutorialLabels();
    hud.ShowTutorialLabels();
}

// Mirrors Show: with `useOnlyAlpha` the top displays are hidden as a whole, and the record's
// display groups play no part.
void Event_ShowHUD::Hide(HUDManager& hud, float duration) const {
    if (record->hudType != HudType::TOPDISPLAY) hud.HideHud(record->specificButtonGroup, duration);
    if (record->hudType == HudType::BUTTONS) return;
    if (record->useOnlyAlpha) hud.HideTopDisplays();
    else hud.HideSpecificTopDisplay(record->specificDisplayGroup, record->excludedDisplayGroups, duration, true);
}

void Event_ShowHUD::BeginGameplay() {
    Ref game = GameController::Instance();
    // Looks at the state behind a pause, so that a paused cutscene is recognised too. States other
    // than a cutscene or the level's start are left as they are.
    const GameState state = game->StateBehindPause();
    if (state == GameState::CUTSCENE || state == GameState::LEVEL_START) game->SwitchGameState(GameState::GAMEPLAY);
}

} // namespace Vask
