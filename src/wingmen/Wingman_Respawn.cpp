/*
 * Takes an aircraft through death, revival and the blinking phase after it. OnDeath switches the
 * aircraft off and resets it, ReviveThisWingman switches it on again and sets respawnState to
 * Begins, and UpdateRespawn then goes from Begins to Blinks and back to None. BeginRespawn takes
 * protective holds and may block the level's execution, and ReleaseRespawningWingmen gives all of
 * that back, whether the blinking ends normally or through another death. The list
 * respawningWingmen ties these steps together: it names the aircraft that blink and are held.
 */
#include "wingmen/Wingman.h"

#include "audio/SoundFxHandler.h"
#include "core/constants/Wingmen.h"
#include "core/time/VaskTime.h"
#include "core/types/GameConstants.h"
#include "database/levels/LevelData.h"
#include "engine/draw/SpriteRenderer.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "hud/player/PlayerAircraftInfoHUD.h"
#include "level/timeline/LevelExecutionManager.h"
#include "motion/MotionHandler.h"
#include "save/profile/CurrentProfile.h"
#include "save/profile/OptionsValueContainer.h"
#include "skills/debuffs/DebuffHandler.h"
#include "skills/pilot/Pilot.h"
#include "skills/pilot/PilotSystem.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/WeaponHandler.h"
#include "wingmen/DodgeAbility.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/ALTITUDE.h"
#include "world/screen/CrackedGlass.h"
#include "world/screen/ScreenEffects.h"

#include <algorithm>
#include <cmath>

namespace Vask {

// ---- a computer pilot dies; for players see PlayerAircraft::OnDeath

static Routine DeathAnimationIsOver() {
    // The game controller is looked up after the wait, because it may be gone a second later.
    co_await Seconds(1);
    if (Ref game = GameController::Instance()) game->SetWingmanIsDying(false);
}

void Wingman::OnDeath(int) {
    // A death in the middle of blinking must first give back the holds and the block on the level.
    // This sets the pilot's own state to ACTIVE again, which is why INACTIVE is assigned only
    // afterwards.
    ReleaseRespawningWingmen();
    // Set before the death is announced: EndCurse, which a cursed pilot hooks to onDeath, then
    // lifts the curse and returns instead of killing the pilot a second time.
    alreadyDeadOrGone = true;
    weaponHandler->SetEnabled(false);
    motionHandler->StandStill(true);
    state = WingmanState::INACTIVE;
    RaiseDeath();
    if (Ref game = GameController::Instance()) {
        game->AircraftDeath(this);
        game->AvmDreamTeamProgress = false;
        game->Start(DeathAnimationIsOver());
    }
    // DieSilently clears this flag for the duration of its KillIt call.
    if (showDeathExplosion) ExplosionEffect();
    debuffHandler->CleanUpDebuffs(false);
    ResetAndDeregisterWingman();
    if (Ref wingmen = WingmanManager::Instance()) wingmen->deadWingmanAircrafts.push_back(this);
    if (Ref pilots = PilotSystem::Instance(); pilots && pilots->IsDashEnabler(this)) pilots->SignalDashEnablerDeath();
}

void Wingman::ResetAndDeregisterWingman() {
    // Scales the colliders by the inverse of the aircraft's present scale. With a scaleFactor of 2
    // and an altitude factor of 1.25 the result is 1 / 2.5 = 0.4. This has to come before
    // `altitude` is cleared below; without an altitude its factor counts as 1.
    ResizeColliders(1 / (scaleFactor * (altitude ? float(altitude->scaleFactor) : 1)));
    colliderHandler->DeregisterColliders(false);
    colliderHandler->DisableAllColliders(true);
    if (pilotClass) pilotClass->DisableSkills(0);
    // Divides the pilot system's factor out of the damage again. A factor of zero cannot be
    // divided out and is skipped.
    if (PilotSystem::damageModifier != 0) shootingHandler->damageModifier /= PilotSystem::damageModifier;
    healthHandler->damageShieldIsActive = false;
    ResetGrowth();
    motionHandler->ResetRelativeMotion(true);           // before SetLocalScale, because the reset changes the scale, too
    object->SetLocalScale(1);
    ++lives;
    altitude = nullptr;
    if (Ref wingmen = WingmanManager::Instance()) wingmen->WingmanDied(this);
}

// ---- coming back, for players and computer pilots

void Wingman::ReviveThisWingman(bool playWelcomeSound) {
    // The state turns RESPAWNING only in BeginRespawn, which the next UpdateRespawn calls. From
    // then on, further revivals are ignored until the blinking is over.
    if (state == WingmanState::RESPAWNING) return;
    // Clearing awaitsSilentDeath matters as well: otherwise GhostlyUpdate would carry out a
    // postponed death on the revived pilot.
    alreadyDeadOrGone = IsDead = awaitsSilentDeath = false;
    ++revivals;
    respawnState = RespawnState::Begins;
    respawnTimer = 0;
    if (Ref wingmen = WingmanManager::Instance()) {
        wingmen->CleanUpDeadWingmen(wingmanName);
        std::erase(wingmen->deadWingmanAircrafts, Ref<Wingman>(this));
        wingmen->Revive(this);
    }
    motionHandler->StandStill(false);
    motionHandler->useRelativeMotion = true;
    weaponHandler->SetEnabled(true);
    healthHandler->ResetHealth(-1);
    Ref effects = ScreenEffects::Instance();
    if (isPlayer && effects && effects->crackedGlass) effects->crackedGlass->UpdateCracks();
    if (pilotClass) pilotClass->EnableSkills();
    colliderHandler->EnableAllColliders(false);
    if (Ref sounds = SoundFxHandler::Instance(); sounds && playWelcomeSound) sounds->VocalsWelcomeAfterRevive(this, false);
    onRespawn();
}

// Returns true only in frames in which the aircraft blinks. BeginRespawn runs before the check for
// the battle area, so the pilot is already protected while waiting to enter it, and the timer
// stands still meanwhile.
bool Wingman::UpdateRespawn() {
    constexpr float blinkSpeed = 25;            // radians a second, which makes about four blinks a second
    if (respawnState == RespawnState::Begins) BeginRespawn();
    if (waitingForReEnteringBattleArea) return false;
    if (respawnTimer >= GameConstants::Wingmen::MAX_REVIVE_TIME || SkipsBlinking()) {
        FinishRespawn();
        return false;
    }
    // One blink takes 2 * pi / 25, or about 0.25 seconds. The aircraft starts visible, vanishes
    // after about 0.06 seconds and reappears at about 0.19.
    Blink(std::cos(blinkSpeed * respawnTimer) >= 0);
    respawnTimer += timeRef->deltaTime;
    return true;
}

void Wingman::BeginRespawn() {
    respawnState = RespawnState::Blinks;
    respawnTimer = 0;
    unbreakable = true;
    Ref wingmen = WingmanManager::Instance();
    Ref game = GameController::Instance();
    // Remembers whether this respawn has blocked the level, so that the release lifts only a block
    // set here.
    blocksExecution = wingmen && wingmen->blockExecutionAtRespawn && game && game->levelExecutionManager;
    if (blocksExecution) game->levelExecutionManager->BlockExecution(true);

    if (wingmen && wingmen->leader == this && game) game->ReturnWingmenToGameplay();
    respawningWingmen.clear();
    // A returning leader takes the active wingmen along into the blinking, while other pilots
    // blink alone. A leader with three active wingmen makes four aircraft with three holds each,
    // so respawnSafety gets twelve.
    if (wingmen && wingmen->leader == this)
        for (Wingman* wingman : wingmen->GetAllActiveWingmen(false)) respawningWingmen.push_back(wingman);
    respawningWingmen.push_back(this);
    for (const Ref<Wingman>& wingman : respawningWingmen) {
        for (Freedom freedom : {Freedom::BE_HURT, Freedom::BE_TOUCHED, Freedom::DODGE}) respawnSafety.push_back(wingman->Hold(freedom));
        wingman->state = WingmanState::INACTIVE;
    }
    // Comes after the loop, which has set this pilot to INACTIVE like the others in the list.
    state = WingmanState::RESPAWNING;
}

// Returns true for players whom a level event moves, or who are bound to a place in the formation like a wingman. They come back
// without blinking.
bool Wingman::SkipsBlinking() const {
    // Asked anew in each frame, so a level event that starts during the blinking ends it at once.
    // Computer pilots are no PlayerAircraft and do not skip it.
    const auto* player = dynamic_cast<const PlayerAircraft*>(this);
    Ref game = GameController::Instance();
    return player && (GetAircraftState(AircraftStateType::MOTION_EVENT) || (game && game->PlayerisEnslaved(player)));
}

void Wingman::ReleaseRespawningWingmen() {
    // The exchange makes a second call harmless. From Begins it only resets the state, because
    // nothing has been taken yet.
    if (std::exchange(respawnState, RespawnState::None) != RespawnState::Blinks) return;
    // Must run while respawningWingmen is still filled, since Blink goes through that list.
    // Without it, aircraft could stay hidden when a blink is cut short.
    Blink(true);
    respawnSafety.clear();
    for (const Ref<Wingman>& wingman : std::exchange(respawningWingmen, {}))
        if (wingman && !wingman->alreadyDeadOrGone) wingman->state = WingmanState::ACTIVE;
    unbreakable = false;
    Ref game = GameController::Instance();
    // The flag is cleared even if the game controller is gone.
    if (std::exchange(blocksExecution, false) && game) game->levelExecutionManager->BlockExecution(false);
}

void Wingman::FinishRespawn() {
    ReleaseRespawningWingmen();
    healthHandler->ResetToMaxAlpha();
    Ref game = GameController::Instance();
    if (isPlayer && game) {
        game->SetWingmanIsDying(false);
        if (game->currentGameState() == GameState::GAMEPLAY) ShowOutline();
    }
    // Each campaign has a first pilot, who leads the squad whenever possible. Once back, this pilot takes the lead from the
    // player who has led the squad meanwhile.
    Ref wingmen = WingmanManager::Instance();
    // Without level data the first pilot of the Allies counts.
    const auto campaign = game && game->currentLevelData ? game->currentLevelData->campaignSide : CampaignFaction::ALLIES;
    const bool isFirstPilot = wingmanName == GameConstants::GetFirstPlayerWingmanName(campaign);
    if (wingmen && wingmen->leader != this && isFirstPilot) wingmen->ExchangeLeader(nullptr);
}

void Wingman::ShowOutline() {
    if (!aircraftOutline) return;
    for (const auto& entry : baseRenderer) {
        // Renderers of other kinds give null here and are passed over.
        const auto sprite = entry.renderer.As<engine::SpriteRenderer>();
        if (sprite && sprite->sprite == aircraftOutline) sprite->SetEnabled(true);
    }
}

// Shows or hides all aircraft in `respawningWingmen`. If the options show health rings, the aircraft's outlines and the players'
// health rings blink with them during the fight. Otherwise both stay as they are.
void Wingman::Blink(bool isVisible) {
    const OptionsValueContainer* options = CurrentOptions();
    Ref global = GlobalController::Instance();
    const bool showsCircle = options && options->m_ShowHealthCircle && global && global->InternalCurrentGameState == GameState::GAMEPLAY;
    for (const Ref<Wingman>& wingman : respawningWingmen) {
        // Vanish has hidden the renderers of a cursed pilot, and blinking would bring them back
        // into view.
        if (!wingman || wingman->isGhostified) continue;
        for (const auto& entry : wingman->baseRenderer) {
            const bool staysBehind = !showsCircle && std::ranges::count(wingman->outlineRenderers, entry.renderer);
            if (entry.renderer && !staysBehind) entry.renderer->SetEnabled(isVisible);
        }
        const Ref<PlayerAircraft> player = wingman.As<PlayerAircraft>();
        if (player && player->playerHud) player->playerHud->Hide(showsCircle && !isVisible);
    }
}

} // namespace Vask
