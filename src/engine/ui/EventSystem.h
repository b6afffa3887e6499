#pragma once

#include "engine/object/Component.h"
#include "engine/object/Event.h"

namespace engine {

/// Remembers which widget is selected. It never moves the selection by itself and presses nothing: screens do.
class EventSystem : public Component {
public:
    /// The first one switched on; null when no scene has one.
    static EventSystem* Current();

    Ref<SceneObject> firstSelected;
    Event<> onSelectionChanged;

    /// The first one until something was chosen.
    SceneObject* Selected() const { return hasChosen ? selected.Get() : firstSelected.Get(); }
    void SetSelected(SceneObject* object);

private:
    Ref<SceneObject> selected;
    bool hasChosen = false;
};

} // namespace engine
