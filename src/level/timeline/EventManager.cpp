/*
 * Keeps one event component ready for each timeline record that has an event class, and starts it
 * on demand. Loading fills `eventPool`, keyed by the container's instance ID; TriggerEvent finds
 * the event there and Begin initializes it. Started events stay in `currentlyRunningEvents` until
 * they report back through OnEventFinished. That list answers whether the timeline still has to
 * wait, and ForceFinishAll works from it.
 */
#include "level/timeline/EventManager.h"

#include "core/types/SkillLabel.h"
#include "database/RecordTypes.h"
#include "database/events/EventData_Units.h"
#include "database/levels/LevelData.h"
#include "engine/base/Log.h"
#include "engine/object/Fields.h"
#include "level/timeline/LevelEvent.h"
#include "skills/active/RocketShotsSkill.h"

#include <algorithm>

namespace Vask {

FIELDS(EventManager, InitializableBehaviourBase)

Routine EventManager::InitializeInternalAsync(Ref<LevelData> levelData) {
    if (!eventDataPoolParent) {
        eventDataPoolParent = SceneObject::Make("EventDataPoolParent", object);
        eventDataPoolParent->SetLocalPosition(Vec3(-42));
    }
    for (const LevelBlockData& block : levelData->blocks)
        for (const LevelBlockElement& element : block.elements)
            if (element.event) MakeEvent(*element.event);
    co_return;
}

void EventManager::MakeEvent(const EventDataContainer& container) {
    if (!container.eventData) return;
    const auto* unlock = dynamic_cast<const EventData_SkillUnlock*>(container.eventData.get());
    // This setup is done when the event is made, not when the skill is unlocked, so it also runs
    // again when a block is renewed.
    if (unlock && unlock->skillLabel == SkillLabel::ROCKET_SHOTS) RocketShotsSkill::SkillUnlockSetup();
    if (const auto* eventClass = RuntimeTypeOf(*container.eventData))
        eventPool[container.GetInstanceID()] = static_cast<LevelEvent*>(eventDataPoolParent->Add(*eventClass));
    else engine::LogWarning("The level goes on without its ", engine::ClassInfo::Of(typeid(*container.eventData)).name);
}

void EventManager::RenewEvents(const LevelBlockData& block) {
    for (const LevelBlockElement& element : block.elements) {
        if (!element.event) continue;
        const auto former = eventPool.find(element.event->GetInstanceID());
        // The old component must be destroyed before its entry is replaced; otherwise it would
        // stay on the shared object, out of reach of the pool.
        if (former != eventPool.end() && former->second) engine::Destroy(former->second.Get());
        MakeEvent(*element.event);
    }
}

void EventManager::TriggerEvent(const EventDataContainer* eventDataContainer) {
    if (!eventDataContainer) return;
    const auto found = eventPool.find(eventDataContainer->GetInstanceID());
    // Records without an event class have no entry. They were logged while loading and are skipped
    // here.
    if (found == eventPool.end()) return;
    Begin(found->second, eventDataContainer->eventData);
}

// Starts the event. If that fails, ends the event, because it may have stopped units or the timeline, or slowed down time.
void EventManager::Begin(const Ref<LevelEvent>& event, const std::shared_ptr<EventData>& eventData) {
    try {
        event->Initialize(eventData);
    } catch (...) {
        event->ForceFinish();
        // The caller still gets the exception, and the failed event is not added to the running
        // ones.
        throw;
    }
    currentlyRunningEvents.push_back(event);
}

void EventManager::PlayOnce(const std::shared_ptr<EventData>& eventData) {
    const auto* eventClass = RuntimeTypeOf(*eventData);
    if (!eventClass) return;
    // Not entered in `eventPool`, so each call makes a new component and RenewEvents does not
    // replace it. The parent object must exist, so the manager has to be initialized first.
    auto* event = static_cast<LevelEvent*>(eventDataPoolParent->Add(*eventClass));
    Begin(event, eventData);
}

void EventManager::OnEventFinished(const LevelEvent* event) {
    const auto first = std::ranges::find_if(currentlyRunningEvents, [&](const Ref<LevelEvent>& running) { return running == event; });
    // An event that is not in the list is ignored, so a repeated report does no harm.
    if (first != currentlyRunningEvents.end()) currentlyRunningEvents.erase(first);
}

void EventManager::ForceFinishAll(const std::function<bool(const LevelEvent&)>& isSpared) {
    // Goes through a copy, because an event that ends may call OnEventFinished, which erases from
    // the original list. With A, B and C running and B spared, C ends first, then A.
    const auto running = currentlyRunningEvents;
    for (auto event = running.rbegin(); event != running.rend(); ++event)
        if (*event && !(isSpared && isSpared(**event))) (*event)->ForceFinish();
}

} // namespace Vask
