/*
 * Scrolls the credits in front of the sky and closes the screen when their time is up. The text is
 * set up once, while each opening rewinds it and starts a new timer. Closing the screen early
 * stops that timer through the shared handle.
 */
#include "frontend/screens/info/CreditsCanvasManager.h"

#include "engine/object/Fields.h"
#include "engine/ui/Canvas.h"
#include "frontend/hub/BackgroundChanger.h"
#include "frontend/hub/MainMenuController.h"
#include "story/dialogue/ScrollingText.h"

namespace Vask {

FIELDS(CreditsCanvasManager, CanvasManager, scrollText, duration, offset)

void CreditsCanvasManager::Initialize(bool forceReinitialize, const MenuTagReference* tagReference) {
    // Read before the call of the base class, which can change the flag.
    const bool isFirst = !m_IsInitialized;
    CanvasManager::Initialize(forceReinitialize, tagReference);
    if (!isFirst) return;
    scrollText->myCanvasScaler = MyCanvas();
    scrollText->SetupScrollingText("498dfe0a-8d18-42b2-8ed0-bbb03de90bda", duration, false, false, true);
}

void CreditsCanvasManager::TransitionIn(bool withMenuTags) {
    CanvasManager::TransitionIn(withMenuTags);
    BackgroundChanger::ShowSky(true);
    scrollText->ResetScrolling(false);
    scrollText->OffsetPosition(offset);
    scrollText->StartScrolling();
    // A timer left from an earlier opening would close the screen too soon.
    if (timerRoutine) timerRoutine->Stop();
    timerRoutine = Start(CloseAtTheEnd());
}

Routine CreditsCanvasManager::CloseAtTheEnd() {
    // With a duration of 90, the screen closes after 86 seconds.
    co_await Seconds(duration - 4);
    // Closing can lead to TransitionOut, which would stop this very routine if the handle still
    // referred to it.
    timerRoutine = {};
    if (Ref hub = MainMenuController::Instance()) hub->CloseCurrentCanvas(true);
}

void CreditsCanvasManager::TransitionOut(const Elements& ignoreElements) {
    // Without this check, a call for a screen that is not shown could take the sky away from
    // another one.
    if (!m_IsShown) return;
    CanvasManager::TransitionOut(ignoreElements);
    Ref hub = MainMenuController::Instance();
    // The menu HELP shows the sky behind its tags, too, so the sky stays if the credits were opened there.
    if (!hub || hub->m_CurrentMenuType != MenuType::HELP) BackgroundChanger::ShowSky(false);
    scrollText->isActive = false;
    if (timerRoutine) timerRoutine->Stop();
}

} // namespace Vask
