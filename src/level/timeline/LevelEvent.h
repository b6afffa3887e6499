#pragma once

#include "core/update/UpdateBase.h"

#include <memory>
#include <vector>

namespace Vask {

struct EventData;

/// An event of the level's timeline, which plays one record: Event_CamShake plays EventData_CamShake. It is made before the
/// level starts, begins with Initialize, does its work there and in UpdateMe, and reports its end with OnEventFinished. The
/// timeline can wait for that end. If a routine of the event fails, the event is ended, so that the level can go on.
class LevelEvent : public UpdateBaseMono {
public:
    /// Starts the event. If `eventData` is given, and its `waitForFinished` is off, OnEventFinished ignores its `duration`, and
    /// FinishEvent is called at once. Routines that the event has started still run to their end.
    virtual void Initialize(const std::shared_ptr<EventData>& eventData);

    /// Reports that the event is over in `duration` seconds. Only the first report counts.
    virtual void OnEventFinished(float duration);
    /// Lets the timeline go on after `delay` seconds, while the event goes on with its work.
    void FinishForLevelexecution(float delay);
    /// Lets the timeline go on at once. Routines of the event still run to their end.
    void FinishForLevelexecution();
    /// Ends the event from outside: stops its routines, and calls GiveBack.
    void ForceFinish();

    void OnFirstTick() override;
    void UpdateMe() override;

protected:
    /// Starts a routine that does the event's work. If the routine fails, ForceFinish ends the event.
    engine::RoutineHandle Start(Routine work);
    /// Called when the reported time is over, but not by ForceFinish. Events override it to clean up.
    virtual void FinishEvent();
    /// Called by ForceFinish. Events override it to undo what would otherwise outlast them, such as slow motion or control of the
    /// players' aircraft. May be called when there is nothing to undo.
    virtual void GiveBack() {}
    /// Lets the timeline go on, if this event holds it.
    virtual void LetTimelineGoOn() const {}

    /// Waits on the timeline's clock, which stands still in a pause.
    static engine::Wait Wait(float seconds);

    float finishTimer = 0;              // seconds since the end was reported
    bool eventActive = false;

private:
    Routine Perform(Routine work);
    bool HasFailed() const;

    std::vector<engine::RoutineHandle> routines;
    int unfinished = 0;                 // routines that still run or have failed
    float finishDuration = 0;
    bool setFinish = false;             // the end was reported. Never reset, so an event cannot run twice
    bool waitForFinish = true;
    // Set by FinishForLevelexecution(delay). The timeline goes on after the delay, but FinishEvent is not called, because the
    // event still works.
    bool finishButStayEnabled = false;
};

/// The base of all events, which gives them their record. With `decidesWaiting`, the record can switch off `waitForFinished`:
/// then the event is over as soon as it calls OnEventFinished, whatever `duration` it passes.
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
    /// Pauses the countdown of the delay that follows this event in the timeline, until LetTimelineGoOn.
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
