/*
 * Runs two kinds of trails. TrailShot flies as usual and drops its spawns one by one: they move
 * from trailSpawns to impactSpawn when launched, and back through TrailSpawnReturned when they
 * end. Trail is a line of burning patches laid behind an anchor, with one box collider from where
 * the line last went out to the newest patch. Its patches move between effectsStorage and
 * activeTrailEffects, and once none burns, the trail goes to CLEANUP.
 */
#include "weapons/shots/Trail.h"

#include "core/VaskMath.h"
#include "core/constants/Weapons.h"
#include "engine/particles/ParticleSystem.h"
#include "units/contacts/ColliderHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/pool/ProjectilePool.h"
#include "world/camera/BattleArea.h"
#include "world/layers/LayerManager.h"

namespace Vask {

FIELDS(TrailShot, Projectile, spawnDuration, spawnPool)
FIELDS(Trail, Projectile, trailDamage, trailWidth, trailEffectSpacing, trailEffectPrefab, pooledTrailEffectsAmount)

using GameConstants::Weapons::DAMGAE_TICK_TRAIL;

// ---- the shot that drops others

void TrailShot::PoolingSetup(float hitPoints, bool flyingLow) {
    // Must run first, because it prepares the spawns while they are still in impactSpawn.
    Projectile::PoolingSetup(hitPoints, flyingLow);
    trailSpawns = impactSpawn;
    impactSpawn.clear();
    std::erase_if(trailSpawns, [](const Ref<Projectile>& spawn) { return !spawn; });
    // Added at set-up and not at each launch, so that a return is reported once.
    for (const Ref<Projectile>& spawn : trailSpawns) spawn->onReturnToPool.Add(this, &TrailShot::TrailSpawnReturned);
}

void TrailShot::Initialize(const ProjectileLaunch& launch) {
    Projectile::Initialize(launch);
    allowSpawnWhenShot = allowSpawnWhenCollided = false;
    spawnTimer = 0;
}

void TrailShot::Flying() {
    Projectile::Flying();
    spawnTimer += deltaTime;
    // With a duration of 0.5 and steps of 0.2, the third step reaches 0.6 and drops a shot. While
    // no spawn is waiting, the timer runs on, so the next one to come back is dropped without a
    // further wait.
    if (spawnTimer >= spawnDuration && !trailSpawns.empty()) Drop();
}

void TrailShot::Drop() {
    // A copy, because the erase below removes the entry. Spawns leave at the front and come back
    // at the end, so they take turns.
    const Ref<Projectile> spawn = trailSpawns.front();
    trailSpawns.erase(trailSpawns.begin());
    spawnTimer = 0;
    if (!spawn) return;
    // Listed before the launch, so that TrailSpawnReturned finds it whenever it ends.
    impactSpawn.push_back(spawn);
    // Under the battle area, the dropped shot does not follow the one that dropped it.
    spawn->object->SetParent(battleArea ? battleArea->object : nullptr, engine::KeepLocal);
    spawn->object->SetPosition(object->Position());
    spawn->object->SetRotation(object->Rotation());
    LaunchSpawn(*spawn, 1);
}

// Does not launch the shots in impactSpawn, because they fly already.
void TrailShot::ActivateSpawns(const Spawns& spawnedProjectiles) {
    // Compares addresses, not contents: only the member list itself is held back, and explosions
    // still go to the base.
    if (&spawnedProjectiles != &impactSpawn) Projectile::ActivateSpawns(spawnedProjectiles);
}

void TrailShot::TrailSpawnReturned(Projectile* spawn) {
    // A spawn that is not listed as flying is ignored, so it cannot get into trailSpawns twice.
    if (std::erase(impactSpawn, Ref(spawn)) == 0) return;
    trailSpawns.push_back(spawn);
    spawn->object->SetParent(spawnPool ? spawnPool.Get() : object, engine::KeepLocal);
}

// Brings the flying spawns home before the base runs. Their returns change impactSpawn through the
// listener, which must not happen while Projectile::ReturnSpawns walks that list.
void TrailShot::ReturnToPool() {
    // Backwards, because each leaves the list as it returns.
    for (std::size_t i = impactSpawn.size(); i-- > 0;)
        if (const Ref<Projectile> spawn = impactSpawn[i]) spawn->ReturnToPool();
    impactSpawn.clear();
    Projectile::ReturnToPool();
}

// ---- the burning line

void Trail::PoolingSetup(float hitPoints, bool flyingLow) {
    Projectile::PoolingSetup(hitPoints, flyingLow);
    disableCollidersOnCollision = false;
    continousShot = true;
    colliderHandler->InitializeSimpleCollider(ColliderType::PROJECTILE, 0, this, nullptr);
    colliderHandler->limitedToBattleArea = true;
    // Patches in store mean that they were made before, so a repeated set-up does not add a second
    // set.
    if (!trailEffectPrefab || !effectsStorage.empty()) return;
    for (int i = 0; i < pooledTrailEffectsAmount; ++i) {
        auto* effect = engine::Instantiate(trailEffectPrefab->object, object)->Get<engine::ParticleSystem>();
        Stow(*effect);
    }
    activeTrailEffects.reserve(effectsStorage.size());
    // Done again, because the patches did not exist yet when the base did it.
    LayerManager::SetupBaseRenderers(*this, object);
}

void Trail::Initialize(const ProjectileLaunch& launch) {
    Projectile::Initialize(launch);
    // The line's own damage replaces that of the launch, so this has to follow the base call.
    baseDamage = trailDamage;
    trailAnchor = weapon ? weapon->object : nullptr;
    trailStartAnchor = lastParticlePosition = (weapon ? weapon->object : object)->Position();
    hasLaidAny = resetDamageTimer = false;
    if (battleArea) object->SetParent(battleArea->object, engine::KeepWorld);
    object->SetLocalScale(1);
    state = ProjectileState::FLYING;
    SetCollider(0);
}

// For a trail that belongs to its parent and not to the pool. ReturnToPool leaves such a trail
// disabled, so it is enabled again here. The anchor is set last, because the other Initialize
// points it at the weapon.
void Trail::Initialize(const ProjectileLaunch& launch, SceneObject* parent) {
    staysWithAnchor = true;
    if (projectilePool) projectilePool->Forget(*this);
    SetEnabled(true);
    Initialize(launch);
    trailAnchor = parent;
}

// Leaves out the base, because the line itself does not fly. Laying comes before housekeeping,
// which ends the trail when no patch burns and would otherwise do so on the first frame.
void Trail::Flying() {
    GenerateTrailEffect();
    TrailEffectHouskeeping();
    RescaleCollider();
}

void Trail::GenerateTrailEffect() {
    // When all patches are burning, no more are laid until one goes out. This limits the length of
    // the line.
    if (effectsStorage.empty() || (trailAnchor && !trailAnchor->IsActive())) return;
    const Vec3 place = (trailAnchor ? trailAnchor.Get() : object)->Position();
    if (hasLaidAny && VaskMath::DistanceTo2D(place, lastParticlePosition) < trailEffectSpacing) return;
    if (!std::exchange(hasLaidAny, true)) trailStartAnchor = place;
    lastParticlePosition = place;
    const Ref<engine::ParticleSystem> effect = effectsStorage.back();
    effectsStorage.pop_back();
    activeTrailEffects.push_back(effect);
    // Placed beside the trail and not under it, because RescaleCollider moves and turns the
    // trail's own object.
    effect->object->SetParent(object->Parent(), engine::KeepLocal);
    effect->object->SetLocalScale(1);
    effect->object->SetPosition(place);
    // A patch hurts until its particles are gone, and their lifetimes are random. With a fixed seed, it hurts equally long each
    // time.
    effect->seed = std::uint32_t(effectsStorage.size()) + 1;
    effect->object->SetActive(true);
    effect->Play();
}

void Trail::TrailEffectHouskeeping() {
    std::erase_if(activeTrailEffects, [this](const Ref<engine::ParticleSystem>& effect) {
        if (!effect) return true;
        if (effect->IsPlaying()) return false;
        // The patches are checked from the oldest on, so the line now starts where the last of
        // them went out. With patches at 0, 1, 2 and 3, of which the first two have ended, it runs
        // from 1 to 3. The position must be read before Stow gives the effect another parent.
        trailStartAnchor = effect->object->Position();
        Stow(*effect);
        return true;
    });
    if (activeTrailEffects.empty()) state = ProjectileState::CLEANUP;
}

void Trail::Stow(engine::ParticleSystem& effect) {
    effect.object->SetActive(false);
    effect.object->SetParent(object, engine::KeepLocal);
    effectsStorage.push_back(&effect);
}

// Puts the object in the middle of the line, with its y axis along it. A line from (0, 0) to (4,
// 0) puts it at (2, 0), and the box reaches from -2 to 2 on the turned axis.
void Trail::RescaleCollider() {
    const Vec2 laid(lastParticlePosition - trailStartAnchor);
    object->SetPosition(trailStartAnchor + Vec3(laid / 2.0f, 0));
    object->SetAngles({0, 0, engine::SignedAngle({0, 1}, laid)});
    SetCollider(glm::length(laid));
}

void Trail::SetCollider(float length) { ShapeColliderAsBox(trailWidth * AltitudeScale(), -length / 2, length); }

bool Trail::InValidCollision(const Collider& ownCollider, const Collider& otherCollider) {
    // Nothing is hit until a full tick has passed since the timer was last reset.
    return stateTimer < DAMGAE_TICK_TRAIL || Projectile::InValidCollision(ownCollider, otherCollider);
}

// Deals one tick's share: a damage of 10 and a tick of 0.25 would give 2.5. The timer is reset in
// PostUpdate and not here, so that other units touched in the same frame are hurt too.
float Trail::DealDamage(IHasHealthHandler& unit) {
    const float damage = baseDamage * DAMGAE_TICK_TRAIL;
    resetDamageTimer = true;
    StrikeInArea(unit, damage);
    PlayImpactSoundAt(unit);
    return damage;
}

void Trail::PostUpdate() { stateTimer = std::exchange(resetDamageTimer, false) ? 0 : stateTimer + deltaTime; }

// Answers true while patches still burn. No new ones are laid in this phase, so the line dies out
// from its old end.
bool Trail::CleanUpDelayed() {
    TrailEffectHouskeeping();
    return !activeTrailEffects.empty();
}

void Trail::ReturnToPool() {
    // The patches lie outside the trail's object, so they must be taken back before it goes.
    for (const Ref<engine::ParticleSystem>& effect : activeTrailEffects)
        if (effect) Stow(*effect);
    activeTrailEffects.clear();
    if (!staysWithAnchor) return Projectile::ReturnToPool();
    // A trail that stays with its anchor skips the base, so neither the pool nor the listeners of
    // onReturnToPool are told.
    EndFlight();
    if (trailAnchor) object->SetParent(trailAnchor.Get(), engine::KeepWorld);
    object->SetLocalScale(1);
    SetEnabled(false);
}

} // namespace Vask
