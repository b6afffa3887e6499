#pragma once

#include "frontend/widgets/MenuElement.h"
#include "frontend/widgets/MenuTypes.h"
#include "story/text/Language.h"

namespace Vask {

class ButtonSwapper;
class MenuClickButton;

/// A prompt: the picture of a button, and what it does.
class ButtonTemplate : public Component, public ILocalized {
public:
    Ref<engine::Text> m_ButtonText;
    Ref<ButtonSwapper> m_ButtonSwap;
    std::string currentMakro;

    void SetText(std::string_view key);
    void ChangeTextColor(Color color);
    void UpdateLanguage();
    void ShowInCurrentLanguage() override { UpdateLanguage(); }
};

/// The bar at the foot of the main menu: prompts for a pad, or else one Back button. After a fade, FadeIn and FadeOut do nothing
/// until EnableBackButton is called.
class MenuButtonPanel : public MenuElement {
public:
    Ref<SceneObject> m_LeftPanel, m_RightPanel;
    Ref<SceneObject> m_LeftTemplate, m_RightTemplate;       // inactive; copied for each prompt
    Ref<MenuClickButton> m_BackButton;

    void Initialize() override;
    /// Shows these prompts if a pad is used. The caller owns the container.
    void SetNewButtons(NavigationButtonContainer* container);
    /// Shows the Back button, or with false the prompts. While the title screen waits for the player's first
    /// press, the change waits, too.
    void EnableBackButton(bool enable);
    /// Shows the Back button, except in the title screen's menu.
    void ShowBackButton();
    /// Writes "Back" on the Back button if `back` is true, otherwise hides the button.
    void ChangeBackButtonText(bool back);
    void BlockTransition();

    bool FadeIn(bool skipDelay = false, bool skipShownCheck = false, float duration = -1) override;
    bool FadeOut(bool skipDelay = false, bool force = false) override;

private:
    using Row = std::vector<Ref<SceneObject>>;

    Routine SwitchAfterSplash(bool toBackButton);
    void ShowPrompts();
    static void GenerateNewButtons(std::vector<NavigationButton>& buttons, Row& row, SceneObject* parent, const SceneObject* pattern, int step);

    Row m_CurLeftButton, m_CurRightButton;
    NavigationButtonContainer* m_CurrentButtonContainer = nullptr;
    RoutineHandle waiting;
};

} // namespace Vask
