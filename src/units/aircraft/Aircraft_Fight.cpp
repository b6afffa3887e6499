/*
 * Handles what an aircraft does when it touches something, is hurt, dies or gets a debuff.
 * Contacts enter at CollisionDetected, which filters them and passes them to Ram or
 * NoticeProjectile; Ram hurts the other unit, not its own. OnDeath goes through RaiseDeath back to
 * the pool, and alreadyDeadOrGone keeps later calls from acting on a dead aircraft. The debuff
 * methods mostly come in pairs that scale and restore modifiers of the motion and shooting
 * handlers or take and release holds, so a reset needs the value that its partner got.
 */
#include "units/aircraft/Aircraft.h"

#include "audio/Sounds.h"
#include "bosses/common/Switcher.h"
#include "core/types/SkillTypes.h"
#include "core/types/SoundFxLabel.h"
#include "core/types/GameConstants.h"
#include "database/levels/LevelData.h"
#include "flow/game/GameController.h"
#include "input/vibration/VibrationManager.h"
#include "motion/MotionHandler.h"
#include "motion/formations/SubFormation.h"
#include "motion/motions/KnockBackMotion.h"
#include "skills/debuffs/DebuffHandler.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/DeathHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/WeaponSlot.h"
#include "weapons/shots/Projectile.h"
#include "world/effects/EffectsPool.h"

#include <cmath>

namespace Vask {

// ---- contacts

bool Aircraft::CheckInValidCollision(const Collider& ownCollider, const Collider& otherCollider) const {
    // True means that the contact is ignored: one matching rule is enough, and without rules the
    // contact counts.
    return std::ranges::any_of(collisionAbortRules, [&](const CollisionAbortRule& rule) { return rule(ownCollider, otherCollider); });
}

void Aircraft::OverwriteCollisionDamage(float colDmgValue, int colDeathType) {
    collisionDamage = colDmgValue;
    colForcedDeathTypeToOther = colDeathType;
}

// Asks the aircraft's own abort rules; those of the other aircraft follow in MayRam. Collider
// types without a case, such as GROUND, cause nothing here.
void Aircraft::CollisionDetected(Collider& ownCollider, Collider& otherCollider) {
    if (CheckInValidCollision(ownCollider, otherCollider)) return;
    switch (otherCollider.colliderType) {
        case ColliderType::PLAYER:
            if (!noCollisionWithPlayers) Ram(ownCollider, otherCollider);
            break;
        case ColliderType::AIRCRAFT:
        case ColliderType::SKILLOBJECT: Ram(ownCollider, otherCollider); break;
        case ColliderType::PROJECTILE: NoticeProjectile(otherCollider); break;
        default: break;
    }
}

bool Aircraft::MayRam(const VaskModularUnit& other, const Collider& ownCollider, const Collider& otherCollider) const {
    // A unit without altitude can be rammed at any height, otherwise both must share the same one.
    if (unbreakable || !other.CanBeRammed() || (other.altitude && other.altitude != altitude)) return false;
    if (deathHandler && deathHandler->damageRadius > 0) return false;      // the blast at its death does the damage
    const auto* aircraft = dynamic_cast<const Aircraft*>(&other);
    if (!aircraft) return true;
    // noCollisionWithPlayers must work from both sides: CollisionDetected stops the aircraft from
    // ramming a player, and this line stops the player from ramming the aircraft.
    if (aircraft->unbreakable || (aircraft->noCollisionWithPlayers && dynamic_cast<const PlayerAircraft*>(this))) return false;
    // The colliders change places, because the other aircraft's rules expect its own collider
    // first.
    return !aircraft->CheckInValidCollision(otherCollider, ownCollider);
}

// Called for both units of a contact, so that each hurts the other.
void Aircraft::Ram(Collider& ownCollider, Collider& otherCollider) {
    VaskModularUnit* other = otherCollider.colliderHandler->colliderObject->rootUnit.Get();
    if (!other || !other->healthHandler || !MayRam(*other, ownCollider, otherCollider)) return;
    auto* aircraft = dynamic_cast<Aircraft*>(other);
    const float hardness = aircraft ? aircraft->aircraftAttributes.hardMod : 1;

    // Pilots of the squad take all health from the units that they ram, except from aircraft whose quality makes them harder.
    const bool destroys = dynamic_cast<Wingman*>(this) && hardness == 1;
    // Rounding up covers fractions of health: with 12.3 left the damage is 13.
    const float damage = destroys ? std::ceil(other->healthHandler->GetCurrentHealth()) : collisionDamage;
    VaskModularUnit* predator = colliderHandler->colliderObject->rootUnit.Get();
    if (auto* projectile = dynamic_cast<Projectile*>(other)) {
        dmgInfo.SetInfo(predator, other, projectile, damage);
    } else {
        dmgInfo.SetInfo(predator, other, &ownCollider);
        dmgInfo.m_ForcedDeathType = colForcedDeathTypeToOther;
    }
    dmgInfo.m_Damage = damage;
    if (colliderHandler->elementalType != DebuffEffectType::NONE) dmgInfo.m_ElementalType = colliderHandler->elementalType;
    // Read before the hit, so that a change of immortality caused by the hit does not decide about
    // sound and shake.
    const bool wasImmortal = other->healthHandler->isImmortal();
    // Hardness works as a factor around 1. Of 10 damage, hardness 1.5 lets 5 through, 0.5 makes it
    // 15 and 2 leaves none.
    other->healthHandler->DealDamage(damage * (2 - hardness), &dmgInfo, false);

    if (colliderHandler->elementalType != DebuffEffectType::NONE && colliderHandler->elementalDebuffData && other->debuffHandler)
        other->debuffHandler->ApplyDebuff(*colliderHandler->elementalDebuffData, Vec2(0), nullptr, Vec3(0), false);
    if (auto* player = dynamic_cast<PlayerAircraft*>(other); player && !wasImmortal) {
        Sounds::Play(SoundFxLabel::PlayerCollision, {.source = other->object});
        player->ForceShake();
    }
    if (auto* wingman = dynamic_cast<Wingman*>(other)) OnCollisionWithWingman(wingman, this);
    if (dynamic_cast<PlayerAircraft*>(this)) VibrationManager::PlayCollisionVibration(ownCollider, otherCollider);
}

// Deals no damage, but passes on the vector from the projectile to the aircraft. Unlike in MayRam,
// an owner without altitude does not match an aircraft that has one.
void Aircraft::NoticeProjectile(const Collider& otherCollider) {
    const Ref<IHasColliderHandler> owner = otherCollider.colliderHandler->colliderObject;
    if (unbreakable || owner->altitude != altitude) return;
    if (const auto projectile = owner->rootUnit.As<Projectile>())
        OnProjectileImpact(projectile.Get(), object->Position() - projectile->object->Position());
}

// ---- damage and death

void Aircraft::ReceiveDamage(float value) { healthHandler->DealDamage(value, nullptr, false); }

// Also used by PlayerAircraft::OnDeath. The row must be released here, because RemoveFreeze does
// nothing once alreadyDeadOrGone is set, and the row would stay frozen. Listeners of onDeath run
// last and find IsDead set.
void Aircraft::RaiseDeath() {
    IsDead = true;
    ThawFormation();
    onDeath();
}

// Whether aircraft of this side help the squad, and must not count as killed enemies.
static bool IsFriendly(FACTION side, const GameController& game) {
    return side == FACTION::PLAYER || (game.currentLevelData && side == GameConstants::GetCampaignFaction(game.currentLevelData->campaignSide));
}

void Aircraft::OnDeath(int forcedDeathType) {
    if (alreadyDeadOrGone) return;
    colliderHandler->DisableAllColliders(false);
    // Set before RaiseDeath, so that a listener that causes another OnDeath meets the check above.
    alreadyDeadOrGone = true;
    RaiseDeath();
    // Judged by ownSide, not faction, so an aircraft turned by ChangeSides still counts for the
    // side it was set up with.
    if (Ref game = GameController::Instance(); game && !IsFriendly(ownSide, *game)) game->AircraftDeath(this);
    if (motionHandler->useHover) motionHandler->hover = true;
    colForcedDeathType = forcedDeathType;
    BackToPool(true);
}

// Kills the aircraft once all its weak spots are destroyed, except optional ones. It dies even while it cannot be hurt.
void Aircraft::OnWeakSpotDestroyed(bool isOptional, DamageInfo* record) {
    // Testing for zero before the decrement keeps the count from going negative. With three
    // required spots it goes 2, 1, 0, and the third call kills.
    if (isOptional || weakSpotCount == 0 || --weakSpotCount > 0) return;
    diesByWeakSpots.Release();
    if (record) {
        record->m_Victim = this;
        // The remaining health has to be read before KillIt.
        record->m_Damage = healthHandler->GetCurrentHealth();
    }
    healthHandler->KillIt(record, true);
}

// Counts the required spots afresh, because the last life may have lowered the number. Optional
// spots are restored too, but not counted.
void Aircraft::ResetWeakSpots() {
    weakSpotCount = 0;
    for (const auto& spot : weakSpots) {
        if (!spot) continue;
        spot->healthHandler->ResetHealth(-1);
        if (spot->replacementAfterDeath) spot->replacementAfterDeath->Undo();
        spot->ToggleWeakSpot(true, true);
        for (const auto& slot : spot->attachedWeaponSlots) slot->object->SetActive(true);
        if (!spot->isOptional) ++weakSpotCount;
    }
    // While a required spot stands, the aircraft itself cannot be hurt. Without one, an empty
    // block replaces the old hold.
    diesByWeakSpots = weakSpotCount > 0 ? Hold(Freedom::BE_HURT) : engine::Block();
}

void Aircraft::ExplosionEffect() {
    Ref effects = EffectsPool::Instance();
    if (!effects) return;
    if (const auto effect = effects->Get(FXPoolDict::AircraftExplosionBasicBig, nullptr, true))
        effect->effectObject->SetPosition(object->Position());
    Sounds::PlayAt(SoundFxLabel::PlayerCrashing, object->Position(), {.alwaysHearable = true});
}

// ---- debuffs

static void Multiply(float& modifier, float value) {
    // Zero is skipped because no division could undo it. Debuffs can overlap and end in any order:
    // 1 times 0.5 times 0.8 is 0.4, and dividing by 0.5 leaves 0.8.
    if (value > 0) modifier *= value;
}
static void Divide(float& modifier, float value) {
    if (value > 0) modifier /= value;
}

void Aircraft::SetSlowDownSpeed(float speedModifier) { Multiply(motionHandler->speedModifier, speedModifier); }
void Aircraft::ResetSlowDownSpeed(float speedModifier) { Divide(motionHandler->speedModifier, speedModifier); }
void Aircraft::SetDamageMod(float damageModifier) { Multiply(shootingHandler->damageModifier, damageModifier); }
void Aircraft::ResetDamageMod(float damageModifier) { Divide(shootingHandler->damageModifier, damageModifier); }
void Aircraft::DecreaseAccuracy(float value) { Multiply(shootingHandler->shootingAccuracy, value); }
void Aircraft::RemoveAccuracyDebuff(float value) { Divide(shootingHandler->shootingAccuracy, value); }

void Aircraft::SetSlowDownShootRate(float shootRateModifier) {
    // A rate of zero silences the guns by a hold, since Multiply skips it. Each such call adds one
    // hold, and each reset with zero takes one away.
    if (shootRateModifier == 0) silencedGuns.push_back(Hold(Freedom::FIRE));
    Multiply(shootingHandler->shootingRateModifier, shootRateModifier);
}
void Aircraft::ResetSlowDownShootRate(float shootRateModifier) {
    if (shootRateModifier == 0 && !silencedGuns.empty()) silencedGuns.pop_back();
    Divide(shootingHandler->shootingRateModifier, shootRateModifier);
}

// Assigned, not multiplied: a later amplifier replaces an earlier one, and a single reset ends
// both.
void Aircraft::SetDamageAmplifier(float newAmplifier) { healthHandler->damageAmplifier = newAmplifier; }
void Aircraft::ResetDamageAmplifier() { healthHandler->damageAmplifier = 1; }

void Aircraft::SetKnockBack(float knockStrength, Vec2 direction, VaskTimeInformation* pushTimeRef) {
    if (healthHandler->isImmortal() || alreadyDeadOrGone) return;
    // The aircraft gives up its place in the row before the push starts. The returned index is
    // kept, and Renew hands it to the next set-up.
    if (subFormation && subFormation->Holds(this)) subFormationPosIndex = subFormation->UnlockFromFormation(this);
    motionHandler->ImmediateBehaviourChange(std::make_shared<KnockBackMotion>(this, knockStrength, direction, pushTimeRef));
}

// Stops the aircraft, its swaying and its guns, and also the row in which it flies.
void Aircraft::ApplyFreeze() {
    // Freezes are counted and the first alone takes the holds: after two, one Thaw leaves the
    // count at 1 and the aircraft frozen. The count stands last in the condition, so a freeze
    // refused for immortality or death is not counted.
    if (healthHandler->isImmortal() || alreadyDeadOrGone || freezes++ > 0) return;
    for (Freedom freedom : {Freedom::MOVE, Freedom::FIRE}) frost.push_back(Hold(freedom));
    motionHandler->useRelativeMotion = false;
    // Remembers the row that was stopped, so that ThawFormation frees this one even if
    // subFormation has changed since.
    frozenFormation = subFormation;
    if (!frozenFormation) return;
    formationFrost = frozenFormation->Hold(Freedom::MOVE);
    frozenFormation->motionHandler->useRelativeMotion = false;
}

void Aircraft::RemoveFreeze() {
    if (!alreadyDeadOrGone) Thaw();
}

void Aircraft::Thaw() {
    if (freezes == 0 || --freezes > 0) return;
    frost.clear();
    motionHandler->useRelativeMotion = true;
    ThawFormation();
}

// Both Thaw and RaiseDeath may call this. The exchange empties frozenFormation, so a second call
// finds no row to restart.
void Aircraft::ThawFormation() {
    formationFrost.Release();
    if (const Ref<SubFormation> thawed = std::exchange(frozenFormation, nullptr)) thawed->motionHandler->useRelativeMotion = true;
}

void Aircraft::ApplyInstaDeathOnCrit() { healthHandler->OnPossibleDamage.Add(this, &Aircraft::InstantDeathOnBeingCrited); }
void Aircraft::RemoveInstaDeathOnCrit() { healthHandler->OnPossibleDamage.Remove(this, &Aircraft::InstantDeathOnBeingCrited); }

// Listens to OnPossibleDamage and turns a critical hit into death, whatever its damage.
// Immortality, keepHealthAtOne or an active damage shield prevents it.
void Aircraft::InstantDeathOnBeingCrited(DamageInfo* record) {
    const HealthHandler& health = *healthHandler;
    if (record && record->m_IsCritical && !health.isImmortal() && !health.keepHealthAtOne && !health.damageShieldIsActive)
        healthHandler->KillIt(record, false);
}

} // namespace Vask
