/*
 * Plays a storybook: it loads the book, shows its captions one after the other with narration and
 * animation, and then leaves for the main menu. InitializeStorybook sets up the screen and starts
 * a routine that loads the sounds, waits out the delays and runs Read. WaitForSkip runs beside
 * Read and can leave the book early; once Read is through, it is stopped and WaitForInput takes
 * over. Both ways out go through LeaveBook, which ends all routines. The routines only set
 * continueButtonActive, and Tick turns this into the movement of the button.
 */
#include "story/cutscenes/StorybookController.h"

#include "audio/MainMenuSoundHandler.h"
#include "audio/SoundFxHandler.h"
#include "content/ResourceUtil.h"
#include "core/time/Waits.h"
#include "engine/animation/Animator.h"
#include "engine/base/Log.h"
#include "engine/content/Template.h"
#include "engine/input/Input.h"
#include "engine/object/Fields.h"
#include "engine/object/Time.h"
#include "engine/sound/PlaylistController.h"
#include "engine/sound/Sound.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "flow/loading/GlobalFadeOverlay.h"
#include "input/Player.h"
#include "input/PlayerInput.h"
#include "save/profile/UserProfile.h"
#include "story/cutscenes/StorybookObject.h"
#include "story/text/Language.h"
#include "story/text/TextAdjustmentManager.h"

#include <algorithm>

namespace Vask {

FIELDS(StorybookObject, Component, campaign, storyTexts, storyTextTimes, playListName, ambientSoundName, ambientSoundDelay, initialTextDelay,
       playVocals, animationStartDelay)
FIELDS(StorybookController, Component, storyPrefabAnchor, storyTextLabel, fadeOverlay, ContinueButton, continueButtonTextLabel,
       playlistController, testingStoryPrefab, GlobalControllerPrefab)

// ---- opening

void StorybookController::OnFirstTick() {
    // With a GlobalController the game is already running, and whoever opened the book calls
    // InitializeStorybook. Without one, the book has been started on its own and has to create the
    // controllers itself.
    if (Ref global = GlobalController::Instance()) global->m_MenuLoadingStarted = false;
    else if (!hasBeenInitialized && GlobalControllerPrefab) Start(LoadEverything());
}

Routine StorybookController::LoadEverything() {
    engine::Instantiate(GlobalControllerPrefab->Root());
    GameController::StartWithoutMenu(*this);
    UserProfile::Instance()->InitializeUserProfileStub();       // because the main menu, which follows the book, needs a profile
    co_await NextFrame();
    GlobalController::Instance()->SwitchGameState(GameState::STORYBOOK);
    initialDelayTime = 2;
    // The empty path selects testingStoryPrefab.
    InitializeStorybook({});
}

void StorybookController::InitializeStorybook(const std::string& prefabPath) {
    // Only the first call counts, so a book cannot be loaded twice.
    if (std::exchange(hasBeenInitialized, true)) return;
    GlobalController::Instance()->globalFadeOverlay->FadeIn(0);
    storyTextLabel->color.a = 0;
    fadeOverlay->color.a = 1;
    continueButtonTextLabel->text = Language::Get("T_BUTTON_SKIP");
    // Must come before the routine starts, which uses storyObject without a check.
    LoadStoryBook(prefabPath);

    // The name is the last part of the path in capitals: "Books/Intro" becomes "INTRO". Without a
    // slash, rfind returns npos, and adding 1 wraps to 0, so the whole path is taken.
    std::string name = prefabPath.empty() && testingStoryPrefab ? testingStoryPrefab->Root()->name.Text() : prefabPath.substr(prefabPath.rfind('/') + 1);
    // The letter is taken as unsigned char, because toupper is undefined for negative values.
    std::ranges::transform(name, name.begin(), [](unsigned char letter) { return char(std::toupper(letter)); });
    Start(InitializeStoryBookAsync(name));
}

// A missing book is replaced by an empty one, which is over at once.
void StorybookController::LoadStoryBook(const std::string& prefabPath) {
    const SceneObject* pattern = !prefabPath.empty() ? ResourceUtil::LoadResourcePrefab(prefabPath) : testingStoryPrefab ? testingStoryPrefab->Root() : nullptr;
    if (!pattern) engine::LogError("There is no storybook ", prefabPath);
    SceneObject* book = pattern ? engine::Instantiate(pattern, storyPrefabAnchor.Get()) : SceneObject::Make("Empty book", storyPrefabAnchor.Get());
    book->ResetLocalPose();
    // Adds the component if the book has none, so storyObject is set even for the empty book.
    storyObject = book->GetOrAdd<StorybookObject>();
    storyAnimator = book->GetInChildren<engine::Animator>(engine::WithInactive);
    // The animation stands still until StartPlayback.
    if (storyAnimator) storyAnimator->speed = 0;
}

// Takes the name by value, since the routine outlives the caller's string.
Routine StorybookController::InitializeStoryBookAsync(std::string storyBookName) {
    if (Ref sounds = SoundFxHandler::Instance()) {
        co_await sounds->LoadPlaylists(true);
        co_await sounds->InitializeStorybookSoundsAsync(storyBookName, true);
    }
    if (Ref music = MainMenuSoundHandler::Instance()) music->EndLoadingLoop(1, false);
    GlobalController::Instance()->globalFadeOverlay->FadeOut(0.5f);
    if (playlistController && !storyObject->playListName.empty()) {
        playlistController->Start(storyObject->playListName);
        playlistController->FadeTo(1, 0);
    }
    while (storyBookIsPaused) co_await NextFrame();

    // A negative delay starts the sound ahead of the initial delay. Otherwise both add up: with an
    // initialDelayTime of 2 and a delay of 3, the sound comes after 5 seconds.
    if (storyObject->ambientSoundDelay < 0) Start(PlayAmbientSound());
    co_await Seconds(initialDelayTime);
    if (storyObject->ambientSoundDelay >= 0) Start(PlayAmbientSound());
    skipping = Start(WaitForSkip());
    co_await Read();
    // Stopped before WaitForInput begins, or both would react to the same press and fight over the
    // button.
    Stop(skipping);
    co_await WaitForInput();
}

// Pauses the game's time, by which the book does all its waiting.
void StorybookController::PauseStoryBook(bool pause) {
    // InitializeStoryBookAsync polls this flag, so a book that is paused while it loads does not
    // begin.
    storyBookIsPaused = pause;
    VaskTime::SetPause(pause);
    // Pauses or resumes the sounds, too. In levels the UpdateManager makes this call, but books have none.
    if (Ref sounds = SoundFxHandler::Instance()) sounds->UpdateMe();
}

// ---- reading

Routine StorybookController::Read() {
    // LiftCover takes the seconds directly as transparency, so this pass has to last exactly 1
    // second.
    co_await Pass(1, &StorybookController::LiftCover);
    if (!storyObject->storyTexts.empty()) co_await Pass(storyObject->initialTextDelay);
    for (std::size_t i = 0; i < storyObject->storyTexts.size(); ++i) co_await ReadCaption(i);
    storybookEnded = true;
}

Routine StorybookController::ReadCaption(std::size_t index) {
    constexpr float usualTime = 4;
    const std::string& key = storyObject->storyTexts[index];
    storyTextLabel->text = Language::Get(key);
    if (Ref adjuster = GlobalController::Instance()->textAdjustmentManager) adjuster->UpdateText(storyTextLabel.Get(), true, false);
    // Cuts off the narration of the caption before, if it is still speaking.
    vocalSound.Stop();
    if (Ref sounds = SoundFxHandler::Instance(); sounds && storyObject->playVocals && !key.empty()) vocalSound = sounds->PlayNarration(key);

    // The first caption takes animationStartDelay to appear, so the animation starts at the latest
    // when it is fully visible.
    co_await Pass(index == 0 ? storyObject->animationStartDelay : 1, &StorybookController::ShowCaption);
    storyTextLabel->color.a = 1;
    StartPlayback();
    // Captions without a time of their own stay for usualTime. Such a caption, if it is not the
    // first, takes 1 + 4 + 1 = 6 seconds in all.
    co_await Pass(index < storyObject->storyTextTimes.size() ? storyObject->storyTextTimes[index] : usualTime);
    co_await Pass(1, &StorybookController::HideCaption);
    storyTextLabel->color.a = 0;
}

// Waits, and hands the seconds passed so far to `show` in each step, if there is one. The
// animation's delay is measured from the start of each pass, not of the book: with a delay of 3,
// the cover's 1 second is too short to start it, but an initialTextDelay of 5 starts it 3 seconds
// into that wait.
Routine StorybookController::Pass(float seconds, void (StorybookController::*show)(float time)) {
    for (Tween time(VaskTime::gameplayAndFX, seconds); time; co_await time.Next()) {
        if (show) (this->*show)(time.Part() * seconds);
        if (time.Part() * seconds > storyObject->animationStartDelay) StartPlayback();
    }
}

void StorybookController::LiftCover(float time) { fadeOverlay->color.a = 1 - time; }

// A duration of 0 gives 1 and never divides, so the caption then appears or vanishes at once.
static float PartOf(float time, float duration) { return time < duration ? time / duration : 1; }
void StorybookController::ShowCaption(float time) { storyTextLabel->color.a = PartOf(time, storyObject->animationStartDelay); }
void StorybookController::HideCaption(float time) { storyTextLabel->color.a = 1 - PartOf(time, storyObject->animationStartDelay); }

void StorybookController::StartPlayback() {
    // Only the first call has an effect, so passes and captions may call this as often as they
    // like.
    if (!std::exchange(startPlayback, true) && storyAnimator) storyAnimator->speed = 1;
}

Routine StorybookController::PlayAmbientSound() {
    co_await WaitOn(VaskTime::gameplayAndFX, storyObject->ambientSoundDelay);
    if (!storyObject->ambientSoundName.empty()) ambientSound = engine::Sound::Play(storyObject->ambientSoundName);
}

void StorybookController::Silence() {
    vocalSound.Stop();
    ambientSound.Stop();
}

// ---- what the player presses

static bool IsPressedInBook() {
    if (VaskTime::isPaused) return false;
    const auto& players = GlobalController::Instance()->players;
    // While the first slot has no player, input from any device counts.
    if (!players.front() && engine::Input::AnyWentDown()) return true;
    return std::ranges::any_of(players, [](const auto& player) { return player && player->input->AnyWentDown(); });
}

Routine StorybookController::WaitForSkip() {
    // The first press only shows the button. A second press between these two times leaves the book.
    constexpr float MIN_INPUT_PAUSE = 1, MAX_INPUT_PAUSE = 3;       // seconds after the first press
    for (;;) {
        co_await Until(&IsPressedInBook);
        continueButtonActive = true;
        co_await WaitOn(VaskTime::gameplayAndFX, MIN_INPUT_PAUSE);
        // This wait ends with a press or when the time is up. The next line tells the two apart by
        // asking again in the same frame; without a press the button hides, and the next press
        // counts as a first one again.
        co_await WaitOn(VaskTime::gameplayAndFX, MAX_INPUT_PAUSE - MIN_INPUT_PAUSE, &IsPressedInBook);
        if (IsPressedInBook()) break;
        continueButtonActive = false;
    }
    LeaveBook();
}

Routine StorybookController::WaitForInput() {
    // The button stays visible from here on, and a single press is enough.
    continueButtonActive = true;
    continueButtonTextLabel->text = Language::Get("T_BUTTON_CONTINUE");
    co_await Until(&IsPressedInBook);
    co_await NextFrame();
    LeaveBook();
}

void StorybookController::LeaveBook() {
    Silence();
    if (playlistController) {
        playlistController->Stop();
        playlistController->FadeTo(0, 0);
    }
    GlobalController::Instance()->LoadMainMenu();
    // Also ends routines that still wait, such as PlayAmbientSound, which would otherwise start
    // its sound after Silence.
    StopAll();
}

void StorybookController::Tick() {
    constexpr float CONTINUE_BUTTON_TRANSITION_TIME = 0.15f;
    constexpr Vec2 continueButtonHidePos{400, -400};
    const float step = engine::Time::deltaTime / CONTINUE_BUTTON_TRANSITION_TIME;
    // Runs from 0, hidden, to 1, shown, and turns around smoothly if the button changes its mind
    // halfway. A frame of 0.03 s moves it by 0.03 / 0.15 = 0.2, so the whole way takes five such
    // frames.
    continueButtonShown = engine::Clamp01(continueButtonShown + (continueButtonActive ? step : -step));
    // At 0.5 the button stands at (200, -200), halfway to its place at (0, 0).
    engine::RectTransform::Of(*ContinueButton->object).SetAnchoredPosition(continueButtonHidePos * (1 - continueButtonShown));
    ContinueButton->alpha = continueButtonShown > 0 ? 1 : 0;
}

} // namespace Vask
