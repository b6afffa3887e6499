#pragma once

#include "frontend/popups/Popup.h"

namespace Vask {

/// For developers, over a level that stands still.
class Popup_DebugMenu : public Popup {
public:
    Ref<SceneObject> m_SkillScreen;     // in front of its list while it is active

    void Close();
    void CloseSkills();
};

} // namespace Vask
