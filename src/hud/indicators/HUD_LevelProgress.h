#pragma once

#include "core/types/ComponentTypes.h"

namespace engine {
class Image;
class RectTransform;
}

namespace Vask {

/// Shows how much of the level is done: how many of its formations have come, or how many of its boss's phases have ended.
class HUD_LevelProgress : public Component {
public:
    Ref<engine::Image> progressBar;
    Ref<engine::RectTransform> progressAircraft;        // a picture that moves along with the end of the bar's filled part

    void Initialize();
    void SetMaxValue();
    /// Counts one more formation or phase. The bar fills up to it within a second.
    void UpdateProgressBar();
    void UpdateProgressBarBoss(int phase);

    void OnDeactivated() override { isCurrentlyFilling = false; }

private:
    Routine FillBar(float fillAmount);
    void Show(float fillAmount);

    int currentLevelElements = 0;                       // formations or phases in the whole level
    int currentFinishedElements = 0;
    bool useSpecialBossProgress = false;
    bool isInitialized = false;

    bool isCurrentlyFilling = false;
    float currentRealFillAmount = 0;                    // 0 to 1: how full the bar was when the present filling began
    float distanceToNext = 0;
    float timer = 0;                                    // seconds into the filling
};

} // namespace Vask
