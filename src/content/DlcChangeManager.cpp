/*
 * Compares the DLCs that are installed now with those that Initialize remembered, and leads from a
 * difference back to the splash. Initialize has to come first, since no check runs without it. In
 * the main menu CheckContinous repeats the comparison every second; elsewhere CheckForDlcChange
 * makes it once. Both end in ShowPopUp, whose routine waits for the player and then either goes to
 * the splash or sets readyForBackToSplash, on which the next call from the main menu acts.
 */
#include "content/DlcChangeManager.h"

#include "content/DLCUtil.h"
#include "engine/input/Pad.h"
#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"
#include "flow/game/GlobalController.h"
#include "frontend/popups/NoticePopup.h"
#include "frontend/widgets/ClickButton.h"
#include "input/InputMaster.h"
#include "save/profile/UserProfile.h"
#include "story/text/Language.h"

namespace Vask {

FIELDS(DlcChangeManager, UpdateBaseMono, popupText, menuPopupText, confirmButton, buttonHighlightColor)

namespace {

bool IsInMainMenu() { return GlobalController::Instance()->InternalCurrentGameState == GameState::MAIN_MENU; }

/// Returns the installed DLCs in the order of their values.
std::vector<DLC> InstalledNow() {
    // This is a copy of the sorted list, and erase_if keeps its order. Two results can therefore
    // be compared with != and with std::ranges::includes.
    std::vector<DLC> found = DLCUtil::DLCs(false);
    std::erase_if(found, [](DLC dlc) { return !DLCUtil::IsDLCInstalled(dlc); });
    return found;
}

bool IsBackPressed() {
    const std::vector<engine::Pad*>& pads = engine::Pad::All();
    return std::any_of(pads.begin(), pads.end(),
                       [](const engine::Pad* pad) { return pad->WentDown(engine::PadControl::B); });
}

} // namespace

bool DlcChangeManager::IsAsking() {
    Ref manager = Instance();
    return (manager && manager->PopUpIsOpen) || NoticePopup::IsOpen();
}

void DlcChangeManager::OnCreate() {
    canvasGroup = object->Get<engine::CanvasGroup>();
    // The group must be fetched before this, because ShowCanvas does nothing without it.
    ShowCanvas(false);
    Singleton::OnCreate();
}

void DlcChangeManager::Initialize() {
    installedDlc = InstalledNow();
    if (confirmButton) confirmButton->Initialize({this, &DlcChangeManager::ConfirmPopup}, buttonHighlightColor);
    isInitialized = true;
    isInBackToSplashState = false;
}

bool DlcChangeManager::InternalChangeCheck() const { return !isInBackToSplashState && InstalledNow() != installedDlc; }

// Does nothing if the game began directly in a level, because Initialize was not called and there is nothing to compare with.
void DlcChangeManager::CheckForDlcChange() {
    if (isInitialized && InternalChangeCheck()) ShowPopUp();
}

bool DlcChangeManager::CheckDlcChangesContinousInMainMenuAndGoBackToSplashIfReady() {
    if (!IsInMainMenu() || !isInitialized) return false;
    // The player has already confirmed the popup after a level, so there is no second question.
    // BackToSplash clears isInitialized, and later calls return false above until Initialize runs
    // again.
    if (readyForBackToSplash) {
        BackToSplash();
        return false;
    }
    if (checkRoutine) return false;
    checkRoutine = Start(CheckContinous());
    return true;
}

engine::Routine DlcChangeManager::CheckContinous() {
    while (IsInMainMenu() && !isInBackToSplashState) {
        CheckForDlcChange();
        co_await engine::Seconds(1);
    }
}

// ---- the popup

void DlcChangeManager::ShowPopUp() {
    // installedDlc keeps its old value while the popup is open, so CheckContinous finds the same
    // difference again every second and calls this again.
    if (PopUpIsOpen) return;
    ShowConfirmButton(InputMaster::LastInputType());
    InputMaster::InputTypeChanged.AddUnique(this, &DlcChangeManager::ShowConfirmButton);
    PopUpIsOpen = true;
    // True if something is installed now that was not before. With only AXIS_DLC remembered and
    // AIRCRAFTPACK01 added, the old list does not include the new one, so the text speaks of an
    // arrival. If one DLC came and another went, that also counts as an arrival.
    const bool hasCome = !std::ranges::includes(installedDlc, InstalledNow());
    if (popupText) popupText->text = Language::Get(hasCome ? "T_DLC_CHANGED_LATER" : "T_DLC_REMOVED_LATER");
    if (menuPopupText) menuPopupText->text = Language::Get(hasCome ? "T_DLC_CHANGED" : "T_DLC_REMOVED");
    // Both texts are filled, and their alpha decides which of them is seen.
    if (popupText) popupText->color = {1, 1, 1, IsInMainMenu() ? 0.0f : 1.0f};
    if (menuPopupText) menuPopupText->color = {1, 1, 1, IsInMainMenu() ? 1.0f : 0.0f};
    ShowCanvas(true);
    if (!popupUpdate) popupUpdate = Start(PopUpUpdate());
}

engine::Routine DlcChangeManager::PopUpUpdate() {
    // Cleared first, or a click left over from earlier would close the new popup at once.
    popupConfirmed = false;
    layer.Open();
    while (!popupConfirmed) {
        // While a NoticePopup is open, the B button is meant for that one.
        if (!NoticePopup::IsOpen() && IsBackPressed()) popupConfirmed = true;
        co_await engine::NextFrame();
    }
    layer.Close();
    InputMaster::InputTypeChanged.Remove(this, &DlcChangeManager::ShowConfirmButton);
    if (confirmButton) confirmButton->Hide();
    ShowCanvas(false);
    PopUpIsOpen = false;
    // Outside the main menu the return has to wait. The flag is picked up by
    // CheckDlcChangesContinousInMainMenuAndGoBackToSplashIfReady.
    if (IsInMainMenu()) BackToSplash();
    else readyForBackToSplash = true;
}

/// Players with a pad confirm the popup by its B button, so only mouse and keyboard need a button to click.
void DlcChangeManager::ShowConfirmButton(InputType inputType) {
    if (confirmButton) confirmButton->EnableClickButton(inputType == InputType::KEYBOARD);
}

/// A hidden popup must not keep clicks from the menu.
void DlcChangeManager::ShowCanvas(bool isShown) {
    if (!canvasGroup) return;
    canvasGroup->alpha = isShown ? 1.0f : 0.0f;
    canvasGroup->blocksRays = isShown;
}

void DlcChangeManager::BackToSplash() {
    readyForBackToSplash = false;
    isInitialized = false;
    // Ends the loop in CheckContinous and makes InternalChangeCheck return false, so the popup
    // does not come up again on the way to the splash. Initialize resets it.
    isInBackToSplashState = true;
    GAME_IS_RELOADED = true;
    if (Ref user = UserProfile::Instance()) user->SaveProfileData(0);       // a menu with unsaved choices may be open
    GlobalController::Instance()->GoBackToSplash();
}

} // namespace Vask
