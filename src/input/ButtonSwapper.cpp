/*
 * Keeps the image of one prompt in step with its button type. SetUp subscribes to changes of the
 * input type and calls UpdateButton, which fetches a picture from ButtonSwapManager. Hiding and
 * showing work through the image's colour, so the object stays active.
 */
#include "input/ButtonSwapper.h"

#include "core/VaskUtil.h"
#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventTrigger.h"
#include "engine/ui/Image.h"
#include "flow/game/GlobalController.h"
#include "input/ButtonSwapManager.h"
#include "input/InputMaster.h"

namespace Vask {

FIELDS(ButtonSwapper, Component, m_ButtonType, m_UseNonSwitchVariant, m_NotSwitchVariant, m_ButtonImage, m_DodgeButton)

void ButtonSwapper::Inizialize() {
    // Clearing the flag lets SetUp run in full again.
    m_Initialized = false;
    SetUp();
}

void ButtonSwapper::SetUp() {
    if (m_UseNonSwitchVariant && !ButtonSwapManager::s_ForceSwitch) m_ButtonType = m_NotSwitchVariant;
    // m_Initialized stays false if there is no button type or no manager yet, so a later call can
    // still do the work.
    if (m_Initialized || m_ButtonType == ButtonType::NONE || !ButtonSwapManager::Instance()) return;
    // AddUnique, since SetUp may come here again after Inizialize and must not subscribe twice.
    InputMaster::InputTypeChanged.AddUnique(this, &ButtonSwapper::OnLastInputTypeChanged);
    UpdateButton();
    const SceneObject* parent = object->Parent();
    if (parent && parent->name == "SkillDescription" && parent->Parent() && parent->Parent()->name == "InfoPanel") m_DodgeButton = true;
    m_Initialized = true;
}

// Looks the image up on first use and keeps it. The other methods call this first and then use
// m_ButtonImage directly.
engine::Image* ButtonSwapper::Image() {
    if (!m_ButtonImage) m_ButtonImage = object->Get<engine::Image>();
    return m_ButtonImage.Get();
}

void ButtonSwapper::SetNativeSize() {
    if (Image()) m_ButtonImage->SetNativeSize();
}

void ButtonSwapper::UpdateButton(ButtonType newButtonType) {
    m_ButtonType = newButtonType;
    UpdateButton();
}

void ButtonSwapper::UpdateButton() {
    Ref pictures = ButtonSwapManager::Instance();
    if (!pictures || !Image()) return;
    engine::Sprite* picture = pictures->GetButtonImage(m_ButtonType, *this);
    if (!picture) {
        // m_IsHidden stays unchanged, so the prompt reappears by itself once a picture is found,
        // unless HideButton was called.
        m_ButtonImage->color = VaskUtil::Invisible_Color;
        return;
    }
    m_ButtonImage->sprite = picture;
    // Comes after the new sprite is set, because the native size is that of the sprite.
    SetNativeSize();
    if (m_IsHidden) HideButton();
    else ShowButton();
}

void ButtonSwapper::HideButton() {
    m_IsHidden = true;
    if (Image()) m_ButtonImage->color = VaskUtil::Invisible_Color;
}

void ButtonSwapper::ShowButton() {
    // Returns before m_IsHidden is cleared, so a hidden prompt remains marked as hidden.
    if (ButtonSwapManager::s_HideButtons) return;
    m_IsHidden = false;
    if (Image()) m_ButtonImage->color = {1, 1, 1, 1};
}

void ButtonSwapper::SetEventTriggerAndCanvasGroup(engine::EventTrigger* eventTrigger, engine::CanvasGroup* canvasGroup) {
    m_EventTrigger = eventTrigger;
    m_CanvasGroup = canvasGroup;
    if (!canvasGroup) return;
    Ref global = GlobalController::Instance();
    canvasGroup->ignoresParentGroups = global && global->InternalCurrentGameState == GameState::MAIN_MENU;
    // Outside the main menu the group's own blocksRays and interactable keep their values.
    if (canvasGroup->ignoresParentGroups) canvasGroup->blocksRays = canvasGroup->interactable = true;
}

} // namespace Vask
