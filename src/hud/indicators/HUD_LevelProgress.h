#pragma once

#include "core/types/ComponentTypes.h"

namespace engine {
class Image;
class RectTransform;
}

namespace Vask {

/// How much of the level is done: its spawns, or the phases of its boss.
class HUD_LevelProgress : public Component {
public:
    Ref<engine::Image> progressBar;
    Ref<engine::RectTransform> progressAircraft;        // at the end of the filled part

    void Initialize();
    void SetMaxValue();
    /// Adds a step. The bar takes a second to follow.
    void UpdateProgressBar();
    void UpdateProgressBarBoss(int phase);

    void OnDeactivated() override { isCurrentlyFilling = false; }

private:
    Routine FillBar(float fillAmount);
    void Show(float fillAmount);

    int currentLevelElements = 0;                       // steps that fill the bar
    int currentFinishedElements = 0;
    bool useSpecialBossProgress = false;
    bool isInitialized = false;

    bool isCurrentlyFilling = false;
    float currentRealFillAmount = 0;                    // when the filling began
    float distanceToNext = 0;
    float timer = 0;                                    // seconds into the filling
};

} // namespace Vask
