#pragma once

#include "core/update/UpdateBase.h"

#include <memory>
#include <vector>

namespace Vask {

struct EventData;

/// An event of the level's timeline, which plays one record: Event_CamShake plays EventData_CamShake. It stands in the
/// level from the start, begins with Initialize, does its work there and in UpdateMe, and reports its end with
/// OnEventFinished. The timeline can wait for it until then, and never for one whose routine has failed.
class LevelEvent : public UpdateBaseMono {
public:
    /// With a record, only that says whether the timeline waits for the end.
    virtual void Initialize(const std::shared_ptr<EventData>& eventData);

    /// It is over in this many seconds; a second report counts for nothing.
    virtual void OnEventFinished(float duration);
    /// The timeline goes on after these seconds, and the event with its work.
    void FinishForLevelexecution(float delay);
    /// The same at once, for an event that has done all but its clean-up.
    void FinishForLevelexecution();
    /// Ends it from outside, with its routines.
    void ForceFinish();

    void OnFirstTick() override;
    void UpdateMe() override;

protected:
    /// Its work. Should that fail, the event gives back what it holds, and ends.
    engine::RoutineHandle Start(Routine work);
    /// Where an event cleans up after itself.
    virtual void FinishEvent();
    /// What a forced end has to undo: blocks, slow motion, who is out of place. It may be called when nothing is held.
    virtual void GiveBack() {}
    /// Whoever holds the timeline does so no longer.
    virtual void LetTimelineGoOn() const {}

    /// Seconds of the level, which stand still when it does.
    static engine::Wait Wait(float seconds);

    float finishTimer = 0;              // seconds since the end was reported
    bool eventActive = false;

private:
    Routine Perform(Routine work);
    bool HasFailed() const;

    std::vector<engine::RoutineHandle> routines;
    int unfinished = 0;                 // of them; more than still run when one has failed
    float finishDuration = 0;
    bool setFinish = false;             // for good: who is started a second time only ends
    bool waitForFinish = true;
    bool finishButStayEnabled = false;
};

/// What all events but the oddest derive from. With `decidesWaiting` their record says whether the timeline waits.
template<class Record, bool decidesWaiting = false>
class LevelEventOf : public LevelEvent {
public:
    void Initialize(const std::shared_ptr<EventData>& eventData) final {
        record = std::static_pointer_cast<Record>(eventData);
        LevelEvent::Initialize(decidesWaiting ? eventData : nullptr);
        Begin();
    }

protected:
    virtual void Begin() = 0;
    /// The delay after its element stands still from the one until the other.
    void HoldTimeline() const {
        Written().usesFlexiTime = true;
        Written().conditionsForLevelExecutionAreMet = false;
    }
    void LetTimelineGoOn() const final {
        if (record) Written().conditionsForLevelExecutionAreMet = true;
    }

    std::shared_ptr<const Record> record;

private:
    Record& Written() const { return const_cast<Record&>(*record); }
};

} // namespace Vask
