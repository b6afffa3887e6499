/*
 * Runs the demo's splash, its menu and its choice of difficulty, from the first button press to
 * the start of the level. Each screen reads the pads in its own Tick and leaves the change of
 * screen to DemoMainMenuController, which also holds the player's pad. The menu and the
 * difficulties share selection, clicks and stick reading through DemoRowManager. Their entries
 * call back into the owning screen when pressed, so Initialize must have given them that owner
 * first.
 */
#include "frontend/demo/DemoScreens.h"

#include "audio/MainMenuSoundHandler.h"
#include "core/constants/MainMenu.h"
#include "core/time/VaskTime.h"
#include "engine/object/Fields.h"
#include "engine/object/Time.h"
#include "engine/ui/EventTrigger.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "flow/game/GlobalController.h"
#include "frontend/demo/DemoMainMenuController.h"
#include "input/InputMaster.h"
#include "input/menus/MenuInputHandler.h"
#include "input/pads/GamePadController.h"
#include "save/profile/CurrentProfile.h"
#include "save/profile/SaveProfile.h"
#include "story/text/Language.h"
#include "story/text/TextAdjustmentManager.h"

namespace Vask {

FIELDS(DemoMenuElement, Component, elementType, changeSprite, changeColor, selectedSprite, unSelectedSprite, selectedColor, unSelectedColor, imageComponent)
FIELDS(DemoSplashManager, CanvasManager)
FIELDS(DemoRowManager, CanvasManager, elements)
FIELDS(DemoMenuManager, DemoRowManager)
FIELDS(DemoDifficultyManager, DemoRowManager, descriptionMacros, descriptionText, checkBoxTick, liveTexts, checkBox)

static DemoMainMenuController& Demo() { return *DemoMainMenuController::Instance(); }

// ---- an entry

void DemoMenuElement::Initialize(CanvasManager* owner) {
    // The owner is null only before the first call, so a repeated Initialize does not add a second
    // click handler. The test must stay ahead of the assignment below.
    if (!menuManager) object->GetOrAdd<engine::EventTrigger>()->Add(engine::PointerEventKind::Click, this, &DemoMenuElement::OnClick);
    menuManager = owner;
}

void DemoMenuElement::SetIsSelected(bool selected) {
    Select(selected);
    wobble.Restart();
    isSelected = selected;
}

void DemoMenuElement::Select(bool selected) {
    if (changeSprite) imageComponent->sprite = selected ? selectedSprite : unSelectedSprite;
    // Only the unselected scale is set here, because Tick sets the scale of a selected entry in
    // each frame.
    if (!selected) object->SetLocalScale(UNSELECTED_SCALE);
    if (changeColor) imageComponent->color = selected ? selectedColor : unSelectedColor;
}

void DemoMenuElement::Tick() {
    // WOBBLE_SPEED is a duration, so its inverse is the rate: 1 / 0.75 is about 1.33 per second,
    // which takes the scale from 1 to 1.1 in 0.75 seconds.
    if (isSelected) object->SetLocalScale(engine::Lerp(SELECTED_MIN_SCALE, SELECTED_MAX_SCALE, wobble.Step(1 / WOBBLE_SPEED)));
}

void DemoMenuElement::Press() {
    // Relies on the difficulties coming last in DemoElementType: from DIFFICULTY_EASY on, the
    // owner is taken to be the difficulty screen, otherwise the menu.
    if (elementType >= ElementType::DIFFICULTY_EASY) return menuManager.As<DemoDifficultyManager>()->DifficultyPressed(elementType);
    Ref menu = menuManager.As<DemoMenuManager>();
    if (elementType == ElementType::STORE) menu->StorePressed();
    else menu->DemoPressed();
}

void DemoMenuElement::OnClick(const engine::PointerEvent&) { menuManager.As<DemoRowManager>()->Click(*this); }

// ---- the splash

void DemoSplashManager::Initialize(PlayerInfo* slot, bool forceReinitialize, const MenuTagReference* tagReference) {
    CanvasManager::Initialize(forceReinitialize, tagReference);
    playerInfo = slot;
}

void DemoSplashManager::TransitionIn(bool withMenuTags) {
    CanvasManager::TransitionIn(withMenuTags);
    update = true;
}

void DemoSplashManager::TransitionOut(const Elements& ignoreElements) {
    update = false;
    CanvasManager::TransitionOut(ignoreElements);
}

void DemoSplashManager::Tick() {
    CanvasManager::Tick();
    if (!m_IsInitialized || !m_IsShown || !update || IsInTransition() || InputBlocked() || !Demo().MenuStarted || VaskTime::isPaused) return;
    // The delay runs down only while the splash could otherwise take input. It is not refilled, so
    // it applies once and not again when the splash reopens.
    if (startTime > 0) {
        startTime -= engine::Time::deltaTime;
        return;
    }
    // Reads all pads instead of the player's, because the press decides which pad the player gets.
    // If two are pressed in one frame, the first in the list wins.
    for (const auto& pad : InputMaster::Instance()->gamePadController->GetGamePads()) {
        if (!MenuInputHandler::GetButtonDown(GamePadButton::kButtonA, pad, false, false)) continue;
        // The pad must be set before the menu opens, because the rows read their input from the
        // device of this same PlayerInfo.
        playerInfo->ChangeDevice(pad);
        playerInfo->SetCharacter(WINGMAN_NAME::DORRAN_QUILL);
        Demo().SplashScreenFinished();
        MainMenuSoundHandler::PlayButtonConfirm();
        if (Ref music = MainMenuSoundHandler::Instance()) music->StartMainMenuTheme();
        return;
    }
}

// ---- a row of entries

void DemoRowManager::Initialize(bool forceReinitialize, const MenuTagReference* tagReference) {
    CanvasManager::Initialize(forceReinitialize, tagReference);
    for (const Ref<DemoMenuElement>& element : elements) element->Initialize(this);
}

void DemoRowManager::TransitionIn(bool withMenuTags) {
    CanvasManager::TransitionIn(withMenuTags);
    held.Swallow();
    ShowSelection();
}

void DemoRowManager::TransitionOut(const Elements& ignoreElements) {
    // Leaves currentSelectedInternal alone, so the row comes back with the same entry selected.
    for (const Ref<DemoMenuElement>& element : elements) element->SetIsSelected(false);
    CanvasManager::TransitionOut(ignoreElements);
}

void DemoRowManager::ShowSelection() {
    for (std::size_t i = 0; i < elements.size(); ++i) elements[i]->SetIsSelected(int(i) == currentSelectedInternal);
    // Called even if the index is unchanged, so that the difficulty screen also fills in its
    // description when it opens.
    OnSelectionChanged();
}

void DemoRowManager::SetCurrentSelected(int index) {
    const int count = int(elements.size());
    // With three entries, 3 becomes 0 and -1 becomes 2. The overshoot is not carried over: 5 gives
    // 0, too.
    currentSelectedInternal = index >= count ? 0 : index < 0 ? count - 1 : index;
    ShowSelection();
}

void DemoRowManager::Click(DemoMenuElement& element) {
    if (!TakesInput()) return;
    if (element.IsSelected()) return element.Press();
    MainMenuSoundHandler::PlayButton();
    SetCurrentSelected(int(std::ranges::find(elements, &element, &Ref<DemoMenuElement>::Get) - elements.begin()));
}

bool DemoRowManager::TakesInput() const { return m_IsInitialized && IsUp() && !IsInTransition() && !InputBlocked() && !VaskTime::isPaused; }

bool DemoRowManager::ButtonDown(GamePadButton button, bool includeMouse) const {
    return MenuInputHandler::GetButtonDown(button, Demo().GetPlayerInfo()->Device(), includeMouse, true);
}

void DemoRowManager::ReadRow() {
    constexpr float deadZone = GameConstants::MainMenu::DEADZONE;
    const PlayerInfo::Pad& pad = Demo().GetPlayerInfo()->Device();
    float value = MenuInputHandler::GetAxis(GamePadAxis::kAxisLeftAnalogX, pad, deadZone, true);
    // The d-pad counts only while the stick rests, and only on pads that report it as an axis.
    if (value == 0 && MenuInputHandler::IsAxisSupported(GamePadAxis::kAxisDPadX, pad)) value = MenuInputHandler::GetAxis(GamePadAxis::kAxisDPadX, pad, deadZone, true);
    if (!held.Steps(std::abs(value) > 0.1f)) return;
    MainMenuSoundHandler::PlayButton();
    // Only the sign of the value matters, so a slight tilt moves by one entry just as a full one
    // does.
    SetCurrentSelected(currentSelectedInternal + (value > 0 ? 1 : -1));
}

// ---- the menu

bool DemoMenuManager::TakesInput() const { return DemoRowManager::TakesInput() && Demo().GetPlayerInfo()->m_IsConnected; }

void DemoMenuManager::Tick() {
    CanvasManager::Tick();
    if (!TakesInput()) return;
    // Returns after a press, so that the selection cannot move in the frame in which the screen is
    // left.
    if (ButtonDown(GamePadButton::kButtonA)) return elements[std::size_t(currentSelected())]->Press();
    ReadRow();
}

void DemoMenuManager::Leave(DemoMenuState state) {
    Demo().OpenNextScreen(state, this);
    MainMenuSoundHandler::PlayButtonConfirm();
}

void DemoMenuManager::DemoPressed() { Leave(DemoMenuState::DIFFICULTY); }
void DemoMenuManager::StorePressed() { Leave(DemoMenuState::PROMO); }

// ---- difficulty and lives

void DemoDifficultyManager::Initialize(bool forceReinitialize, const MenuTagReference* tagReference) {
    // Read before the base class initializes the screen, so that the check box gets its click
    // handler only the first time.
    const bool isFirst = !m_IsInitialized;
    DemoRowManager::Initialize(forceReinitialize, tagReference);
    if (isFirst) checkBox->GetOrAdd<engine::EventTrigger>()->Add(engine::PointerEventKind::Click, this, &DemoDifficultyManager::OnCheckBoxClick);
}

void DemoDifficultyManager::TransitionIn(bool withMenuTags) {
    DemoRowManager::TransitionIn(withMenuTags);
    // Takes over the global setting, so that the tick and the life counts match it whenever the
    // screen opens.
    LifeModeChange(GlobalController::Instance()->UnlimitedLives);
}

void DemoDifficultyManager::OnSelectionChanged() {
    const auto entry = std::size_t(currentSelected());
    // An entry without a macro keeps the description shown before.
    if (entry < descriptionMacros.size()) TextAdjustmentManager::Write(*descriptionText, Language::Get(descriptionMacros[entry]), true);
}

void DemoDifficultyManager::Tick() {
    CanvasManager::Tick();
    if (!TakesInput() || levelStarted) return;
    if (ButtonDown(GamePadButton::kButtonA)) return elements[std::size_t(currentSelected())]->Press();
    // Toggling keeps the screen open, so the tick goes on to B and the row.
    if (ButtonDown(GamePadButton::kButtonY, true)) ToggleLives();
    if (ButtonDown(GamePadButton::kButtonB)) {
        Demo().OpenNextScreen(DemoMenuState::MENU, this);
        return MainMenuSoundHandler::PlayButtonBack();
    }
    ReadRow();
}

void DemoDifficultyManager::ToggleLives() {
    // Checked again because a click on the check box arrives here without passing through Tick.
    if (!TakesInput() || levelStarted) return;
    MainMenuSoundHandler::PlayMenuSelect(0);
    LifeModeChange(!infiniteLifes);
}

void DemoDifficultyManager::LifeModeChange(bool infinite) {
    infiniteLifes = GlobalController::Instance()->UnlimitedLives = infinite;
    checkBoxTick->SetEnabled(infinite);
    const std::vector<int> lives = DemoMainMenuController::GetDifficultyLiveCount();
    // Stops at the shorter list. A count of 3 is written as ": 3" after the label, or as ": ∞"
    // with unlimited lives.
    for (std::size_t i = 0; i < liveTexts.size() && i < lives.size(); ++i)
        TextAdjustmentManager::Write(*liveTexts[i], Language::Get("T_DEMO_DIFFICULTY_LIVE") + ": " + (infinite ? "∞" : std::to_string(lives[i])), true);
}

void DemoDifficultyManager::DifficultyPressed(DemoElementType type) {
    // Sets the flag and tests its old value in one step, so a second press cannot start the level
    // again.
    if (std::exchange(levelStarted, true)) return;
    using enum DemoElementType;
    // Stored before the level starts to load. A type that is neither hard nor normal counts as
    // easy.
    CurrentProfile()->mSelectedGameDifficulty() =
        type == DIFFICULTY_HARD ? GameDifficulty::HARD : type == DIFFICULTY_NORMAL ? GameDifficulty::NORMAL : GameDifficulty::EASY;
    MainMenuSoundHandler::PlayButtonConfirm();
    Demo().StartDemoLevel();
}

} // namespace Vask
