#pragma once

#include "frontend/popups/Popup.h"

namespace Vask {

class LevelData;

/// The menu over a level that stands still.
class Popup_PauseMenu : public Popup {
public:
    bool m_OpenSkillScreen = false;     // one of these screens is in front of it
    bool m_OpenDifficulty = false;
    bool m_ShowEndScreen = false;       // it opens as the menu at a level's end
    Ref<LevelData> m_NextLevelData;
    std::string m_StorybookPath;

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
