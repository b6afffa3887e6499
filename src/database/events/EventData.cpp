/*
 * Turns the record of an event into text plus a type number and back, so that one container can
 * store events of different classes. ContainerSerializer does the work in both directions and for
 * packing.
 */
#include "database/events/EventData.h"

#include "database/RecordTypes.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(EventData, void, eventDuration, eventTransitionIn, eventTransitionOut, eventStartTime, waitForFinished,
       usesFlexiTime, conditionsForLevelExecutionAreMet)
FIELDS(EventDataContainer, void, eventData_serialized, selectedEventDataType)

void EventDataContainer::OnBeforeSerialize() {
    // A container without a record keeps the text and number it already has.
    if (!eventData) return;
    eventData_serialized = ContainerSerializer::SerializeEventData(*eventData);
    selectedEventDataType = TypeIndexOf(*eventData);
}

void EventDataContainer::OnAfterDeserialize() {
    if (eventData_serialized.empty()) return;
    // Replaces the pointer only; whoever still holds the previous record keeps that one.
    eventData = ContainerSerializer::DeSerializeEventData(eventData_serialized, selectedEventDataType);
}

void EventDataContainer::PrepareSource(engine::Data& source, engine::FieldReader& reader) {
    // The compiler does not check these two names against the members, so rename them together.
    ContainerSerializer::PackEventData(source, reader, "eventData_serialized", "selectedEventDataType");
}

} // namespace Vask
