/*
 * Runs a catchable vision through its states Away, Growing, Shown and Shrinking. Spawn starts it
 * at scale 0, Tick moves `grown` towards 1 and switches the colliders on at full size, and Vanish
 * switches them off and lets Tick shrink it until it returns to its spawner. Both a used-up
 * lifetime and a catch end in Vanish. Setup must run before Spawn, because it stores the particle
 * system and the pilot that later steps use without a check.
 */
#include "wingmen/hindrances/Hallucination.h"

#include "core/time/VaskTime.h"
#include "engine/object/Fields.h"
#include "engine/particles/ParticleSystem.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "wingmen/Wingman.h"
#include "wingmen/hindrances/HallucinatingHindrance.h"
#include "world/camera/ALTITUDE.h"
#include "world/effects/EffectsPool.h"

namespace Vask {

FIELDS(Hallucination, SimpleCollidingObject)

void Hallucination::Setup(SceneObject& anchor, Wingman& wingman, HallucinatingHindrance& owner, float colliderRadius) {
    hallucinatingWingman = &wingman;
    hindrance = &owner;
    hallucinationEffect = object->Get<engine::ParticleSystem>();
    Setup({.spawner = &anchor, .altitude = &ALTITUDE::HIGH, .colliderRadius = colliderRadius, .damageReference = &wingman,
           .colliderType = ColliderType::SENSOR_PLAYER});
    healthHandler->SetImmortal(true);
}

void Hallucination::Spawn(ALTITUDE* newAltitude, const IHaveRenderer* relativeTo) {
    SimpleCollidingObject::Spawn(newAltitude, relativeTo);
    colliderHandler->DisableAllColliders(false);
    state = State::Growing;
    grown = 0;
    object->SetLocalScale(0);
    hallucinationEffect->Restart();
}

void Hallucination::Tick() {
    constexpr float VANISHING_SPEED = 2;
    SimpleCollidingObject::Tick();
    if (state != State::Growing && state != State::Shrinking) return;
    // At speed 2 the change from 0 to 1 takes half a second. One that vanishes at 0.6 shrinks from
    // there, in 0.3 seconds.
    grown = engine::MoveTowards(grown, state == State::Growing ? 1.0f : 0.0f, VANISHING_SPEED * VaskTime::gameplayAndFX.deltaTime);
    object->SetLocalScale(grown * altitude->scaleFactor);
    if (state == State::Shrinking && grown <= 0) ReturnToSpawner();
    if (state != State::Growing || grown < 1) return;
    state = State::Shown;
    colliderHandler->EnableAllColliders(false);
}

// A hallucination does not move, and only grows older.
void Hallucination::Movement() {
    if ((ttl -= timeRef->deltaTime) < 0) Vanish();
}

void Hallucination::Vanish() {
    // Movement calls this again and again once `ttl` is below 0, so a shrinking or absent one must
    // stay as it is.
    if (!IsThere()) return;
    state = State::Shrinking;
    colliderHandler->DisableAllColliders(false);
}

void Hallucination::CollisionDetected(Collider&, Collider& otherCollider) {
    // CollectMe leaves Shown at once, through Vanish, so a second contact with the pilot cannot
    // count the same catch twice.
    if (state == State::Shown && otherCollider.colliderHandler == hallucinatingWingman->colliderHandler) CollectMe();
}

void Hallucination::CollectMe() {
    Vanish();
    hindrance->HallucinationCollected();
    Ref effects = EffectsPool::Instance();
    const auto burst = effects->Get(FXPoolDict::Fx_Hallucination_Collect, hallucinatingWingman.Get(), RelativeHeight::UNDER, nullptr, true,
                                    RelativeHeight::SAME);
    if (burst) burst->effectObject->SetPosition(object->Position());
}

void Hallucination::ReturnToSpawner() {
    SimpleCollidingObject::ReturnToSpawner();
    state = State::Away;
    hallucinationEffect->Stop();
    hallucinationEffect->Clear();
}

} // namespace Vask
