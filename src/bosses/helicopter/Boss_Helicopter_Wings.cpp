/*
 * Runs the fight against the wings as a small state machine: sweeps with rockets, a short warning,
 * then a dive with fire that crosses to the other side and leads back to the sweeps. P2Action
 * picks the step from p2State, and the steps themselves change that state. A turn at the side,
 * seen as a change of strafeRight, is what counts sweeps and ends a dive. Once both wings are
 * gone, PhaseTwo clears up a dive that may be under way, levels the nose and starts FakeCrash.
 */
#include "audio/SoundInstance.h"
#include "bosses/common/BossWeapon.h"
#include "bosses/helicopter/Boss_Helicopter.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "engine/particles/ParticleSystem.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/guns/WeaponHandler.h"

namespace Vask {

Routine Boss_Helicopter::PhaseTwo() {
    P2PhaseSetup();
    for (; !phases[1].AllWeakspotsDestroyed(); co_await NextFrame()) P2Action();
    // The last wing can fall in the middle of a dive, when the fire, the warning and the charge
    // sound are still on.
    EndDive();
    charge.StopNow();
    while (!Level(45)) co_await NextFrame();
    // Started but not awaited, so this phase ends at once and the next one runs during the fall.
    Start(FakeCrash());
}

void Boss_Helicopter::P2PhaseSetup() {
    constexpr float wingRadius = 3.5f;
    smokeGatlingLeft->Stop();
    smokeGatlingRight->Stop();
    enrageModule.Reset(p2EnrageStartTime, p2EnrageMaxTime);
    shootingPatternModule.Reset(rockets);
    currentSpeed = 0;
    // The order in the list matters: the left wing must come first, the right one second.
    const std::vector<Ref<WeakSpot>>& wings = phases[1].weakSpotList;
    wings[0]->healthHandler->OnDeath.Add(this, &Boss_Helicopter::WingLeftBurning);
    wings[1]->healthHandler->OnDeath.Add(this, &Boss_Helicopter::WingRightBurning);
    for (const Ref<WeakSpot>& wing : wings) {
        wing->colliderHandler->limitedToBattleArea = false;
        Collider& circle = *wing->colliderHandler->Colliders.front();
        circle.mainColliderRadius = circle.currentMainColliderRadius = wingRadius;
    }
}

void Boss_Helicopter::P2Action() {
    PlayIdleSound(SoundFxLabel::BossIdle);
    UpdateRage({p2SpeedBase, p2SpeedEnraged}, {p2TargetingSpeedBase, p2TargetingSpeedEnraged}, p2ReloadModifierEnraged);
    switch (p2State) {
        case P2ActionStates::STRAFING: return Strafe();
        case P2ActionStates::PREWARNING_DIVE: return PrewarnDive();
        case P2ActionStates::DIVING_DOWN: return DiveDown();
    }
}

void Boss_Helicopter::Strafe() {
    const Vec2 reach = InBattleArea({p2RelativeStrafingExtend, p2RelativeStrafingCenter.y});
    // Strafing moves the helicopter and returns the direction for the next frame.
    const bool next = Strafing(object, strafeRight, currentSpeed, currentMaxSpeed, reach.x, reach.y, 0, 1);
    Wiggle(p2WiggleAngleMaxStrafing, p2WiggleSpeedStrafing);
    PlayPatterns();
    // The counter goes down only in a frame with a turn, since the first test ends the condition
    // otherwise. From 3, two turns pass and the third one starts the warning.
    if (std::exchange(strafeRight, next) == next || --p2StrafeCounterCurrent > 0) return;
    p2State = P2ActionStates::PREWARNING_DIVE;
    // Each shake is measured from this fixed point, so the shaking cannot add up to a drift.
    p2ChargeStartPosition = Vec2(object->Position());
    p2DivePrewarnTimer = 0;
    diveWarning->SetActive(true);
    PlayAt(SoundFxLabel::BossPrewarmSpecial, internalSoundAnchor.Get());
}

// Shakes the helicopter and spins its rotors up before a dive.
void Boss_Helicopter::PrewarnDive() {
    p2DivePrewarnTimer += DeltaTime();
    const Vec2 shake = engine::Random::Play().InsideDisc() * (p2DivePrewarnShakeFactor / 100);
    object->SetPosition(Vec3(p2ChargeStartPosition + shake, 0));
    // Halfway through the warning the default speeds give 105 degrees a second. The routine
    // started at the end brings the rotors back to base speed during the dive.
    rotorSpeedCurrent = engine::Lerp(twoRotorSpeedBase, twoRotorSpeedDive, p2DivePrewarnTimer / p2DivePrewarnTime);
    if (p2DivePrewarnTimer < p2DivePrewarnTime) return;
    p2State = P2ActionStates::DIVING_DOWN;
    p2Flamethrower->defaultWeapon()->UseShortenedReloadTime(true);
    p2Flamethrower->shootingHandler->ToggleShooting(true, true);
    charge = PlayAt(SoundFxLabel::BossCharge, internalSoundAnchor.Get());
    Start(ChangeRotorSpeed(3, twoRotorSpeedBase));
}

// Flies to the other side in a wave: farther down the screen than usual in the first half of the way, farther up in the second.
void Boss_Helicopter::DiveDown() {
    constexpr float depth = 3;
    const Vec2 reach = InBattleArea({p2RelativeStrafingExtend, p2RelativeStrafingCenter.y});
    const float before = object->Position().y;
    const bool next = Strafing(object, strafeRight, currentSpeed, p2DivingSpeed, reach.x, reach.y, 1, depth);
    if (std::exchange(strafeRight, next) == next) {
        // While it sinks, the nose follows the target slowly, by at most 25 degrees; while it
        // climbs, the nose returns at 15 degrees a second.
        if (object->Position().y < before) FaceTarget(5, 25);
        else Level(15);
        return;
    }
    p2State = P2ActionStates::STRAFING;
    p2StrafeCounterCurrent = engine::Random::Play().Int(p2StrafeCounterMin, p2StrafeCounterMax);
    // The patterns stood still during the warning and the dive, so they are reset before the
    // sweeps resume.
    shootingPatternModule.Reset();
    EndDive();
    charge.End(internalSoundAnchor.Get());
}

// Also called by PhaseTwo, possibly with no dive going on, so it must not depend on p2State.
void Boss_Helicopter::EndDive() {
    p2Flamethrower->shootingHandler->ToggleShooting(false, true);
    p2Flamethrower->weaponHandler->DisableParentedProjectiles(false);
    diveWarning->SetActive(false);
}

void Boss_Helicopter::WingLeftBurning(int) {
    LoseWing(wingLeftDamaged, rotorLeft, true);
    rotorMiniSpeed = 10;
}

void Boss_Helicopter::LoseWing(const Effect& fire, Ref<SceneObject> rotor, bool left) {
    PlayAt(SoundFxLabel::BossPartExplosion, object);
    fire->Play();
    Start(WiggleRotor(rotor, left));
}

// Moves a broken rotor round its hub, in circles that grow for two seconds.
Routine Boss_Helicopter::WiggleRotor(Ref<SceneObject> rotor, bool left) {
    constexpr float widest = 0.2f;
    Vec3 offset(0);
    for (float time = 0; !rotorExpelled && rotor; co_await NextFrame()) {
        time += DeltaTime();
        // Half a turn a second. At 1 second the radius is 0.1, which puts the left rotor 0.1 to
        // the left of its hub and the right one 0.1 to the right, because the negative radius
        // mirrors the circle.
        const float turn = engine::Pi * time;
        const Vec3 next = Vec3(std::cos(turn), std::sin(turn), 0) * engine::Lerp(0.0f, left ? widest : -widest, time * 0.5f);
        // Adding just the change keeps this working when FakeCrash gives the rotor a new parent,
        // and with it a new local position, before rotorExpelled is set.
        rotor->SetLocalPosition(rotor->LocalPosition() + next - std::exchange(offset, next));
    }
}

} // namespace Vask
