/*
 * Turns the record into one of three fades: the background effects alone, the whole picture there
 * and back, or the whole picture one way.
 */
#include "level/events/stage/Event_ScreenFade.h"

#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "world/screen/FadeOverlay.h"
#include "world/screen/ScreenEffects.h"
#include "world/screen/ScreenFxCanvas.h"

namespace Vask {

FIELDS(Event_ScreenFade, LevelEvent)

void Event_ScreenFade::Begin() {
    const EventData_ScreenFade& fade = *record;
    Ref effects = ScreenEffects::Instance();
    if (fade.coverOnlyBG) {
        effects->backgroundFx->ColorizeFxOverlay(FxColorOverlayID::EVENT_FX, fade.fadeTargetColor, fade.eventDuration, fade.fadeInAndOut);
    } else if (fade.fadeInAndOut) {
        // The colour is held for what the two transitions leave of the duration: with 5 seconds in
        // all, 1 in and 1.5 out, it waits 2.5 seconds. Without a fade-out colour of its own, the
        // picture returns to the colour it started from.
        const FadeOverlay::Return back{.color = fade.setFadeOutColor ? fade.fadeOutColor : fade.fadeOriginColor,
                                       .duration = fade.eventTransitionOut,
                                       .wait = fade.eventDuration - (fade.eventTransitionIn + fade.eventTransitionOut)};
        effects->fadeOverlay->Fade(fade.fadeOriginColor, fade.fadeTargetColor, fade.eventTransitionIn, back);
    } else {
        effects->fadeOverlay->Fade(fade.fadeOriginColor, fade.fadeTargetColor, fade.eventDuration);
    }
    if (fade.dirtyPreviewGamestateChange) GameController::Instance()->SwitchGameState(GameState::GAMEPLAY);
    OnEventFinished(fade.eventDuration);
}

} // namespace Vask
