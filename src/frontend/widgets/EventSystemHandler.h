#pragma once

#include "core/Singleton.h"
#include "engine/object/Event.h"

namespace engine {
class EventSystem;
}

namespace Vask {

/// Keeps an object selected in the main menu while keys or a pad are used. After a click, SetCurrentGameObject selects nothing,
/// but remembers the object. The next press of a direction selects it.
class EventSystemHandler : public Singleton<EventSystemHandler> {
public:
    Ref<engine::EventSystem> m_EventSystem;     // null: the one on this object
    engine::Event<> OnSelectionChange;          // fired in every frame in which a direction is held

    SceneObject* GetCurrentSelected() const;
    /// Selects the object or, after a click, selects nothing and remembers the object.
    void SetCurrentGameObject(SceneObject* selected);
    void SetFirstGameObject(SceneObject* first);

    void OnCreate() override;
    void Tick() override;

private:
    Ref<SceneObject> m_LastSelected;
    bool m_InMenu = false;
    bool m_KeyInput = true;
};

} // namespace Vask
