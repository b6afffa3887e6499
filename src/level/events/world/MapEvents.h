#pragma once

#include "database/events/EventData_World.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

class SpecialInterestObject;

/// Activates ground units or mission objects, at once or when the map has scrolled to them. Can also switch them all off, and
/// allow or forbid ground units to fire.
class Event_BackgroundSpawn : public LevelEventOf<EventData_BackgroundSpawn> {
protected:
    void Begin() override;
};

/// Makes map objects act, for example play an animation or show an effect: those with the number `activationID`, `maxAmount` at
/// most if that is above 0. Those below the middle of the view count towards `maxAmount` but do not act, unless `ignoreCam` is
/// set. If `activationID` is -1, only the object called `actionObjectName` that will scroll into view next acts.
class Event_MapObjectActivation : public LevelEventOf<EventData_MapObjectActivation> {
protected:
    void Begin() override;

private:
    void ActivateMapObject(SpecialInterestObject* mapObject, float delay) const;
};

/// Switches each of the map's guns on or off, and gives those that are on a common damage factor and extra reload time. Guns for
/// which `groundWeaponMatrix` has no entry are switched on.
class Event_GroundWeaponActivation : public LevelEventOf<EventData_GroundWeaponActivation> {
protected:
    void Begin() override;
};

} // namespace Vask
