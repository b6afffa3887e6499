/*
 * Turns a level's recorded camera events into lines for its timeline. WriteCameraScript groups
 * them by the element they follow, sorts each group by time and turns times since the element into
 * delays from one event to the next. ElementOf writes a single event.
 */
#include "tools/camera/CameraScript.h"

#include "database/levels/LevelData.h"
#include "engine/content/FieldData.h"

#include <algorithm>
#include <map>

namespace Vask {

using engine::Data;

// Returns an event as YAML for the timeline, without the fields that have their default value.
static std::string ElementOf(const EventData& record, std::optional<float> delay) {
    const engine::ClassInfo& type = engine::ClassInfo::Of(typeid(record));
    // Reads an empty event of the same type from content data, so that the defaults compared with
    // are those a reader fills in for missing fields.
    EventDataContainer blank;
    Data source = Data::EmptyMap();
    source.Set(type.name, Data::EmptyMap());
    engine::FieldReader reader;
    EventDataContainer::PrepareSource(source, reader);
    reader.Read(source, blank);
    const Data defaults = engine::WriteFields(*blank.eventData);

    Data fields = engine::WriteFields(record), element = Data::EmptyMap();
    std::erase_if(fields.Members(), [&](const Data::Member& field) { return field.value == defaults[field.key.Text()]; });
    element.Set(type.name, std::move(fields));
    if (delay) element.Set("delay", *delay);
    // JSON on one line is also valid YAML, so each event becomes one list item.
    return "- " + engine::ToJson(element) + "\n";
}

std::string WriteCameraScript(const LevelData& level) {
    // The map's key puts the groups in timeline order, by block and then by element.
    std::map<std::pair<std::size_t, std::size_t>, std::vector<const CamEventObject*>> places;
    for (const CamEventObject& event : level.camToolEvents) places[{event.blockIndex, event.previousElementIndex}].push_back(&event);

    std::string script;
    for (auto& [place, events] : places) {
        const auto [block, index] = place;
        if (block >= level.blocks.size() || index >= level.blocks[block].elements.size()) continue;
        std::ranges::stable_sort(events, {}, &CamEventObject::timeToPreviousEvent);
        // The group lasts as long as the element's old delay, or longer if the last event comes
        // later. With a delay of 5 and events at 1 and 3, the element gets 1 and the events 2
        // each, which is 5 again.
        const float end = std::max(level.blocks[block].elements[index].delay, events.back()->timeToPreviousEvent);
        script += engine::ToText("# Block ", block + 1, ", below its element ", index + 1, ", which gets `delay: ", events[0]->timeToPreviousEvent, "`");
        // Camera events after the last element of a block make the block longer. A smaller `delayToNext` makes up for that.
        if (const LevelBlockData& own = level.blocks[block]; index + 1 == own.elements.size() && own.delayCondition == DelayCondition::None)
            script += engine::ToText("; the block gets `delayToNext: ", std::max(own.delayToNext - end, 0.0f), "`");
        script += "\n";
        for (std::size_t i = 0; i < events.size(); ++i) {
            // The last event gets what is left until the end. Events at the same time give 0, and
            // then no delay is written.
            const float delay = (i + 1 < events.size() ? events[i + 1]->timeToPreviousEvent : end) - events[i]->timeToPreviousEvent;
            script += ElementOf(*events[i]->camEventContainer->eventData, delay > 0 ? std::optional(delay) : std::nullopt);
        }
    }
    return script;
}

} // namespace Vask
