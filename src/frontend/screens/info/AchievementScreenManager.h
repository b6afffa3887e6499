#pragma once

#include "content/platform/UserManager.h"
#include "frontend/screens/info/InstructionElement.h"

namespace engine {
class Image;
class Sprite;
class Text;
}

namespace Vask {

class AchievementScreenManager;
class MenuClickButton;

/// The card of an achievement.
class AchievementTemplate : public Component {
public:
    Ref<engine::CanvasGroup> m_CanvasGroup;
    Ref<engine::Image> m_AchievementBox, m_Frame, m_Icon;
    Ref<engine::Image> m_ProgressBar;
    Ref<engine::Text> m_Title, m_Description, m_Progress;
    Ref<engine::Image> americanFlag, axisFlag;      // shown if only the flag's campaign can earn the achievement
    std::string m_AvmIdentifier;

    /// Updates the card from the profile. An unknown identifier leaves a gap.
    void Show(const AchievementScreenManager& screen);
};

/// What the player has achieved, a page of cards at a time.
class AchievementScreenManager : public PagedScreen {
public:
    struct AchievementPage {
        std::vector<std::string> m_AchievementIdentifier;       // "NONE" for a gap
    };

    std::vector<AchievementPage> m_Pages;
    Ref<engine::Template> m_PagePrefab, m_AchievementPrefab;
    Color m_LockedBoxColor, m_UnlockedBoxColor;
    Ref<engine::Sprite> m_BronceFrame, m_SilverFrame, m_GoldFrame;
    Ref<MenuClickButton> m_SystemAchievementButton;             // may be missing

    /// Opens the platform's own list of achievements. If the platform's user is not signed in, signs the user in first.
    void OpenSystemAchievementScreen();

    void TransitionIn(bool withMenuTags) override;
    void TransitionOut(const Elements& ignoreElements) override;

protected:
    void FillPages() override;

private:
    using Profile = UserManager::Profile;

    void OnUserSignedIn(Profile* profile, bool success);
    void OpenAchievementSystemUI();
    void OnUserSignedOut(Profile*, bool);
    void OnAchievementSystemUiClosed(Profile*, bool);

    std::vector<Ref<AchievementTemplate>> m_Avms;
};

} // namespace Vask
