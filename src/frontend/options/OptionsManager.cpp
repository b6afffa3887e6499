/*
 * Runs a vertical list of option rows: it gathers them, gives one the focus, scrolls the list and
 * saves the profile if a row has changed. ResetRows, BeginInput and EndInput belong in that order,
 * whether the main menu's transitions or the popup in a level call them. In between, Tick moves
 * the focus, eases the list towards the focused row and places the scroll thumb. Rows report
 * changes through their own SomethingChanged flags, which EndInput collects when it saves.
 */
#include "frontend/options/OptionsManager.h"

#include "audio/MainMenuSoundHandler.h"
#include "core/time/Waits.h"
#include "engine/object/Fields.h"
#include "engine/ui/EventTrigger.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/ScrollRect.h"
#include "frontend/hub/BackgroundChanger.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/options/ConfirmResolutionPopup.h"
#include "frontend/options/OptionsElement.h"
#include "frontend/options/Popup_Options.h"
#include "frontend/options/ResolutionInfo.h"
#include "frontend/widgets/MenuInput.h"
#include "save/profile/UserProfile.h"

namespace Vask {

FIELDS(OptionsManager, CanvasManager, m_Popup, m_List, m_ScrollThumb)

void OptionsManager::Initialize(bool forceReinitialize, const MenuTagReference* tagReference) {
    if (m_IsInitialized && !forceReinitialize) return;
    CanvasManager::Initialize(forceReinitialize, tagReference);
    if (m_Popup) m_Popup->Initialize(this);
    m_OptionsElements.clear();
    for (OptionsElement* row : object->GetAllInChildren<OptionsElement>(engine::ActiveOnly)) {
        // Only rows flagged MOBILE stay. The others go before the linking below, so that no kept
        // row gets a removed one as its neighbour.
        if (std::ranges::count(row->m_Flags, OptionsElement::Flags::MOBILE) > 0) m_OptionsElements.push_back(row);
        else engine::Destroy(row->object);
    }
    OptionsElement::Link(m_OptionsElements);
    for (const Ref<OptionsElement>& row : m_OptionsElements) row->Initialize(this);
    if (!m_ScrollThumb) return;
    // The handler sits on the thumb's parent, the rail, so that a press beside the thumb moves the
    // list, too.
    for (const auto kind : {engine::PointerEventKind::Down, engine::PointerEventKind::Drag})
        m_ScrollThumb->object->Parent()->GetOrAdd<engine::EventTrigger>()->Add(kind, this, &OptionsManager::OnRail);
}

// ---- opening and closing

void OptionsManager::TransitionIn(bool withMenuTags) {
    CanvasManager::TransitionIn(withMenuTags);
    IsOpen = true;
    BackgroundChanger::ShowSky(true);
    ResetRows();
    BeginInput();
}

void OptionsManager::TransitionOut(const Elements& ignoreElements) {
    if (!IsUp()) return;
    EndInput();
    CanvasManager::TransitionOut(ignoreElements);
    BackgroundChanger::ShowSky(false);
    if (Ref hub = MainMenuController::Instance()) hub->MoveAllTags();
    IsOpen = false;
}

void OptionsManager::ResetRows() {
    // Must precede the loop, because the rows for resolution and window mode read
    // ResolutionInfo::Chosen when they reset.
    ResolutionInfo::ChooseCurrent();
    for (const Ref<OptionsElement>& row : m_OptionsElements) {
        row->ResetOptions();
        row->BlockFirstInput();
        // Cleared after ResetOptions, so that loading a setting never counts as a change by the
        // player.
        row->SomethingChanged = false;
    }
    m_List->StopMovement();
    m_List->content->SetAnchoredPosition(Vec2(0));
}

void OptionsManager::BeginInput() {
    layer.Open();           // TransitionIn does so, too, but is not called in a level
    SelectFirst();
}

void OptionsManager::EndInput() {
    // Leaving while the popup still waits for an answer counts as a refusal, so the previous
    // display settings come back.
    if (m_Popup && m_Popup->IsShown()) {
        ResolutionInfo::RevertSettings();
        m_Popup->AbbortTransitionAndFadeOut();
    }
    SaveChanges();
    isFollowing = false;
    Deselect();
    layer.Close();
}

void OptionsManager::Close() {
    if (Ref hub = MainMenuController::Instance()) hub->CloseCurrentCanvas(true);
    else if (auto* popup = object->Get<Popup_Options>()) popup->Close();
}

bool OptionsManager::SomethingChanged() {
    bool any = false;
    // The exchange reads and clears each flag. The loop doesn't stop at the first hit, or later
    // rows would keep their flags for the next call.
    for (const Ref<OptionsElement>& row : m_OptionsElements) any |= std::exchange(row->SomethingChanged, false);
    return any;
}

void OptionsManager::SaveChanges() {
    // SomethingChanged comes first in the condition, so the flags are cleared even if there is no
    // profile to save.
    if (Ref user = UserProfile::Instance(); SomethingChanged() && user) user->SaveProfileData(0);
}

// ---- the display

void OptionsManager::Apply() {
    if (!ResolutionInfo::IsDirty()) return Close();
    ResolutionInfo::ApplySettings();
    if (m_Popup) m_Popup->FadeIn();
}

void OptionsManager::RevertResolution() {
    ResolutionInfo::RevertSettings();
    if (m_Popup) m_Popup->FadeOut();
}

// ---- the focus

bool OptionsManager::TakesInput() const { return IsOnTop() && !InputBlocked() && !IsInTransition(); }

void OptionsManager::SetCurSelectedOption(OptionsElement* row) { m_CurSelected = row; }

void OptionsManager::SelectFirst() {
    if (m_OptionsElements.empty()) return;
    m_CurSelected = m_OptionsElements.front();
    m_CurSelected->SetIsSelected(true);
}

void OptionsManager::Deselect() {
    if (Ref<OptionsElement> row = std::exchange(m_CurSelected, nullptr)) row->SetIsSelected(false);
}

void OptionsManager::MoveFocus(int direction) {
    if (!m_CurSelected) return;
    // A negative direction leads down the list. Below the last row the focus wraps to the first,
    // above the first to the last.
    OptionsElement* next = direction < 0 ? m_CurSelected->NextElement() : m_CurSelected->PreviousElement();
    m_CurSelected = next ? next : (direction < 0 ? m_OptionsElements.front() : m_OptionsElements.back()).Get();
    m_CurSelected->SetIsSelected(true);
    m_List->StopMovement();
    isFollowing = true;
    MainMenuSoundHandler::PlayButton();
    if (Ref hub = MainMenuController::Instance()) hub->Vibrate(MenuVibrationType::MOVE);
}

void OptionsManager::FollowFocus() {
    // Canvas units that stay between the row's middle and the list's edge, so that the next row is seen, too.
    constexpr float margin = 190;
    constexpr float speed = 14;
    const float window = engine::RectTransform::Of(*m_List->object).Height();
    const float hidden = std::max(m_List->content->Height() - window, 0.0f);
    const float depth = -m_CurSelected->object->LocalPosition().y;
    const float now = m_List->content->AnchoredPosition().y;
    // The inner clamp moves the list only as far as the row needs, the outer one keeps it within
    // its ends. With a window of 800, content of 2000, a row at depth 1000 and the list at 0, the
    // bounds are 390 and 810, so the list goes to 390. The window must be at least twice the
    // margin high, or the inner bounds would cross.
    const float wanted = std::clamp(std::clamp(now, depth + margin - window, depth - margin), 0.0f, hidden);
    // Within one unit of the goal the list snaps to it and the following ends.
    isFollowing = std::abs(wanted - now) > 1;
    m_List->content->SetAnchoredPosition({0, isFollowing ? engine::Lerp(now, wanted, speed * MenuDeltaTime()) : wanted});
}

float OptionsManager::SeenPart() const { return std::min(engine::RectTransform::Of(*m_List->object).Height() / m_List->content->Height(), 1.0f); }

void OptionsManager::OnRail(const engine::PointerEvent& event) {
    const engine::RectTransform& rail = *m_ScrollThumb->Parent();
    const std::optional<Vec2> point = rail.ScreenToLocal(event.position);
    // If everything is in view there is nothing to scroll, and the division below would have a
    // zero divisor.
    if (!point || SeenPart() >= 1) return;
    m_List->StopMovement();
    // The thumb's middle can only travel the part of the rail that the thumb doesn't fill. On a
    // rail of 400 with a quarter of the list seen, that is 300, so a point 150 above the middle
    // gives 1, the top.
    m_List->SetVerticalPosition(0.5f + point->y / (rail.Height() * (1 - SeenPart())));
}

void OptionsManager::Tick() {
    CanvasManager::Tick();
    if (isFollowing && m_CurSelected) FollowFocus();
    if (m_ScrollThumb) {
        const float foot = (1 - SeenPart()) * m_List->VerticalPosition();
        m_ScrollThumb->SetAnchorMin({0, foot});
        m_ScrollThumb->SetAnchorMax({1, foot + SeenPart()});
    }
    // The thumb is updated before this check, so it also follows the list while input is blocked.
    if (!TakesInput()) return;
    if (!MainMenuController::Instance() && MenuInput::ButtonDown(GamePadButton::kButtonB)) return Close();
    constexpr float m_DeadZone = 0.8f;
    const int direction = MenuInput::Vertical(m_DeadZone);
    if (held.Steps(direction != 0)) MoveFocus(direction);
}

} // namespace Vask
