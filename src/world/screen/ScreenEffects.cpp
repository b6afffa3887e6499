#include "world/screen/ScreenEffects.h"

#include "engine/draw/Camera.h"
#include "engine/object/Fields.h"
#include "hud/labels/CountdownMessage.h"
#include "hud/labels/LabelOverlay.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "world/screen/CrackedGlass.h"
#include "world/screen/FadeOverlay.h"
#include "world/screen/ScreenFxCanvas.h"
#include "world/screen/VignetteOverlay.h"

namespace Vask {

FIELDS(ScreenEffects, UpdateBaseMono, fadeOverlay, labelOverlay, countdownMessage, cinematicBars, vignetteOverlay, crackedGlass, backgroundFx, uiFxCamera)

void ScreenEffects::HideWarningMessage(bool) {}
void ScreenEffects::ShowDeathSkull() {}

} // namespace Vask
