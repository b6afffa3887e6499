#pragma once

#include "missions/Mission.h"

#include <memory>

namespace Vask {

class Boss;
class VaskStopwatch;

/// The players fight the boss of the level. The mission shows the current phase, times the fight, and cannot fail.
class Mission_AceFight : public Mission {
public:
    void Initialize(const MissionData& missionData) override;
    void RegisterCallbacks(bool listens) override;

private:
    void CountPhasesOf(const Boss& boss);
    void OnPhaseStarted(int phase);
    void OnPhaseFinished(int phase);
    void OnAcePhaseFinished(int phase);
    void OnAceBeaten();

    int bossPhases = 3;                         // number of phases that count, shown on the display
    int currentPhaseIndex = 1;
    std::vector<bool> countingPhases;           // by the boss's phase: whether its end raises the number on the display
    bool slowMoAtEnd = true;
    bool blockExecutionAtEnd = true;
    std::shared_ptr<VaskStopwatch> killTimer;   // stopped between two phases
};

} // namespace Vask
