#pragma once

#include "engine/object/Component.h"
#include "engine/object/Event.h"

namespace engine {

/// Remembers which widget is selected. It never moves the selection by itself and presses nothing: screens do.
class EventSystem : public Component {
public:
    /// Returns the first active one of the open scenes; null if there is none.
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
