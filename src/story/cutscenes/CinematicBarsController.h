#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/HudTypes.h"
#include "core/types/StoryTypes.h"
#include "engine/base/BlockCount.h"

#include <vector>

namespace engine {
class CanvasGroup;
class RectTransform;
}

namespace Vask {

/// Two black bars, from above and from below, that frame a cutscene or meet to cover the battle. Until they move out again, the
/// HUD and the cracks in the screen's glass are hidden, no skill works and no pilot shouts.
class CinematicBarsController : public Component {
public:
    Ref<engine::RectTransform> upperBar;        // both are as wide as the screen
    Ref<engine::RectTransform> lowerBar;
    Ref<engine::CanvasGroup> canvasGroup;
    CinematicBarState currentBarState = CinematicBarState::INACTIVE;

    /// Null outside a level.
    static Ref<CinematicBarsController> OfLevel();
    /// Notes the bars' height and hides them. GameController calls this when it sets up a level.
    void InitializeController();

    /// Moves the bars in within a second, once the HUD has left. `skippingAllowed`: the cutscene may be skipped.
    void ShowBars(bool skippingAllowed);
    /// Moves the bars out after `delayedFrames`, plus half a second if the HUD had to leave before they moved in. If a cutscene
    /// is being skipped, the skip ends. With `endSkipping`, the prompt to skip closes at once even if nothing is being skipped.
    void HideBars(bool restorePreviousHUD, bool endSkipping, int delayedFrames);
    /// Closes the bars over the whole screen within a second, once the HUD has left. Then they stay closed, or open again with
    /// `uncoverAfterwards`.
    void CoverScreen(bool uncoverAfterwards, bool restorePreviousHUD);
    void UncoverScreen(bool restorePreviousHUD) { HideBars(restorePreviousHUD, false, 0); }
    /// Makes the screen black, or clear, at once. `currentBarState` stays as it is.
    void HideScreen();
    void ShowScreen();

    CinematicBarState GetCurrentBarState() const { return currentBarState; }
    /// Whether the bars are on the screen.
    bool CurrentlyActive() const { return currentBarState == CinematicBarState::SHOWN || CurrentlyCovering(); }
    /// Whether the bars move, or hide all of the battle.
    bool CurrentlyCovering() const;
    bool CurrentlyFullyCovering() const { return currentBarState == CinematicBarState::COVERING; }
    /// The height of each bar in a cutscene, in canvas units.
    float GetBarHeight() const { return barHeight; }

    void Tick() override;

private:
    void SetHeight(float height);
    void MoveIn(float from, float to);
    void MoveBars();
    bool CoversSkip() const;
    void HideHud();
    void RestoreHud();
    void HoldSkillsAndVocals(bool hold);

    float barHeight = 0;
    float height = 0;                           // of each bar, now
    float startHeight = 0;
    float targetHeight = 0;
    float barStateTimer = 0;                    // seconds; below 0 until the movement begins
    float startDelayTime = 0;                   // seconds before the bars move, in or out; 0 if no HUD had to leave
    bool fullCover = false;                     // the bars move until they cover the whole screen
    bool uncoverAfterwards = false;
    bool restorePreviousHUD = false;

    bool holdsBlocks = false;
    engine::Block skills;
    float currentGlassCrackAlpha = 1;           // the cracks' alpha before the bars came
    std::vector<ButtonGroup> currentOpenButtonGroups;
    std::vector<TopDisplayGroup> currentOpenDisplayGroups;
};

} // namespace Vask
