#pragma once

#include "missions/kinds/MapMission.h"

#include <string>

namespace Vask {

class Shooter;

/// The players fly low and drop cargo on the mission objects of the map. The record names the cargo's template, below
/// Prefabs/Missions/.
class Mission_Drop : public MapMission {
public:
    static constexpr float SHOOTER_ROTATION_SPEED = 100;        // degrees a second

    int dropsDone = 0;
    int dropsRequired = 0;

    void Initialize(const MissionData& missionData) override;
    void RegisterCallbacks(bool listens) override;

private:
    void MapSetup() override;
    static void Mount(Shooter& gun, const SpecialInterestObject& spot);
    void OnSuccessfullDrop();

    std::string dropName;
};

} // namespace Vask
