/*
 * Switches a button between a clickable state and one that only shows the pad's prompt. Initialize
 * hooks up the pointer events and leaves the button in the second state; EnableClickButton changes
 * it later. IsClickButton, set in SetClickable, is what the highlight and click handlers check
 * before they act.
 */
#include "frontend/widgets/ClickButton.h"

#include "audio/MainMenuSoundHandler.h"
#include "core/VaskUtil.h"
#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventTrigger.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "frontend/widgets/MenuMotions.h"
#include "input/ButtonSwapper.h"

namespace Vask {

FIELDS(ClickButton, Component, m_GamepadButton, m_ClickButtonHighlight, m_ClickButtonNonHighlight, m_ButtonText, m_ButtonContent,
       m_HideContent, m_PlaysSounds)

void ClickButton::Initialize(const ClickEvent& clickEvent, Color textHighlightColor) {
    // Stored ahead of the check below, so a repeated call still replaces the action, while the
    // handlers are added just once.
    m_ClickEvent = clickEvent;
    if (std::exchange(m_IsInitialized, true)) return;
    m_TextHighlightColor = textHighlightColor;
    if (!m_ButtonText) m_ButtonText = object->GetInChildren<engine::Text>(engine::WithInactive);
    if (!m_ButtonContent) m_ButtonContent = m_ButtonText;
    auto* trigger = object->GetOrAdd<engine::EventTrigger>();
    trigger->Add(engine::PointerEventKind::Enter, this, &ClickButton::OnBeginHighlight);
    trigger->Add(engine::PointerEventKind::Exit, this, &ClickButton::OnEndHighlight);
    trigger->Add(engine::PointerEventKind::Click, this, &ClickButton::OnClick);
    SetClickable(false);
    ShowFrames(false, false);
    ShowGlyph(true);
}

// SetClickable has to come before HighlightButton, which ignores a button that can't be clicked.
// So `highlight` has no effect when `enable` is false.
void ClickButton::EnableClickButton(bool enable, bool highlight) {
    SetClickable(enable);
    // SetClickable has made sure that the group exists. The alpha is set back because Hide leaves
    // it at 0.
    object->Get<engine::CanvasGroup>()->alpha = 1;
    if (m_ButtonContent) m_ButtonContent->color = WhiteIf(enable || !m_HideContent);
    ShowFrames(enable, false);
    ShowGlyph(!enable);
    if (highlight) HighlightButton(true);
    // Lets the prompt fade with its parents again.
    if (!enable && m_GamepadButton && m_GamepadButton->m_CanvasGroup) m_GamepadButton->m_CanvasGroup->ignoresParentGroups = false;
}

void ClickButton::Hide() {
    SetClickable(false);
    object->Get<engine::CanvasGroup>()->alpha = 0;
    ShowGlyph(false);
}

void ClickButton::SetClickable(bool isClickable) {
    auto* group = object->GetOrAdd<engine::CanvasGroup>();
    // One assignment keeps the four flags equal, so a button that can't be clicked doesn't catch
    // rays either.
    IsClickButton = group->interactable = group->ignoresParentGroups = group->blocksRays = isClickable;
}

void ClickButton::ShowFrames(bool normal, bool highlighted) {
    if (m_ClickButtonNonHighlight) m_ClickButtonNonHighlight->color = WhiteIf(normal);
    if (m_ClickButtonHighlight) m_ClickButtonHighlight->color = WhiteIf(highlighted);
}

void ClickButton::ShowGlyph(bool show) {
    if (m_GamepadButton) show ? m_GamepadButton->ShowButton() : m_GamepadButton->HideButton();
}

void ClickButton::HighlightButton(bool highlight) {
    if (!IsClickButton) return;
    ShowFrames(!highlight, highlight);
    if (m_ButtonContent) m_ButtonContent->color = highlight ? m_TextHighlightColor : VaskUtil::Color_White;
    // The others are called with false, which stops them from calling their own connected buttons.
    // So two buttons that list each other don't recurse endlessly.
    for (const Ref<ClickButton>& other : m_ConnectedClickButtons)
        if (highlight && other && other != this) other->HighlightButton(false);
}

void ClickButton::OnBeginHighlight(const engine::PointerEvent&) {
    if (IsClickButton && m_PlaysSounds) MainMenuSoundHandler::PlayButton();
    HighlightButton(true);
}

void ClickButton::OnClick(const engine::PointerEvent&) {
    if (!IsClickButton) return;
    if (m_PlaysSounds) MainMenuSoundHandler::PlayButtonConfirm();
    // Starts no second pop while the handle holds one, and none on an inactive object.
    if (!pop && object->IsActive()) pop = Start(Pop(object, 0.8f, 0.15f));
    // The action comes last, so the sound and the pop have begun even if it hides this button.
    m_ClickEvent();
}

} // namespace Vask
