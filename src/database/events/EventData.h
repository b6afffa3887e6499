#pragma once

#include "core/types/EngineTypes.h"
#include "database/levels/LevelBlockElement.h"

#include <memory>
#include <string>

namespace engine {
class Data;
class FieldReader;
}

namespace Vask {

/// Base of the records behind a level's scripted events: Event_X plays EventData_X. Running events write into their
/// records, so every run of a level needs fresh ones. assets/README.md shows what their fields do.
struct EventData {
    float eventDuration = 0;            // seconds, here and in the next two
    float eventTransitionIn = 0;
    float eventTransitionOut = 0;
    float eventStartTime = 0;           // nothing in the game reads this
    bool waitForFinished = true;        // false: the next block does not wait for the event's end. Only some events heed this
    // Set by events that hold the timeline: the countdown of the `delay` after them stands still until they let it run.
    bool usesFlexiTime = false;
    bool conditionsForLevelExecutionAreMet = false;     // the event has let the countdown run

    virtual ~EventData() = default;
    /// Cleans up the record after editing, and always returns false. The game does not call it.
    virtual bool Validate() { return false; }

    bool AllowLevelExecution() const { return !usesFlexiTime || conditionsForLevelExecutionAreMet; }
};

/// An event in a level's timeline. Stored levels have it as JSON text with the number of its record class; when the level
/// is loaded, it becomes a record. Authors write `EventData_CamShake: {shakeStrength: STRONG}`.
struct EventDataContainer : ILevelBlockElement {
    std::shared_ptr<EventData> eventData;       // null if the content is wrong
    std::string eventData_serialized;
    int selectedEventDataType = 0;

    void OnBeforeSerialize();
    /// Makes the record from the text. Another call makes a fresh one.
    void OnAfterDeserialize();
    static void PrepareSource(engine::Data& source, engine::FieldReader& reader);

    bool AllowLevelExecution() const { return !eventData || eventData->AllowLevelExecution(); }
    bool Validate() { return eventData && eventData->Validate(); }
};

} // namespace Vask
