/*
 * Runs the visible half of the startup: black screen, save hint, logo, background image and
 * animated title, each a step of its own. The fade overlay ties them together, since scenes and
 * images are switched while it is black and each step takes it over as the one before left it. The
 * steps trade flags with the loading routine, which goes on meanwhile.
 */
#include "flow/startup/StartupScene.h"

#include "engine/animation/Animator.h"
#include "engine/app/Display.h"
#include "engine/input/Input.h"
#include "engine/sound/PlaylistController.h"
#include "engine/sound/Sound.h"
#include "flow/game/GlobalController.h"
#include "flow/loading/GlobalFadeOverlay.h"
#include "input/InputMaster.h"
#include "save/profile/SaveIcon.h"

namespace Vask {

using engine::PadControl;

// The places of the flags keep the two routines from waiting for each other. The splash scene
// loads only after logosFinished, so a step that needs splashLoaded must come after
// ShowBackground, as HideBackground does.
const StartupScene::Step StartupScene::presentationSteps[] = {
    {&StartupScene::GoBlack},
    {&StartupScene::SavegameHintRoutine},
    {&StartupScene::LogoRoutine},
    {&StartupScene::ShowBackground, &StartupScene::logosFinished},
    {&StartupScene::HideBackground},
    {&StartupScene::SplashRoutine, &StartupScene::readyForMainMenu},
};

Routine StartupScene::GUIRoutine() {
    if (skipsPresentation) co_await SkipPresentation();
    else co_await RunSteps(presentationSteps);
    // Ends what LogoRoutine began, whichever of the two ways was taken.
    engine::Display::SetMaySleep(true);
}

Routine StartupScene::SkipPresentation() {
    // RunSteps is not used here, so the flags are set by hand. This one has to come before the
    // wait: LogoBarrier needs it, and without it the splash scene would not be loaded.
    logosFinished = true;
    while (!splashLoaded) co_await NextFrame();
    engine::Sound::SetPaused(false);
    engine::FindObject("StartSplash")->Get<engine::Animator>()->Play("anim_splash_idle");
    co_await FadeOverlayOut(0);
    readyForMainMenu = true;
}

Routine StartupScene::GoBlack() {
    co_await FadeOverlayIn(0.01f);
    while (!savegameChecked) co_await NextFrame();
}

static bool IsHintClosed() { return engine::Input::AnyWentDown() || InputMaster::WentDown({PadControl::A}); }

Routine StartupScene::SavegameHintRoutine() {
    // After a return to the splash, `saveIcon` is null, but the icon from the first start still exists.
    Ref icon = saveIcon ? saveIcon : SaveIcon::Instance();
    co_await FadeOverlayOut(0);
    savegameHint->SetActive(true);
    continueField->SetActive(false);
    if (icon) icon->StartAnimation();
    if (savegameHintDelay > 0) co_await Seconds(savegameHintDelay);

    continueField->SetActive(true);
    // A press during the delay does not count, since the flag is cleared only here. The flag is
    // public, so other code can close the hint as well by setting it while the loop waits.
    for (ContinuePressed = false; !ContinuePressed; co_await NextFrame()) ContinuePressed = IsHintClosed();

    co_await FadeOverlayIn(1);
    if (icon) icon->StopAnimation();
    engine::Sound::SetPaused(false);
    savegameHint->SetActive(false);
}

Routine StartupScene::LogoRoutine() {
    // Comes before the early return, so that the display stays awake after a return to the splash
    // too.
    engine::Display::SetMaySleep(false);
    if (sBackToSplash) co_return;
    co_await Seconds(delayBeforeLogo);
    logoObj->SetActive(true);
    co_await FadeOverlayOut(logoFadeInDuration);
    co_await Seconds(logoStayDuration);
    co_await FadeOverlayIn(logoFadeOutDuration);
    logoObj->SetActive(false);
    co_await Seconds(delayAfterLogo);
}

Routine StartupScene::ShowBackground() {
    backgroundImage->SetActive(true);
    co_await FadeOverlayOut(1);
}

Routine StartupScene::HideBackground() {
    while (!savegameLoaded || !splashLoaded) co_await NextFrame();
    co_await FadeOverlayIn(1);
    backgroundImage->SetActive(false);
    co_await Seconds(0.5f);
}

static bool IsSplashSkipped() {
    return engine::Input::AnyFingerWentDown() || InputMaster::WentDown({PadControl::A, PadControl::B, PadControl::Menu});
}

Routine StartupScene::SplashRoutine() {
    Ref title = engine::FindObject("StartSplash");
    Ref animator = title->Get<engine::Animator>();
    animator->Play("anim_splash_start");
    Ref music = engine::PlaylistController::Find("SplashPlaylistController");
    if (music) {
        // The first call silences the music at once, so that the second lets it rise from 0 to 1
        // within a second.
        music->FadeTo(0, 0);
        music->FadeTo(1, 1);
        music->Start("Splash");
    }
    co_await FadeOverlayOut(1);
    co_await NextFrame();

    while (!IsSplashSkipped()) {
        // The film has ended by itself. The music plays on and the overlay stays clear, so
        // StartMainMenu has nothing to fade.
        if (!animator->IsIn("anim_splash_start")) co_return;
        co_await NextFrame();
    }
    if (music) music->FadeTo(0, 1);
    // The switch from the film to the idle picture happens behind black. The overlay is left black
    // on purpose, and StartMainMenu clears it.
    co_await FadeOverlayIn(1);
    if (music) {
        music->Stop();
        music->PlaySong("loop");
        music->FadeTo(1, 1);
    }
    animator->Play("anim_splash_idle");
}

Routine StartupScene::FadeOverlayIn(float duration) {
    Ref overlay = GlobalController::Instance()->globalFadeOverlay;
    // IsFadedIn(false) asks for a complete fade, while IsFadedIn(true), used in FadeOverlayOut,
    // also holds for a partial one. So both methods return only when the fade is finished.
    overlay->FadeIn(duration);
    while (!overlay->IsFadedIn(false)) co_await NextFrame();
}

Routine StartupScene::FadeOverlayOut(float duration) {
    Ref overlay = GlobalController::Instance()->globalFadeOverlay;
    overlay->FadeOut(duration);
    while (overlay->IsFadedIn(true)) co_await NextFrame();
}

} // namespace Vask
