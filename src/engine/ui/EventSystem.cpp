/*
 * Stores the selection and reports real changes only.
 */
#include "engine/ui/EventSystem.h"

#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"

namespace engine {

FIELDS(EventSystem, Component, firstSelected)

EventSystem* EventSystem::Current() { return FindAnywhere<EventSystem>(); }

void EventSystem::SetSelected(SceneObject* object) {
    const bool isSame = Selected() == object;
    selected = object;
    // Holds for null too, so clearing the selection does not bring firstSelected back.
    hasChosen = true;
    if (!isSame) onSelectionChanged();
}

} // namespace engine
