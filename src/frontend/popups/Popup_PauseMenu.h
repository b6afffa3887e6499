#pragma once

#include "frontend/popups/Popup.h"
#include "frontend/widgets/MenuTypes.h"

#include <string>

namespace Vask {

class LevelData;
class PauseManager;

/// The menu over a level that stands still, and the menu at its end, which never closes. The PauseManager on its object
/// has the tags; what they do is here.
class Popup_PauseMenu : public Popup {
public:
    static constexpr std::string_view noStorybook = "NONE";     // a campaign ends, and a level follows all the same

    Ref<SceneObject> m_PauseHeader;
    Ref<engine::CanvasGroup> m_DarkeningCanvas;     // outside of it: it stays behind the question and the options

    // For the end screens, before they open it.
    bool m_ShowEndScreen = false;
    Ref<LevelData> m_NextLevelData;
    std::string m_StorybookPath;

    Ref<PauseManager> m_PauseManager;

    void Initalize() override;
    /// The tags leave first.
    void Close();
    void CloseRealy();
    void ShowDarkeningCanvas(bool fadeIn);
    /// It closes itself.
    bool HasScreenInFront() const;
    /// It is open, nothing but one of its own screens lies over it, and no way out has been taken.
    bool TakesPresses() const;
    /// The results or the game-over screen, which make room for the options.
    static void ShowEndScreen(bool show);

    // ---- the tags
    void OnResumeClick();
    void OnRestartClick();
    void OnBackToMenuClick();
    void OnOptionsClick();
    void OnNextLevelClick();
    // These open their screen, and close it when it is open.
    void OnSkillClick();
    void OnDifficultyClick();

    void Tick() override;

protected:
    void OnBeginOpen() override;
    void OnFullyOpened() override;
    void OnFullyClosed() override;

private:
    enum class Question { None, Restart, BackToMenu };

    bool HasStorybook() const { return !m_StorybookPath.empty() && m_StorybookPath != noStorybook; }
    bool BeginAction();
    void ToggleScreen(CanvasManager& screen, PauseTagType tag);
    void CloseScreens();
    void CoverEndScreen(bool cover);
    static Routine FadeEndScreen(Ref<engine::CanvasGroup> group, float target);
    void Ask(Question what);
    void ReadAnswer();
    void ForgetPrologue();
    Routine Restart();
    Routine LeaveForMenu();
    void ShowPrompts(bool show);
    void FadeDarkening();

    RoutineHandle covering;
    Question question = Question::None;
    bool m_BackToSplash = false;
    bool isClosing = false;                         // for good, not to make room
    bool isLeavingLevel = false;
    bool controlButtonsShown = false;
    float fadingTargetValue = 0;
    float stillHurrying = 0.5f;                     // seconds in which a press at a level's end is still meant for the results
};

} // namespace Vask
