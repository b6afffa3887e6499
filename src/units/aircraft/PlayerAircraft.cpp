/*
 * Adds to a squad pilot's aircraft the feedback for hits, its death and its return. OnDeath does
 * not call Aircraft::OnDeath, so this path does not send the aircraft to the pool; it is kept for
 * OnReviveAircraft. That brings it back to the normal depth and usually starts FlyIn, during which
 * it can neither fire nor be hurt. UpdateMe ends this state by a timer, and OnDeath ends it at
 * once.
 */
#include "units/aircraft/PlayerAircraft.h"

#include "audio/Sounds.h"
#include "core/constants/Player.h"
#include "core/constants/UI.h"
#include "core/time/VaskTime.h"
#include "core/types/SoundFxLabel.h"
#include "database/GlobalData.h"
#include "engine/draw/Renderer.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "hud/player/PlayerAircraftInfoHUD.h"
#include "input/vibration/VibrationManager.h"
#include "level/timeline/EventDataPreloader.h"
#include "missions/MissionManager.h"
#include "motion/MotionHandler.h"
#include "motion/motions/AutopilotMotion.h"
#include "save/profile/UserProfile.h"
#include "skills/debuffs/DebuffHandler.h"
#include "skills/pilot/PilotSystem.h"
#include "units/contacts/Attractor.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/WeaponHandler.h"
#include "wingmen/WingmanManager.h"
#include "wingmen/hindrances/Hindrance.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"
#include "world/effects/EffectsPool.h"
#include "world/layers/ShaderManager.h"
#include "world/layers/VisibilityManager.h"
#include "world/screen/CrackedGlass.h"
#include "world/screen/ScreenEffects.h"

namespace Vask {

FIELDS(PlayerAircraft, Wingman)

void PlayerAircraft::OnAircraftInitialized() {
    // Runs once per aircraft, so there is one attractor for all its lives.
    attractor = SceneObject::Make("Attractor", object)->Add<Attractor>();
    attractor->Initialize(*this);
    // Outline and signs show whose aircraft it is, so they keep their colours when the aircraft is tinted.
    shaderManager->AddException({"Player_Outline", "aircraft_player_circle_1", "aircraft_playersign_1"});
}

void PlayerAircraft::SetHighlightVisibility(bool showOutline, bool showCircle) {
    for (const auto& renderer : outlineRenderers)
        if (renderer) renderer->SetEnabled(showOutline);
    if (playerHud) playerHud->Show(showCircle);
}

// ---- being hit

void PlayerAircraft::OnDealDamage(float damageDealed, HealthHandler* handler) {
    constexpr float heavy = GameConstants::UI::MIN_DAMAGE_FOR_SCREEN_FX, strongest = 2;
    constexpr float smoulder = 3;       // hits up to this damage are silent: fire, poison and beams have their own sounds
    Ref game = GameController::Instance();
    // Lost at any report of damage, however small, even while the pilot sleeps.
    if (game) game->AvmNoScratchesProgress = false;
    if (damageDealed > smoulder) Sounds::Play(SoundFxLabel::PlayerCollision, {.source = object});
    // The strength grows with the damage and is capped: a hit of 1.5 times the heavy limit gives
    // 1.5, one of three times gives 2.
    if (damageDealed >= heavy && !handler->isImmortal()) TriggerScreenEffects(std::min(damageDealed / heavy, strongest));
    // Hits on a pilot with narcolepsy are not reported to the missions.
    const bool isAsleep = hindrance && hindrance->Is(HINDRANCE_TYPE::NARCOLEPSY);
    if (!isAsleep && game && game->missionManager) game->missionManager->OnPlayerAircraftDamaged();
}

void PlayerAircraft::TriggerScreenEffects(float effectStrength) const {
    Ref game = GameController::Instance();
    // No effect for a deadly hit when at most one life is left.
    if (GetCurrentHealth() <= 0 && game && game->availablePlayerLives <= 1) return;
    if (UserProfile::Instance()->gameplayVersion == GameplayVersion::MOBILE_VERSION) return;
    Ref camera = CameraSystem::Instance();
    Ref visibility = VisibilityManager::Instance();
    // The visibility setting scales the shake: 0.5 with strength 1.5 gives 0.75. Without a manager
    // the full strength counts.
    const float shake = visibility ? visibility->GetShakeMod() : 1;
    if (camera) camera->ShowDamageEffect(GameConstants::UI::SCREEN_FX_DURATION, shake * effectStrength);
}

// ---- death

void PlayerAircraft::OnDeath(int) {
    // Comes first to release the holds of a fly-in that is still running, and to stop its timer.
    EndFlyIn();
    ReleaseRespawningWingmen();
    alreadyDeadOrGone = true;
    motionHandler->StandStill(true);
    weaponHandler->SetEnabled(false);
    state = WingmanState::INACTIVE;
    if (Ref game = GameController::Instance()) game->AvmDreamTeamProgress = false;
    RaiseDeath();
    OnPlayerDeath();
    debuffHandler->CleanUpDebuffs(false);
    if (Ref wingmen = WingmanManager::Instance()) {
        // Listed before PlayerDied is called, so the manager already finds this aircraft among the
        // dead.
        wingmen->deadWingmanAircrafts.push_back(this);
        wingmen->PlayerDied(this);
    }
    if (Ref pilots = PilotSystem::Instance(); pilots && pilots->IsDashEnabler(this)) pilots->SignalDashEnablerDeath();
    // Read at the next revival, which passes it to onSubtractLife.
    subtractionAllowed = true;
}

void PlayerAircraft::OnPlayerDeath() {
    colliderHandler->DisableAllColliders(false);
    motionHandler->FadeOutRelativeMotion(1);
    // Carries the silence over to ExplosionEffectPlayer, which runs separately. The game is told
    // of a silent death too, but vibration and sound are left out.
    blockNextExplosionFx = !showDeathExplosion;         // true if Wingman::DieSilently has killed the pilot
    if (Ref game = GameController::Instance()) game->AircraftDeath(this);
    if (!showDeathExplosion) return;
    VibrationManager::PlayVibration(VibrationType::Misc_Death, VibrationManager::Curves().misc.death, PadSlots::Of(player.Get()));
    Sounds::Play(SoundFxLabel::PlayerCrashing, {.source = object, .alwaysHearable = true});
}

void PlayerAircraft::ExplosionEffectPlayer() {
    Ref effects = EffectsPool::Instance();
    // The exchange stands first, so the flag is used up even without an effects pool and blocks
    // one explosion at most.
    if (std::exchange(blockNextExplosionFx, false) || !effects) return;
    const auto effect = effects->Get(FXPoolDict::AircraftExplosionPlayerDead, this, RelativeHeight::OVER, nullptr, true,
                                     RelativeHeight::SAME);
    if (effect) effect->effectObject->SetPosition(object->Position());
}

void PlayerAircraft::SendHimToHell() {
    constexpr float below = 10, behind = -669;
    Ref camera = CameraSystem::Instance();
    const float view = camera ? camera->gameCameraBounds.Size().y / 2 : 0;
    const float size = colliderHandler->Colliders.empty() ? radius() : colliderHandler->Colliders.front()->currentMainColliderRadius;
    // Puts the aircraft below the visible area and keeps its x. With half a view of 50, scale
    // factor 0.5 and size 3, y is -100 - 3 - 10 = -113. The altitude must be set, and
    // RaisedFromHell brings the depth back to 0.
    object->SetPosition({object->Position().x, -view / altitude->scaleFactor - size - below, behind});
}

// ---- revival

void PlayerAircraft::OnReviveAircraft() {
    // Prevents a second life from being subtracted while a revival is already under way.
    if (state == WingmanState::RESPAWNING) return;
    onSubtractLife(subtractionAllowed);
    Ref wingmen = WingmanManager::Instance();
    Ref effects = ScreenEffects::Instance();
    // The cracked glass reacts to the leader's revival alone.
    if (wingmen && wingmen->leader == this && effects && effects->crackedGlass) effects->crackedGlass->OnRevivePlayer();
    motionHandler->ActivateRelativeMotion(false);
    RaisedFromHell();
    ReviveThisWingman(true);
    Ref game = GameController::Instance();
    // The aircraft is already back at this point; without a game only the bookkeeping is left out.
    if (!game) return;
    ++game->availablePlayerLives;
    if (game->missionManager) game->missionManager->OnPlayerRevived();
    game->SignalPlayerRespawn(this);
}

void PlayerAircraft::RaisedFromHell() {
    const Vec3 position = object->Position();
    object->SetPosition({position.x, position.y, 0});
    Ref game = GameController::Instance();
    const bool isInMotionEvent = GetAircraftState(AircraftStateType::MOTION_EVENT);
    if (!isInMotionEvent && !(game && game->PlayerisEnslaved(this))) FlyIn();
    if (!isInMotionEvent) return;
    // During a motion event there is no fly-in. A running autopilot starts again from the middle,
    // x = 0, and any other motion is left as it is.
    if (const auto flight = std::dynamic_pointer_cast<AutopilotMotion>(motionHandler->GetCurrentBaseMotion()))
        flight->Restart({0, position.y, 0});
}

void PlayerAircraft::FlyIn() {
    constexpr float untilItFights = 0.5f;
    waitingForReEnteringBattleArea = true;
    moveToBattleAreaTimer = untilItFights;
    // Taken before the battle area is looked up, so the protection holds even without one.
    // UpdateMe releases it when the timer ends, whether or not the flight has arrived.
    for (Freedom freedom : {Freedom::FIRE, Freedom::BE_HURT}) flyIn.push_back(Hold(freedom));
    Ref battleArea = BattleArea::Instance();
    if (!battleArea) return;
    // The target lies just inside the lower edge: with the centre at 0, a height of 100 and a
    // radius of 3, y is -50 + 3 + 1 = -46.
    const float lowerEdge = battleArea->object->Position().y - battleArea->battleAreaBounds.Size().y / 2;
    motionHandler->ImmediateBehaviourChange(std::make_shared<AutopilotMotion>(
        this, AutopilotMotion::Flight{.target = {object->Position().x, lowerEdge + radius() + 1},
                                      .duration = GameConstants::Player::PLAYER_RESPAWN_BACK_TO_BATTLEAREA_TIME,
                                      .speedMod = 2,
                                      .pauseCamFocus = true}));
}

void PlayerAircraft::EndFlyIn() {
    waitingForReEnteringBattleArea = false;
    // Drops all holds at once, also those of several fly-ins, and does nothing if there are none.
    flyIn.clear();
}

void PlayerAircraft::UpdateMe() {
    Wingman::UpdateMe();
    if (!waitingForReEnteringBattleArea) return;
    // Counts down in the aircraft's own time: with steps of 0.2, the 0.5 seconds end in the third
    // update.
    if (moveToBattleAreaTimer > 0) moveToBattleAreaTimer -= timeRef->deltaTime;
    if (moveToBattleAreaTimer <= 0) EndFlyIn();
}

} // namespace Vask
