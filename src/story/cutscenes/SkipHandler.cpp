/*
 * Takes a skip from the first press to the restored game as a chain of states that UpdateMe
 * advances once per call. While the prompt is open, a press leads to StartSkipping.
 * SpeedUpWhenCovered then holds the timeline until the bars cover the screen, and only after that
 * speeds time up. EndSkipping comes from outside and hands the clean-up to the routine
 * ResetGlobalTimeScale. m_SkippingStarted falls as soon as EndSkipping runs, but
 * currentSkippingState returns to OFF only in the routine's last step, so the two disagree for a
 * short while.
 */
#include "story/cutscenes/SkipHandler.h"

#include "audio/SoundFxHandler.h"
#include "core/time/VaskTime.h"
#include "database/GlobalVibrationData.h"
#include "database/levels/LevelData.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "frontend/popups/PopupManager.h"
#include "frontend/popups/Popup_PauseMenu.h"
#include "frontend/widgets/ControlTextsHandler.h"
#include "hud/HUDManager.h"
#include "hud/labels/GameplayInfoHandler.h"
#include "input/Player.h"
#include "input/PlayerInput.h"
#include "input/vibration/VibrationManager.h"
#include "level/timeline/LevelExecutionManager.h"
#include "missions/drops/DropManager.h"
#include "motion/MotionHandler.h"
#include "save/profile/CurrentProfile.h"
#include "save/profile/OptionsValueContainer.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "story/text/Language.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/CameraSystem.h"
#include "world/weather/CloudManager.h"

#include <algorithm>

namespace Vask {

FIELDS(SkipHandler, UpdateBaseMono)

static constexpr float silentDecibels = -80;

// Null while there is no game or no HUD, so callers check the result.
static Ref<ControlTextsHandler> PromptBar() {
    Ref game = GameController::Instance();
    Ref hud = game ? game->hudManager : nullptr;
    return hud ? hud->controlTextsHandler : nullptr;
}

// Needs an existing GlobalController and a player list that is not empty; an empty first slot
// gives null.
static const PlayerInput* FirstInput() {
    const auto& first = GlobalController::Instance()->players.front();
    return first ? first->input.get() : nullptr;
}

bool SkipHandler::IsSkippingActive(bool andScreenCovered) {
    const Ref skip = Instance();
    if (!skip || skip->currentSkippingState == SkippingState::OFF) return false;
    if (!andScreenCovered) return true;
    Ref bars = CinematicBarsController::OfLevel();
    return bars && bars->CurrentlyFullyCovering();
}

void SkipHandler::UpdateMe() {
    if (!hasBeenInitialized) return;
    const bool isPressed = FirstInput() && FirstInput()->AnyWentDown();
    // Comes before the press is looked at: it clears m_ShowSkippingText, so a press during the
    // pause cannot skip.
    if (m_ShowSkippingText && GameController::Instance()->currentGameState() == GameState::PAUSED) ClosePrompt();
    if (m_skippingAllowed) {
        // Handled before UpdatePrompt, so a press still skips in the very frame in which the
        // prompt's time runs out.
        if (isPressed && m_ShowSkippingText) StartSkipping(true);
        else if (isPressed && MayAsk()) m_SkipButtonVisibilityState = Prompt::Requested;
        UpdatePrompt();
        if (m_SkippingStarted && currentSkippingState == SkippingState::ACTIVE) SpeedUpWhenCovered();
    } else if (m_SkipButtonVisibilityState != Prompt::Skipping) {
        // Removes a prompt that is left over when skipping is no longer allowed. The state
        // Skipping is spared, and lasts until EndSkipping or ResetSkipping.
        ClosePrompt();
    }
}

// ---- the prompt to skip

bool SkipHandler::MayAsk() const {
    Ref game = GameController::Instance();
    Ref bars = CinematicBarsController::OfLevel();
    Ref info = GameplayInfoHandler::Instance();
    Ref prompts = PromptBar();
    Ref<Popup_PauseMenu> pauseMenu = game->popupManager ? game->popupManager->popup_PauseMenu : nullptr;
    const bool showsCrate = (info && info->qualityDisplayActive) || (game->dropManager && game->dropManager->currentDisplay);
    // FirstInput is not checked here, because UpdateMe asks only after a press, which proves that
    // there is an input. The pause button counts as a press too, and must open the pause menu
    // without the prompt.
    const bool pauses = FirstInput()->GetPause() || (pauseMenu && pauseMenu->popupIsActive);
    return m_SkipButtonVisibilityState == Prompt::Hidden && bars && bars->currentBarState == CinematicBarState::SHOWN && !showsCrate &&
           !pauses && !(prompts && prompts->WillBeShown());
}

// After a press at 0 s the prompt moves in until 0.5 s, and a press during that time does nothing,
// since m_ShowSkippingText is still false and MayAsk wants the state Hidden. From 0.5 s to about
// 2.5 s a press skips; then the prompt closes, and the next press has to ask again.
void SkipHandler::UpdatePrompt() {
    constexpr float movingIn = 0.5f, open = 2;      // seconds
    if (m_SkipButtonVisibilityState == Prompt::Requested) {
        ShowPrompt(true);
        m_SkipButtonVisibilityState = Prompt::MovingIn;
        m_skipButtonVisiblityTimer = movingIn;
    } else if (m_SkipButtonVisibilityState == Prompt::MovingIn && m_skipButtonVisiblityTimer <= 0) {
        m_SkipButtonVisibilityState = Prompt::Open;
        m_skipButtonVisiblityTimer = open;
        m_ShowSkippingText = true;
    } else if (m_SkipButtonVisibilityState == Prompt::Open && m_skipButtonVisiblityTimer <= 0) {
        ClosePrompt();
    }
    if (m_skipButtonVisiblityTimer > 0) m_skipButtonVisiblityTimer -= VaskTime::gameUITimeInfo.deltaTime;
}

void SkipHandler::ClosePrompt() {
    const Prompt before = std::exchange(m_SkipButtonVisibilityState, Prompt::Hidden);
    m_ShowSkippingText = false;
    m_skipButtonVisiblityTimer = 0;
    // Hides the buttons only if this class has shown them. In the other states they may belong to
    // somebody else, whose buttons must stay.
    if (before == Prompt::MovingIn || before == Prompt::Open) ShowPrompt(false);
}

void SkipHandler::ShowPrompt(bool show) {
    Ref prompts = PromptBar();
    if (prompts) prompts->ShowRightButtons(show, {.buttonStrings = {Language::Get("T_BUTTON_SKIP")}, .buttonTypes = {ButtonType::ACTION_B}});
}

// ---- skipping

static void MakeSafe(Aircraft& aircraft, engine::Blocks& safety) {
    // Each hold lasts as long as its entry in the list, so clearing the list ends the protection.
    for (Freedom freedom : {Freedom::BE_HURT, Freedom::BE_TOUCHED}) safety.push_back(aircraft.Hold(freedom));
}

static void BringBackFromSkip(Aircraft* aircraft) {
    if (!aircraft) return;
    aircraft->object->SetLocalAngles(Vec3(0));
    aircraft->motionHandler->ActivateRelativeMotion(false);
    aircraft->motionHandler->ResetRelativeMotion(false);
}

static std::vector<Wingman*> FlyingWingmen() {
    Ref wingmen = WingmanManager::Instance();
    return wingmen ? wingmen->GetAllActiveWingmen(false) : std::vector<Wingman*>();
}

void SkipHandler::StartSkipping(bool useCinematicBars) {
    if (currentSkippingState != SkippingState::OFF) return;
    VibrationManager::DisableVibration();
    const auto jolt = std::make_shared<VibrationSourceNode>(VibrationManager::Curves().eventData.skip, VibrationManager::ALL_PLAYERS);
    VibrationManager::PlayVibration(VibrationType::Misc_Cutscene, jolt, true);
    ClosePrompt();
    // Has to follow ClosePrompt, which sets the state to Hidden. With Skipping, MayAsk refuses a
    // new prompt during the skip.
    m_SkipButtonVisibilityState = Prompt::Skipping;

    Ref bars = CinematicBarsController::OfLevel();
    forcedSkip = !useCinematicBars || !bars;
    if (!forcedSkip) bars->CoverScreen(false, false);
    m_SkippingStarted = true;

    Ref game = GameController::Instance();
    // Works on its own list, so that the same aircraft are brought back at the end. Empty slots go
    // first, because MakeSafe needs an object.
    playerAircrafts = game->activeBattleParticipants->activePlayers;
    std::erase(playerAircrafts, nullptr);
    for (const Ref<PlayerAircraft>& player : playerAircrafts) MakeSafe(*player, safety);
    for (Wingman* wingman : FlyingWingmen()) MakeSafe(*allWingmen.emplace_back(wingman), safety);

    Ref sounds = SoundFxHandler::Instance();
    // Kept for RestoreSound, which must not touch the volume if this skip has not lowered it.
    fadesSound = sounds && game->currentLevelData->fadeOutSoundsAtSkip;
    if (fadesSound) sounds->ChangeGeneralMASTERVolume(silentDecibels, 2);
    currentSkippingState = SkippingState::ACTIVE;
}

// The first call only holds the timeline and returns. Later calls wait until the bars cover the
// screen, unless the skip is forced, and then let the level race. The state leaves ACTIVE at that
// point, so UpdateMe does not call this again.
void SkipHandler::SpeedUpWhenCovered() {
    if (!m_SkipFadeActive) return HoldTimeline(true);
    if (!forcedSkip && !IsSkippingActive(true)) return;
    for (const Ref<PlayerAircraft>& player : playerAircrafts)
        if (player) player->motionHandler->FadeOutRelativeMotion(1);
    for (const Ref<Wingman>& wingman : allWingmen)
        if (wingman) wingman->motionHandler->FadeOutRelativeMotion(1);
    HoldTimeline(false);
    GlobalController::Instance()->SpeedUpGlobalTimeScale();
    currentSkippingState = SkippingState::WAITING_FOR_END;
    forcedSkip = false;
}

void SkipHandler::HoldTimeline(bool hold) {
    // Passes on changes only, so repeated calls with the same value do not block the timeline
    // twice, and each release matches one hold.
    if (std::exchange(m_SkipFadeActive, hold) != hold) GameController::Instance()->levelExecutionManager->BlockExecution(hold);
}

void SkipHandler::EndSkipping() {
    // While the level skips ahead to a boss phase, the cutscenes it passes must leave the skip
    // alone.
    if (levelPreviewSkipBool) return;
    ClosePrompt();
    VibrationManager::EnableVibration();
    // Without a running skip, only the prompt and the vibration needed care. This also makes a
    // second call harmless while the routine is still at work.
    if (!m_SkippingStarted) return;
    RestoreSound();
    Start(ResetGlobalTimeScale());
    ResetSkipping();
}

void SkipHandler::RestoreSound() const {
    Ref sounds = SoundFxHandler::Instance();
    const OptionsValueContainer* options = CurrentOptions();
    if (!fadesSound || !sounds || !options) return;
    // With the sound switched off in the options, the volume stays at silence instead of rising to
    // m_MasterVolume.
    sounds->ChangeGeneralMASTERVolume(options->m_SoundToggle ? options->m_MasterVolume : silentDecibels, 1);
    sounds->StopPassingSoundFx();
}

void SkipHandler::ResetSkipping() {
    if (levelPreviewSkipBool) return;
    ClosePrompt();
    m_SkippingStarted = m_skippingAllowed = false;
    if (Ref camera = CameraSystem::Instance()) camera->ResetZoom();
}

Routine SkipHandler::ResetGlobalTimeScale() {
    // Holds the timeline across both frames, so no event runs while time and aircraft are being
    // put back.
    HoldTimeline(true);
    co_await NextFrame();

    GlobalController::Instance()->ResetGlobalTimeScale();
    if (Ref clouds = CloudManager::Instance()) clouds->ResetCloudPositions();
    // Empties the lists as it goes. StartSkipping appends to allWingmen, so wingmen left here
    // would turn up again in the next skip.
    for (const Ref<PlayerAircraft>& player : std::exchange(playerAircrafts, {})) BringBackFromSkip(player.Get());
    for (const Ref<Wingman>& wingman : std::exchange(allWingmen, {})) BringBackFromSkip(wingman.Get());
    safety.clear();
    co_await NextFrame();

    HoldTimeline(false);
    if (Ref camera = CameraSystem::Instance()) camera->ModifyImageEffectsByAltitude();
    // Set last, because StartSkipping refuses to begin in any state but OFF. Listeners of the
    // event therefore find the skip completely over.
    currentSkippingState = SkippingState::OFF;
    OnResetSkipping();
}

// Restores time, vibration and sound if the level is left in the middle of a skip.
void SkipHandler::OnTeardown() {
    // Asks for the state and not for m_SkippingStarted, because after EndSkipping time still runs
    // fast until the routine resets it. Vibration and sound are back by then, so the check below
    // is enough for them.
    if (Ref global = GlobalController::Instance(); global && currentSkippingState != SkippingState::OFF) global->ResetGlobalTimeScale();
    if (m_SkippingStarted) {
        VibrationManager::EnableVibration();
        RestoreSound();
    }
    Singleton::OnTeardown();
}

} // namespace Vask
