#pragma once

#include "frontend/screens/aircraft/AircraftAttributeTemplate.h"

namespace engine {
struct PointerEvent;
}

namespace Vask {

class AircraftScreenManager;
struct AircraftSaveData;

/// A cell of the hangar's grid.
class MenuAircraftButton : public Component {
public:
    Ref<engine::Image> m_ButtonFrame, m_AircraftImage;
    Ref<SceneObject> m_Lock;
    Ref<engine::CanvasGroup> m_ExclamationMark;
    AttributeContainer m_PositiveAttribute, m_NegativeAttribute;

    std::string m_AircraftID;           // empty in an empty cell
    int m_ButtonPos = 0;                // place in the grid, counted row by row

    void Initialize(std::string aircraftId, AircraftScreenManager& screenManager, int position);
    /// Updates the picture, the lock and the exclamation mark from the profile.
    void Reinitialize();
    bool Selecteable() const { return !m_AircraftID.empty(); }
    /// Called when a cursor reaches the button: the aircraft is no longer new.
    void MarkSeen();
    /// Gives the pilot this aircraft, and returns true. If the aircraft is locked, tells how to unlock it instead.
    bool Press(WINGMAN_NAME pilot);

private:
    /// Null if the aircraft's content is not installed.
    const DatabaseOrganizer::AbstractAircraftData* Entry() const;
    AircraftSaveData* Record() const;
    void OnHighlightStart(const engine::PointerEvent&);
    void OnClick(const engine::PointerEvent&);

    Ref<AircraftScreenManager> m_ScreenManager;
    RoutineHandle m_InputAnimation;
};

} // namespace Vask
