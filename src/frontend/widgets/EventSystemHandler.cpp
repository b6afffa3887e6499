/*
 * Switches the menu between selection by direction and selection by click. Tick sets m_KeyInput
 * from the input of the frame, SetCurrentGameObject obeys it, and m_LastSelected bridges the time
 * in which nothing is selected. OnCreate finds the event system that the other methods work on.
 */
#include "frontend/widgets/EventSystemHandler.h"

#include "engine/input/Input.h"
#include "engine/object/Fields.h"
#include "engine/object/Scene.h"
#include "engine/ui/EventSystem.h"

namespace Vask {

FIELDS(EventSystemHandler, UpdateBaseMono, m_EventSystem)

void EventSystemHandler::OnCreate() {
    Singleton::OnCreate();
    if (!m_EventSystem) m_EventSystem = object->GetOrAdd<engine::EventSystem>();
    m_InMenu = object->Scene()->name.find("MainMenu") != std::string::npos;
    m_LastSelected = m_EventSystem->firstSelected;
}

SceneObject* EventSystemHandler::GetCurrentSelected() const { return m_EventSystem->Selected(); }

void EventSystemHandler::SetCurrentGameObject(SceneObject* selected) {
    m_EventSystem->SetSelected(m_KeyInput ? selected : nullptr);
    if (!m_KeyInput) m_LastSelected = selected;
}

void EventSystemHandler::SetFirstGameObject(SceneObject* first) {
    if (m_EventSystem) m_EventSystem->firstSelected = m_LastSelected = first;
}

void EventSystemHandler::Tick() {
    using engine::Input;
    if (!m_InMenu) return;
    // Readings below 0.1 count as a stick at rest. A held direction wins over a click in the same
    // frame.
    if (std::abs(Input::Axis("Horizontal")) >= 0.1f || std::abs(Input::Axis("Vertical")) >= 0.1f) {
        m_KeyInput = true;
        // The listeners run before the selection is read, so an object they select here is the one
        // remembered.
        OnSelectionChange();
        if (SceneObject* selected = GetCurrentSelected()) m_LastSelected = selected;
        else m_EventSystem->SetSelected(m_LastSelected ? m_LastSelected.Get() : m_EventSystem->firstSelected.Get());
    } else if (Input::WentDown(engine::Key::MouseLeft) || Input::WentDown(engine::Key::MouseRight)) {
        m_KeyInput = false;
    }
}

} // namespace Vask
