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

/// Has an event ready for every record in the level's timeline, starts it when its turn comes, and knows which are running.
class EventManager : public InitializableBehaviour<Ref<LevelData>> {
public:
    /// Nothing happens for null, and for a record that nobody plays.
    void TriggerEvent(const EventDataContainer* eventDataContainer);
    /// One that is not in the timeline, now.
    void PlayOnce(const std::shared_ptr<EventData>& eventData);
    void OnEventFinished(const LevelEvent* event);

    bool eventsInQueue() const { return !currentlyRunningEvents.empty(); }
    int amountEventsInQueue() const { return int(currentlyRunningEvents.size()); }

    /// Ends what is running, the newest first, but for those that are spared.
    void ForceFinishAll(const std::function<bool(const LevelEvent&)>& isSpared = {});
    /// Lets a block be played once more: events that have ended do not begin again.
    void RenewEvents(const LevelBlockData& block);

protected:
    Routine InitializeInternalAsync(Ref<LevelData> levelData) override;

private:
    void MakeEvent(const EventDataContainer& container);
    void Begin(const Ref<LevelEvent>& event, const std::shared_ptr<EventData>& eventData);

    Ref<SceneObject> eventDataPoolParent;                   // carries them all
    std::unordered_map<int, Ref<LevelEvent>> eventPool;     // by the number of their container
    std::vector<Ref<LevelEvent>> currentlyRunningEvents;    // in the order in which they were started
};

} // namespace Vask
