/*
 * Fills a bar with prompts or puts one Back button in its place. EnableBackButton lifts the block
 * on fades and then switches at once or through SwitchAfterSplash; the end of the fade sets the
 * block again through BlockTransition. ShowPrompts reads the container last given to
 * SetNewButtons, so that has to stay alive until another one or null replaces it.
 */
#include "frontend/widgets/MenuButtonPanel.h"

#include "core/VaskUtil.h"
#include "engine/object/Fields.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/widgets/MenuClickButton.h"
#include "input/ButtonSwapper.h"
#include "input/InputMaster.h"

namespace Vask {

FIELDS(ButtonTemplate, Component, m_ButtonText, m_ButtonSwap)
FIELDS(MenuButtonPanel, MenuElement, m_LeftPanel, m_RightPanel, m_LeftTemplate, m_RightTemplate, m_BackButton)

void ButtonTemplate::SetText(std::string_view key) {
    currentMakro = key;
    UpdateLanguage();
    ChangeTextColor(VaskUtil::Color_White);
}

void ButtonTemplate::ChangeTextColor(Color color) { m_ButtonText->color = color; }

void ButtonTemplate::UpdateLanguage() {
    if (!currentMakro.empty()) m_ButtonText->text = Language::Get(currentMakro);
}

static bool IsSplashWaiting() {
    Ref hub = MainMenuController::Instance();
    return hub && hub->m_PreSplash;
}

void MenuButtonPanel::Initialize() {
    MenuElement::Initialize();
    // The cast picks the overload that takes a canvas.
    m_BackButton->Initialize(static_cast<CanvasManager*>(nullptr));
}

void MenuButtonPanel::SetNewButtons(NavigationButtonContainer* container) {
    // Stored before the check, so that ShowPrompts still finds the container when the player
    // leaves the keyboard.
    m_CurrentButtonContainer = container;
    if (!container || InputMaster::LastInputType() == InputType::KEYBOARD) return;
    GenerateNewButtons(container->m_LeftButtons, m_CurLeftButton, m_LeftPanel.Get(), m_LeftTemplate.Get(), 1);
    GenerateNewButtons(container->m_RightButtons, m_CurRightButton, m_RightPanel.Get(), m_RightTemplate.Get(), -1);
}

void MenuButtonPanel::GenerateNewButtons(std::vector<NavigationButton>& buttons, Row& row, SceneObject* parent, const SceneObject* pattern,
                                         int step) {
    std::size_t shown = 0;
    int across = 0, up = 0;
    for (NavigationButton& button : buttons) {
        if (button.m_SwitchOnly) continue;
        if (shown == row.size()) row.push_back(engine::Instantiate(pattern, parent));
        // The first prompt takes place 0 even if it is not horizontal, so a horizontal one after
        // it starts one step on: at 250 in the left row, at -250 in the right.
        if (shown > 0 && across == 0) across = step;
        SceneObject& prompt = *row[shown++];
        prompt.SetActive(true);
        engine::RectTransform::Of(prompt).SetAnchoredPosition(button.m_Horizontal ? Vec2(across * 250, 0) : Vec2(0, up++ * 75));
        if (button.m_Horizontal) across += step;

        // Writes the prompt into the caller's container, so that entry refers to an object of this
        // row.
        button.m_BtnTemplate = prompt.Get<ButtonTemplate>();
        button.m_BtnTemplate->SetText(button.m_TextMacro);
        ButtonSwapper& glyph = *button.m_BtnTemplate->m_ButtonSwap;
        glyph.m_ButtonType = button.m_Type;
        glyph.Inizialize();
        glyph.SetNativeSize();
        glyph.object->SetLocalPosition(Vec3(0));
    }
    // Removes what is left over from a longer row before.
    for (; row.size() > shown; row.pop_back()) engine::Destroy(row.back().Get());
}

void MenuButtonPanel::EnableBackButton(bool enable) {
    // Has to come before the fades below, which do nothing while the block is set.
    m_BlockTransition = false;
    if (!enable) m_BackButton->Hide();
    // Otherwise an older request could still take effect after this one.
    Stop(waiting);
    if (IsSplashWaiting()) {
        waiting = Start(SwitchAfterSplash(enable));
    } else if (enable) {
        ShowBackButton();
        FadeOut(false, true);
    } else {
        ShowPrompts();
    }
}

Routine MenuButtonPanel::SwitchAfterSplash(bool toBackButton) {
    while (IsSplashWaiting()) co_await NextFrame();
    // The player may have changed the device during the wait. The Back button belongs to the
    // keyboard and the prompts to other input, so a request that no longer fits is dropped.
    if (toBackButton != (InputMaster::LastInputType() == InputType::KEYBOARD)) co_return;
    if (!toBackButton) co_return ShowPrompts();
    ShowBackButton();
    FadeOut();
}

void MenuButtonPanel::ShowPrompts() {
    SetNewButtons(m_CurrentButtonContainer);
    FadeIn();
}

void MenuButtonPanel::ShowBackButton() {
    ChangeBackButtonText(true);
    Ref hub = MainMenuController::Instance();
    if (!hub || hub->m_CurrentMenuType != MenuType::SPLASH) m_BackButton->Show();
}

void MenuButtonPanel::ChangeBackButtonText(bool back) {
    if (back) m_BackButton->ChangeTextMakro("T_CONTROLS_BACK");
    else m_BackButton->Hide();
}

bool MenuButtonPanel::FadeIn(bool skipDelay, bool, float duration) {
    // Prompts and Back button exclude each other, which is why EnableBackButton hides the button
    // before the prompts fade in.
    if (m_BackButton->IsVisible || m_BlockTransition) return false;
    OnTransitionInEnd.AddUnique(this, &MenuButtonPanel::BlockTransition);
    return MenuElement::FadeIn(skipDelay, false, duration);
}

bool MenuButtonPanel::FadeOut(bool skipDelay, bool force) {
    if (m_BlockTransition) return false;
    OnTransitionOutEnd.AddUnique(this, &MenuButtonPanel::BlockTransition);
    return MenuElement::FadeOut(skipDelay, force);
}

void MenuButtonPanel::BlockTransition() {
    // Both are removed, whichever fade has ended, so a listener left from a fade that was refused
    // cannot block a later one.
    OnTransitionInEnd.Remove(this, &MenuButtonPanel::BlockTransition);
    OnTransitionOutEnd.Remove(this, &MenuButtonPanel::BlockTransition);
    m_BlockTransition = true;
}

} // namespace Vask
