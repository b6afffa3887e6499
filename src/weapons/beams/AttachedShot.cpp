/*
 * Gives beams and flames that hang on a weapon their common life cycle. Initialize parents the
 * shot to its weapon, ListenTo hooks up the callbacks, and the derived classes call the follow
 * helpers while the shot is out. It ends either through BeginFade, after which the derived CleanUp
 * calls ReturnToPool, or at once through InstantRemoval. isOut guards against a second return, and
 * normalReturn tells a fade from a sudden end.
 */
#include "weapons/beams/AttachedShot.h"

#include "audio/SoundInstance.h"
#include "input/Player.h"
#include "input/PlayerInput.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "weapons/guns/Weapon.h"
#include "wingmen/WingmanManager.h"

namespace Vask {

FIELDS(AttachedShot, Projectile, resetTilting)

void AttachedShot::PoolingSetup(float hitPoints, bool flyingLow) {
    Projectile::PoolingSetup(hitPoints, flyingLow);
    colliderHandler->InitializeSimpleCollider(ColliderType::PROJECTILE, 0, this, nullptr);
    colliderHandler->limitedToBattleArea = true;
    disableCollidersOnCollision = false;
    continousShot = true;
}

void AttachedShot::Initialize(const ProjectileLaunch& launch) {
    Projectile::Initialize(launch);
    activeDuration = weaponData ? weaponData->specialDuration : 0;
    isOut = normalReturn = true;
    if (weapon) object->SetParent(weapon->object, engine::KeepWorld);
    // KeepWorld adapts the local scale to the new parent, so it is set back to 1 afterwards and
    // the shot scales with its weapon.
    object->SetLocalScale(1);

    const auto pilot = shooter.As<PlayerAircraft>();
    const bool isHeld = pilot && pilot->player && weaponData && !weaponData->fixedDuration;
    playerControlReference = isHeld ? pilot->player->input.get() : nullptr;
}

void AttachedShot::ListenTo(Aircraft& aircraft) {
    listenedTo = &aircraft;
    aircraft.onDeath.AddUnique(this, &AttachedShot::OnShooterDeath);
    if (Ref wingmen = WingmanManager::Instance()) wingmen->onAltitudeChange.AddUnique(this, &AttachedShot::OnAltitudeChange);
}

void AttachedShot::FollowMuzzle() {
    if (weapon && spawnInfoSet) object->SetPosition(weapon->CalculateOffset(spawnInfo, true));
    object->SetLocalPosition(Vec3(Vec2(object->LocalPosition()), 0));
}

void AttachedShot::LieFlat() {
    if (resetTilting) object->SetAngles({0, 0, object->Angles().z});
}

void AttachedShot::ShortenReload(bool withPrewarm) const {
    if (weapon) weapon->UseShortenedReloadTime(withPrewarm);
}

// ---- end of the shot

void AttachedShot::BeginFade() {
    // The derived CleanUp measures the fade from zero.
    stateTimer = 0;
    state = ProjectileState::CLEANUP;
    playerControlReference = nullptr;
    if (normalReturn) soundEffect.End(object);
}

void AttachedShot::InstantRemoval() {
    normalReturn = false;
    BeginFade();
    colliderHandler->DisableAllColliders(true);
    ReturnToPool();
}

void AttachedShot::ReturnToPool() {
    if (!std::exchange(isOut, false)) return;
    // Cleared before the base call, so that OnDeactivated leaves early if that call deactivates
    // the object.
    normalReturn = false;
    if (listenedTo) listenedTo->onDeath.Remove(this, &AttachedShot::OnShooterDeath);
    listenedTo = nullptr;
    if (Ref wingmen = WingmanManager::Instance()) wingmen->onAltitudeChange.Remove(this, &AttachedShot::OnAltitudeChange);
    Projectile::ReturnToPool();
}

void AttachedShot::OnDeactivated() {
    Projectile::OnDeactivated();
    // Passed when the object is switched off in mid-shot. isOut stays true, so the next Tick of
    // the derived class finds normalReturn false and removes the shot.
    if (!std::exchange(normalReturn, false)) return;
    soundEffect.End(object);
    ShortenReload(true);
    DisableColliders();
}

} // namespace Vask
