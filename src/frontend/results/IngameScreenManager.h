#pragma once

#include "core/Singleton.h"
#include "frontend/results/IngameScreen.h"

#include <vector>

namespace engine { class Image; }

namespace Vask {

class PlayerLevelDisplay;

/// Opens and closes the screens over a level, and fades the two pictures behind them.
class IngameScreenManager : public Singleton<IngameScreenManager> {
public:
    Ref<IngameScreen> screenLevelResults, screenGameOver, screenContinue, screenCharacter, screenMpResults;
    // Behind the results of a level, an evening sky takes the battle's place. The first of these pictures covers the battle, but
    // not that sky; the second covers both.
    Ref<engine::Image> screenBG;
    Ref<engine::Image> screenFadeOverlay;
    Color fadeOutColor{0, 0, 0, 0};         // the colour of screenFadeOverlay when the level begins
    Ref<PlayerLevelDisplay> levelDisplay;
    bool offersContinue = true;             // false if the level could not go on after the defeat

    /// Sets all screens up, closed. Called once per level.
    void InitializeScreens();
    /// Shows or hides all screens of this type.
    void ShowScreen(IngameScreenType screenType, ScreenTransitionType transitionType, bool show);

    /// Fades the overlay from the colour that it has now. Replaces a running fade.
    void ShowFadeOverlay(Color fadeTo, float fadingTime);
    /// Fades the background. Does nothing if it is fading already, or has the colour `fadeTo`.
    void ShowScreenBG(Color fadeFrom, Color fadeTo, float fadingTime);
    void ShowScreenBG(Color fadeTo, float fadingTime);

    void UpdateMe() override;

private:
    struct Fade {
        Color from, to;
        float seconds = 0;
        float timeLeft = 0;
        bool isRunning = false;

        void Update(engine::Image& image);
    };

    std::vector<Ref<IngameScreen>> ingameScreens;
    Fade overlayFade, backgroundFade;
};

} // namespace Vask
