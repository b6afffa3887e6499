/*
 * Runs one entry of a menu: its look when selected, its move aside and back, and the screen it
 * opens. Pointer events come in through m_EventTrigger. SetIsSelected sends a selection on through
 * OnSelectionChange and OnHighlighted, while a click goes to the hub, or to OnSelect where there
 * is no hub. StartMove sets movesAside, and Tick then advances the move until it is reset.
 * Initialize must come first, and FadeIn before OnSelectionChange reaches SelectionChange, because
 * FadeIn adds the handlers that FadeOut removes.
 */
#include "frontend/widgets/MenuTag.h"

#include "audio/MainMenuSoundHandler.h"
#include "content/DlcChangeManager.h"
#include "core/VaskUtil.h"
#include "core/time/Waits.h"
#include "engine/input/Touch.h"
#include "engine/object/Fields.h"
#include "engine/text/Utf.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventTrigger.h"
#include "engine/ui/Image.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "flow/game/GlobalController.h"
#include "frontend/hub/BackgroundChanger.h"
#include "frontend/hub/ConsistentCanvasManager.h"
#include "frontend/hub/MainMenuController.h"
#include "input/menus/MenuStack.h"
#include "story/text/PlayerLanguage.h"

namespace Vask {

FIELDS(MenuTag, MenuElement, m_UnselectedVariant, m_SelectedVariant, m_UnselectedTextContainer, m_SelectedTextContainer, m_ExclamationMark,
       m_Icons, m_Cursor, m_SelectedOffset, m_SmallScale, m_SmallTextScale, m_DeselectedAlpha, m_FadingSpeed)

static constexpr Vec3 m_NormalTextScale{0.925f};

void MenuTag::Initialize() {
    // Comes first, since it sets m_OriginalPos, m_CanvasGroup and m_EventTrigger, which are used
    // below.
    MenuElement::Initialize();
    // The tag has a flag of its own, so that a second call does not overwrite the positions that
    // SetPositions has stored since.
    if (std::exchange(m_TagIsInitialized, true)) return;
    m_UnselectedPos = m_SelectedPos = m_OriginalPos;
    m_UnselectedTextContainer->SetLocalScale(m_NormalTextScale);
    m_SelectedTextContainer->SetLocalScale(m_NormalTextScale);
    // Called directly, because the event has no handler from this tag before FadeIn.
    SelectionChange(false);
    if (Ref global = GlobalController::Instance()) m_DefaultFontSize = global->TagFontSize;
    if (Ref hub = MainMenuController::Instance()) {
        m_SelectionMoveTime = hub->m_MenuTagSelectionTime;
        m_CanvasGroup->ignoresParentGroups = true;
    }
    // Drops earlier bindings, so that no handler runs twice for one event.
    m_EventTrigger->Clear();
    m_EventTrigger->Add(engine::PointerEventKind::Up, this, &MenuTag::OnPointerClick);
    m_EventTrigger->Add(engine::PointerEventKind::Enter, this, &MenuTag::OnHighlight);
    m_EventTrigger->Add(engine::PointerEventKind::Exit, this, &MenuTag::OnHighlightEnd);
}

void MenuTag::Clear() {
    OnSelect.Clear();
    OnDeselect.Clear();
    // Must come before the pointer is cleared: it needs the old screen to remove ShowMark from its
    // event, and with null it leaves the pointer itself alone.
    AssociateCanvasManager(nullptr);
    m_AssociatedCanvasManager = nullptr;
    m_MenuTagType = MenuTagType::NONE;
    m_PauseTagType = PauseTagType::NONE;
    m_Difficulty = GameDifficulty::NONE;
    m_FormationPos = FlyPosition::NONE;
    m_IsSelected = m_CanMove = false;
    ShowMark(false);
    ClearNavContainer();
    SelectionChange(false);
    RestAtOnce();
    HideAtOnce();
}

bool MenuTag::FadeIn(bool skipDelay, bool skipShownCheck, float duration) {
    const bool hasBegun = MenuElement::FadeIn(skipDelay, skipShownCheck, duration);
    SetFontSize(m_DefaultFontSize);
    // Added even if the tag was already shown or is blocked. AddUnique keeps a repeated FadeIn
    // from adding a handler twice.
    OnSelectionChange.AddUnique(this, &MenuTag::SelectionChange);
    // Added ahead of SetPositions, which may select the tag: SetIsSelected does nothing while
    // m_CanMove is false.
    OnTransitionInEnd.AddUnique(this, &MenuTag::UnBlockMove);
    OnTransitionInEnd.AddUnique(this, &MenuTag::SetPositions);
    OnTransitionOutStart.AddUnique(this, &MenuTag::BlockMove);
    return hasBegun;
}

// Returns true even if the tag does not begin to leave, so the result does not tell the caller
// whether it does.
bool MenuTag::FadeOut(bool skipDelay, bool force) {
    // If the tag does not begin to leave, it still needs the event handlers that FadeIn has added.
    if (!MenuElement::FadeOut(skipDelay, force)) return true;
    // An unfinished move would otherwise go on in Tick and write position, size and alpha over
    // those of the transition.
    movesAside.reset();
    OnSelectionChange.Remove(this, &MenuTag::SelectionChange);
    OnTransitionInEnd.Remove(this, &MenuTag::UnBlockMove);
    OnTransitionInEnd.Remove(this, &MenuTag::SetPositions);
    OnTransitionOutStart.Remove(this, &MenuTag::BlockMove);
    return true;
}

// ---- selection

void MenuTag::SetIsSelected(bool selected) {
    if (!m_CanMove) return;
    m_IsSelected = selected;
    // Reaches SelectionChange, which swaps the two variants and has the hub deselect the other
    // tags.
    OnSelectionChange(selected);
    if (!selected) return;
    if (Ref hub = MainMenuController::Instance()) hub->m_ConsistentCanvas->EndBackHighlight();
    OnHighlighted(this);
}

void MenuTag::SelectionChange(bool newStatus) {
    m_SelectedVariant->SetActive(newStatus);
    m_UnselectedVariant->SetActive(!newStatus);
    // A deselection does not go to the hub. If it did, tags deselected by DeselectAllTags could
    // call it again without end.
    if (Ref hub = MainMenuController::Instance(); hub && newStatus) hub->DeselectAllTags(this);
}

void MenuTag::SetPositions() {
    // Read at the end of the transition in, when the tag has come to rest.
    m_UnselectedPos = m_RectTransform->AnchoredPosition3D();
    // The offset shrinks with the tag: 100 units at a scale of 0.8 become 80.
    m_SelectedPos = m_UnselectedPos + m_SelectedOffset * object->LocalScale().x;
    if (m_FirstTag) SetIsSelected(true);
}

void MenuTag::OnHighlight(const engine::PointerEvent&) {
    if (DlcChangeManager::IsAsking()) return;
    if (Ref hub = MainMenuController::Instance()) {
        // Noted before the check for an open tag, so the hub knows what lies under the pointer
        // even while the highlight may not change.
        hub->m_CurHighlighted = this;
        if (hub->GetOpenMenuTag()) return;
        hub->DeselectAllTags(this);
    }
    MainMenuSoundHandler::PlayButton();
    SetIsSelected(true);
}

void MenuTag::OnHighlightEnd(const engine::PointerEvent& event) {
    Ref hub = MainMenuController::Instance();
    // Without a hub, as in a level, the tag stays selected after the pointer has left it.
    if (DlcChangeManager::IsAsking() || !hub) return;
    if (hub->m_CurHighlighted == this) hub->m_CurHighlighted = nullptr;
    // Lifting a finger also ends the highlight. The tag then stays selected, whereas a mouse or a
    // finger still pressing deselects it by moving off.
    const bool hasLiftedFinger = event.pointerId != engine::Touch::mouse && !engine::Pointer::IsPressing(event.pointerId);
    if (!hub->GetOpenMenuTag() && !hasLiftedFinger) SetIsSelected(false);
}

void MenuTag::OnPointerClick(const engine::PointerEvent& event) {
    // The handler is bound to Up, not to Click, so a press that ends outside the tag has to be
    // sorted out here. A hit on one of the tag's children counts as a hit on the tag.
    const bool hasSlippedOff = event.pressed && !(event.hit && event.hit->IsChildOf(*object));
    if (hasSlippedOff) return;
    Ref hub = MainMenuController::Instance();
    if (!hub) return OnSelect();
    if (hub->IsCanvasInTransition() || hub->IsCovered() || MenuStack::IsInputHeld()) return;
    // While a tag is open, a click on this one closes the open screen and opens nothing.
    if (hub->GetOpenMenuTag()) return hub->CloseCurrentCanvas(false);

    Ref background = BackgroundChanger::Instance();
    if (!background) return;
    background->ChangeBackgroundBlurryState(m_BackgroundState);
    hub->m_SpecificTagToOpen = m_PositionInMainMenu;
    hub->SelectSpecificTag();
    MainMenuSoundHandler::PlayMenuSelect(0);
}

// ---- stepping aside

void MenuTag::StartMove(bool aside) {
    // A transition sets the pose itself, and a hidden tag has no need to move.
    if (m_TransitionActive || !IsShown()) return;
    // Three states: true moves to m_SelectedPos, false back to m_UnselectedPos, and empty means
    // that no move is under way.
    movesAside = aside;
    m_MoveTimer = 0;
    // A tag already in place does not move. Otherwise the first step of the move would give it the size that belongs to the other
    // place, and in a paused level, where the move gets no further, the tag would keep that size.
    if (m_RectTransform->AnchoredPosition3D() == (aside ? m_SelectedPos : m_UnselectedPos)) movesAside.reset();
}

// `part` is 0 at the usual place and 1 aside. With an m_DeselectedAlpha of 0.5, half way gives an
// alpha of 0.75.
void MenuTag::ShowAside(float part) {
    object->SetLocalScale(engine::Lerp(m_OriginalScale, m_OriginalScale * m_SmallScale, part));
    for (SceneObject* holder : {m_UnselectedTextContainer.Get(), m_SelectedTextContainer.Get()})
        holder->SetLocalScale(engine::Lerp(m_NormalTextScale, m_SmallTextScale, part));
    // RestAtOnce also comes here with hidden tags, which this would make visible again.
    if (IsShown()) SetCanvasGroupAlpha(engine::Lerp(1.0f, m_DeselectedAlpha, part));
}

void MenuTag::AdvanceMove() {
    // A move time of 0 gives 1 at once, without a division by zero.
    const float part = m_MoveTimer < m_SelectionMoveTime ? m_MoveTimer / m_SelectionMoveTime : 1;
    const Vec3 target = *movesAside ? m_SelectedPos : m_UnselectedPos;
    // Starts from the current position, not from the first one, so the move is not even: at parts
    // of 0, 0.25, 0.5 and 0.75, a distance of 100 shrinks to 100, 75, 37.5 and about 9.4. The last
    // step sets the target exactly, which the comparison in StartMove relies on.
    m_RectTransform->SetAnchoredPosition3D(part < 1 ? engine::Lerp(m_RectTransform->AnchoredPosition3D(), target, part) : target);
    ShowAside(*movesAside ? part : 1 - part);
    m_MoveTimer += engine::Time::deltaTime;       // stands still in a paused level
    if (part < 1) return;
    movesAside.reset();
    // From here on the tag accepts a selection again.
    m_CanMove = true;
}

void MenuTag::RestAtOnce() {
    movesAside.reset();
    // Before Initialize no resting place is stored, so there is nothing to return to.
    if (!m_TagIsInitialized) return;
    m_RectTransform->SetAnchoredPosition3D(m_UnselectedPos);
    ShowAside(0);
}

void MenuTag::Tick() {
    // The transition goes first, so a move has the last word on the pose in this frame.
    MenuElement::Tick();
    if (movesAside) AdvanceMove();
    if (m_ExclamationMark) m_ExclamationMark->alpha = m_ShowExclamationMark ? signPulse.Step(m_FadingSpeed) : 0;
    if (!m_Cursor) return;
    // A negative position means that the tag has no place in the main menu. The cursor then stays
    // off.
    Ref hub = m_PositionInMainMenu >= 0 ? MainMenuController::Instance() : nullptr;
    m_Cursor->SetActive(hub && m_CanMove && hub->m_CurSelectedTag == m_PositionInMainMenu);
}

// ---- the screen that the tag opens

void MenuTag::ShowMark(bool show) {
    // A sign that is already shown keeps its alpha, or each repeated call would make it jump to
    // full brightness in the middle of its pulse.
    if (m_ExclamationMark && !(show && m_ShowExclamationMark)) m_ExclamationMark->alpha = show ? 1 : 0;
    m_ShowExclamationMark = show;
}

void MenuTag::AssociateCanvasManager(CanvasManager* screen) {
    // Removing the handler first also means that the same screen can be given twice without
    // ShowMark being added twice.
    if (m_AssociatedCanvasManager) m_AssociatedCanvasManager->OnShowMarkChange.Remove(this, &MenuTag::ShowMark);
    if (!screen) return;
    m_AssociatedCanvasManager = screen;
    screen->OnShowMarkChange.Add(this, &MenuTag::ShowMark);
    // Comes after the handler is added, so that a change of the mark raised by this check reaches
    // the tag.
    screen->CheckForExclamationMark();
}

void MenuTag::AssociateNavigationContainer(NavigationButtonContainer* container) {
    // A container without buttons on either side counts as none.
    m_NavContainer = container && !(container->m_LeftButtons.empty() && container->m_RightButtons.empty()) ? container : nullptr;
}

void MenuTag::OpenAssociatedCanvas() {
    Ref hub = MainMenuController::Instance();
    // The hub can hold the opening back; closing has no such check.
    if (!m_AssociatedCanvasManager || (hub && hub->BlockBackButton())) return;
    if (m_StaticBackground) BackgroundChanger::ShowSky(true);
    m_AssociatedCanvasManager->TransitionIn(true);
}

void MenuTag::CloseAssociatedCanvas() {
    if (!m_AssociatedCanvasManager) return;
    if (m_StaticBackground) BackgroundChanger::ShowSky(false);
    m_AssociatedCanvasManager->TransitionOut({});
}

bool MenuTag::IsOpen() const {
    return m_MenuTagType == MenuTagType::OPEN_CANVAS && m_AssociatedCanvasManager && m_AssociatedCanvasManager->IsUp();
}

bool MenuTag::GetCanvasTransitionState() const { return m_AssociatedCanvasManager && m_AssociatedCanvasManager->IsInTransition(); }

// ---- the label

void MenuTag::SetIcon(engine::Sprite* icon) {
    for (const Ref<engine::Image>& image : m_Icons) {
        image->sprite = icon;
        // Without an icon the image is switched off.
        image->SetEnabled(icon);
    }
}

void MenuTag::SetFontSize(int size) {
    // Kept as the default too, so that the next FadeIn applies the same size again.
    m_DefaultFontSize = size;
    for (const Ref<engine::Text>& text : m_Texts) text->fontSize = text->maxSize = float(size);
}

void MenuTag::ShowText() {
    for (const Ref<engine::Text>& text : m_Texts) {
        // Undoes HideText, which changes just the alpha and leaves the words in place.
        text->color.a = 1;
        text->text = engine::ToUpper(Language::Get(m_TagTextMacro));
    }
    Ref global = GlobalController::Instance();
    const std::optional<Languages> language = PlayerLanguage();
    // If there is no entry for the language, the size stays as it is.
    if (const MenuTagLocalizationInfo* sizes = global && language ? global->GetLocalizationTagInfo(*language) : nullptr)
        SetFontSize(global->InternalCurrentGameState == GameState::MAIN_MENU ? sizes->menuTagFontSize : sizes->pauseTagFontSize);
}

void MenuTag::HideText() {
    for (const Ref<engine::Text>& text : m_Texts) text->color.a = 0;
}

void MenuTag::Resize() {
    SetFontSize(GlobalController::Instance()->TagFontSize);
    for (const Ref<engine::Text>& text : m_Texts) {
        // Best fit would choose a size for each text by itself. With it off, the tag's texts share
        // TagFontSize, and may run over their boxes instead of being cut.
        text->bestFit = false;
        text->horizontalOverflow = engine::HorizontalOverflow::Overflow;
        text->verticalOverflow = engine::VerticalOverflow::Overflow;
    }
}

Routine MenuTag::SendSize() {
    co_await NextFrame();
    // Measures the first text on behalf of all of them, since SetFontSize gives them one common
    // size. Resize later takes its size from the same GlobalController.
    GlobalController::Instance()->RegisterFontSize(VaskUtil::GetBestFitFontSize(m_Texts.empty() ? nullptr : m_Texts.front().Get()), this);
}

} // namespace Vask
