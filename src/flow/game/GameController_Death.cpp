#include "flow/game/GameController.h"

#include "core/constants/Player.h"
#include "core/time/VaskTime.h"
#include "core/types/GameConstants.h"
#include "engine/ui/Image.h"
#include "flow/game/GlobalController.h"
#include "frontend/results/IngameScreenManager.h"
#include "input/Player.h"
#include "save/profile/UserProfile.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/CameraSystem.h"
#include "world/screen/ScreenEffects.h"
#include "world/screen/ScreenFxCanvas.h"

#include <algorithm>

namespace Vask {

// GameLost sets availablePlayerLives and availablePlayerExtraLives to this value, until the player continues the run.
static constexpr int lostForGood = -666;

// How many seconds the states 0 and 1 of a PlayerDeathHandler last.
static constexpr float leavingTime = GameConstants::Player::PLAYER_DEATH_KILLING_TIME;
static constexpr float revivalTime = GameConstants::Player::MULTIPLAYER_DEATH_WAITING_TIME;

// Shows a skull on the screen for a player who has died. With several players, it has the colour of the one who has died.
static void ShowSkull(ScreenEffects& effects, const PlayerAircraft* aircraft) {
    if (effects.deathSkull && aircraft && aircraft->player && GlobalController::Instance()->RegisteredPlayerCount > 1)
        effects.deathSkull->color = GameConstants::GetPlayerColor(aircraft->player->multiPlayerID - 1);
    effects.ShowDeathSkull();
}

static bool IsMobileVersion() { return UserProfile::Instance()->gameplayVersion == GameplayVersion::MOBILE_VERSION; }

void GameController::AircraftDeath(Aircraft* aircraft) {
    if (auto* player = dynamic_cast<PlayerAircraft*>(aircraft)) {
        Ref wingmen = WingmanManager::Instance();
        if (wingmen->leader == player) wingmen->PurgeTheGhosts();
        OnPlayerDeath(player);
        const std::size_t active = wingmen->GetActivePlayers().size();
        const bool isLast = availablePlayerLives <= 1 && availablePlayerExtraLives < 1;
        if (active < 2 || isLast) StartSinglePlayerDeath(player);
        else AddDyingPlayer(player);
        if (wingmen->leader == player) RemoveWingmenFromGameplay();
        playerDeathStateTimer = 0;
    } else if (dynamic_cast<Wingman*>(aircraft)) {
        SetWingmanIsDying(true);
        OnWingmanDeath(aircraft);
    } else {
        OnEnemyAircraftDeath(aircraft);
    }
}

void GameController::SetWingmanIsDying(bool isDying) {
    if (isDying) ++dyingWingmanCounter;
    else if (dyingWingmanCounter >= 1) --dyingWingmanCounter;
}

void GameController::RemoveWingmenFromGameplay() {
    for (Wingman* wingman : WingmanManager::Instance()->GetAllActiveWingmen(false)) {
        leaderlessSafety.push_back(leaderlessWingmen.emplace_back(wingman)->Hold(Freedom::BE_TOUCHED));
        wingman->state = WingmanState::INACTIVE;
    }
}

void GameController::ReturnWingmenToGameplay() {
    leaderlessSafety.clear();
    for (const Ref<Wingman>& wingman : std::exchange(leaderlessWingmen, {}))
        if (wingman && !wingman->alreadyDeadOrGone) wingman->state = WingmanState::ACTIVE;
}

// ---- the death of the only or last player

void GameController::StartSinglePlayerDeath(PlayerAircraft* aircraft) {
    dyingPlayer = aircraft;
    playerDeathState = DeathBegins;
}

void GameController::GameLost(PlayerAircraft* lastAircraft, SceneObject* gameLostFocus) {
    for (Freedom freedom : {Freedom::BE_HURT, Freedom::BE_TOUCHED}) lostSafety.push_back(lastAircraft->Hold(freedom));
    gameLostSpecialFocus = gameLostFocus;
    availablePlayerLives = availablePlayerExtraLives = lostForGood;
    StartSinglePlayerDeath(lastAircraft);
}

void GameController::ContinueRun() {
    Ref effects = ScreenEffects::Instance();
    if (colorID != 0 && effects && effects->backgroundFx) effects->backgroundFx->EndColorizeFXBackground(std::exchange(colorID, 0));
    if (Ref camera = CameraSystem::Instance()) camera->FocusBattleArea(0);
    // The death that ended the run has not lowered the count of lives, but the revival raises it by 1. So the count starts at 0.
    const bool wasLostForGood = std::exchange(availablePlayerLives, 0) == lostForGood;
    if (!wasLostForGood) return;
    lostSafety.clear();
    gameLostSpecialFocus = nullptr;
    availablePlayerExtraLives = 0;
}

void GameController::HandleSinglePlayerDeath() {
    const float step = VaskTime::gameUITimeInfo.deltaTime;
    if (playerDeathState == DeathBegins) {
        BeginPlayerDeath();
        playerDeathState = SlowMotion;
    }
    if (playerDeathState == SlowMotion) {
        if (playerDeathStateTimer <= playerDeathDurationMod * 0.5f) {
            playerDeathStateTimer += step;
            return;
        }
        if (dyingPlayer && !gameLostSpecialFocus) dyingPlayer->SendHimToHell();
        playerDeathState = WaitingForEnd;
        playerDeathStateTimer = 0;
    }
    if (playerDeathStateTimer > playerDeathDurationMod) EndPlayerDeath();
    playerDeathStateTimer += step;
}

void GameController::BeginPlayerDeath() {
    if (currentGameState() != GameState::CUTSCENE) SwitchGameState(GameState::PLAYER_DYING);
    if (IsMobileVersion() || availablePlayerExtraLives < 1) {
        playerDeathSlowMoMod = 0.2f;
        playerDeathDurationMod = 1.5f;
        ShowDramaticDeath();
    } else {
        playerDeathSlowMoMod = 0.25f;
        playerDeathDurationMod = 1;
        --availablePlayerLives;
    }
    VaskTime::gameplayAndFX.ChangeTimeScale(playerDeathSlowMoMod, -1, playerDeathDurationMod * 0.5f);
    VaskTime::player.ChangeTimeScale(playerDeathSlowMoMod, -1, playerDeathDurationMod * 0.5f);
    if (dyingPlayer && !gameLostSpecialFocus) dyingPlayer->ExplosionEffectPlayer();
}

void GameController::ShowDramaticDeath() {
    Ref camera = CameraSystem::Instance();
    if (useDeathCam && camera) {
        camera->AddZoomPattern(0.7f, 1, playerDeathDurationMod - 1, 0.5f, true);
        if (gameLostSpecialFocus) camera->Focus(gameLostSpecialFocus.Get(), 1, -1, 1, false);
        // Shows the place of the death instead of following the aircraft, because the aircraft is moved out of sight.
        else if (dyingPlayer) camera->FocusWithAnchor(dyingPlayer->object, 0.5f, -1, 1, false);
    }
    Ref effects = ScreenEffects::Instance();
    if (!effects) return;
    if (effects->cinematicBars) effects->cinematicBars->ShowBars(false);
    ShowSkull(*effects, dyingPlayer.Get());
    if (effects->backgroundFx)
        colorID = effects->backgroundFx->ColorizeFXBackground(ScreenFxPriority::HIGH, 0.2f, -1, {0.5f, 0, 0, 0.5f});
}

void GameController::EndPlayerDeath() {
    playerDeathState = NobodyDies;
    Ref screens = IngameScreenManager::Instance();
    if (IsMobileVersion() && (!screens || screens->offersContinue)) {
        SwitchGameState(GameState::CONTINUE_SCREEN);
        VaskTime::SetPause(true);
    } else if (IsMobileVersion() || availablePlayerExtraLives < 1) {
        VaskTime::SetPause(true);
        SwitchGameState(GameState::GAME_OVER);
    } else {
        if (currentGameState() != GameState::CUTSCENE) SwitchGameState(GameState::GAMEPLAY);
        Revive(dyingPlayer.Get());
    }
}

void GameController::Revive(PlayerAircraft* aircraft) {
    if (!GlobalController::Instance()->UnlimitedLives) --availablePlayerExtraLives;
    if (aircraft) aircraft->OnReviveAircraft();
}

// ---- the death of one player while others fly on

void GameController::AddDyingPlayer(PlayerAircraft* aircraft) {
    if (Ref effects = ScreenEffects::Instance()) ShowSkull(*effects, aircraft);
    aircraft->ExplosionEffectPlayer();
    Ref wingmen = WingmanManager::Instance();
    if (wingmen->leader == aircraft && availablePlayerExtraLives < 1) wingmen->ExchangeLeader(nullptr);
    --availablePlayerLives;
    dyingPlayers.push_back({.playerAircraft = aircraft});
    SetWingmanIsDying(true);
}

PlayerDeathHandler* GameController::GetDyingPlayer(const PlayerAircraft* player) {
    auto found = std::ranges::find_if(dyingPlayers, [player](const PlayerDeathHandler& dying) { return dying.playerAircraft == player; });
    return found == dyingPlayers.end() ? nullptr : &*found;
}

// Returns whether a dying player need not wait for the end of the current state. This is so if the player has been revived
// already, if neither a flying player nor an extra life is left, or if the level is moving the aircraft.
bool GameController::MustHurry(const PlayerDeathHandler& dying) const {
    const PlayerAircraft* aircraft = dying.playerAircraft.Get();
    return dying.removeNow || !aircraft || (availablePlayerLives == 0 && availablePlayerExtraLives < 1) || PlayerisEnslaved(aircraft) ||
           aircraft->GetAircraftState(AircraftStateType::MOTION_EVENT);
}

void GameController::HandleMultiplayerDeath() {
    for (std::size_t i = 0; i < dyingPlayers.size(); ++i) {
        PlayerDeathHandler& dying = dyingPlayers[i];
        dying.deathStateTimer += VaskTime::gameplayAndFX.deltaTime;
        const bool isLeaving = dying.deathState == 0 && !dying.removeNow;       // a revived player is not sent away
        if (dying.deathStateTimer <= (isLeaving ? leavingTime : revivalTime) && !MustHurry(dying)) continue;
        if (isLeaving) {
            dying.deathStateTimer = 0;
            dying.deathState = 1;
            if (dying.playerAircraft) dying.playerAircraft->SendHimToHell();
            continue;
        }
        // Only one death ends in each frame. If the leader cannot be revived any more, another player leads.
        Ref wingmen = WingmanManager::Instance();
        if (!dying.removeNow && availablePlayerExtraLives > 0) Revive(dying.playerAircraft.Get());
        else if (!dying.removeNow && wingmen->leader == dying.playerAircraft.Get()) wingmen->ExchangeLeader(nullptr);
        dyingPlayers.erase(dyingPlayers.begin() + std::ptrdiff_t(i));
        return;
    }
}

} // namespace Vask
