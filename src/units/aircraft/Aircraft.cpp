/*
 * Runs an aircraft while it is in play and takes it out again. After SetGotActivated has started
 * the updates, UpdateMe stores the position, which the despawn and battle checks then read, and
 * advances growth and timed states. An aircraft that has been on the battle area, has ended its
 * flight path and is outside leaves the fight, and goes to BackToPool once it is also out of view.
 * BackToPool sets alreadyDeadOrGone, which blocks despawning and the idle sound until
 * ResetDeadOrGone clears it. The modules are used without null checks, so Initialize has to come
 * first.
 */
#include "units/aircraft/Aircraft.h"

#include "audio/Sounds.h"
#include "core/VaskMath.h"
#include "core/time/VaskTime.h"
#include "core/types/SoundFxLabel.h"
#include "core/update/UpdateManager.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "motion/MotionHandler.h"
#include "motion/formations/SubFormation.h"
#include "motion/motions/FollowSplineMotion.h"
#include "skills/debuffs/DebuffHandler.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/DeathHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "units/pools/AircraftPool.h"
#include "weapons/guns/ShootingHandler.h"
#include "wingmen/Wingman.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"
#include "world/layers/LayerManager.h"
#include "world/layers/ShaderManager.h"

namespace Vask {

FIELDS(Aircraft, VaskModularUnit, baseRadius)

static Ref<ActiveBattleParticipants> Participants() {
    Ref game = GameController::Instance();
    return game ? game->activeBattleParticipants : nullptr;
}

// Without a GlobalController the state counts as LEVEL_START: UpdateMe still runs, but starts no
// idle sound and checks for entry into the battle area only for cutscene ghosts.
static GameState CurrentState() {
    Ref global = GlobalController::Instance();
    return global ? global->InternalCurrentGameState : GameState::LEVEL_START;
}

void Aircraft::NoDropNoScore() {
    scorePoints = 0;
    medalDropConfig.dropBagDropChance = 0;
}

// The player tag wins over isMassive, so a massive player aircraft still gets PLAYER.
ColliderType Aircraft::GetColliderType() const {
    if (object->tag == "Player") return ColliderType::PLAYER;
    return isMassive ? ColliderType::GROUND : ColliderType::AIRCRAFT;
}

// ---- starting and stopping

std::vector<UpdateHandle> Aircraft::AllUpdateListNodes() const {
    std::vector<UpdateHandle> nodes{updateListNode, motionHandler->updateListNode, shootingHandler->updateListNode,
                                    debuffHandler->updateListNode, healthHandler->updateListNode, colliderHandler->updateListNode};
    nodes.insert(nodes.end(), m_WeaponUpdateListNodes.begin(), m_WeaponUpdateListNodes.end());
    std::erase_if(nodes, [](const UpdateHandle& node) { return !node; });
    return nodes;
}

// The handles are gathered anew at each call, so a weapon handle added while the aircraft is
// running is not started by this method until its next call with true. Without an UpdateManager
// the flag still changes and OnToggle is still raised.
void Aircraft::SetGotActivated(bool value) {
    if (Ref updates = UpdateManager::Instance()) {
        if (value) updates->StartUpdating(AllUpdateListNodes());
        else updates->StopUpdating(AllUpdateListNodes());
    }
    VaskModularUnit::SetGotActivated(value);
    OnToggle(value);
}

void Aircraft::ToggleAllComponents(bool enabled) {
    SetEnabled(enabled);
    motionHandler->SetEnabled(enabled);
    shootingHandler->SetEnabled(enabled);
    debuffHandler->SetEnabled(enabled);
    healthHandler->SetEnabled(enabled);
    colliderHandler->SetEnabled(enabled);
}

// Does not call the base class, which would stop the updates. Starting and stopping them is up to the pool.
void Aircraft::OnDeactivated() {
    if (idleSound.IsPlaying()) idleSound->StopSound(true);
}

// ---- every frame

void Aircraft::UpdateMe() {
    const GameState state = CurrentState();
    // Returning here also halts the despawn, growth and state timers.
    if (state == GameState::PAUSED) return;
    transformPosition = object->Position();
    CheckForDespawn();
    if (enteredBattleArea) {
        if (state == GameState::GAMEPLAY) PlayIdleSound();
    } else if (isCutsceneGhost || state == GameState::GAMEPLAY) {
        enteredBattleArea = EnteredBattleAreaCheck(true);
    }
    ActiveBattleParticipantCheck();
    CheckAircraftStates();
    CheckGrowth();
    DoOnUpdate(this);
}

void Aircraft::PlayIdleSound() {
    // CheckForDespawn may have taken the aircraft out of play earlier in the same frame;
    // alreadyDeadOrGone then keeps the sound from starting again.
    if (!playIdleSound || alreadyDeadOrGone || idleSound.IsPlaying()) return;
    idleSound = Sounds::Play(idleSoundLabel, {.source = object, .alwaysHearable = true});
}

// Without a BattleArea nothing counts as outside, so the checks below neither end the fight for an
// aircraft nor despawn it.
static bool IsOutsideBattleArea(Vec3 position) {
    Ref battleArea = BattleArea::Instance();
    return battleArea && !battleArea->IsInsideBattleArea(position);
}

void Aircraft::CheckForDespawn() {
    if (alreadyDeadOrGone || !motionHandler->motionHasEnded || !enteredBattleArea || !IsOutsideBattleArea(transformPosition)) return;
    // The timer runs only in frames that pass the test above, and coming back inside does not
    // refill it: after 3 of the 5 seconds outside, 2 remain for the next time. LeaveFight is
    // called here once, in the frame in which the timer runs out.
    if (deRigesterTimer > 0) {
        deRigesterTimer -= timeRef->deltaTime;
        if (deRigesterTimer <= 0) LeaveFight();
    }
    if (IsOutsideVisibleArea()) BackToPool(true);
}

// Wingmen are exempt from this immediate exit, though not from the timer in CheckForDespawn.
// LeaveFight clears the flag, so the check does not fire again in the next frame.
void Aircraft::ActiveBattleParticipantCheck() {
    if (isActiveBattleParticipant && enteredBattleArea && motionHandler->motionHasEnded && !dynamic_cast<Wingman*>(this) &&
        IsOutsideBattleArea(transformPosition))
        LeaveFight();
}

void Aircraft::LeaveFight() {
    if (Ref participants = Participants()) participants->DeRegister(this);
    isActiveBattleParticipant = false;
}

bool Aircraft::IsOutsideVisibleArea() const {
    constexpr float margin = 0.1f, extra = 10;
    Ref camera = CameraSystem::Instance();
    if (!camera) return false;
    const float size = (baseRadius + margin) * object->Scale().x;
    // All terms are squared distances. With baseRadius 1.9, scale 1, no extra distance and squared
    // camera extents of 100, size is 2 and the limit is 8 + 100 + 10 = 118, about 10.9 units from
    // the camera.
    return VaskMath::SqrDistanceTo2D(transformPosition, camera->currentCameraPosition) >
           despawnExtraDistance + 2 * size * size + camera->cameraBoundsSquareExtents + extra;
}

bool Aircraft::TooFarAwayFromBattleArea() const {
    constexpr float far = 40;
    Ref battleArea = BattleArea::Instance();
    return battleArea && VaskMath::SqrDistanceTo2D(transformPosition, battleArea->object->Position()) > far * far;
}

// ---- out of play

void Aircraft::BackToPool(bool countsForAchievements) {
    alreadyDeadOrGone = true;
    noCollisionWithPlayers = false;
    LeaveFight();
    colliderHandler->DisableAllColliders(false);
    for (const auto& spot : weakSpots) spot->colliderHandler->DisableAllColliders(false);
    if (GetCurrentHealth() > 0) healthHandler->LeaveHealthEffects();            // a dying aircraft keeps its smoke

    // The death sequence needs both a handler and health used up. A dead aircraft without a
    // handler goes the same way as a living one: to the alternative callback if one is set,
    // otherwise to the pool.
    if (deathHandler && GetCurrentHealth() <= 0) deathHandler->DealDeath(this, motionHandler->GetCurrentMaxTilt().y, colForcedDeathType);
    else if (backToPoolAlternative) backToPoolAlternative(this);
    else if (Ref pool = AircraftPool::Instance()) pool->BackToPool(this, countsForAchievements);

    idleSound.End(object, hardCutSound);
    onReturnToPool(this);
    // Cleared only now because DealDeath reads it above; left standing, it would carry over to the
    // next death.
    colForcedDeathType = 0;
}

// The freeze count is reset together with the blocks in frost, so that no freeze of the former
// life is left to undo.
void Aircraft::ResetDeadOrGone() {
    alreadyDeadOrGone = IsDead = false;
    freezes = 0;
    frost.clear();
    silencedGuns.clear();
    deRigesterTimer = secondsUntilDeregistration;
}

// ---- altitude and size

void Aircraft::SetNewAltitude(ALTITUDE_ENUM newAltitudeEnum, bool adjustSorting, bool scaleSize) {
    ALTITUDE* newAltitude = ALTITUDE::GetAltitudeFromEnum(newAltitudeEnum);
    if (!newAltitude || newAltitude == altitude) return;
    // With a known altitude the factor is the relative change between the two; on the first call
    // it is the new altitude's full scale. It has to be worked out before SetAltitude replaces the
    // old value.
    const float factor = altitude ? ALTITUDE::GetScaleFactorForAltitudeChange(altitude, newAltitude) : float(newAltitude->scaleFactor);
    ResizeColliders(factor);
    if (scaleSize) {
        currentAircraftScale = object->LocalScale() * factor;
        object->SetLocalScale(currentAircraftScale);
    }
    if (adjustSorting) LayerManager::Move(this, newAltitude, true);
    SetAltitude(newAltitude);
}

void Aircraft::ResizeColliders(float factor) {
    colliderHandler->ResizeAllColliders(factor, false);
    for (const auto& spot : weakSpots) spot->colliderHandler->ResizeAllColliders(factor, false);
}

// For example, baseRadius 2, growth 1.5 and an altitude scale of 0.8 give 2.4.
float Aircraft::radius() const { return baseRadius * updatedGrowthFactor * (altitude ? float(altitude->scaleFactor) : 1); }

// The bounce factor sets the overshoot: growing from 1 to 2 first heads for 2.2, shrinking from 1
// to 0.5 for 0.45. An unchanged size counts as shrinking, so 1 to 1 dips to 0.9 and returns.
void Aircraft::ChangeSize(float sizeModifier, bool reset) {
    targetGrowthFactor = sizeModifier;
    growthTimer = 0;
    growthState = Growth::Growing;
    resetAtEnd = reset;
    growthBounceFactor = currentGrowthFactor < targetGrowthFactor ? 1.1f : 0.9f;
}

// Divides the applied factor out before putting the new one in, which keeps the scale from
// altitude intact: scale 3 at factor 1.5 becomes 4 at factor 2. A factor of 0 would make the next
// call divide by zero.
void Aircraft::Grow(float newFactor) {
    object->SetLocalScale(object->LocalScale() / updatedGrowthFactor * newFactor);
    updatedGrowthFactor = newFactor;
}

void Aircraft::CheckGrowth() {
    constexpr float growing = 1, settling = 0.25f;          // seconds
    if (growthState == Growth::None) return;
    const float step = timeRef->deltaTime;
    if (growthState == Growth::Growing) {
        const float overshoot = targetGrowthFactor * growthBounceFactor;
        if (growthTimer < growing) {
            growthTimer += step;
            // The timer serves directly as the fraction because this stage lasts one second; from
            // 1 towards 2.2, half a second gives 1.6.
            Grow(engine::Lerp(currentGrowthFactor, overshoot, growthTimer));
            return;
        }
        // Fixes the exact end of the first stage as the start of the second, which begins in this
        // same frame.
        Grow(currentGrowthFactor = overshoot);
        growthState = Growth::Settling;
        growthTimer = 0;
    }
    if (growthTimer < settling) {
        growthTimer += step;
        Grow(engine::Lerp(currentGrowthFactor, targetGrowthFactor, growthTimer / settling));
        return;
    }
    Grow(currentGrowthFactor = targetGrowthFactor);
    growthState = Growth::None;
    growthTimer = 0;
    // The return to normal size is a jump within this frame, not another animation.
    if (resetAtEnd) ResetGrowth();
}

void Aircraft::ResetGrowth() {
    Grow(1);
    growthState = Growth::None;
    currentGrowthFactor = targetGrowthFactor = 1;
    growthTimer = 0;
    resetAtEnd = false;
}

// ---- leaving the formation

SubFormation* Aircraft::UnlockFromFormation() {
    SubFormation* former = subFormation.Get();
    if (former) former->UnlockFromFormation(this);
    subFormation = nullptr;
    return former;
}

// A call with false only ends the standstill; it does not put the aircraft back into its row.
void Aircraft::StopMovement(bool stop) {
    if (alreadyDeadOrGone) return;
    motionHandler->StandStill(stop);
    if (!stop || !subFormation) return;
    // The row flies on without this aircraft, which therefore gets a copy of the row's flight path, from here on.
    const auto path = std::dynamic_pointer_cast<FollowSplineMotion>(subFormation->motionHandler->GetCurrentBaseMotion());
    // If the row follows another kind of motion, the aircraft stands still but stays a member of
    // the row.
    if (!path) return;
    motionHandler->ImmediateBehaviourChange(path->CopyCurrent(this, object->LocalPosition()));
    subFormationPosIndex = subFormation->UnlockFromFormation(this);
    subFormation = nullptr;
}

// ---- states

bool Aircraft::GetAircraftState(AircraftStateType type) const {
    return std::ranges::any_of(activeAircraftStates, [type](const AircraftState& state) { return state.stateType == type; });
}

// A state already in force keeps its old timer: with 2 seconds left, setting it again for 5 still
// ends it after 2. With endPrevious the states of all kinds are dropped first, so the new time
// counts.
void Aircraft::SetAircraftState(AircraftStateType type, bool endPrevious, float seconds) {
    if (endPrevious) activeAircraftStates.clear();
    if (!GetAircraftState(type)) activeAircraftStates.push_back({type, seconds});
}

// The state is endless until the event comes. The listener is not removed here afterwards, and it
// ends whichever type the event is raised with.
void Aircraft::SetAircraftState(AircraftStateType type, engine::Event<AircraftStateType>& endConditionEvent) {
    endConditionEvent.AddUnique(this, &Aircraft::EndAircraftState);
    SetAircraftState(type, false);
}

void Aircraft::EndAircraftState(AircraftStateType type) {
    std::erase_if(activeAircraftStates, [type](const AircraftState& state) { return state.stateType == type; });
}

void Aircraft::CheckAircraftStates() {
    const float step = VaskTime::gameplayAndFX.deltaTime;
    std::erase_if(activeAircraftStates, [step](AircraftState& state) {
        // A running timer is erased as soon as it reaches 0 or less, so it never lives on to be
        // mistaken for the endless value of -1.
        if (state.stateTimer == AircraftState::endless) return false;
        state.stateTimer -= step;
        return state.stateTimer <= 0;
    });
}

} // namespace Vask
