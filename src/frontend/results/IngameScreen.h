#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/InputTypes.h"
#include "engine/object/Enum.h"

namespace engine { class CanvasGroup; }

namespace Vask {

ENUM(IngameScreenType, LEVEL_RESULTS, GAME_OVER, CONTINUE, CHARACTER, MULTIPLAYER_RESULTS)

ENUM(ScreenTransitionType, STAMP, CINEMATIC, SCALEUP, INSTANT)

/// An open screen is FULLY_OPENED for one frame, and INACTIVE from then on.
ENUM(ScreenBaseState, CLOSED, OPENING, HALF_OPENED, FULLY_OPENED, INACTIVE, CLOSING)

/// A panel that covers a level. Its first child holds all that is seen. Its transitions go on in a paused level.
class IngameScreen : public Component {
public:
    IngameScreenType screenTypeID = IngameScreenType::LEVEL_RESULTS;
    Ref<engine::CanvasGroup> canvasGroup;       // if null, the one on the same object
    bool saveGame = false;              // makes the next CINEMATIC opening show the evening sky in place of the battle

    ScreenBaseState screenBaseState = ScreenBaseState::CLOSED;
    Ref<SceneObject> rootTransform;
    bool screenHalfVisible = false;     // set only by a cinematic opening, while its bars still cover the screen
    bool screenFullyVisible = false;

    /// Sets the screen up, closed. Called once per level.
    virtual void InitializeScreen();
    // ShowScreen and HideScreen stop a running transition.
    virtual void ShowScreen(ScreenTransitionType transitionType);
    /// Does nothing if the screen is closed.
    virtual void HideScreen(ScreenTransitionType transitionType);
    bool ScreenIsFullyVisible() const { return screenFullyVisible; }
    bool ScreenIsHalfVisible() const { return screenHalfVisible; }

    // Called for presses while the screen is fully visible.
    virtual void OnPressedMenu() {}
    virtual void OnPressedRestart() {}

protected:
    virtual void OnHalfOpened() { screenHalfVisible = true; }
    virtual void OnFullyOpened() { screenFullyVisible = true; }
    /// Shows the evening sky in place of the battle.
    virtual void EndLevelStuff();

    /// Removes the weather, and the cracks in the glass.
    static void ClearTheView();
    /// Shows or hides a prompt in the lower right corner.
    static void ShowPrompt(bool show, std::string_view textKey, ButtonType button);

private:
    Routine Open(ScreenTransitionType transitionType);
    Routine Close(ScreenTransitionType transitionType);
    Routine Scale(ScreenTransitionType transitionType, bool opening);
    Routine OpenBehindBars();
    void ShowRoot(bool show) const;

    RoutineHandle transition;
};

} // namespace Vask
