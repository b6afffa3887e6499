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
    int m_ButtonPos = 0;                // row by row

    void Initialize(std::string aircraftId, AircraftScreenManager& screenManager, int position);
    /// Shows what the profile says now.
    void Reinitialize();
    bool Selecteable() const { return !m_AircraftID.empty(); }
    /// A cursor is on it: it is new no more.
    void MarkSeen();
    /// True when the pilot flies it now. A locked one tells how it is won.
    bool Press(WINGMAN_NAME pilot);

private:
    /// Null for an aircraft of a content that is not installed.
    const DatabaseOrganizer::AbstractAircraftData* Entry() const;
    AircraftSaveData* Record() const;
    void OnHighlightStart(const engine::PointerEvent&);
    void OnClick(const engine::PointerEvent&);

    Ref<AircraftScreenManager> m_ScreenManager;
    RoutineHandle m_InputAnimation;
};

} // namespace Vask
