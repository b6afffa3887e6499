#pragma once

#include "frontend/widgets/CanvasManager.h"
#include "frontend/widgets/MenuTypes.h"

#include <string>

namespace engine {
class AudioListener;
class Image;
class RectTransform;
class Sprite;
class Text;
}

namespace Vask {

class MenuButtonPanel;

/// The one screen that stays while the other menu screens change. It holds what they share: the profile, the navigation bar and
/// the column of tags.
class ConsistentCanvasManager : public CanvasManager {
public:
    Ref<MenuElement> m_ProfilePanel;
    Ref<engine::Text> m_PlayerLevel;
    Ref<engine::Image> m_PlayerXpBar;
    Ref<MenuButtonPanel> m_ButtonPanel;
    Ref<SceneObject> m_FirstDummyMenuTag;       // a plain rectangle where the first tag belongs

    Ref<engine::RectTransform> m_FirstRectTransform;
    Ref<engine::Sprite> UserProfilePicture;     // of the user who is signed in on the platform
    std::string UserName;

    void Initialize(bool forceReinitialize, const MenuTagReference* tagReference) override;
    void TransitionIn(bool withMenuTags) override;
    /// Moves the tags out. The profile and the navigation bar stay.
    void TransitionOut(const Elements& ignoreElements) override;
    void TransitionInDelayed(float delay) { Start(After(delay, &ConsistentCanvasManager::ComeInWithTags)); }

    void ShowNavigationPanel();
    void ShowNavigationPanelDelayed(float delay) { Start(After(delay, &ConsistentCanvasManager::ShowNavigationPanel)); }
    void HideNavigationPanel();
    void HideNavigationPanel(bool showBackButton);
    /// Null changes nothing.
    void ChangeNavigationButtons(NavigationButtonContainer* container);
    /// Writes "Back" on the Back button if `back` is true, otherwise hides the button.
    void ChangeBackButtonText(bool back);
    void EndBackHighlight();
    void OnLastInputChanged(InputType newType);

    void ShowProfilePanel();
    void HideProfilePanel();
    void InitializePlayerStats();
    void UpdateXpBar();

    void Tick() override;

protected:
    bool StaysInPlace(const MenuElement& element) const override;

private:
    Routine After(float delay, void (ConsistentCanvasManager::*step)());
    void ComeInWithTags() { TransitionIn(true); }

    bool wantsProfile = false;
};

} // namespace Vask
