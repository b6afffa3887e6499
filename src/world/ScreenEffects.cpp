/*
 * Declares the overlays, the countdown message, the cinematic bars and the effects camera as
 * fields of one object. HideWarningMessage and ShowDeathSkull change nothing, whatever the state
 * of those fields.
 */
#include "world/ScreenEffects.h"

#include "engine/draw/Camera.h"
#include "engine/object/Fields.h"
#include "hud/CountdownMessage.h"
#include "hud/LabelOverlay.h"
#include "story/CinematicBarsController.h"
#include "world/CrackedGlass.h"
#include "world/FadeOverlay.h"
#include "world/ScreenFxCanvas.h"
#include "world/VignetteOverlay.h"

namespace Vask {

FIELDS(ScreenEffects, UpdateBaseMono, fadeOverlay, labelOverlay, countdownMessage, cinematicBars, vignetteOverlay, crackedGlass, backgroundFx, uiFxCamera)

void ScreenEffects::HideWarningMessage(bool) {}
void ScreenEffects::ShowDeathSkull() {}

} // namespace Vask
