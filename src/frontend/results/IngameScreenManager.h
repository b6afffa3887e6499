#pragma once

#include "core/Singleton.h"
#include "frontend/results/IngameScreen.h"

#include <vector>

namespace engine { class Image; }

namespace Vask {

class PlayerLevelDisplay;

/// Opens and closes the screens below it, and fades two pictures behind them.
class IngameScreenManager : public Singleton<IngameScreenManager> {
public:
    Ref<IngameScreen> screenLevelResults, screenGameOver, screenContinue, screenCharacter, screenMpResults;
    Ref<engine::Image> screenBG;            // over the battle
    Ref<engine::Image> screenFadeOverlay;   // over the evening sky as well, below the frames
    Color fadeOutColor{0, 0, 0, 0};         // of the overlay, at first
    Ref<PlayerLevelDisplay> levelDisplay;
    bool offersContinue = true;             // cleared by what leaves no level to go on in

    /// Once a level: all of them are closed.
    void InitializeScreens();
    /// All of this type.
    void ShowScreen(IngameScreenType screenType, ScreenTransitionType transitionType, bool show);

    /// From the colour that it has; it takes the place of a fade that runs.
    void ShowFadeOverlay(Color fadeTo, float fadingTime);
    /// Nothing happens while the background fades, or when it has that colour.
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
