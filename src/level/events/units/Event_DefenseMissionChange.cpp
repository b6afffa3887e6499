/*
 * Forwards a record's order to the defended aircraft's AreaMotion and to the defence mission,
 * provided that this mission is running and has a motion.
 */
#include "level/events/units/Event_DefenseMissionChange.h"

#include "engine/object/Fields.h"
#include "missions/kinds/Mission_Defense.h"
#include "motion/motions/AreaMotion.h"

namespace Vask {

FIELDS(Event_DefenseMissionChange, LevelEvent)

void Event_DefenseMissionChange::Begin() {
    OnEventFinished(0);
    auto* mission = Mission::Current<Mission_Defense>();
    if (!mission || !mission->fosterlingMotion) return;
    AreaMotion& motion = *mission->fosterlingMotion;
    // A waiting time makes this a pure pause order: area, shooting, distance and pause timings in
    // the record are then ignored.
    if (record->setWaitingTime) return motion.SetWaitingTime(record->eventDuration);
    mission->MakeAChange(record->bottomLeft, record->topRight, record->enableShooting, record->followPlayerAxisX);
    motion.SetMinDistance(record->minDistance);
    if (record->setNewPauseTimings) motion.SetPauseTimings(record->minPause, record->maxPause);
}

} // namespace Vask
