#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

class BitmapFontLabel;
class RunStatisticsManager;

/// The score in eight digits. Counts up to a new score in half a second of real time.
class HUD_ScoreIndicator : public Component {
public:
    Color scoreZeroColor, scoreZeroColorOutline;        // of the zeros in front
    Color scoreColor, scoreColorOutline;
    Ref<BitmapFontLabel> multiplierLabel;               // written by the ScoreCalculator

    void Initialize();
    void UpdateScore(RunStatisticsManager* runStatistics);
    void UpdateColors();

    void Tick() override;

private:
    void Show();

    Ref<BitmapFontLabel> scoreDisplay;
    int targetScore = 0;
    int shownScore = 0;
    int fromScore = 0;
    double timeStamp = 0;                               // real time, in seconds, at which it began to count up
    bool isInitialized = false;
};

} // namespace Vask
