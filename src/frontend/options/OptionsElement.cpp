/*
 * Handles selection, colours and input for one row of the options, and the extra actions of button
 * rows. Link chains the rows, and both the search for a neighbour and the rule of a single
 * selected row walk that chain. Pointer events and Tick lead to the same OnPress, which subclasses
 * override. Input passes only while TakesInput allows it.
 */
#include "frontend/options/OptionsElement.h"

#include "audio/MainMenuSoundHandler.h"
#include "engine/input/Touch.h"
#include "engine/object/Fields.h"
#include "engine/ui/EventTrigger.h"
#include "engine/ui/Text.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/options/OptionsManager.h"
#include "frontend/widgets/MenuInput.h"

namespace Vask {

FIELDS(OptionsElement, Component, m_Flags, m_OptionsText, m_Highlight, m_TextColor, m_TextHighlightColor, m_DisabledColor, m_TextHighlightDisable)
FIELDS(OptionsButtonElement, OptionsElement, m_ButtonType)

void OptionsElement::Link(std::span<const Ref<OptionsElement>> rows) {
    for (std::size_t i = 0; i < rows.size(); ++i) {
        rows[i]->m_PreviousElement = i > 0 ? rows[i - 1] : nullptr;
        // The outer ends are set to null, which ends the walks along the chain. Linking again
        // overwrites the old neighbours of the rows given.
        rows[i]->m_NextElement = i + 1 < rows.size() ? rows[i + 1] : nullptr;
    }
}

void OptionsElement::Initialize(OptionsManager* manager) {
    m_Manager = manager;
    // The handlers are added only once, but each later call still reads the setting anew and takes
    // the new manager.
    if (!std::exchange(m_IsInitialized, true)) {
        if (!m_OptionsText) m_OptionsText = object->GetInChildren<engine::Text>(engine::WithInactive);
        if (!m_OptionsText) engine::LogError("Options Text is null");
        auto* trigger = object->GetOrAdd<engine::EventTrigger>();
        trigger->Add(engine::PointerEventKind::Click, this, &OptionsElement::OnClick);
        trigger->Add(engine::PointerEventKind::Enter, this, &OptionsElement::OnBeginHighlight);
        trigger->Add(engine::PointerEventKind::Exit, this, &OptionsElement::OnEndHighlight);
        SetUp();
    }
    ResetOptions();
    ShowState();
}

// ---- state of the row

void OptionsElement::SetIsSelected(bool selected) {
    m_IsSelected = selected;
    ShowState();
    if (!selected) return;
    BlockFirstInput();      // the stick that has selected this row is still tilted
    // Walks the raw links in both directions, so disabled rows are deselected too. The nested
    // calls return above at `!selected`, so they do not walk the chain again.
    for (const Way way : {&OptionsElement::m_PreviousElement, &OptionsElement::m_NextElement})
        for (OptionsElement* other = (this->*way).Get(); other; other = (other->*way).Get()) other->SetIsSelected(false);
}

void OptionsElement::OnToggle(bool enable) {
    m_IsEnabled = enable;
    ShowState();
}

void OptionsElement::SetChangeable(bool changeable) {
    m_IsChangeable = changeable;
    ShowState();
}

void OptionsElement::ShowState() {
    if (m_Highlight) m_Highlight->SetActive(m_IsSelected);
    if (!m_OptionsText) return;
    // A disabled row can still be selected, by the pointer for example, and then has its own
    // colour, red by default.
    if (m_IsEnabled) m_OptionsText->color = m_IsSelected ? m_TextHighlightColor : m_TextColor;
    else m_OptionsText->color = m_IsSelected ? m_TextHighlightDisable : m_DisabledColor;
}

OptionsElement* OptionsElement::Neighbour(Way way) {
    // Tells the end of the list from a run of disabled rows. With rows A and B, and B disabled,
    // A's next row is A itself, while B's next row is null.
    if (!(this->*way)) return nullptr;
    for (OptionsElement* other = (this->*way).Get(); other; other = (other->*way).Get())
        if (other->m_IsEnabled) return other;
    return this;
}

// ---- input

bool OptionsElement::TakesInput() const { return m_IsChangeable && (!m_Manager || m_Manager->TakesInput()); }

// A row that scrolls under a resting mouse must not be selected by it.
static bool IsRestingMouse(const engine::PointerEvent& event) { return event.pointerId == engine::Touch::mouse && event.movement == Vec2(0); }

void OptionsElement::BecomeCurrent() {
    SetIsSelected(true);
    if (m_Manager) m_Manager->SetCurSelectedOption(this);
}

void OptionsElement::OnBeginHighlight(const engine::PointerEvent& event) {
    // There is no check of m_IsEnabled here, so a pointer can highlight a disabled row; OnClick
    // then ignores it.
    if (TakesInput() && !IsRestingMouse(event)) BecomeCurrent();
}

void OptionsElement::OnEndHighlight(const engine::PointerEvent& event) {
    // The manager is not told, so this row is deselected without another becoming current.
    if (TakesInput() && !IsRestingMouse(event)) SetIsSelected(false);
}

void OptionsElement::OnClick(const engine::PointerEvent&) {
    if (!TakesInput() || !m_IsEnabled) return;
    BecomeCurrent();
    OnPress();
}

void OptionsElement::Tick() {
    if (!m_IsSelected || !m_IsEnabled || !TakesInput()) return;
    // A frame either presses or leans, not both. A press in the frame in which the menu stack
    // changed does not count for this row.
    if (MenuStack::HasJustChanged() || !MenuInput::ButtonDown(GamePadButton::kButtonA)) return OnLean(MenuInput::Horizontal());
    // Only presses handled here vibrate, and only if the row did something; clicks go through
    // OnClick without it.
    if (!OnPress()) return;
    if (Ref hub = MainMenuController::Instance()) hub->Vibrate(MenuVibrationType::SELECT);
}

// ---- a button

bool OptionsButtonElement::OnPress() {
    // Set before the button acts, because it may close the list, which then saves the profile if something has changed.
    SomethingChanged = true;
    // Listeners run before the manager applies or closes anything. A button of type NONE, or one
    // without a manager, does nothing beyond this event.
    OnButtonPress();
    if (m_Manager && m_ButtonType == ButtonType::APPLY) m_Manager->Apply();
    if (m_Manager && m_ButtonType == ButtonType::BACK_CONFIRM) m_Manager->Close();
    return true;
}

} // namespace Vask
