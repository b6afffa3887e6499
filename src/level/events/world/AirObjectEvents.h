#pragma once

#include "database/events/EventData_Stage.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

/// Puts an air object, which does not fight, into the sky: a copy of the template `eventObjectName` from the level's list. The
/// copy can drift and grow, hang on an aircraft or lie on the map.
class Event_AirObjectSpawn : public LevelEventOf<EventData_AirObjectSpawn> {
protected:
    void Begin() override;
    void GiveBack() override { Settle(); }

private:
    Vec2 StartingPlace() const;
    /// Attaches the object to the pilot `parentWingman`. Returns false if that pilot is not flying.
    bool HangOnWingman();
    void Paint() const;
    void LayOnMap() const;
    Routine Play();
    void Show(float part) const;
    void Settle();

    Ref<SceneObject> airObject;         // null once the event no longer moves it
    Vec3 startPos, targetPos;
    Vec3 fullScale{1};
};

/// Removes the air object called `skyObjectName`, or the oldest of several, at once or after it has moved away.
class Event_AirObjectDespawn : public LevelEventOf<EventData_AirObjectDespawn> {
protected:
    void Begin() override;
    void GiveBack() override;

private:
    Routine MoveOut();

    Ref<SceneObject> skyObject;
};

/// No level can use these two events, because they have no record class. They do nothing.
class Event_AirObjectFollowing : public LevelEventOf<EventData> {
protected:
    void Begin() override { OnEventFinished(0); }
};

class Event_AirObjectHunting : public LevelEventOf<EventData> {
protected:
    void Begin() override { OnEventFinished(0); }
};

} // namespace Vask
