#pragma once

#include "core/update/InitializableBehaviour.h"

#include <functional>
#include <unordered_map>
#include <vector>

namespace Vask {

class LevelData;
class LevelEvent;
struct EventData;
struct EventDataContainer;
struct LevelBlockData;

/// Makes an event for every record in the level's timeline, starts it when its turn comes, and knows which events are
/// running.
class EventManager : public InitializableBehaviour<Ref<LevelData>> {
public:
    /// Starts the event of a timeline element. Does nothing for null, or if there is no event class for the record.
    void TriggerEvent(const EventDataContainer* eventDataContainer);
    /// Starts an event that is not in the timeline.
    void PlayOnce(const std::shared_ptr<EventData>& eventData);
    /// Called by an event for which the timeline need not wait any longer.
    void OnEventFinished(const LevelEvent* event);

    bool eventsInQueue() const { return !currentlyRunningEvents.empty(); }
    int amountEventsInQueue() const { return int(currentlyRunningEvents.size()); }

    /// Ends the events for which the timeline may still wait, the newest first, except for those that are spared.
    void ForceFinishAll(const std::function<bool(const LevelEvent&)>& isSpared = {});
    /// Makes the events of a block anew, so that it can be played again: an event that has ended cannot begin again.
    void RenewEvents(const LevelBlockData& block);

protected:
    Routine InitializeInternalAsync(Ref<LevelData> levelData) override;

private:
    void MakeEvent(const EventDataContainer& container);
    void Begin(const Ref<LevelEvent>& event, const std::shared_ptr<EventData>& eventData);

    Ref<SceneObject> eventDataPoolParent;                   // all events are components of this object
    std::unordered_map<int, Ref<LevelEvent>> eventPool;     // by the instance ID of their container
    std::vector<Ref<LevelEvent>> currentlyRunningEvents;    // in the order in which they were started
};

} // namespace Vask
