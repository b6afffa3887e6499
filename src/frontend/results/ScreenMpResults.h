#pragma once

#include "core/types/CoreTypes.h"
#include "frontend/results/IngameScreen.h"

#include <vector>

namespace Vask {

class FontSizeChanger;

/// Comes before the results in co-op: the pilots by the damage that they have done in this session, and four awards.
class ScreenMpResults : public IngameScreen {
public:
    Ref<SceneObject> tabFieldTemplate;          // its first text names the ranking
    /// With RankLabel, PlayerLabel, ResultLabel, FirstPlaceFrame, PortraitIcon/Icon and /Frame, and AircraftIcon/Icon.
    Ref<SceneObject> rankingFieldTemplate;
    Ref<SceneObject> statisticsFieldTemplate;   // with StatisticLabel and PlayerLabel
    Ref<FontSizeChanger> fontSizeChanger;

    std::vector<Ref<SceneObject>> rankingFields, statisticsFields;      // from the top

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
