#pragma once

#include "database/events/EventData_Stage.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

class PlayerAircraft;

/// The players fly in, the first one in the lead, and their wingmen with them. The fight begins at once, before they have
/// arrived. If a cutscene or the level's introduction is still running, the fight begins after that.
class Event_PlayerSpawn : public LevelEventOf<EventData_PlayerSpawn> {
protected:
    void Begin() override;
    void FinishEvent() override;
    void GiveBack() override;

private:
    void SpawnPlayer();
    static void PlaceFormation(const std::vector<PlayerAircraft*>& players, Vec2 position);
    void FlyIn(PlayerAircraft& leader, Vec2 target);
    void FreeEnslavedPlayers();

    bool holdsPlayers = false;              // the other players have to follow the first one, who is still flying in
};

} // namespace Vask
