#pragma once

#include "core/Singleton.h"
#include "engine/object/Enum.h"

namespace Vask {

ENUM(IngameScreenType, LEVEL_RESULTS, GAME_OVER, CONTINUE, CHARACTER, MULTIPLAYER_RESULTS)

ENUM(ScreenTransitionType, STAMP, CINEMATIC, SCALEUP, INSTANT)

class FadeOverlay;

/// A panel that covers a level.
class IngameScreen : public Component {
public:
    IngameScreenType screenTypeID = IngameScreenType::LEVEL_RESULTS;
    Ref<SceneObject> rootTransform;     // what grows when it comes in; the rest fades
    bool screenHalfVisible = false;
    bool screenFullyVisible = false;
    bool saveGame = false;              // the profile keeps what the screen shows

    /// Once a level; it is closed then.
    virtual void InitializeScreen() { object->SetActive(false); }
    void ShowScreen(ScreenTransitionType transitionType);
    void HideScreen(ScreenTransitionType transitionType);

    // What the first player presses while it is fully visible.
    virtual void OnPressedMenu() {}
    virtual void OnPressedRestart() {}

protected:
    virtual void OnBeginOpen() {}
    virtual void OnFullyOpened() {}

private:
    Routine ComeIn(ScreenTransitionType transitionType);
};

/// Opens and closes the screens below it.
class IngameScreenManager : public Singleton<IngameScreenManager> {
public:
    Ref<IngameScreen> screenLevelResults;
    Ref<IngameScreen> screenGameOver;
    Ref<IngameScreen> screenCharacter;
    Ref<FadeOverlay> screenBackground;  // behind them, over the battle

    /// Once a level: all of them are closed.
    void InitializeScreens();
    void ShowScreen(IngameScreenType screenType, ScreenTransitionType transitionType, bool show);
    void ShowScreenBG(Color fadeTo, float fadingTime);

private:
    Routine ShowBehindBars(Ref<IngameScreen> screen);
};

} // namespace Vask
