#pragma once

#include "core/Singleton.h"

namespace engine {
class Camera;
}

namespace Vask {

class CinematicBarsController;
class CountdownMessage;
class CrackedGlass;
class FadeOverlay;
class LabelOverlay;
class ScreenFxCanvas;
class VignetteOverlay;

/// What lies over the picture of a level.
class ScreenEffects : public Singleton<ScreenEffects> {
public:
    Ref<FadeOverlay> fadeOverlay;
    Ref<LabelOverlay> labelOverlay;
    Ref<CountdownMessage> countdownMessage;
    Ref<CinematicBarsController> cinematicBars;
    Ref<VignetteOverlay> vignetteOverlay;
    Ref<CrackedGlass> crackedGlass;
    Ref<ScreenFxCanvas> backgroundFx;
    Ref<engine::Camera> uiFxCamera;

    /// Once a level.
    void Initialize() {}
    void HideWarningMessage(bool instant);
    void ShowDeathSkull();
};

} // namespace Vask
