#pragma once

#include "missions/Mission.h"

namespace Vask {

/// Get through. It shows how much of the players' health is left, extra lives included, and cannot fail. It is the mission of
/// every level that names none.
class Mission_Survival : public Mission {
public:
    void Initialize(const MissionData& missionData) override;
    void RegisterCallbacks(bool listens) override;

private:
    void OnPlayerDamaged();
    void OnApplyHealthMod(float /*mod*/) { OnPlayerDamaged(); }
    void OnLevelFinish();

    int maxExtraLives = 1;          // the most so far
};

} // namespace Vask
