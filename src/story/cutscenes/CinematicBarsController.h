#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/StoryTypes.h"

namespace engine {
class CanvasGroup;
class RectTransform;
}

namespace Vask {

/// Two black bars, from above and from below, that meet to cover the battle and part again. The rest of the game asks
/// them whether a scene of the story is shown, and whether the player sees the battle.
class CinematicBarsController : public Component {
public:
    Ref<engine::RectTransform> upperBar;        // both are as wide as the screen
    Ref<engine::RectTransform> lowerBar;
    Ref<engine::CanvasGroup> canvasGroup;
    CinematicBarState currentBarState = CinematicBarState::INACTIVE;

    /// Once a level.
    void InitializeController();

    void ShowBars(bool skippingAllowed);
    /// They part, this many frames later.
    void HideBars(bool restorePreviousHUD, bool endSkipping, int delayedFrames);
    /// Within a second. Then they stay, or part at once.
    void CoverScreen(bool uncoverAfterwards, bool restorePreviousHUD);
    void UncoverScreen(bool restorePreviousHUD) { HideBars(restorePreviousHUD, false, 0); }
    /// All black, or all clear, at once. The state stays as it is.
    void HideScreen();
    void ShowScreen();

    CinematicBarState GetCurrentBarState() const { return currentBarState; }
    /// Whether a scene of the story is shown.
    bool CurrentlyActive() const { return currentBarState == CinematicBarState::SHOWN || CurrentlyCovering(); }
    /// Whether they move, or hide all of the battle.
    bool CurrentlyCovering() const;
    bool CurrentlyFullyCovering() const { return currentBarState == CinematicBarState::COVERING; }
    /// Of the bars as a scene of the story has them.
    float GetBarHeight() const { return barHeight; }

    void Tick() override;

private:
    void SetHeight(float height);
    void MoveTo(CinematicBarState movement, float height);

    float barHeight = 0;
    float height = 0;                           // of each, now
    float startHeight = 0;
    float targetHeight = 0;
    float barStateTimer = 0;                    // seconds; below 0 until the movement begins
    bool uncoverAfterwards = false;
};

} // namespace Vask
