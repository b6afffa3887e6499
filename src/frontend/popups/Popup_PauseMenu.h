#pragma once

#include "frontend/popups/Popup.h"
#include "frontend/widgets/MenuTypes.h"

#include <string>

namespace Vask {

class LevelData;
class PauseManager;

/// The pause menu, and the menu at a level's end, which never closes. The PauseManager on the same object shows the tags; this
/// class has their actions.
class Popup_PauseMenu : public Popup {
public:
    static constexpr std::string_view noStorybook = "NONE";     // in place of the path at a campaign's end: a level follows

    Ref<SceneObject> m_PauseHeader;
    Ref<engine::CanvasGroup> m_DarkeningCanvas;     // not a child, so that it stays behind the question and the options

    // Set by the end screens before they open this menu.
    bool m_ShowEndScreen = false;
    Ref<LevelData> m_NextLevelData;
    std::string m_StorybookPath;

    Ref<PauseManager> m_PauseManager;

    void Initalize() override;
    /// Calls CloseRealy when the tags have left.
    void Close();
    void CloseRealy();
    void ShowDarkeningCanvas(bool fadeIn);
    /// Whether the skill or the difficulty screen is open. Both read Back themselves.
    bool HasScreenInFront() const;
    /// Whether the menu is open, with nothing over it but the skill or the difficulty screen, and the player is not leaving.
    bool TakesPresses() const;
    /// Shows or hides the results or the game-over screen, which make room for the options.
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
    bool isClosing = false;                         // for good, not only to make room for another popup
    bool isLeavingLevel = false;
    bool controlButtonsShown = false;
    float fadingTargetValue = 0;
    float stillHurrying = 0.5f;                     // seconds in which a press at a level's end is still meant for the results
};

} // namespace Vask
