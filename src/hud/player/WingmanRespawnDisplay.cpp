/*
 * Counts down to the return of dead wingmen and shows the time with a face at the top of the
 * screen. Initialize subscribes to the wingmen's deaths and returns. Tick then stops, hides or
 * continues the countdown according to the game state, and at zero has a wingman respawned. One
 * timer serves all the dead, and it starts over while somebody is still awaited.
 */
#include "hud/player/WingmanRespawnDisplay.h"

#include "core/time/VaskTime.h"
#include "core/types/GameConstants.h"
#include "database/pilots/CharacterData.h"
#include "engine/object/Fields.h"
#include "engine/ui/Image.h"
#include "flow/game/GameController.h"
#include "hud/HUDManager.h"
#include "hud/labels/BitmapFontLabel.h"
#include "hud/labels/GameplayInfoHandler.h"
#include "level/timeline/EventDataPreloader.h"
#include "save/profile/CurrentProfile.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "wingmen/hindrances/Hindrance.h"

namespace Vask {

FIELDS(WingmanRespawnDisplay, Component, timeLabel, face)

void WingmanRespawnDisplay::Initialize() {
    Ref wingmen = WingmanManager::Instance();
    // A set hud marks the work as done, so a second call does not subscribe twice. Without a
    // WingmanManager nothing is set, and a later call can still succeed.
    if (hud || !wingmen) return;
    hud = GameController::Instance()->hudManager;
    for (const Ref<Wingman>& wingman : wingmen->allNPCWingmen) {
        wingman->onDeath.Add(this, &WingmanRespawnDisplay::OnWingmanDeath);
        wingman->onRespawn.Add(this, &WingmanRespawnDisplay::OnWingmanRespawn);
    }
}

bool WingmanRespawnDisplay::CheckForDeadWingmen() {
    Ref wingmen = WingmanManager::Instance();
    if (!wingmen || wingmen->DeadWingmen().empty()) return false;
    const auto hasFled = [](const Wingman* wingman) {
        return wingman->alreadyDeadOrGone && wingman->hindrance && wingman->hindrance->Is(HINDRANCE_TYPE::ACROPHOBIA);
    };
    // Wingmen who are gone because of acrophobia are not waited for. With two dead and two such
    // wingmen the result is false, and with three dead it is true.
    return std::ssize(wingmen->DeadWingmen()) > std::ranges::count_if(wingmen->GetGoodGuys(true, false), hasFled);
}

float WingmanRespawnDisplay::FullTime() {
    constexpr float shortest = 5;
    const float usual = GameConstants::GetRespawnTime(CurrentDifficulty());
    // The decrease cannot push the time below 5 seconds: 20 less 17 would be 3, and gives 5.
    return std::max(usual - GameController::Instance()->respawnTimeDecrease, shortest);
}

// ---- on and off

void WingmanRespawnDisplay::OnWingmanDeath() {
    // A death during the countdown does not restart it.
    if (std::exchange(isCurrentlyActive, true)) return;
    currentTimer = currentTimerRounded = FullTime();
    ShowTime();
}

void WingmanRespawnDisplay::OnWingmanRespawn() {
    if (!CheckForDeadWingmen()) Stop();
}

static bool IsAnybodyAwaited() { return WingmanRespawnDisplay::CheckForDeadWingmen() && WingmanManager::Instance()->GetLivingPlayerCount() > 0; }

void WingmanRespawnDisplay::Stop() {
    isCurrentlyActive = false;
    Show(false);
}

// Called in every frame, because a display that is moving cannot be turned back.
void WingmanRespawnDisplay::Show(bool isNeeded) {
    constexpr float slideTime = 0.5f;       // seconds
    const TopDisplayData* display = hud->GetSpecificTopDisplay(TopDisplayGroup::WINGMANRESPAWN);
    // While the display moves, the request is dropped, and Tick makes it again in a later frame.
    if (!display || display->movingState != 0 || display->isCurrentlyVisible == isNeeded) return;
    if (!isNeeded) return hud->HideSpecificTopDisplay(TopDisplayGroup::WINGMANRESPAWN, slideTime, true);
    ShowFace();
    hud->ShowSpecificTopDisplay(TopDisplayGroup::WINGMANRESPAWN, slideTime, true);
}

// ---- every frame

void WingmanRespawnDisplay::Tick() {
    Ref game = GameController::Instance();
    if (!hud || !game) return;
    const GameState state = game->currentGameState();
    if (state == GameState::GAME_OVER_SCREEN || state == GameState::CONTINUE_SCREEN || !CheckForDeadWingmen()) return Stop();
    // Black bars leave no room for the display. They also come outside cutscenes, such as when the last player dies.
    Ref bars = CinematicBarsController::OfLevel();
    const bool hasRoom = state != GameState::CUTSCENE && state != GameState::LEVEL_SUCCESS &&
                         (!bars || bars->currentBarState == CinematicBarState::INACTIVE);
    // Only the display goes. The timer and isCurrentlyActive stay, so the countdown goes on from
    // the same point when gameplay is back.
    if (!hasRoom) Show(false);
    if (state != GameState::GAMEPLAY) return;
    if (!isCurrentlyActive && IsAnybodyAwaited()) OnWingmanDeath();     // starts again after the continue screen
    if (!isCurrentlyActive) return;
    if (hasRoom) Show(true);
    if (currentTimer > 0) return CountDown();

    Ref wingmen = WingmanManager::Instance();
    wingmen->RespawnWingman(wingmen->leader.Get(), true);
    // Wingmen who are still dead wait for another full countdown.
    if (IsAnybodyAwaited()) currentTimer = currentTimerRounded = FullTime();
    else Stop();
}

// Shows one second more than is left, so that the countdown ends with 1.
void WingmanRespawnDisplay::CountDown() {
    const float rounded = engine::RoundHalfEven(currentTimer);
    if (rounded != currentTimerRounded) {
        // ShowTime still uses the old rounded value, so it must come before the assignment. When
        // the timer falls to 3.4, the label shows 4, and at 0.4 it shows 1.
        ShowTime();
        currentTimerRounded = rounded;
        Ref info = GameplayInfoHandler::Instance();
        // firstChange is tested last, so it is used up only when the hint is really queued.
        if (info && currentTimer < FullTime() - 1 && std::exchange(firstChange, false))
            info->EnqueueInfoLabel(GameplayInfoLabelType::UI_RESPAWN, object, CanvasType::OVERLAY, LineDrawDirection::LEFT_BOTTOM, -1);
    }
    currentTimer -= VaskTime::gameUITimeInfo.deltaTime;
}

void WingmanRespawnDisplay::ShowFace() {
    Ref wingmen = WingmanManager::Instance();
    Ref records = EventDataPreloader::Instance();
    if (!face || !wingmen || !records || wingmen->DeadWingmen().empty()) return;
    // Without a record the former face stays.
    if (const CharacterData* pilot = records->GetCharacterData(CharacterIdentity(wingmen->DeadWingmen().front()))) face->sprite = pilot->portraitImage;
}

void WingmanRespawnDisplay::ShowTime() {
    ShowFace();
    const int seconds = int(currentTimerRounded);
    // Keeps two digits: 7 becomes 07.
    if (timeLabel) timeLabel->SetLabel(engine::ToText(seconds < 10 ? "0" : "", seconds));
}

} // namespace Vask
