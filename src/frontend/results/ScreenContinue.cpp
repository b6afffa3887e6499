/*
 * Offers a few seconds to fly on, with a bar that drains while two buttons pulse. ShowScreen fills
 * the bar and dresses the view, OnFullyOpened starts the clock and lets clicks in, and Tick runs
 * the time down. The offer ends in one of two ways: OnContinueClicked revives the player and
 * returns to the game, or the time runs out and Tick moves on to the game over. Both ways depend
 * on continueScreenActive and close through EndScreen.
 */
#include "frontend/results/ScreenContinue.h"

#include "audio/MainMenuSoundHandler.h"
#include "core/constants/UI.h"
#include "core/time/VaskTime.h"
#include "engine/object/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "flow/game/GameController.h"
#include "frontend/results/IngameScreenManager.h"
#include "hud/HUDManager.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "world/screen/FadeOverlay.h"
#include "world/screen/ScreenEffects.h"
#include "world/screen/VignetteOverlay.h"
#include "world/weather/WeatherManager.h"

namespace Vask {

FIELDS(ScreenContinue, IngameScreen, continueForCoins, continueForVideo, continueProgressBar)

static constexpr float offerSeconds = GameConstants::UI::CONTINUE_BAR_TIME;
static constexpr Color clearWhite{1, 1, 1, 0};

void ScreenContinue::InitializeScreen() {
    screenTypeID = IngameScreenType::CONTINUE;
    IngameScreen::InitializeScreen();
    // Read before PulseButtons first overwrites it, and used as the base size of both buttons.
    buttonScale = continueForCoins->object->LocalScale();
    for (const Ref<engine::Button>& button : {continueForCoins, continueForVideo}) button->onClick.AddUnique(this, &ScreenContinue::OnContinueClicked);
    AllowClicks(false);
}

void ScreenContinue::AllowClicks(bool allow) const { continueForCoins->interactable = continueForVideo->interactable = allow; }

// Sine and cosine put the two buttons out of step. At a scaleTimer of 0 the coin button has 0.8 of
// its size and the video button 1.2, and a quarter turn later they have swapped.
void ScreenContinue::PulseButtons() const {
    continueForCoins->object->SetLocalScale(buttonScale * (0.8f + 0.4f * std::abs(std::sin(scaleTimer))));
    continueForVideo->object->SetLocalScale(buttonScale * (0.8f + 0.4f * std::abs(std::cos(scaleTimer))));
}

void ScreenContinue::ShowScreen(ScreenTransitionType transitionType) {
    IngameScreen::ShowScreen(transitionType);
    continueBarTime = offerSeconds;
    continueProgressBar->fillAmount = 1;
    GameController::Instance()->hudManager->ShowSpecificTopDisplay(TopDisplayGroup::CURRENCY, 0.5f, false);
    IngameScreenManager::Instance()->ShowFadeOverlay({0, 0, 0, 0.5f}, 0.5f);
    ScreenEffects::Instance()->vignetteOverlay->StartVignetteFrame({1, 0, 0, 1});
    ClearTheView();
    scaleTimer = 0;
    PulseButtons();
}

void ScreenContinue::OnFullyOpened() {
    IngameScreen::OnFullyOpened();
    continueScreenActive = true;
    AllowClicks(true);
}

void ScreenContinue::Tick() {
    if (!continueScreenActive) return;
    const float step = VaskTime::generalUITimeInfo.deltaTime;
    PulseButtons();
    scaleTimer += 3 * step;
    continueProgressBar->fillAmount = continueBarTime / offerSeconds;
    continueBarTime = std::max(continueBarTime - step, 0.0f);
    if (continueBarTime > 0) return;
    // The flag stays set after the time has run out, so Tick keeps coming back here until the
    // screen has closed, and only then switches the game state. The currency display is left in
    // place on this way out.
    if (screenBaseState == ScreenBaseState::INACTIVE) EndScreen(false);
    if (screenBaseState != ScreenBaseState::CLOSED) return;
    continueScreenActive = false;
    GameController::Instance()->SwitchGameState(GameState::GAME_OVER);
}

void ScreenContinue::OnContinueClicked() {
    // The time is checked too, because the flag is still set while an expired offer is closing.
    // Clearing the flag stops Tick, so no game over can follow the click, and a second click does
    // nothing.
    if (!continueScreenActive || continueBarTime <= 0) return;
    continueScreenActive = false;
    MainMenuSoundHandler::PlayButtonConfirm();
    const Ref game = GameController::Instance();
    game->ContinueRun();
    if (const auto& players = game->activeBattleParticipants->activePlayers; !players.empty()) players.front()->OnReviveAircraft();
    if (Ref bars = CinematicBarsController::OfLevel(); bars && bars->currentBarState != CinematicBarState::INACTIVE) bars->HideBars(true, false, 0);
    ScreenEffects::Instance()->fadeOverlay->Fade(clearWhite, {1, 1, 1, 1}, 0.25f, FadeOverlay::Return{clearWhite, 0.25f, 0});
    EndScreen(true);
    VaskTime::SetPause(false);
    game->SwitchGameState(GameState::GAMEPLAY);
    if (game->weatherManager) game->weatherManager->ToggleWeather(true, 0, true);
}

void ScreenContinue::EndScreen(bool moveOutTopDisplay) {
    AllowClicks(false);
    IngameScreenManager::Instance()->ShowFadeOverlay(clearWhite, 0.5f);
    ScreenEffects::Instance()->vignetteOverlay->StopVignettes();
    if (moveOutTopDisplay) GameController::Instance()->hudManager->HideSpecificTopDisplay(TopDisplayGroup::CURRENCY, 0.5f, false);
    HideScreen(ScreenTransitionType::SCALEUP);
}

} // namespace Vask
