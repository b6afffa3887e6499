#pragma once

#include "frontend/results/LevelEndScreen.h"

namespace engine { class Image; }

namespace Vask {

class BitmapFontLabel;

/// The screen after a lost level. It counts up the medals of the run, which the player keeps.
class ScreenGameOver : public LevelEndScreen {
public:
    Ref<BitmapFontLabel> earnedMedalText;
    Ref<engine::Image> skullGlow, skullEyes, gameOverGlow;

    void InitializeScreen() override;
    void ShowScreen(ScreenTransitionType transitionType) override;

    void SkipCounting() { currentMedalCount = float(earnedMedals); }
    void LevelEndHandling() { SkipCounting(); }
    void OnPressedMenu() override { SkipCounting(); }
    void OnPressedRestart() override { SkipCounting(); }

    /// Called by the HUD's restart button.
    void OnRestartButton();

    void Tick() override;

protected:
    void OnFullyOpened() override;

private:
    Routine CountUp();
    void LevelDisplayFinished();
    void Glow(float strength) const;

    int earnedMedals = 0;
    float currentMedalCount = 0;
    int xpBefore = 0;
    float glowTime = 0;                 // seconds
    bool wasOpened = false;
    bool offersRestart = false, showsRestart = false;
    bool isLeaving = false;
};

} // namespace Vask
