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
    /// In a CINEMATIC opening, two black bars meet over the battle, and the panel appears behind them. True from then on;
    /// other openings leave it false.
    bool screenHalfVisible = false;
    bool screenFullyVisible = false;

    /// Sets the screen up, closed. Called once per level.
    virtual void InitializeScreen();
    // ShowScreen and HideScreen stop a running transition.
    virtual void ShowScreen(ScreenTransitionType transitionType);
    /// Does nothing if the screen is closed.
    virtual void HideScreen(ScreenTransitionType transitionType);
    bool ScreenIsFullyVisible() const { return screenFullyVisible; }
    bool ScreenIsHalfVisible() const { return screenHalfVisible; }

    // While the results or the game-over screen is fully visible, a touch or a press of A or B calls one of these functions.
    // On these screens both do the same.
    virtual void OnPressedMenu() {}
    virtual void OnPressedRestart() {}

protected:
    virtual void OnHalfOpened() { screenHalfVisible = true; }
    virtual void OnFullyOpened() { screenFullyVisible = true; }
    /// Shows the evening sky in place of the battle.
    virtual void EndLevelStuff();

    /// Removes the weather, and the cracks that damage has left in the glass in front of the battle.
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
