/*
 * Runs a dodge as a small state machine. CollisionDetected notes a shot that touches the sensor
 * and may call StartDodge; Tick then goes through CHANGE, which decides on the next move, and
 * TILTING, and back to CHANGE until RESETING levels the unit out and DETECTING waits again. Roll
 * turns and enlarges the protected unit's own object, and remembers how much it has added so that
 * this can be taken back. The hold in `safety` lasts from StartDodge until the unit is level or
 * the ability is deactivated.
 */
#include "wingmen/DodgeAbility.h"

#include "core/constants/Wingmen.h"
#include "core/time/VaskTime.h"
#include "engine/base/Random.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "motion/MotionHandler.h"
#include "units/contacts/ColliderHandler.h"
#include "weapons/shots/DamagingArea.h"

#include <cmath>
#include <numbers>

namespace Vask {

FIELDS(DodgeAbility, VaskModularUnit)

static constexpr float pause = 0.4f;            // seconds between two tilts of a dodge

// Must run before the sensor can do anything, since CollisionDetected and Tick return while `unit`
// is null. The sensor gets twice the radius of the unit's first collider, or 0 if there is none.
void DodgeAbility::Intitialize(VaskModularUnit& protectedUnit, VaskTimeInformation& time, float chance, bool isPlayer) {
    Initialize();
    unit = &protectedUnit;
    faction = protectedUnit.faction;
    altitude = protectedUnit.altitude;
    timeRef = &time;
    dodgingChance = chance;
    isFearless = isPlayer;
    dodgingBlocked.Reset();
    state = DodgeState::DETECTING;

    const auto& colliders = protectedUnit.colliderHandler->Colliders;
    const float radius = colliders.empty() ? 0 : colliders.front()->mainColliderRadius;
    colliderHandler->InitializeOneCollider(ColliderType::AIRCRAFT, Vec2(0), radius * 2, {}, nullptr, this, {}, true);
}

// ---- detecting shots

void DodgeAbility::CollisionDetected(Collider&, Collider& otherCollider) {
    const Ref<IHasColliderHandler> other = otherCollider.colliderHandler->colliderObject;
    if (!unit || other->altitude != unit->altitude || !other.As<Projectile>() || other.As<DamagingArea>()) return;
    // The unit's own shots are no danger, even those that are hostile to everybody.
    if (const auto shooter = other.As<Projectile>()->shooter; shooter && shooter->rootUnit == unit) return;
    // Noted even during a dodge, when the next line returns: ChooseNextMove reads it to decide
    // whether to tilt again.
    dangerDetected = true;
    if (state != DodgeState::DETECTING || !unit->IsOn() || !IsOn()) return;
    if (MayDodge() && engine::Random::Play().Value() < dodgingChance) {
        StartDodge();
        return;
    }
    // Switches the sensor off for a while, otherwise the unit would try to dodge the same shot again in every frame.
    colliderHandler->DisableAllColliders(false);
    multipleCheckDelay = 1;
    missedChance = dodgingChance;
}

bool DodgeAbility::MayDodge() const {
    Ref game = GameController::Instance();
    const Side side = faction == FACTION::PLAYER ? Side::SQUAD : Side::REST;
    return !dodgingBlocked.Blocked() && (!game || game->Allows(side, Freedom::DODGE));
}

void DodgeAbility::StartDodge() {
    if (!unit || !IsOn()) return;
    safety = unit->Hold(Freedom::BE_TOUCHED);
    newScalingFactor = 1;
    currentTilt = 0;
    tiltTimer = pause * 2;                      // the first move follows at once
    const float yaw = unit->object->LocalAngles().y;
    dodgeLeft = yaw > 0 && yaw < 180;
    firstTilt = true;
    maxTilt = unit->motionHandler->GetMaxTilt().y;         // not GetCurrentMaxTilt, which a climb or dive reduces for a while
    state = DodgeState::CHANGE;
    ShowEffect(true);
}

void DodgeAbility::ShowEffect(bool show) {
    // Tells listeners only about changes. Wingman counts the shows and hides for its outline, so a
    // repeated show with a single hide would leave the outline lit.
    if (std::exchange(showsEffect, show) != show) ToggleEffect(show);
}

void DodgeAbility::OnDeactivated() {
    VaskModularUnit::OnDeactivated();
    dangerDetected = false;
    if (colliderHandler) colliderHandler->DeregisterColliders(true);
    safety.Release();
    ShowEffect(false);
    // Outside of DETECTING, the body may still carry tilt and extra size from Roll, which must
    // come off before the unit is used again.
    if (std::exchange(state, DodgeState::DETECTING) == DodgeState::DETECTING || !unit) return;
    StandUpright();
}

// ---- a dodge

void DodgeAbility::Tick() {
    if (!unit) return;
    altitude = unit->altitude;
    const float step = timeRef->deltaTime;
    if (!MayDodge()) ShowEffect(false);
    switch (state) {
        case DodgeState::CHANGE:
            if (tiltTimer > pause) {
                ChooseNextMove();
                break;
            }
            // Cleared in every frame of the pause, so only a shot reported after the last clearing
            // leads to another tilt.
            dangerDetected = false;
            tiltTimer += step;
            break;
        case DodgeState::TILTING: Tilt(step); break;
        case DodgeState::RESETING: LevelOut(step); break;
        case DodgeState::DETECTING: Detect(step); break;
    }
}

void DodgeAbility::ChooseNextMove() {
    tiltTimer = 0;
    dodgeDuration = engine::Random::Play().Float(0.4f, 0.8f);
    tiltStartAngle = unit->object->LocalAngles().y;
    // A player's aircraft always takes this branch. It only spends the 0.4 to 0.8 seconds of
    // levelling out, untouchable, without having tilted.
    if (!dangerDetected || isFearless || !MayDodge() || maxDodgeCounter >= GameConstants::Wingmen::MAX_DODGE_TRIES) {
        state = DodgeState::RESETING;
        maxDodgeCounter = 0;
        return;
    }
    // The first tilt keeps the side chosen in StartDodge and takes half the time, such as 0.3
    // instead of 0.6 seconds. Each later one goes to the opposite side.
    if (std::exchange(firstTilt, false)) dodgeDuration *= 0.5f;
    else dodgeLeft = !dodgeLeft;
    ++maxDodgeCounter;
    state = DodgeState::TILTING;
}

void DodgeAbility::Tilt(float step) {
    if (tiltTimer > dodgeDuration) {
        tiltTimer = 0;
        state = DodgeState::CHANGE;
        return;
    }
    tiltTimer += step;
    // The lower limit keeps Roll from dividing by zero for a unit that cannot tilt.
    const float target = std::max(maxTilt, 0.001f) * (dodgeLeft ? 1.0f : -1.0f);
    Roll(target, target);
}

void DodgeAbility::LevelOut(float step) {
    if (tiltTimer <= dodgeDuration) {
        tiltTimer += step;
        // The time is checked before it is advanced, so the last call goes past dodgeDuration.
        // Roll clamps this to full progress and aims at exactly 0 degrees.
        Roll(0, std::max(maxTilt, 0.001f));
        return;
    }
    safety.Release();
    state = DodgeState::DETECTING;
    ShowEffect(false);
}

void DodgeAbility::Detect(float step) {
    // Ends here while the sensor is on, so that the colliders are enabled once per delay and not
    // in every frame.
    if (multipleCheckDelay <= 0) return;
    multipleCheckDelay -= step;
    if (dodgingChance > missedChance) multipleCheckDelay = 0;       // a dash raises the chance: the unit can then dodge at once
    if (multipleCheckDelay <= 0) colliderHandler->EnableAllColliders(false);
}

void DodgeAbility::StandUpright() {
    SceneObject& body = *unit->object;
    body.SetLocalAngles(body.LocalAngles() - Vec3(0, std::exchange(currentTilt, 0.0f), 0));
    const float growth = std::exchange(newScalingFactor, 1.0f);
    if (body.IsActive()) body.SetLocalScale(body.LocalScale() / growth);        // a dead unit's next life sets its scale anew
}

// Tilts the unit towards `target` degrees, and enlarges it with the tilt, most at `reference` degrees.
void DodgeAbility::Roll(float target, float reference) {
    constexpr float growth = 1.2f;
    SceneObject& body = *unit->object;
    Vec3 angles = body.LocalAngles();
    // Takes off the tilt of the last call first. What remains is the angle the unit has without
    // the dodge, and the clamp below needs that one.
    angles.y -= currentTilt;
    body.SetLocalAngles(angles);
    // Starts fast and slows towards the end: at half the time, progress is already sin(45
    // degrees), about 0.71.
    const float progress = std::sin(engine::Clamp01(tiltTimer / dodgeDuration) * std::numbers::pi_v<float> / 2);
    const float wanted = engine::LerpAngle(tiltStartAngle, target, progress);
    currentTilt = MotionHandler::ClampSingleRotationValue(wanted, body.LocalAngles().y, maxTilt);
    angles.y += currentTilt;
    body.SetLocalAngles(angles);

    const float scaling = engine::Lerp(1, growth, std::abs(currentTilt / reference));
    // Replaces only the dodge's own factor, so size changes from elsewhere survive. At half the
    // reference tilt the factor is 1.1, at the full tilt 1.2.
    body.SetLocalScale(body.LocalScale() / newScalingFactor * scaling);
    newScalingFactor = scaling;
}

} // namespace Vask
