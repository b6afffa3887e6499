#pragma once

#include "database/events/EventData_Camera.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

class VaskModularUnit;
struct ALTITUDE;

/// One pilot or the boss climbs or dives. The size changes all the way; the altitude at one moment of it.
class Event_AltitudeChange : public LevelEventOf<EventData_AltitudeChange> {
protected:
    void Begin() override;
    /// Nobody is left between two altitudes.
    void GiveBack() override;

private:
    VaskModularUnit* FindUnit() const;
    Routine Change();
    void AdjustScale(float part);
    void AdjustAltitude(bool updateScaling);

    Ref<VaskModularUnit> modifiedUnit;      // while it is on its way
    ALTITUDE* previousAltitude = nullptr;
    ALTITUDE* targetAltitude = nullptr;
    float previousScaleFactor = 1;          // applied last
    bool alreadyChangedAltitude = false;
};

/// The whole formation climbs or dives. When the playfield moves sideways with it, it first waits for an empty sky, unless
/// it is forced.
class Event_LayerChange : public LevelEventOf<EventData_LayerChange> {
protected:
    void Begin() override;
    void GiveBack() override { LetTimelineGoOn(); }

private:
    Routine ChangeInEmptySky();
    void Change() const;
};

/// A formation turns round with EventData_Move and EventData_PuppetAction; this one only says so in the log.
class Event_UTurn : public LevelEventOf<EventData_UTurn> {
protected:
    void Begin() override;
};

} // namespace Vask
