#pragma once

#include "missions/Mission.h"

namespace Vask {

/// The players get through the level. The mission shows how much of their health is left, extra lives included, and cannot
/// fail. Every level that names no mission has this one.
class Mission_Survival : public Mission {
public:
    void Initialize(const MissionData& missionData) override;
    void RegisterCallbacks(bool listens) override;

private:
    void OnPlayerDamaged();
    void OnApplyHealthMod(float /*mod*/) { OnPlayerDamaged(); }
    void OnLevelFinish();

    int maxExtraLives = 1;          // the highest number of extra lives so far, which the display counts as full
};

} // namespace Vask
