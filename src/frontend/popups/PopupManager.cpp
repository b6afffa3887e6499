/*
 * Keeps popups in a stack whose back is the top one, and cross-fades between neighbours as popups
 * come and go. Opening hides the old top and closing shows it again, both through the popup's own
 * transitions, so a covered popup goes through its closing and opening hooks each time.
 */
#include "frontend/popups/PopupManager.h"

#include "engine/object/Fields.h"
#include "frontend/options/Popup_Options.h"
#include "frontend/popups/BackToMenuPopup.h"
#include "frontend/popups/Popup_PauseMenu.h"
#include "frontend/popups/Popup_Tutorial.h"
#include "story/dialogue/Popup_CharacterIntroduction.h"
#include "tools/debug/Popup_DebugMenu.h"

#include <algorithm>

namespace Vask {

FIELDS(PopupManager, InitializableBehaviourBase, popup_Options, popup_DebugMenu, popup_PauseMenu, popup_Tutorial, popup_BackToMenu)

Routine PopupManager::InitializeInternalAsync() {
    if (popup_DebugMenu) engine::DestroyNow(popup_DebugMenu->object);
    allPopups = {popup_Options, popup_PauseMenu, popup_Tutorial, popup_BackToMenu};
    std::erase(allPopups, nullptr);
    co_await NextFrame();
    // Sets up one popup per frame to spread the work. A popup that is opened before its turn is
    // set up by ShowPopup.
    for (std::size_t i = 0; i < allPopups.size(); ++i) {
        allPopups[i]->Initalize();
        co_await NextFrame();
    }
}

void PopupManager::OpenPopup(Popup* popup, Popup::ShowType showType, float showTransitionDuration) {
    if (!popup || std::ranges::count(popupStack, Ref<Popup>(popup)) > 0) return;
    if (!popupStack.empty()) popupStack.back()->HidePopup(Popup::ShowType::FADE, showTransitionDuration);
    popup->ShowPopup(showType, showTransitionDuration);
    popupStack.push_back(popup);
    introductionIsActive = dynamic_cast<Popup_CharacterIntroduction*>(popup);
}

void PopupManager::ClosePopup(Popup* popup, Popup::ShowType showType, float transitionDuration) {
    // Must be read before the erase, which changes the back of the stack. With A, B and C stacked,
    // closing B only leaves A and C, while closing C hides it and fades A in. A null popup, or one
    // not in the stack, changes nothing.
    const bool isOnTop = !popupStack.empty() && popupStack.back() == popup;
    std::erase(popupStack, Ref<Popup>(popup));
    if (!isOnTop) return;
    popup->HidePopup(showType, transitionDuration);
    introductionIsActive = !popupStack.empty() && popupStack.back().As<Popup_CharacterIntroduction>();
    if (!popupStack.empty()) popupStack.back()->ShowPopup(Popup::ShowType::FADE, transitionDuration);
}

bool PopupManager::IsTransitionActive() const {
    // Looks at the popups gathered during setup, not at the stack, so a popup that was only passed
    // to OpenPopup does not count.
    return std::ranges::any_of(allPopups, [](const Ref<Popup>& popup) { return popup && popup->transitionActive; });
}

} // namespace Vask
