#pragma once

#include "engine/object/Component.h"
#include "engine/object/Event.h"

namespace engine {

/// Remembers the selected widget: the one pressed last, unless a menu selects another. Selecting a widget does not press it.
class EventSystem : public Component {
public:
    /// Returns the first active EventSystem in the open scenes; null if there is none.
    static EventSystem* Current();

    Ref<SceneObject> firstSelected;
    Event<> onSelectionChanged;

    /// Returns the selected widget: firstSelected until SetSelected is called.
    SceneObject* Selected() const { return hasChosen ? selected.Get() : firstSelected.Get(); }
    void SetSelected(SceneObject* object);

private:
    Ref<SceneObject> selected;
    bool hasChosen = false;
};

} // namespace engine
