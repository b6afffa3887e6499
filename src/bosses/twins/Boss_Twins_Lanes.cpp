/*
 * Plays the part of the fight in which the two sisters strafe in an upper and a lower lane and
 * trade places. Phase1 advances once per frame, moves the sisters through Strafe and now and then
 * calls P1SwitchingSisters. The flag devilIsOnTop is the shared state: it decides who is
 * protected, which lane a sister heads for, which guns fire and which aura runs. Phase1Cleanup
 * then silences the phase and lets the sisters coast.
 */
#include "bosses/twins/Boss_Twins.h"

#include "bosses/common/BossWeapon.h"
#include "core/VaskUtil.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "engine/particles/ParticleSystem.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/WeaponHandler.h"
#include "weapons/shots/Projectile.h"
#include "wingmen/DodgeAbility.h"

namespace Vask {

// Both sisters stay protected and the guns stay off until the first loop ends. untilSwitch starts
// at 0, so the second loop switches in its first frame, which turns the first guns on and takes
// the protection from the sister who goes down.
Routine Boss_Twins::Phase1() {
    Phase1PhaseSetup();
    for (float left = p1TimeTillStartShooting; left > 0; left -= DeltaTime()) {
        Strafe(p1StrafingSpeedCurrent);
        co_await NextFrame();
    }
    for (float untilSwitch = 0;; co_await NextFrame()) {
        if ((untilSwitch -= DeltaTime()) <= 0) {
            P1SwitchingSisters();
            untilSwitch = enrage.Between(p1StrafingSwitchTimeBase, p1StrafingSwitchTimeEnraged);
        }
        enrage.UpdateEnragedFactor(DeltaTime());
        p1StrafingSpeedCurrent = enrage.Between(p1StrafingSpeedBase, p1StrafingSpeedEnraged);
        Strafe(p1StrafingSpeedCurrent);
    }
}

// Places the sisters off the screen, one on each side, because a cutscene may have left them anywhere.
void Boss_Twins::Phase1PhaseSetup() {
    enrage.Reset(p1EnrageStartTime, p1EnrageMaxTime);
    p1StrafingSpeedCurrent = p1StrafingSpeedBase;
    for (const Ref<BossWeapon>& gun : currentWeapons()) {
        gun->shootingHandler->SetStartingTime(2, true);
        gun->shootingHandler->ToggleShooting(false, false);
    }
    object->SetPosition(Vec3(0));
    devilEntity->SetPosition({p1EntryDistance, InBattleArea(Vec2(p1StrafingHeightBottom)).y, 0});
    angelEntity->SetPosition({-p1EntryDistance, InBattleArea(Vec2(p1StrafingHeightTop)).y, 0});
    devil.isStrafingRight = true;
    for (Sister* sister : Sisters()) sister->Protect(true);
    angelTwin->OnProjectileImpact.Add(this, &Boss_Twins::ActivateDamageShield);
    AutoChangeWeaponTargetForCurrentPhase();
}

// Moves the sisters. Each turns back at the end of her lane, and glides over to the other lane after a switch.
void Boss_Twins::Strafe(float maxSpeed) {
    constexpr float brakingDistance = 2;
    for (Sister* sister : Sisters()) {
        // The goal is worked out anew in each frame, so flipping devilIsOnTop is enough to make
        // the sisters cross over.
        const Vec2 end = InBattleArea({sister->isStrafingRight ? p1RelativeStrafingMaxExtend : -p1RelativeStrafingMaxExtend,
                                       sister == &OnTop() ? p1StrafingHeightTop : p1StrafingHeightBottom});
        // The xor turns her round in a frame where the move returns true and changes nothing
        // otherwise.
        sister->isStrafingRight ^= VaskUtil::MoveSmoothOverDistance(sister->entity.Get(), Vec3(end, 0), sister->speed, maxSpeed, DeltaTime(), brakingDistance);
    }
}

// OnTop() follows devilIsOnTop, so the old top sister must lose her handler and protection before
// the flip, and the new one gets them after it.
void Boss_Twins::P1SwitchingSisters() {
    OnTop().spot->OnProjectileImpact.Remove(this, &Boss_Twins::ActivateDamageShield);
    OnTop().Protect(false);
    devilIsOnTop = !devilIsOnTop;
    OnTop().Protect(true);
    OnTop().spot->OnProjectileImpact.Add(this, &Boss_Twins::ActivateDamageShield);

    for (const Ref<BossWeapon>& gun : currentWeapons()) {
        const bool firesUnderDevil = gun->slotID == DEVIL_TOP || gun->slotID == ANGEL_BOTTOM;
        const bool firesUnderAngel = gun->slotID == ANGEL_TOP || gun->slotID == DEVIL_BOTTOM;
        gun->shootingHandler->ToggleShooting(devilIsOnTop ? firesUnderDevil : firesUnderAngel, false);
        // Multiplying by the effect and later by its reciprocal restores the damage: with an
        // effect of 2, a modifier of 1 goes to 2 and back to 1. The effect must not be 0.
        if (gun->slotID == ANGEL_BOTTOM) gun->shootingHandler->damageModifier *= devilIsOnTop ? damageAuraEffect : 1 / damageAuraEffect;
    }
    (devilIsOnTop ? healThePainAura : dealThePainAura)->Stop();
    (devilIsOnTop ? dealThePainAura : healThePainAura)->Restart();
    auraSFX.StopNow();
    auraSFX = PlayAt(OnTop().entity, devilIsOnTop ? SoundFxLabel::BossTwinsAuraDamage : SoundFxLabel::BossTwinsAuraRepair);
}

void Boss_Twins::HealAndDodge() {
    // The timer restarts even with the devil on top, so no healing is saved up for the next
    // switch.
    if (!p1Finished && healTimer > healRate) {
        healTimer = 0;
        if (!devilIsOnTop) {
            for (const Sister* sister : Sisters()) sister->Health().Heal(healAuraEffect, nullptr);
            healThePainAuraHealthAdded->Play();
            healThePainAuraHealthAddedTwin->Play();
        }
    }
    healTimer += DeltaTime();
    devil.dodge->dodgingChance = devil.Health().GetCurrentHealthPercentage() <= p1DevilHpMin ? 1 : 0;
    angel.dodge->dodgingChance = angel.Health().GetCurrentHealthPercentage() <= p1AngelHpMin ? 1 : 0;
}

// Shows a shield where the sister on top is hit. The hit delays the devil's next shot, or the angel's next healing.
void Boss_Twins::ActivateDamageShield(Projectile* projectile, Vec2 direction) {
    if (projectile->continousShot) return;
    if (!devilIsOnTop) healTimer = 0;
    else for (const Ref<BossWeapon>& gun : phases[LANES].WeaponsInSlot(DEVIL_TOP)) gun->weaponHandler->ResetAllWeaponBurstTimers();

    DamageShield* flash = DamageShield::NextFor(damageShields, *projectile);
    // The delay above already counts when no flash is available.
    if (!flash) return;
    flash->object->SetParent(OnTop().entity.Get(), engine::KeepLocal);
    flash->object->SetAngles({0, 0, engine::SignedAngle({0, 1}, direction)});
    // Parenting with KeepLocal shifts the flash along with its new parent, so the world position
    // has to be set afterwards.
    flash->object->SetPosition(projectile->object->Position());
    flash->ShieldAgainst(*projectile);
}

// With a threshold of 0.7 and 1000 maximum health each, the phase ends once the sisters together
// have less than 600; how the damage is split between them does not matter.
float Boss_Twins::P1HpThreshold() const { return (1 - p1PercentualDamageThreshold) * (angel.Health().currentMaxHp + devil.Health().currentMaxHp); }

bool Boss_Twins::Phase1EnoughDamageDealt() const { return angel.Health().hp + devil.Health().hp < P1HpThreshold(); }

void Boss_Twins::Phase1Cleanup() {
    p1Finished = true;
    dealThePainAura->Stop();
    healThePainAura->Stop();
    auraSFX.StopNow();
    for (Sister* sister : Sisters()) sister->Protect(true);
    OnTop().spot->OnProjectileImpact.Remove(this, &Boss_Twins::ActivateDamageShield);
    for (const Ref<BossWeapon>& gun : phases[LANES].bossWeaponUnits) gun->shootingHandler->ToggleShooting(false, false);
    Start(GoOnStrafing());
}

// The sisters coast to a stop, unless the next phase begins before that.
Routine Boss_Twins::GoOnStrafing() {
    // At a Part() of 0.25 they still have three quarters of the last speed. The index check keeps
    // this routine from moving the sisters against the next phase.
    for (Tween coast(*timeRef, 12); coast && currentPhaseIndex == LANES; co_await coast.Next()) Strafe(p1StrafingSpeedCurrent * (1 - coast.Part()));
}

} // namespace Vask
