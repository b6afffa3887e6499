#pragma once

#include "frontend/results/IngameScreen.h"

namespace engine {
class Button;
class Image;
}

namespace Vask {

/// When the last player has died, offers for a few seconds to fly on. Then the game is over.
class ScreenContinue : public IngameScreen {
public:
    Ref<engine::Button> continueForCoins, continueForVideo;         // both do the same
    Ref<engine::Image> continueProgressBar;

    void InitializeScreen() override;
    void ShowScreen(ScreenTransitionType transitionType) override;

    /// Lets the player fly on. Does nothing if the offer has ended.
    void OnContinueClicked();
    void EndScreen(bool moveOutTopDisplay);

    void Tick() override;

protected:
    void OnFullyOpened() override;

private:
    void AllowClicks(bool allow) const;
    void PulseButtons() const;

    Vec3 buttonScale;
    float scaleTimer = 0;
    float continueBarTime = 0;          // seconds that are left
    bool continueScreenActive = false;
};

} // namespace Vask
