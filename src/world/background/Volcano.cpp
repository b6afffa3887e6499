/*
 * Runs a volcano through waiting, rising, erupting and sinking, one state at a time. SpawnVolcano
 * and DespawnVolcano only set the state and restart the timer that all timed states share;
 * UpdateMe does the rest frame by frame. The fire comes from a separate shooter that Initialize
 * makes, and each shot returns through EndEruption, which remembers the flame so that
 * DespawnVolcano can end it.
 */
#include "world/background/Volcano.h"

#include "core/time/VaskTime.h"
#include "core/update/UpdateManager.h"
#include "engine/animation/Animator.h"
#include "engine/base/Random.h"
#include "engine/object/Fields.h"
#include "engine/particles/ParticleSystem.h"
#include "weapons/beams/Flamethrower.h"
#include "weapons/guns/Shooter.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/guns/WeaponHandler.h"
#include "weapons/pool/ProjectilePool.h"
#include "wingmen/Wingman.h"
#include "world/background/GroundWeapon.h"
#include "world/background/LevelBackgroundLooper.h"
#include "world/camera/BattleArea.h"

namespace Vask {

FIELDS(Volcano, UpdateBaseMono, spritesTransform, offsetTransform, volcanoAnimator, eruptionFx)

void Volcano::Initialize() {
    volcanoShooter = GroundWeapon::MakeShooter("VolcanoShooter", BattleArea::Instance()->PilotSystemEffects.Get(), GroundWeapon::eruptionID,
                                               FACTION::PLAYER);
    volcanoShooter->shootingHandler->projectileModifications.Add(this, &Volcano::EndEruption);
    spritesTransform->SetActive(false);
    // Drawn from Random::Play because the delay decides when the fire begins. It is drawn once, so
    // this volcano waits equally long at each spawn.
    initialDelay = engine::Random::Play().Float(0, 1.5f);
    // Without a weapon `eruption` stays null. The volcano still rises and sinks, but its damage
    // can't be set.
    if (!volcanoShooter->weapon) return;
    volcanoShooter->weapon->ignoreEnemiesOnAltitudeForShooting = true;
    eruption = volcanoShooter->weapon->weaponData;
    const ProjectileWeaponData& flame = *eruption->projectileWeaponData;
    // Must be read before the first SetEruptionDamage, or OnTeardown would put back the changed
    // damage instead of the original.
    recordDamage = {flame.damageMin, flame.damageMax};
    ProjectilePool::Instance()->GenerateNewPoolObject(*flame.projectileData, 8, true, true);
}

void Volcano::OnFirstTick() { UpdateManager::RegisterWhenAvaliable(this, UpdateType::UPDATE, UpdateCategory::System, true); }

// Puts the recorded damage back, since SetEruptionDamage writes into the weapon's data itself. If
// Initialize found no weapon, the call returns without writing.
void Volcano::OnTeardown() { SetEruptionDamage(recordDamage.x, recordDamage.y); }

// ---- called by the skill

void Volcano::SpawnVolcano() {
    volcanoState = State::WAITING;
    animationTimer = 0;
}

// Works from any state. A volcano that is still waiting sinks unseen, because its sprites are
// hidden until Rise.
void Volcano::DespawnVolcano() {
    volcanoState = State::SINKING;
    animationTimer = 0;
    if (volcanoShooter) volcanoShooter->ToggleShooting(false);
    if (eruptionFx) eruptionFx->Stop();
    // The flame may have gone back to the pool, and now belong to another crater.
    const Ref<Flamethrower> flame = std::exchange(volcanoEruptionThrower, nullptr);
    if (flame && flame->shooter.As<Shooter>() == volcanoShooter) flame->EndFlamethrower();
}

void Volcano::SetEruptionDamage(float coreDamageMin, float coreDamageMax) {
    if (!eruption) return;
    eruption->projectileWeaponData->damageMin = coreDamageMin;
    eruption->projectileWeaponData->damageMax = coreDamageMax;
}

void Volcano::SetSkilledWingman(Wingman* wingman) { skilledWingman = wingman; }

// ---- every frame

void Volcano::UpdateMe() {
    if (!volcanoShooter || volcanoState == State::IDLE) return;
    // Comes before the state changes, so the shooter is already at the crater in the frame in
    // which Erupt switches it on.
    volcanoShooter->object->SetPosition(LevelBackgroundLooper::PlaceInBattle(offsetTransform->Position()));
    if (volcanoState == State::WAITING && HasWaited(initialDelay)) Rise();
    if (volcanoState == State::RISING && HasWaited(1)) Erupt();
    // Read again each frame, so the fire follows a wingman who changes altitude. Without a wingman
    // the shooter keeps the altitude it has.
    if (volcanoState == State::ERUPTING && skilledWingman && skilledWingman->altitude) volcanoShooter->altitude = skilledWingman->altitude;
    if (volcanoState == State::SINKING) Sink();
}

// Compares before it adds the frame's time, and sets the timer to 0 when it returns true, so the
// next state starts from 0.
bool Volcano::HasWaited(float seconds) {
    const bool isOver = animationTimer >= seconds;
    animationTimer = isOver ? 0 : animationTimer + VaskTime::gameplayAndFX.deltaTime;
    return isOver;
}

void Volcano::Rise() {
    constexpr int volcanoTypeClips = 2;
    volcanoState = State::RISING;
    spritesTransform->SetActive(true);
    // Needed for a second spawn, since Sink leaves the scale at 0.
    spritesTransform->SetLocalScale(1);
    if (!volcanoAnimator) return;
    // The upper bound is exclusive, so this gives 1 or 2.
    volcanoAnimator->SetInteger("VolcanoType", engine::Random::Looks().Int(1, volcanoTypeClips + 1));
    volcanoAnimator->Play();
}

void Volcano::Erupt() {
    volcanoState = State::ERUPTING;
    volcanoShooter->ToggleShooting(true);
    volcanoShooter->weaponHandler->ResetAllWeaponShootingTimings(true);
}

void Volcano::Sink() {
    // The timer doubles as progress: after 0.25 seconds the scale is 0.75. The last frame may pass
    // 1 second, hence the lower limit of 0.
    spritesTransform->SetLocalScale(std::max(0.0f, 1 - animationTimer));
    if (!HasWaited(1)) return;
    spritesTransform->SetActive(false);
    volcanoState = State::IDLE;
}

// ---- firing

// Called with each projectile that the volcano fires. Despite its name, this function ends nothing: it starts the eruption's
// particles, and keeps the flame for DespawnVolcano to end.
void Volcano::EndEruption(Projectile* projectile) {
    if (auto* flame = dynamic_cast<Flamethrower*>(projectile)) volcanoEruptionThrower = flame;
    if (eruptionFx && !eruptionFx->IsEmitting()) eruptionFx->Play();
}

} // namespace Vask
