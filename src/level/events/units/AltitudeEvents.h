#pragma once

#include "database/events/EventData_Camera.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

class VaskModularUnit;
struct ALTITUDE;

/// Makes a pilot or the boss climb or dive. The unit's size changes gradually, its `altitude` at a single moment on the way.
class Event_AltitudeChange : public LevelEventOf<EventData_AltitudeChange> {
protected:
    void Begin() override;
    /// Gives the unit its new size and altitude at once, so that it is not left between two altitudes.
    void GiveBack() override;

private:
    VaskModularUnit* FindUnit() const;
    Routine Change();
    void AdjustScale(float part);
    void AdjustAltitude(bool updateScaling);

    Ref<VaskModularUnit> modifiedUnit;      // null once the change is over
    ALTITUDE* previousAltitude = nullptr;
    ALTITUDE* targetAltitude = nullptr;
    float previousScaleFactor = 1;          // the unit's present scale factor, between those of the two altitudes
    bool alreadyChangedAltitude = false;
};

/// The whole squad climbs or dives. If the playfield also moves sideways, the event first waits until no enemy but ground
/// units is left on the screen, unless the record has `forcedHorizontalChange`.
class Event_LayerChange : public LevelEventOf<EventData_LayerChange> {
protected:
    void Begin() override;
    void GiveBack() override { LetTimelineGoOn(); }

private:
    Routine ChangeInEmptySky();
    void Change() const;
};

/// Only writes a line to the log. A squad turns round with EventData_Move and EventData_PuppetAction.
class Event_UTurn : public LevelEventOf<EventData_UTurn> {
protected:
    void Begin() override;
};

} // namespace Vask
