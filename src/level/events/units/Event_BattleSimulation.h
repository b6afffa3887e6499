#pragma once

#include "database/events/EventData_Units.h"
#include "engine/base/BlockCount.h"
#include "level/timeline/LevelEvent.h"

#include <vector>

namespace Vask {

class BaseMotionBehaviour;
class IShootBehaviour;
class Wingman;

/// The level fights for the players for a while: the leader flies from place to place and fires without a pause, all others
/// fire along, and nobody in the squad can die.
class Event_BattleSimulation : public LevelEventOf<EventData_BattleSimulation> {
protected:
    void Begin() override;
    void GiveBack() override;

private:
    static void TakeTopWeapons();
    void Boost(Wingman& wingman, bool isOn);
    void EnslavePlayers();
    Routine Play();
    void Restore();
    void FreeEnslavePlayers();

    Ref<Wingman> leader;
    std::shared_ptr<BaseMotionBehaviour> battleMotion;
    std::shared_ptr<IShootBehaviour> shootingBehaviour;
    std::vector<Ref<Wingman>> currentWingmen;
    engine::Blocks safety;
    // The other players, each with the behaviour that makes them fire along with the leader.
    std::vector<std::pair<Ref<Wingman>, std::shared_ptr<IShootBehaviour>>> enslavedPlayers;
};

} // namespace Vask
