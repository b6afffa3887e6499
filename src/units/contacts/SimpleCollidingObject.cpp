/*
 * Runs the life of a reusable object that hurts units by touch. Setup prepares it once and puts it
 * out of play; Spawn brings it in, Tick moves and grows it, and ReturnToSpawner takes it out
 * again, whether it died or left the view. Contacts arrive through CollisionDetected and either
 * hurt the other unit or start an explosion, which Tick carries on over the following frames. The
 * flag isDead separates the two halves of this cycle, and the radii, the colliders and the
 * object's scale must change together.
 */
#include "units/contacts/SimpleCollidingObject.h"

#include "audio/Sounds.h"
#include "core/time/VaskTime.h"
#include "core/types/SkillTypes.h"
#include "core/types/SoundFxLabel.h"
#include "engine/draw/Renderer.h"
#include "flow/game/GameController.h"
#include "save/statistics/StatisticsData.h"
#include "skills/debuffs/DebuffHandler.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "wingmen/DodgeAbility.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"
#include "world/effects/EffectsPool.h"
#include "world/layers/LayerManager.h"

namespace Vask {

FIELDS(SimpleCollidingObject, VaskModularUnit, graphicalRepresentation, delayedReturnToSpawner, useSpecifiedExplosionSound,
       explosionSound)

static constexpr Vec3 hidingPlace{666, -666, -666};
static constexpr float delayOfReturn = 0.5f;        // seconds

// ---- into play

void SimpleCollidingObject::Setup(const SimpleObjectSetup& setup) {
    Initialize();
    faction = setup.faction;
    spawner = setup.spawner;
    damageReferenceUnit = setup.damageReference;
    collisionDamage = setup.collisionDamage;
    colliderRadius = setup.colliderRadius;
    explosionRadius = setup.explosionRadius;
    upscaleDuration = setup.upscaleDuration;
    dmgInfo.m_IsActiveAbility = setup.isActiveAbility;
    damageName = object->name.Text();
    // Cuts off "(Clone)", but also any of its letters with which the name itself ends.
    damageName.resize(damageName.find_last_not_of("(Clone)") + 1);

    healthHandler->Initialize(this, engine::Truncate(setup.baseHealth), {}, {}, true);
    healthHandler->SetSpawnHP(setup.baseHealth, setup.baseHealth);
    // The collider is made with the unscaled radius. SetNewAltitude below then scales radius and
    // collider by the same factor, so it has to come later.
    colliderHandler->InitializeSimpleCollider(setup.colliderType, colliderRadius, this, nullptr);
    const SceneObject* seen = graphicalRepresentation ? graphicalRepresentation.Get() : object;
    for (engine::Renderer* renderer : seen->GetAllInChildren<engine::Renderer>(engine::WithInactive)) renderers.push_back(renderer);
    LayerManager::SetupBaseRenderers(*this, object);
    SetNewAltitude(setup.altitude, nullptr);
    ReturnToSpawner();
}

// Scales by the change from the present altitude, or by the full scale factor if there is none
// yet; then `newAltitude` must not be null. With a factor of 0.5, an explosion radius of 4 becomes
// 2. Both radii get the same factor, so their ratio, which the explosion uses, stays the same.
void SimpleCollidingObject::SetNewAltitude(ALTITUDE* newAltitude, const IHaveRenderer* relativeTo) {
    if (Ref wingmen = WingmanManager::Instance(); wingmen && !relativeTo) relativeTo = wingmen->leader.Get();
    LayerManager::SortRelative(this, relativeTo, RelativeHeight::UNDER, RelativeHeight::SAME, false);
    const float factor = altitude ? ALTITUDE::GetScaleFactorForAltitudeChange(altitude, newAltitude) : float(newAltitude->scaleFactor);
    altitude = newAltitude;
    colliderRadius *= factor;
    explosionRadius *= factor;
    colliderHandler->ResizeAllColliders(factor, false);
    object->SetLocalScale(object->LocalScale() * factor);
}

// Does not move the object, so the caller must place it first: Hide may have left it at
// hidingPlace.
void SimpleCollidingObject::Spawn(ALTITUDE* newAltitude, const IHaveRenderer* relativeTo) {
    if (Ref area = BattleArea::Instance()) object->SetParent(area->FixedReferenece.Get(), engine::KeepWorld);
    // Takes out what is left of an unfinished growth: an object that ended at 0.505 of its size is
    // divided by 0.505.
    object->SetLocalScale(object->LocalScale() / std::exchange(currentUpscaling, 1));
    upscaleTimer = hideTimer = 0;
    isDead = enteredBattleArea = false;
    colliderHandler->EnableAllColliders(false);
    healthHandler->ResetHealth(-1);
    if (Ref game = GameController::Instance(); game && game->activeBattleParticipants)
        game->activeBattleParticipants->RegisterAsSpawn(this, true);
    SetNewAltitude(newAltitude, relativeTo);
    ToggleVisibility(true);
    SetGotActivated(true);
}

void SimpleCollidingObject::SetMovementVector(Vec3 newMovementVector) {
    // The velocity also lasts through later spawns, because nothing sets isFloating again.
    movementVector = newMovementVector;
    isFloating = false;
}

void SimpleCollidingObject::ToggleVisibility(bool visible) {
    for (const auto& renderer : renderers)
        if (renderer) renderer->SetEnabled(visible);
}

int SimpleCollidingObject::hashID() const { return StatisticsHash(damageName); }

// ---- in play

void SimpleCollidingObject::Tick() {
    if (isDead) {
        // The first test lets Hide run only once, when the countdown crosses zero.
        if (hideTimer > 0 && (hideTimer -= timeRef->deltaTime) <= 0) Hide();
        return;
    }
    // A contact late in frame 1 triggers the explosion, Tick sets STRIKES in frame 2, the contacts
    // late in frame 2 hurt, and Tick ends it in frame 3. If this test came after the change to
    // STRIKES, the explosion would end before it hurt anything.
    if (explosion == Explosion::STRIKES) return EndExplosion();
    // The explosion hurts by the contacts of a single frame. During a pause there are none, so it waits.
    if (explosion == Explosion::TRIGGERED && !VaskTime::isPaused) explosion = Explosion::STRIKES;
    Movement();
    Upscaling();
    enteredBattleArea = EnteredBattleAreaCheck(true);
    // An object that spawns outside the view stays in play until it has entered the battle area
    // once.
    if (enteredBattleArea && HasLeftView()) ReturnToSpawner();
}

void SimpleCollidingObject::Movement() {
    Vec3 velocity = movementVector;
    // Without health left the object drifts too, whatever its velocity was. At a scroll speed of 2
    // it moves down by 1.8 units a second, times the speed modifier.
    if (isFloating || healthHandler->hp <= 0) {
        Ref camera = CameraSystem::Instance();
        velocity = Vec3(0, camera ? -0.9f * camera->GetLevelScrollSpeed() : 0, 0);
    }
    object->SetPosition(object->Position() + velocity * (timeRef->deltaTime * movementSpeedModifier));
}

// Lets the object's picture grow after the spawn. The collider has its full size at once.
void SimpleCollidingObject::Upscaling() {
    if (upscaleTimer > upscaleDuration) return;
    upscaleTimer += timeRef->deltaTime;
    const float former = currentUpscaling;
    // With a duration of 2 seconds, the size after 1 second is 0.01 + 0.99 * 0.5 = 0.505. Growth
    // starts at 0.01 and not at 0, because the next step divides by the former value. Applying
    // only the ratio keeps scale changes made elsewhere, such as those for the altitude.
    currentUpscaling = engine::Lerp(0.01f, 1.0f, std::clamp(upscaleTimer / upscaleDuration, 0.0f, 1.0f));
    object->SetLocalScale(object->LocalScale() * (currentUpscaling / former));
}

bool SimpleCollidingObject::HasLeftView() const {
    Ref camera = CameraSystem::Instance();
    if (!camera) return false;
    const engine::Bounds& view = camera->gameCameraBounds;
    // The limit is a circle around the view: extents of 8 and 6 give a half diagonal of 10, so the
    // object has left beyond 13.
    return glm::length(Vec2(object->Position() - view.center)) > 1.3f * glm::length(Vec2(view.extents));
}

// ---- contacts

void SimpleCollidingObject::CollisionDetected(Collider&, Collider& otherCollider) {
    const ColliderType type = otherCollider.colliderType;
    if (type != ColliderType::PLAYER && type != ColliderType::AIRCRAFT && type != ColliderType::GROUND) return;
    const auto other = otherCollider.colliderHandler->colliderObject->rootUnit;
    if (!other || other.As<DodgeAbility>() || (other->altitude && other->altitude != altitude)) return;
    // The contact that sets off an explosion does no damage itself. Only contacts during STRIKES
    // do, when the colliders have their explosion size.
    if (explosionRadius > 0 && explosion != Explosion::STRIKES) TriggerExplosion();
    else if (touched.Add(other)) Hurt(*other);
}

void SimpleCollidingObject::Hurt(VaskModularUnit& victim) {
    if (victim.healthHandler) {
        dmgInfo.SetInfo(damageReferenceUnit.Get(), &victim, damageName, false);
        dmgInfo.m_ElementalType = colliderHandler->elementalType;
        victim.healthHandler->DealDamage(collisionDamage, &dmgInfo, false);
    }
    // Checked apart from the damage, so a unit without a health handler can still get the debuff.
    if (colliderHandler->elementalType != DebuffEffectType::NONE && colliderHandler->elementalDebuffData && victim.debuffHandler)
        victim.debuffHandler->ApplyDebuff(*colliderHandler->elementalDebuffData, Vec2(0), nullptr, Vec3(0), false);
}

void SimpleCollidingObject::TriggerExplosion() {
    if (isDead || explosion != Explosion::NONE) return;
    explosion = Explosion::TRIGGERED;
    // Only the colliders grow; colliderRadius keeps the normal size for the way back. Radii of 3
    // and 0.5 give a factor of 6 here and 1/6 in ResetExplosion.
    if (explosionRadius > 0) colliderHandler->ResizeAllColliders(explosionRadius / colliderRadius, true);
}

void SimpleCollidingObject::EndExplosion() {
    // Must come first, because OnDeath does nothing while an explosion is under way.
    ResetExplosion();
    OnDeath(0);
}

void SimpleCollidingObject::ResetExplosion() {
    // The exchange makes a second call do nothing, so the colliders are never shrunk twice for one
    // explosion.
    if (std::exchange(explosion, Explosion::NONE) != Explosion::NONE && explosionRadius > 0)
        colliderHandler->ResizeAllColliders(colliderRadius / explosionRadius, false);
}

// ---- out of play

void SimpleCollidingObject::OnDeath(int) {
    if (explosion != Explosion::NONE) return;       // the object dies after the explosion, in EndExplosion
    isDead = true;
    // Comes before ReturnToSpawner, which may move the object away from the place where the effect
    // and the sound belong.
    DeathEffect();
    ReturnToSpawner();
}

void SimpleCollidingObject::DeathEffect() {
    if (Ref effects = EffectsPool::Instance()) {
        const auto kind = FXPoolDict::AircraftExplosionBasicBig;
        const auto effect = effects->Get(kind, this, RelativeHeight::OVER, nullptr, true, RelativeHeight::SAME);
        if (effect) effect->effectObject->SetPosition(object->Position());
    }
    if (useSpecifiedExplosionSound) Sounds::PlayAt(explosionSound, object->Position(), {.alwaysHearable = true});
}

void SimpleCollidingObject::ReturnToSpawner() {
    // Set here as well as in OnDeath, because Setup and Tick come here without a death.
    isDead = true;
    if (Ref game = GameController::Instance(); game && game->activeBattleParticipants)
        game->activeBattleParticipants->DeRegisterAsSpawn(this);
    healthHandler->ResetHealth(-1);
    colliderHandler->DisableAllColliders(false);
    ResetExplosion();
    if (delayedReturnToSpawner) hideTimer = delayOfReturn;
    else Hide();
}

void SimpleCollidingObject::Hide() {
    ToggleVisibility(false);
    SetGotActivated(false);
    // Without a spawner the object keeps its parent and its place, and is only hidden and
    // deactivated.
    if (!spawner) return;
    object->SetParent(spawner.Get(), engine::KeepWorld);
    object->SetPosition(hidingPlace);
}

} // namespace Vask
