#pragma once

#include "core/update/InitializableBehaviour.h"

#include <vector>

namespace Vask {

class Mission;
class FormationTarget;
class ProgressBarController;

/// Runs the mission of a level.
class MissionManager : public InitializableBehaviour<> {
public:
    Ref<Mission> currentMission;        // none in a level without one
    std::vector<Ref<ProgressBarController>> missionProgressBarControllers;

    /// It is decided now.
    void OnLevelFinish() {}
    /// What the enemies of this mission attack, or null.
    FormationTarget* EnemyTarget() const { return nullptr; }
    void OnPlayerHealed() {}
    void OnPlayerAircraftDamaged() {}
    void OnPlayerRevived() {}
    void OnApplyHealthMod(float /*modifier*/) {}
    /// Lets the mission set up its part on the map.
    void InitializeBackgroundMission() {}

protected:
    Routine InitializeInternalAsync() override { co_return; }
};

} // namespace Vask
