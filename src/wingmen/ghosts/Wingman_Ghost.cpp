/*
 * Runs the curse on a pilot as a sequence of states that GhostlyUpdate advances frame by frame:
 * Struck, Transforms, Pauses, Untouchable and Haunts. Changes to the pilot, the ghost and the
 * squad are recorded in ghostPause, ghostSafety and curse, each of which can be undone as a whole
 * at its own time. However the curse ends, LiftCurse undoes what is left. EndCurse then decides
 * between a silent death, a lost game and, for pilots who are respawning or dead already, nothing
 * more.
 */
#include "wingmen/Wingman.h"

#include "core/constants/GeneralIngame.h"
#include "core/time/VaskTime.h"
#include "engine/base/Log.h"
#include "engine/draw/Renderer.h"
#include "flow/game/GameController.h"
#include "hud/labels/CountdownMessage.h"
#include "hud/player/PlayerAircraftInfoHUD.h"
#include "skills/debuffs/DebuffHandler.h"
#include "skills/pilot/Pilot.h"
#include "skills/pilot/PilotSystem.h"
#include "story/text/Language.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/Attractor.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "wingmen/DodgeAbility.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"
#include "world/effects/EffectsPool.h"
#include "world/screen/ScreenEffects.h"

namespace Vask {

// Enemies can curse a pilot. The pilot then seems to die, and the pilot's ghost attacks the squad. When the ghost is gone, the
// pilot really dies.

// ---- the curse strikes

void Wingman::IncreaseGhostCounter(int value, VaskModularUnit* unit) {
    ghostCourseCounter += value;
    engine::LogInfo("Ghost Value: ", ghostCourseCounter, "(increased by ", value, ")");
    // Reaching the maximum exactly is enough. The counter goes on adding up during a curse, but a
    // pilot who is cursed or dead is not struck again.
    if (ghostCourseCounter < GameConstants::GeneralIngame::GHOST_CURSE_MAXIMUM || isGhostified || alreadyDeadOrGone) return;
    // Only remembered here. The ghost appears later, and takes over the values of this unit if it
    // is an aircraft.
    ghostifier = unit;
    isGhostified = true;
    GoOnTo(GhostState::Struck);
    ToggleOutlineEffect(false);
    if (Ref pilots = PilotSystem::Instance()) pilots->SignalGhostification(this);
    WingmanManager::DeactivateWingmanOutlineForGhostEffect(*this);
}

// The timer restarts with each state, so the durations in GhostlyUpdate count from the start of
// their own state.
void Wingman::GoOnTo(GhostState next) {
    ghostState = next;
    ghostTimer = 0;
}

void Wingman::GhostlyUpdate() {
    constexpr float GHOST_TRANSFORM_DURATION = 0.33f, GHOST_DRAMATIC_PAUSE_DURATION = 2, GHOST_IMMORTALITY_DURATION = 1;
    // Comes before the check for the curse, because the curse is already lifted when a postponed
    // death is still due.
    if (awaitsSilentDeath && !healthHandler->isImmortal()) DieSilently(false);
    if (!isGhostified) return;
    // For a respawning pilot EndCurse only lifts the curse. In a cutscene the pilot dies as well.
    if (respawnState != RespawnState::None || GameController::Instance()->currentGameState() == GameState::CUTSCENE) return EndCurse();
    switch (ghostState) {
        case GhostState::Struck:
            SimulateDeath();
            GoOnTo(GhostState::Transforms);
            break;
        case GhostState::Transforms:
            // The timer grows at the end of each update, so a state ends in the first frame that
            // finds its duration exceeded. With frames of 0.1 seconds the checks read 0.1, 0.2,
            // 0.3 and 0.4, and the fourth one goes on.
            if (ghostTimer <= GHOST_TRANSFORM_DURATION) break;
            GoOnTo(GhostState::Pauses);
            CheckForGhost();
            break;
        case GhostState::Pauses:
            if (ghostTimer <= GHOST_DRAMATIC_PAUSE_DURATION) break;
            GoOnTo(GhostState::Untouchable);
            // Releases the ghost, which CheckForGhost has kept from moving and firing during the
            // pause.
            ghostPause.Undo();
            break;
        case GhostState::Untouchable:
            if (ghostTimer > GHOST_IMMORTALITY_DURATION) GoOnTo(GhostState::Haunts);
            break;
        case GhostState::Haunts:
            const bool isOver = ghostTimer >= GameConstants::GeneralIngame::GHOST_DURATION_MAX || !ghost || ghost->alreadyDeadOrGone;
            // With nobody left alive to haunt, the curse ends early.
            if (isOver || !WingmanManager::Instance()->AtLeastOneWingmanAlive()) return EndCurse();
            // Friends may fly through the ghost until none of them is near, because a touch would cost them a life.
            if (!ghostSafety.IsEmpty() && WingmanManager::Instance()->HasRoom(*ghost)) ghostSafety.Undo();
    }
    ghostTimer += timeRef->deltaTime;
}

void Wingman::SimulateDeath() {
    Ref wingmen = WingmanManager::Instance();
    auto* player = dynamic_cast<PlayerAircraft*>(this);
    curse.Hold(*this, Freedom::DODGE);
    curse.Hold(*this, Freedom::BE_TOUCHED);
    if (player && player->attractor) curse.Hold(*player->attractor, Freedom::BE_TOUCHED);
    curse.Hold(*this, Freedom::BE_HURT);
    // Shows an empty health bar without a real death: KillIt is not called, so OnDeath and its
    // clean-up do not run. Healing is blocked right after, or it could refill the pilot during the
    // curse.
    healthHandler->SetHP(0, healthHandler->currentMaxHp);
    healthHandler->LeaveHealthEffects();
    curse.Set(healthHandler, &HealthHandler::healingBlocked, true);
    debuffHandler->CleanUpDebuffs(false);
    curse.Hold(*this, Freedom::USE_SKILLS);
    curse.BlockWeapons(*this);
    // If the pilot really dies during the curse, the changes are undone as well.
    curse.Listen(Ref(this), &Wingman::onDeath, {this, &Wingman::EndCurse});
    // Kept apart from `curse`, because the pilot may move again as soon as the ghost appears.
    ghostPause.Hold(*this, Freedom::MOVE);

    // The last player is cursed if no living player is counted any more, so the count must leave
    // this pilot out.
    const bool wasLeader = wingmen->leader == this, isLastPlayer = wingmen->GetLivingPlayerCount() < 1;
    const bool hasExtraLives = GameController::Instance()->availablePlayerExtraLives >= 1;
    // A last player without extra lives gets no ghost: CheckForGhost kills this pilot instead.
    // With one extra life left, the ghost comes and the pilot keeps up a barrage. Other pilots
    // cease fire.
    diesForGood = player && isLastPlayer && !hasExtraLives;
    if (player && isLastPlayer && hasExtraLives) curse.Barrage(*this);
    else curse.Hold(*this, Freedom::FIRE);
    if (wasLeader && !isLastPlayer) wingmen->ExchangeLeader(this);
    if (wasLeader && isLastPlayer) {
        // The last player's aircraft turns invisible, but still leads the wingmen. The wingmen get outlines, by which the player
        // can see where the formation flies.
        wingmen->ToggleWingmanOutlineForGhostEffect(true);
        curse.OnUndo(wingmen, [](WingmanManager& same) { same.ToggleWingmanOutlineForGhostEffect(false); });
    }
    ShowGhostCrash();
}

void Wingman::ShowGhostCrash() {
    Ref effects = EffectsPool::Instance();
    const auto crash = effects->Get(FXPoolDict::GhostCrash, this, RelativeHeight::OVER, BattleArea::Instance()->MissionRelated.Get(), true,
                                    RelativeHeight::SAME);
    if (crash) crash->effectObject->SetPosition(object->Position());
}

// ---- the pilot's ghost

void Wingman::CheckForGhost() {
    if (diesForGood) {
        // The curse is undone first, so that the death meets a pilot without holds. Immortality is
        // ignored, so this death does not wait.
        LiftCurse();
        ShowGhostCrash();
        return DieSilently(true);
    }
    // Frees the pilot. The same record is then filled with the holds on the ghost, which last
    // until the pause is over.
    ghostPause.Undo();
    ghost = WingmanManager::Instance()->ActivateGhost(*this, ghostifier.Get());
    if (!ghost) return EndCurse();
    Vanish();
    // Listens for damage rather than death, so Exorcised is called for single hits as well and
    // checks the health itself.
    curse.Listen(ghost->healthHandler, &HealthHandler::OnDealDamage, {this, &Wingman::Exorcised});
    ghostPause.Hold(*ghost, Freedom::FIRE);
    ghostPause.Hold(*ghost, Freedom::MOVE);
    ghostSafety.Hold(*ghost, Freedom::BE_HURT);
    ghostSafety.Hold(*ghost, Freedom::BE_TOUCHED);

    Ref effects = ScreenEffects::Instance();
    if (effects && effects->countdownMessage) effects->countdownMessage->StartCountdown({Language::Get("T_WARNING_MESSAGE_GHOSTIFIED")}, 2, 0);
    WingmanManager::Instance()->TriggerGhostEffects();
    Ref camera = CameraSystem::Instance();
    camera->Focus(ghost->object, 0.25f, 1, 0.25f, false);
    camera->AddZoomPattern(0.5f, 0.25f, 1, 0.25f, true);
}

void Wingman::Vanish() {
    curse.Set(Ref(this), &Wingman::isVisible, false);
    for (const auto& entry : baseRenderer) {
        if (!entry.renderer) continue;
        entry.renderer->SetEnabled(false);
        // Each hidden part registers its own return, so LiftCurse makes the aircraft visible
        // without knowing what was hidden.
        curse.OnUndo(entry.renderer, [](engine::Renderer& renderer) { renderer.SetEnabled(true); });
    }
    if (auto* player = dynamic_cast<PlayerAircraft*>(this); player && player->playerHud) {
        player->playerHud->Hide(true);
        curse.OnUndo(player->playerHud, [](PlayerAircraftInfoHUD& ring) { ring.Hide(false); });
    }
}

void Wingman::PurgeTheGhost() {
    // Damage equal to the maximum health finishes the ghost from any level of health, and reaches
    // Exorcised through the damage event.
    if (ghost && ghost->GetCurrentHealth() > 0) ghost->healthHandler->DealDamage(ghost->healthHandler->currentMaxHp, nullptr, false);
}

// ---- the curse ends

void Wingman::Exorcised(float, HealthHandler* ghostHealthHandler) {
    if (ghostHealthHandler->hp > 0) return;
    ghost = nullptr;                    // so that LiftCurse does not kill the dead ghost again
    EndCurse();
}

void Wingman::LiftCurse() {
    isGhostified = false;
    // The listeners go before the ghost is killed, so its death cannot lead back into EndCurse.
    // The member is also emptied first, and a second call finds nothing to kill.
    for (WingmanChanges* changes : {&ghostPause, &ghostSafety, &curse}) changes->Undo();
    if (const Ref<Aircraft> former = std::exchange(ghost, nullptr)) former->healthHandler->KillIt(nullptr, true);
}

// Removes the ghost, and kills the pilot, who has only seemed dead until now.
void Wingman::EndCurse() {
    LiftCurse();
    if (respawnState != RespawnState::None || alreadyDeadOrGone) return;
    Ref game = GameController::Instance();
    Ref wingmen = WingmanManager::Instance();
    auto* player = dynamic_cast<PlayerAircraft*>(this);
    // When no player lives and no extra life is left, the game is lost instead of the pilot dying.
    if (player && wingmen->GetLivingPlayers().empty() && game->availablePlayerExtraLives < 1) {
        if (pilotClass) pilotClass->DisableSkills();
        return game->GameLost(player, BattleArea::Instance()->object);
    }
    DieSilently(false);
    // A leader who is not the last player has given up the lead in SimulateDeath. If the pilot
    // still leads here, the other ghosts go, too.
    if (wingmen->leader == this) wingmen->PurgeTheGhosts();
}

// Kills the pilot without an explosion. While the pilot is immortal, as in a change of altitude, the death waits, unless
// `ignoreImmortality` is set.
void Wingman::DieSilently(bool ignoreImmortality) {
    // The flag is down only during KillIt, so OnDeath has to run within that call to see it.
    showDeathExplosion = false;
    healthHandler->KillIt(nullptr, ignoreImmortality);
    showDeathExplosion = true;
    // True only if immortality has held the death up. GhostlyUpdate then tries again once the
    // immortality has ended.
    awaitsSilentDeath = !alreadyDeadOrGone && healthHandler->isImmortal();
}

} // namespace Vask
