#pragma once

#include "database/events/EventData_World.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

class SpecialInterestObject;

/// Chooses the ground units or mission objects that come to life next, switches them all off, or lets ground units fire or not.
class Event_BackgroundSpawn : public LevelEventOf<EventData_BackgroundSpawn> {
protected:
    void Begin() override;
};

/// Starts the action of the next map object with a certain name, or of several with a certain ID.
class Event_MapObjectActivation : public LevelEventOf<EventData_MapObjectActivation> {
protected:
    void Begin() override;

private:
    void ActivateMapObject(SpecialInterestObject* mapObject, float delay) const;
};

/// Says which of the map's guns are on, and gives these a common damage factor and extra reload time.
class Event_GroundWeaponActivation : public LevelEventOf<EventData_GroundWeaponActivation> {
protected:
    void Begin() override;
};

} // namespace Vask
