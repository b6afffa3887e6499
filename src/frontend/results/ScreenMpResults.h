#pragma once

#include "core/types/CoreTypes.h"
#include "frontend/results/IngameScreen.h"

#include <vector>

namespace Vask {

class FontSizeChanger;

/// Shown before the results in co-op: ranks the pilots by the damage that they have done in this level, and gives four awards.
class ScreenMpResults : public IngameScreen {
public:
    Ref<SceneObject> tabFieldTemplate;          // its first text names the ranking
    /// Children: RankLabel, PlayerLabel, ResultLabel, FirstPlaceFrame, PortraitIcon/Icon and /Frame, AircraftIcon/Icon.
    Ref<SceneObject> rankingFieldTemplate;
    Ref<SceneObject> statisticsFieldTemplate;   // children: StatisticLabel, PlayerLabel
    Ref<FontSizeChanger> fontSizeChanger;

    std::vector<Ref<SceneObject>> rankingFields, statisticsFields;      // from top to bottom

    void InitializeScreen() override;
    void ShowScreen(ScreenTransitionType transitionType) override;
    void HideScreen(ScreenTransitionType transitionType) override;

protected:
    void OnFullyOpened() override;

private:
    void ShowAwards() const;
    void ShowRanking() const;
    Routine EvenTexts();
};

} // namespace Vask
