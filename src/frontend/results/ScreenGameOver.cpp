/*
 * Counts up the medals of a lost run, passes them to the level display, and offers the ways to go
 * on. ShowScreen takes the numbers and records the defeat once. OnFullyOpened shows the old level
 * progress and starts CountUp, which hands over the medals, opens the menu and saves. When the
 * level display has finished in turn, LevelDisplayFinished saves again and lets Tick bring up the
 * HUD's restart button. Skipping only moves currentMedalCount to its end, so the same steps still
 * follow.
 */
#include "frontend/results/ScreenGameOver.h"

#include "audio/MainMenuSoundHandler.h"
#include "audio/SoundFxHandler.h"
#include "audio/Sounds.h"
#include "core/constants/UI.h"
#include "core/time/VaskTime.h"
#include "core/types/SoundFxLabel.h"
#include "engine/object/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "frontend/results/IngameScreenManager.h"
#include "frontend/results/PlayerLevelDisplay.h"
#include "hud/HUDManager.h"
#include "hud/labels/BitmapFontLabel.h"
#include "level/timeline/LevelExecutionManager.h"
#include "save/profile/CurrentProfile.h"
#include "save/profile/UserProfile.h"
#include "save/statistics/AchievementManager.h"
#include "save/statistics/GlobalStatisticsManager.h"
#include "save/statistics/RunStatisticsManager.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "world/screen/ScreenEffects.h"
#include "world/screen/VignetteOverlay.h"

namespace Vask {

FIELDS(ScreenGameOver, LevelEndScreen, earnedMedalText, skullGlow, skullEyes, gameOverGlow)

void ScreenGameOver::InitializeScreen() {
    screenTypeID = IngameScreenType::GAME_OVER;
    LevelEndScreen::InitializeScreen();
    LevelDisplay().onCountFinished.AddUnique(this, &ScreenGameOver::LevelDisplayFinished);
}

static void RegisterDefeat(GameController& game) {
    // m_FlownMiles counts thousandths of a mile. After a defeat, 1500 of them count as one mile.
    constexpr double thousandthsInDefeat = 1500;
    // Without run statistics the miles count as 0. A value of 4400 gives 2.93, and the cast below
    // drops the fraction, so 2 miles are registered.
    const double miles = game.runStatisticsManager ? game.runStatisticsManager->m_FlownMiles / thousandthsInDefeat : 0;
    if (Ref statistics = GlobalStatisticsManager::Instance()) {
        statistics->CountPlaytime();
        statistics->RegisterFlownMiles(std::uint64_t(miles));
    }
    if (Ref achievements = AchievementManager::Instance()) achievements->UnlockAchievement("com.norvi.vask2.unforgotten");
}

void ScreenGameOver::ShowScreen(ScreenTransitionType transitionType) {
    LevelEndScreen::ShowScreen(transitionType);
    const Ref game = GameController::Instance();
    if (Ref sounds = SoundFxHandler::Instance()) sounds->StopAllSoundFx();
    earnedMedals = game->collectedLevelMedals;
    // Showing the screen again must not record the defeat twice or set xpBefore back.
    if (!std::exchange(wasOpened, true)) {
        RegisterDefeat(*game);
        // The total already includes this run's medals, so they are taken off to find where the
        // level count starts: a total of 500 with 40 earned gives 460.
        xpBefore = std::max(CollectedMedals() - earnedMedals, 0);
        UserProfile::Instance()->SaveUnseen();              // now, so that players who leave during the count keep their medals
    }
    if (Ref bars = CinematicBarsController::OfLevel(); bars && bars->currentBarState != CinematicBarState::INACTIVE) bars->HideBars(false, false, 0);
    ShowCurrency();
    const Ref effects = ScreenEffects::Instance();
    effects->vignetteOverlay->StartVignette(VignetteType::FIREFRAME);
    effects->ShowBackgroundSplash(true);
    IngameScreenManager::Instance()->ShowFadeOverlay({0, 0, 0, 0.75f}, 0.5f);
    Glow(0);
    glowTime = currentMedalCount = 0;
    earnedMedalText->SetLabel("0");
}

void ScreenGameOver::OnFullyOpened() {
    LevelEndScreen::OnFullyOpened();
    const Ref game = GameController::Instance();
    LevelDisplay().ShowLevelProgress(xpBefore, 1);
    game->SwitchGameState(GameState::GAME_OVER_SCREEN);
    Sounds::PlayInterface(SoundFxLabel::GameOver);
    game->levelExecutionManager->StopExecution();
    PlayFanfare(SoundFxLabel::ResultScreen_GameOver, SoundFxLabel::Results_GameOver_Axis);
    counting = Start(CountUp());
}

Routine ScreenGameOver::CountUp() {
    constexpr float speed = GameConstants::UI::RESULTS_MEDAL_SPEED;         // medals a second
    co_await NextFrame();
    if (earnedMedals > 0) {
        StartCounter();
        ShowPrompt(true, "T_BUTTON_SKIP", ButtonType::ACTION_B);
        // The label drops fractions, so it stays below the total until the exact number is set
        // after the loop. A skip raises currentMedalCount to the total during the wait, and the
        // next check ends the loop.
        for (; currentMedalCount < float(earnedMedals); currentMedalCount += speed * CountingStep()) {
            earnedMedalText->SetLabel(engine::ToText(int(currentMedalCount)));
            co_await NextFrame();
        }
        earnedMedalText->SetLabel(engine::ToText(earnedMedals));
        // xpBefore moves up to the total as it is handed over, so another opening of the screen
        // starts from there and does not fill the bar with the same medals again.
        LevelDisplay().SetLevelProgress(std::exchange(xpBefore, CollectedMedals()), CollectedMedals());
        StopCounter();
        ShowPrompt(false, "T_BUTTON_SKIP", ButtonType::ACTION_B);
    }
    OpenMenu(true, nullptr, {});
    UserProfile::Instance()->SaveProfileData(0);
}

// Also called after a victory, because the results use the same display. Then earnedMedals is 0.
void ScreenGameOver::LevelDisplayFinished() {
    if (earnedMedals < 1) return;
    UserProfile::Instance()->SaveProfileData(0);            // now with the levels and coins that the count has given
    engine::Button* again = GameController::Instance()->hudManager->GetSpecificTouchButton(ButtonID::BUTTON_RESTART);
    if (again) again->onClick.AddUnique(this, &ScreenGameOver::OnRestartButton);
    offersRestart = true;
}

void ScreenGameOver::Tick() {
    LevelEndScreen::Tick();
    // The exchange remembers the last state, so the HUD is called when the answer changes and not
    // on every frame.
    if (const bool show = offersRestart && screenFullyVisible && !IsCovered(); show != std::exchange(showsRestart, show)) {
        HUDManager& hud = *GameController::Instance()->hudManager;
        if (show) hud.ShowHud(ButtonGroup::MENU, 0.5f);
        else hud.HideHud(ButtonGroup::MENU, 0.25f);
    }
    if (!screenFullyVisible) return;
    // Rises for one second and falls for the next: a glowTime of 0.5 gives 0.5, 1 gives 1, 1.5
    // gives 0.5, and 2 gives 0 again.
    Glow(1 - std::abs(std::fmod(glowTime, 2.0f) - 1));
    glowTime += CountingStep();
}

void ScreenGameOver::Glow(float strength) const {
    // The eyes get the opposite strength, so they fade out as the glow comes in.
    skullEyes->color = {1, 1, 1, 1 - strength};
    skullGlow->color = gameOverGlow->color = {1, 1, 1, strength};
}

// ---- buttons

void ScreenGameOver::OnRestartButton() {
    // A second press must not restart the level again while the first is being carried out.
    if (std::exchange(isLeaving, true)) return;
    MainMenuSoundHandler::PlayMenuSelect(0);
    VaskTime::SetPause(false);
    LevelDisplay().HideLevelProgress();
    RestartLevel();
}

} // namespace Vask
