/*
 * Runs the column of menu tags: builds it, moves the selection, opens the chosen tag and finds the
 * way back. CreateMenuTags reuses tags where it can, and SetUpTag ties their OnSelect and
 * OnDeselect events to the actions. A press of A puts an index into m_SpecificTagToOpen, which
 * OpenSpecificTag takes out again, at once or after SelectAfterDelay has waited for the Back
 * button. The way back starts in ReadBack for the B button or in PressBack for a BACK tag. It ends
 * in ReturnToColumn if a screen is open, and in LeaveMenu if the selection is in the column.
 */
#include "frontend/hub/MainMenuController.h"

#include "audio/MainMenuSoundHandler.h"
#include "core/time/Waits.h"
#include "engine/base/Application.h"
#include "engine/content/Template.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GlobalController.h"
#include "frontend/hub/BackgroundChanger.h"
#include "frontend/hub/ConsistentCanvasManager.h"
#include "frontend/hub/MenuAircraftFormationElement.h"
#include "frontend/screens/aircraft/AircraftScreenManager.h"
#include "frontend/screens/campaign/CampaignSelectionManager.h"
#include "frontend/screens/campaign/DlcPromoScreenManager.h"
#include "frontend/screens/levels/LevelScreenManager.h"
#include "frontend/widgets/MenuInput.h"
#include "frontend/widgets/MenuTag.h"
#include "input/InputMaster.h"
#include "input/menus/MenuStack.h"

namespace Vask {

static constexpr float tagStagger = 0.035f;     // seconds by which each tag comes later than the one above

static void BlurMenuBackground(BackgroundState state) {
    if (Ref background = BackgroundChanger::Instance()) background->ChangeBackgroundBlurryState(state);
}

// ---- building the column

void MainMenuController::CreateMenuTags(TagList& tagRefs) {
    GlobalController::Instance()->ResetFontSize();
    // Changes the caller's list for good. The indices below count the remaining entries.
    std::erase_if(tagRefs, [](const MenuTagReference& reference) { return reference.m_WindowsOnly; });
    for (const Ref<MenuTag>& tag : m_MenuStates) tag->Clear();
    // Surplus tags are taken from the bottom, so the others keep their places, which depend on
    // their index. Going from 6 tags to 4 removes those with index 5 and 4.
    for (; m_MenuStates.size() > tagRefs.size(); m_MenuStates.pop_back()) {
        m_MenuStates.back()->object->SetActive(false);
        engine::Destroy(m_MenuStates.back()->object);
    }
    while (m_MenuStates.size() < tagRefs.size()) {
        const engine::RectTransform& first = *m_ConsistentCanvas->m_FirstRectTransform;
        const float index = float(m_MenuStates.size());
        SceneObject* made = engine::Instantiate(m_MenuTagPrefab->Root(), first.object->Parent());
        // The scale has to be set before the position, which uses it. With a distance of 100 and a
        // scale of 0.5, the tag with index 3 sits 150 below the first.
        made->SetLocalScale(first.object->LocalScale());
        engine::RectTransform::Of(*made).SetAnchoredPosition(first.AnchoredPosition() - Vec2(0, m_DistanceBetweenMenuTags * made->LocalScale().y * index));
        m_MenuStates.push_back(made->Get<MenuTag>());
        // Adds to the delay that the prefab brings: the third tag, with index 2, comes 0.07
        // seconds later. A reused tag does not pass here again, so its delay does not grow with
        // each menu.
        m_MenuStates.back()->m_TransitionInDelay += tagStagger * index;
    }
    for (std::size_t i = 0; i < tagRefs.size(); ++i) SetUpTag(*m_MenuStates[i], tagRefs[i], int(i));
    // The bottom tag has the largest stagger, so the end of its transition stands for the whole
    // column. AddUnique keeps a reused tag from calling twice.
    if (m_SpecificTagToOpen && !m_MenuStates.empty()) m_MenuStates.back()->OnTransitionInEnd.AddUnique(this, &MainMenuController::SelectSpecificTag);
    m_ConsistentCanvas->Initialize(true, nullptr);
}

void MainMenuController::SetUpTag(MenuTag& tag, MenuTagReference& reference, int index) {
    using Hub = MainMenuController;
    // The default case below replaces this type with OPEN_CANVAS.
    tag.m_MenuTagType = reference.m_TagType;
    switch (reference.m_TagType) {
    case MenuTagType::CONTINUE: tag.OnSelect.Add(this, &Hub::ContinueGame); break;
    case MenuTagType::HELP: tag.OnSelect.Add(this, &Hub::LoadHelpMenu); break;
    case MenuTagType::BACK: tag.OnSelect.Add(this, &Hub::PressBack); break;
    case MenuTagType::DIFFICULTY:
        tag.m_Difficulty = reference.m_Difficulty;
        tag.OnSelect.Add(this, &Hub::StartWithDifficulty);
        if (tag.m_Difficulty == GameDifficulty::NONE) engine::LogError("Difficulty is not Set Properly");
        break;
    default:
        const Ref<CanvasManager> screen = reference.m_AssociatedCanvasManager;
        // OpenSpecificTag tests for this value to tell whether the tag has a screen.
        tag.m_MenuTagType = MenuTagType::OPEN_CANVAS;
        tag.AssociateCanvasManager(screen.Get());
        // The cast gives null for another kind of screen. So the squad gets a place of its own
        // beside the aircraft and level screens, and leaves the view for the others.
        tag.m_FormationPos = screen.As<AircraftScreenManager>() ? FlyPosition::AIRCRAFT_SELECTION
                             : screen.As<LevelScreenManager>()  ? FlyPosition::LEVEL_SELECTION
                                                                : FlyPosition::OUTSIDE;
        tag.OnSelect.Add(this, &Hub::FormationFlyOut);
        tag.OnSelect.Add(&tag, &MenuTag::OpenAssociatedCanvas);
        tag.OnSelect.Add(m_ConsistentCanvas, &ConsistentCanvasManager::ShowNavigationPanel);
        tag.OnDeselect.Add(&tag, &MenuTag::CloseAssociatedCanvas);
    }
    // Added for every type of tag, because FormationFlyIn itself checks that this is the game
    // menu.
    tag.OnDeselect.Add(this, &Hub::FormationFlyIn);

    tag.m_TagTextMacro = reference.m_LabelMacro;
    tag.m_PositionInMainMenu = index;
    tag.m_BackgroundState = reference.m_BackgroundState;
    tag.m_StaticBackground = reference.m_StaticBackground;
    // One tag plays the sound for the whole column.
    tag.m_PlaySwooshSound = index == 0;
    tag.Initialize();
    tag.SetIcon(reference.m_Icon.Get());
    // The text stays hidden until halfway through the transition in, and is hidden again halfway
    // through the transition out.
    tag.HideText();
    tag.OnTransitionHalfTimeOut.AddUnique(&tag, &MenuTag::HideText);
    tag.OnTransitionHalfTimeIn.AddUnique(&tag, &MenuTag::ShowText);
    // The tag gets a pointer into the caller's list, so that list must outlive the tag's use of it
    // and must not be resized meanwhile.
    tag.AssociateNavigationContainer(&reference.m_NavigationButtons);
}

// ---- the selection

MenuTag* MainMenuController::SelectedTag() const {
    // The cast turns a negative index into a huge number, so one comparison covers both ends: -1
    // gives null, and so does an empty column.
    return std::size_t(m_CurSelectedTag) < m_MenuStates.size() ? m_MenuStates[std::size_t(m_CurSelectedTag)].Get() : nullptr;
}

MenuTag* MainMenuController::GetOpenMenuTag() const {
    for (const Ref<MenuTag>& tag : m_MenuStates)
        if (tag->IsOpen()) return tag.Get();
    return nullptr;
}

void MainMenuController::MoveSelection(int step) {
    if (IsPromoOpen() || m_MenuStates.empty()) return;
    MainMenuSoundHandler::PlayButton();
    const int count = int(m_MenuStates.size());
    // Adding count keeps the sum from going negative, so the selection wraps at both ends. With 5
    // tags, a step of -1 from index 0 gives 4, and a step of 1 from index 4 gives 0. The test for
    // an empty column above also prevents a division by zero.
    m_CurSelectedTag = (m_CurSelectedTag + step + count) % count;
    SelectedTag()->SetIsSelected(true);
}

// Does not select the tag that is kept, but records it as the current one. With null nothing
// changes at all.
void MainMenuController::DeselectAllTags(MenuTag* except) {
    if (!except) return;
    for (const Ref<MenuTag>& tag : m_MenuStates)
        if (tag != except) tag->SetIsSelected(false);
    SetCurSelectedTag(except);
}

// A tag that is not in the column leaves the index as it was.
void MainMenuController::SetCurSelectedTag(MenuTag* tag) {
    for (std::size_t i = 0; i < m_MenuStates.size(); ++i)
        if (m_MenuStates[i] == tag) m_CurSelectedTag = int(i);
}

// Unlike DeselectAllTags, this leaves m_CurSelectedTag alone, so SelectedTag() still finds the tag
// afterwards.
void MainMenuController::DeselectTags() {
    for (const Ref<MenuTag>& tag : m_MenuStates) tag->SetIsSelected(false);
}

void MainMenuController::SelectHighlightedTag() {
    if (m_CurHighlighted) m_CurHighlighted->SetIsSelected(true);
}

void MainMenuController::ReadColumnInput() {
    if (IsCovered()) return;
    using enum GamePadButton;
    const bool bothShoulders = GetButton(kButtonLeftShoulderUpper) && GetButton(kButtonRightShoulderUpper);
    const int direction = IsInSelection() ? MenuInput::Vertical() : 0;
    // Holding both upper shoulder buttons counts the same as a moved axis here.
    if (columnInput.Steps(direction != 0, bothShoulders || GetAnyAxisMoved())) {
        Vibrate(MenuVibrationType::MOVE);
        // Indices grow downwards, so a positive vertical input has to lead to a lower index.
        MoveSelection(-direction);
    } else if (IsInSelection() && SelectedTag() && !selecting && !columnInput.IsPending() && MenuInput::ButtonDown(kButtonA)) {
        Vibrate(MenuVibrationType::SELECT);
        MainMenuSoundHandler::PlayMenuSelect(0);
        // While the Back button is blocked, no screen can open. The tag then opens as soon as the button works again.
        m_SpecificTagToOpen = m_CurSelectedTag;
        // Both ways return, so B is not read in the frame in which a tag was chosen.
        return BlockBackButton() ? SelectSpecificTag() : OpenSpecificTag();
    }
    if (MenuInput::ButtonDown(kButtonB)) ReadBack();
}

// ---- opening

void MainMenuController::SelectSpecificTagAfter(float additionalDelay) {
    // An open screen has to close first, since SelectAfterDelay opens a tag only if the selection
    // is in the column.
    if (!IsInSelection()) CloseCurrentCanvas(true);
    // CreateMenuTags adds the handler for one opening. If it stayed, a later transition of this
    // tag would start another.
    if (!m_MenuStates.empty()) m_MenuStates.back()->OnTransitionInEnd.Remove(this, &MainMenuController::SelectSpecificTag);
    Stop(selecting);
    selecting = Start(SelectAfterDelay(additionalDelay));
}

Routine MainMenuController::SelectAfterDelay(float additionalDelay) {
    engine::Block input = MenuStack::HoldInput();
    co_await NextFrame();
    if (additionalDelay > 0) co_await Seconds(additionalDelay);
    // Ends as soon as the Back button works again, or when the tween runs out, so a block that
    // stays cannot hold the menu's input for good.
    for (Tween patience = Tween::InMenu(1); patience && BlockBackButton(); co_await patience.Next()) {}
    input.Release();
    // A request that cannot be met is dropped. Left in place, it would make the next column open a
    // tag by itself.
    if (BlockBackButton() || !IsInSelection()) m_SpecificTagToOpen.reset();
    else OpenSpecificTag();
}

void MainMenuController::OpenSpecificTag() {
    if (!m_SpecificTagToOpen || std::size_t(*m_SpecificTagToOpen) >= m_MenuStates.size()) return;
    // The request is cleared before OnSelect runs, because OnSelect may build another column, and
    // CreateMenuTags would take a leftover request as its own.
    m_CurSelectedTag = *std::exchange(m_SpecificTagToOpen, std::nullopt);
    const Ref<MenuTag> chosen = SelectedTag();
    // Read before OnSelect, since a new column may reuse this very tag and give it another type.
    const bool opensScreen = chosen->m_MenuTagType == MenuTagType::OPEN_CANVAS;
    m_ConsistentCanvas->ChangeNavigationButtons(chosen->m_NavContainer);
    DeselectTags();
    chosen->OnSelect();
    // A tag without a screen quits the game, or leads to another menu, which builds a column of its own.
    if (!opensScreen) return;
    for (const Ref<MenuTag>& tag : m_MenuStates)
        if (tag != chosen.Get()) tag->TagMoveLeft();
    // OnSelect has already sent the squad OUTSIDE, so the test spares a second order for screens
    // that want it there.
    if (m_FormationPanel && m_FormationPanel->Destination() != chosen->m_FormationPos) m_FormationPanel->FlyToPosition(chosen->m_FormationPos, false);
    BlurMenuBackground(chosen->m_BackgroundState);
}

// ---- going back

void MainMenuController::ReadBack() {
    if (IsInHighscoreScreen() && IsInSelection()) {
        MainMenuSoundHandler::PlayButtonBack();
        InitializeGameMenu();
    } else if (!IsInSelection()) {
        // After keyboard input the tag is not selected again; the highlighted tag, if there is
        // one, is selected instead.
        ReturnToColumn(IsInHighscoreScreen() || InputMaster::LastInputType() != InputType::KEYBOARD);
        SelectHighlightedTag();
    } else if (!backBlock && !(m_CurrentMenuType == MenuType::SPLASH && MenuStack::HasJustChanged())) {
        // Starts the block before the menu changes, so that a quick second press of B does not
        // leave the next menu too.
        DelaySecondClick();
        Vibrate(MenuVibrationType::BACK);
        LeaveMenu();
    }
}

void MainMenuController::PressBack() {
    // A tag that is waiting to open goes before a step back.
    if (IsCanvasInTransition() || (selecting && m_SpecificTagToOpen)) return;
    // What may lie over the column is asked first, each with its own way back, before the column
    // itself is considered.
    if (IsInDifficultyScreen()) return LeaveDifficultyMenu();
    if (IsInCampaignSelection()) return m_CampaignCanvas->GoBack();
    if (IsPromoOpen() && m_DlcPromoScreen->IsOnTop()) return ClosePromoScreen();
    if (IsCovered()) return;
    if (IsInSelection()) return IsInHighscoreScreen() ? ReadBack() : LeaveMenu();
    ReturnToColumn(true);
    SelectHighlightedTag();
}

void MainMenuController::LeaveMenu() {
    // The splash menu has no menu behind it, so leaving it quits the game.
    if (m_CurrentMenuType == MenuType::SPLASH) return engine::Application::Quit();
    FormationFlyOut();
    MainMenuSoundHandler::PlayButtonBack();
    m_ShowCoOpScreen = m_ShowLevelSelection = false;
    if (m_CurrentMenuType == MenuType::HELP) InitializeSplashMenu(true);
    else InitializeCampaignMenu();
}

void MainMenuController::CloseCurrentCanvas(bool selectTag) {
    if (IsCanvasInTransition() || MenuStack::HasChanged() || IsInHighscoreScreen()) return;
    ReturnToColumn(selectTag);
    if (!selectTag) SelectHighlightedTag();         // lights up the tag that was pressed, which the next press opens
}

void MainMenuController::ReturnToColumn(bool selectTag) {
    Vibrate(MenuVibrationType::SELECT);
    MainMenuSoundHandler::PlayButtonBack();
    // Closing runs the tag's OnDeselect, which closes its screen and, in the game menu, brings the
    // squad back. The selection is set after that.
    CloseAllTagCanvases();
    if (MenuTag* tag = SelectedTag()) tag->SetIsSelected(selectTag);
    // The high score menu keeps the navigation buttons it has.
    if (m_CurrentMenuType != MenuType::HIGHSCORE)
        m_ConsistentCanvas->ChangeNavigationButtons(m_CurrentMenuType == MenuType::SPLASH ? &m_NavigationButtonsInSplash : &m_NavigationButtonsInGameMenu);
    m_ConsistentCanvas->ShowNavigationPanel();
    BlurMenuBackground(BackgroundState::CLEAR);
}

void MainMenuController::CloseAllTagCanvases() {
    MoveAllTags();
    MenuTag* open = GetOpenMenuTag();
    // If no tag is open, the selected one stands in, so that its OnDeselect still runs and the
    // squad can return.
    if (MenuTag* tag = open ? open : SelectedTag()) tag->OnDeselect();
}

void MainMenuController::MoveAllTags() {
    for (const Ref<MenuTag>& tag : m_MenuStates) tag->TagMoveRight();
}

void MainMenuController::DelaySecondClick() {
    // A running block is replaced, so the half second counts from the latest press.
    Stop(backBlock);
    backBlock = Start(BlockBackAWhile());
}

// The wait is all there is to it: ReadBack tests whether backBlock is still running.
Routine MainMenuController::BlockBackAWhile() { co_await Seconds(0.5); }

// ---- the squad

void MainMenuController::FormationFlyIn() {
    // A squad that is at IDLE or on its way there gets no second order.
    if (m_FormationPanel && m_CurrentMenuType == MenuType::GAME && m_FormationPanel->Destination() != FlyPosition::IDLE)
        m_FormationPanel->FlyToPosition(FlyPosition::IDLE, false);
}

void MainMenuController::FormationFlyOut() {
    if (m_FormationPanel) m_FormationPanel->FlyToPosition(FlyPosition::OUTSIDE, false);
}

} // namespace Vask
