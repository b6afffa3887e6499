#pragma once

#include "frontend/popups/Popup.h"
#include "frontend/widgets/MenuTypes.h"

#include <string>

namespace Vask {

class LevelData;
class PauseManager;

/// The menu in a paused level, and at a level's end, where players cannot close it. This class has the actions of the tags; the
/// PauseManager on the same object shows the tags.
class Popup_PauseMenu : public Popup {
public:
    /// The value of m_StorybookPath at a campaign's end, where no story follows, but the outro level.
    static constexpr std::string_view noStorybook = "NONE";

    Ref<SceneObject> m_PauseHeader;
    Ref<engine::CanvasGroup> m_DarkeningCanvas;     // darkens the level, also while the options replace this menu

    // Set by the end screens before they open this menu.
    bool m_ShowEndScreen = false;
    Ref<LevelData> m_NextLevelData;
    std::string m_StorybookPath;                    // the story after a chapter's last level; empty after other levels

    Ref<PauseManager> m_PauseManager;

    void Initalize() override;
    /// Moves the tags out, and then calls CloseRealy.
    void Close();
    void CloseRealy();
    void ShowDarkeningCanvas(bool fadeIn);
    /// Whether the skill or the difficulty screen is open. Both close themselves when the player presses Back.
    bool HasScreenInFront() const;
    /// Whether the menu is open, with nothing over it but the skill or the difficulty screen, and the player is not leaving.
    bool TakesPresses() const;
    /// Shows or hides the results or the game-over screen, which make room for the options.
    static void ShowEndScreen(bool show);

    // ---- what each tag does
    void OnResumeClick();
    void OnRestartClick();
    void OnBackToMenuClick();
    void OnOptionsClick();
    void OnNextLevelClick();
    // Each of these two opens its screen, or closes it if it is open.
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
    float pressDelay = 0.5f;        // seconds until presses count at a level's end, as players may still be skipping the results
};

} // namespace Vask
