#pragma once

#include "core/Singleton.h"
#include "engine/object/Enum.h"

namespace Vask {

ENUM(IngameScreenType, LEVEL_RESULTS, GAME_OVER, CONTINUE, CHARACTER, MULTIPLAYER_RESULTS)

ENUM(ScreenTransitionType, STAMP, CINEMATIC, SCALEUP, INSTANT)

/// A panel that covers a level.
class IngameScreen : public Component {
public:
    IngameScreenType screenTypeID = IngameScreenType::LEVEL_RESULTS;
    bool screenFullyVisible = false;

    void ShowScreen(ScreenTransitionType transitionType);
    void HideScreen(ScreenTransitionType transitionType);

    // What the first player presses while it is fully visible.
    virtual void OnPressedMenu() {}
    virtual void OnPressedRestart() {}
};

/// Opens and closes the screens below it.
class IngameScreenManager : public Singleton<IngameScreenManager> {
public:
    Ref<IngameScreen> screenLevelResults;
    Ref<IngameScreen> screenGameOver;

    /// Once a level: all of them are closed.
    void InitializeScreens();
    void ShowScreen(IngameScreenType screenType, ScreenTransitionType transitionType, bool show);
};

} // namespace Vask
