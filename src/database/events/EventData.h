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
/// records, so every run of a level needs fresh ones.
struct EventData {
    float eventDuration = 0;            // seconds, all four
    float eventTransitionIn = 0;
    float eventTransitionOut = 0;
    float eventStartTime = 0;
    bool waitForFinished = true;        // the timeline waits for the event's end
    bool usesFlexiTime = false;         // the timeline stands still until the event lets it go on
    bool conditionsForLevelExecutionAreMet = false;     // it has let it go on

    virtual ~EventData() = default;
    /// Tidies the record for those who edit content.
    virtual bool Validate() { return false; }

    bool AllowLevelExecution() const { return !usesFlexiTime || conditionsForLevelExecutionAreMet; }
};

/// Holds an event record in a level: as text with the number of its class while the level is stored, as a record after.
/// Authors write `EventData_CamShake: {shakeStrength: STRONG}`.
struct EventDataContainer : ILevelBlockElement {
    std::shared_ptr<EventData> eventData;       // none where content is wrong
    std::string eventData_serialized;
    int selectedEventDataType = 0;

    void OnBeforeSerialize();
    /// Makes the record from the text; once more for a fresh one.
    void OnAfterDeserialize();
    static void PrepareSource(engine::Data& source, engine::FieldReader& reader);

    bool AllowLevelExecution() const { return !eventData || eventData->AllowLevelExecution(); }
    bool Validate() { return eventData && eventData->Validate(); }
};

} // namespace Vask
