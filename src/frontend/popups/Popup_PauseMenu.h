#pragma once

#include "frontend/popups/Popup.h"

namespace Vask {

/// The menu over a level that stands still.
class Popup_PauseMenu : public Popup {
public:
    bool m_OpenSkillScreen = false;     // one of these screens is in front of it
    bool m_OpenDifficulty = false;

    void Close();
    void OnResumeClick();
    /// The difficulty screen closes itself with it. So far this menu has no such screen.
    void OnDifficultyClick() {}
    /// What lies behind the menu.
    void ShowDarkeningCanvas(bool fadeIn);

protected:
    void OnBeginOpen() override;
    void OnFullyClosed() override;
};

} // namespace Vask
