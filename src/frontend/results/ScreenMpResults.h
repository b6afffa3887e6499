#pragma once

#include "core/types/CoreTypes.h"
#include "frontend/results/IngameScreen.h"

#include <vector>

namespace Vask {

class FontSizeChanger;

/// Shown before the results in co-op: ranks the pilots by the damage that they have done in this level, and gives four awards.
class ScreenMpResults : public IngameScreen {
public:
    Ref<SceneObject> tabFieldTemplate;          // the heading, which is not copied; its first text names the ranking
    /// The ranking's first row, which is copied for the others. Children: RankLabel, PlayerLabel, ResultLabel, FirstPlaceFrame,
    /// PortraitIcon/Icon and /Frame, AircraftIcon/Icon.
    Ref<SceneObject> rankingFieldTemplate;
    Ref<SceneObject> statisticsFieldTemplate;   // the first award, copied for the others; children: StatisticLabel, PlayerLabel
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
