/*
 * Keeps a unit's hit points and turns damage and healing into new values, callbacks, statistics
 * and finally death. DealDamage is the full path: resistances, shield and immortality first, then
 * the loss, the health states and the check for death. KillIt and ForcedDamage join that path
 * further down and so skip the earlier filters. Heal works at once, while HealOverTime just stores
 * a plan that UpdateMe carries out frame by frame. Changes of the maximum are kept as differences
 * in the Modifier, and the same Modifier is needed to take them back.
 */
#include "units/health/HealthHandler.h"

#include "core/VaskMath.h"
#include "core/time/VaskTime.h"
#include "core/types/SkillTypes.h"
#include "core/update/UpdateManager.h"
#include "database/levels/LevelData.h"
#include "database/units/DebuffData.h"
#include "flow/game/GameController.h"
#include "missions/MissionManager.h"
#include "save/statistics/GlobalStatisticsManager.h"
#include "save/statistics/RunStatisticsManager.h"
#include "units/aircraft/Aircraft.h"
#include "units/health/DeathHandler.h"
#include "wingmen/Wingman.h"

namespace Vask {

FIELDS(HealthHandler, VaskModularUnitModule, forceDamageFx)

static Ref<RunStatisticsManager> Statistics() {
    // Null when there is no game, so callers have to test the result.
    Ref game = GameController::Instance();
    return game ? game->runStatisticsManager : nullptr;
}

static Ref<MissionManager> Missions() {
    Ref game = GameController::Instance();
    return game ? game->missionManager : nullptr;
}

// ---- set-up and values

void HealthHandler::Initialize(IHasHealthHandler* owner, int baseHealth, const std::vector<SceneObject*>& hitHiglightTargets,
                               const std::vector<FXOffsetData>& offsetData, bool startUpdate) {
    SetSpawnHP(float(baseHealth), float(baseHealth));
    ReinitializeHighlighting(hitHiglightTargets.empty() ? std::vector<SceneObject*>{owner->transform()} : hitHiglightTargets);

    unit = owner;
    std::vector<FXOffsetData> spots = offsetData;
    std::erase_if(spots, [](const FXOffsetData& spot) { return spot.fxOffsetType == FxOffsetType::DEBUFF_FX; });
    // If no spots are left after the debuff spots are removed, the existing ones stay in use.
    if (!spots.empty()) fxOffsetInfos = std::move(spots);

    const bool isWingman = dynamic_cast<Wingman*>(owner);
    Ref game = GameController::Instance();
    if (isWingman && game && game->currentLevelData && game->currentLevelData->playerImmortal) keepHealthAtOne = true;
    smokeEffectName = FXPoolDict::AircraftDamageSmokeTrail;
    fireEffectName = isWingman ? FXPoolDict::AircraftPlayerFire : FXPoolDict::AircraftDamageFireTrail;
    healInfo = {};
    healInfo.m_Healer = dynamic_cast<VaskModularUnit*>(owner);
    damageReceivedMod = 0;
    UpdateManager::RegisterWhenAvaliable(this, UpdateType::UPDATE, UpdateCategory::ModularUnit, startUpdate);
}

void HealthHandler::SetSpawnHP(float health, float maximum) {
    SetHP(health, maximum);
    // ResetHealth(-1) goes back to this value. SetHP leaves it alone, so a maximum set that way is
    // lost at the next full reset.
    realStartHp = maximum;
}

void HealthHandler::SetHP(float health, float maximum) {
    currentMaxHp = maximum;
    hp = std::min(health, maximum);
    onHitTimer = 0;
}

void HealthHandler::ResetHealth(float startValue) {
    // -1 stands for a full reset, which also drops changes of the maximum. Other values set the
    // health alone.
    if (startValue == -1) startValue = currentMaxHp = realStartHp;
    hp = startValue;
    isDead = false;
    // Cleared directly rather than through EndHealOverTime, so an interrupted heal is not added to
    // the statistics here.
    healingOverTime = false;
    additionalHeal = 0;
    RemoveAllHealthEffects();
    myHealthState = HealthStates::FULL;
    OnRespawn();
}

void HealthHandler::SetImmortal(bool value) {
    if (value) immortality.Add();
    else immortality.Release();
}

void HealthHandler::UpdateMe() {
    // Lets DealDamage tell a shield that was already there at this update from one raised since.
    damageShieldWasActive = damageShieldIsActive;
    PlayOnHitEffect();
    HealMeOverTime();
    // Changes of the maximum merely set this flag, so several of them in one frame need one check
    // of the health states.
    if (std::exchange(hasNewMaximum, false)) CheckForHealthStates();
}

// ---- damage

void HealthHandler::DealDamage(float damage, DamageInfo* record, bool ignoreStatistics) {
    OnIncomingDamage(record);
    // With 10 damage, a matching resistance of 25 percent, an amplifier of 1 and a
    // damageReceivedMod of 0.2, this is 0.75 * 10 * 0.8 = 6 points. Halves go to the even number,
    // so 0.5 becomes 0 and the hit has no effect.
    const float points = engine::RoundHalfEven(CheckImmunities(record) * (damage * damageAmplifier) * (1 - damageReceivedMod));
    if (!(points > 0) || isDead) return;
    OnShotAt();
    if (record) record->m_Damage = points;
    OnPossibleDamage(record);
    if (damageShieldIsActive) {
        // For a shield raised since the last update, damageShieldWasActive is false and the shield
        // stays up. After that update it is true, and the next hit takes the shield away.
        damageShieldIsActive = !damageShieldWasActive;      // a new shield takes all hits until the next update
        OnShieldRemoved(this);
        return;
    }
    const bool isVulnerable = hp > 0 && !isImmortal();
    // With forceDamageFx, a unit that cannot be hurt blinks as well, except in god mode.
    if (onHitTimer <= 0 && (isVulnerable || (forceDamageFx && !godMode))) StartBlink();
    if (!isVulnerable) return;

    Ref statistics = Statistics();
    // Must come before Lose, since the comparison needs the health from before the hit: 5 points
    // against 5 health are deadly.
    if (statistics && !ignoreStatistics) statistics->SomethingHasBeenDamaged(record, points >= hp);
    Lose(points);
    if (unit) unit->OnDealDamage(points, this);
    OnDealDamage(points, this);
    TellDamaged();
    CheckForHealthStates();
    CheckForDeath(record);
}

// Returns the factor for the damage: 1 without a matching resistance, 0.75 for 25 percent, 0 for
// an immune faction. Above 100 percent it is negative, and DealDamage drops the hit.
float HealthHandler::CheckImmunities(const DamageInfo* record) const {
    const ImmunityData* immunities = record && unit ? unit->GetImmunities() : nullptr;
    if (!immunities) return 1;
    // Last() returns the attacker even if it has died since it fired.
    const VaskModularUnit* predator = record->m_Predator.Last();
    if (immunities->m_FactionImmunity && predator && predator->faction == immunities->m_FactionImmunityFaction) return 0;

    static constexpr struct {
        DebuffEffectType element;
        float ImmunityData::* resistance;       // percent
    } elements[] = {
        {DebuffEffectType::FIRE, &ImmunityData::m_FireResistance},
        {DebuffEffectType::ELECTRO, &ImmunityData::m_ElectroResistance},
        {DebuffEffectType::WIND, &ImmunityData::m_WindResistance},
        {DebuffEffectType::ICE, &ImmunityData::m_IceResistance},
        {DebuffEffectType::POISON, &ImmunityData::m_PoisonResistance},
        {DebuffEffectType::SHOCK, &ImmunityData::m_ShockResistance},
        {DebuffEffectType::LASER_SHOCK, &ImmunityData::m_LaserShockResistance},
        {DebuffEffectType::EARTH, &ImmunityData::m_EarthResistance},
        {DebuffEffectType::GHOST, &ImmunityData::m_GhostResistance},
        {DebuffEffectType::DARKNESS, &ImmunityData::m_DarknessResistance},
    };
    for (const auto& [element, resistance] : elements)
        if (element == record->m_ElementalType) return 1 - immunities->*resistance / 100;
    return 1;
}

void HealthHandler::Lose(float damage) {
    hp = std::max(hp - damage, 0.0f);
    // Lifts any rest below 1, so 0.4 becomes 1 and such a unit does not die from lost points.
    if (hp < 1 && keepHealthAtOne) hp = 1;
}

void HealthHandler::CheckForDeath(DamageInfo* record) {
    if (hp > 0 || isDead) return;
    // Needed in addition to the test in Lose, because KillIt sets the health to 0 directly.
    if (keepHealthAtOne) {
        hp = 1;
        return;
    }
    // Set before the callbacks, so that further damage during them cannot make the unit die a
    // second time.
    isDead = true;
    if (const auto* aircraft = dynamic_cast<const Aircraft*>(unit.Get())) {
        // The effects are handed over before OnDeath, so they are already on the death handler's
        // list when the death is announced.
        if (aircraft->deathHandler) aircraft->deathHandler->MarkEffectsToBeRemoved(HandOverHealthEffects());
        else LeaveHealthEffects();              // players and wingmen, who have no death handler
    }
    dmgInfo = record;
    if (Ref statistics = Statistics(); statistics && record) statistics->SomethingDied(record);
    const int deathType = record ? record->m_ForcedDeathType : 0;
    if (unit) unit->OnDeath(deathType);
    OnDeath(deathType);
    // Books what a running heal has restored up to the death.
    EndHealOverTime();
}

void HealthHandler::KillIt(DamageInfo* record, bool ignoreImmortality) {
    if (Ref statistics = Statistics()) statistics->SomethingHasBeenDamaged(record, true);
    // ignoreImmortality overrides the ordinary immortality but not god mode.
    if (isImmortal() && (!ignoreImmortality || godMode)) return;
    hp = 0;
    CheckForHealthStates();
    CheckForDeath(record);
}

void HealthHandler::ForcedDamage(float damage, bool updateHpDisplay) {
    // Takes the points as they are, without resistances, rounding, shield or immortality. The
    // death check gets no record, so a death here is not reported through SomethingDied.
    Lose(damage);
    CheckForHealthStates();
    CheckForDeath(nullptr);
    if (updateHpDisplay) TellDamaged();
}

void HealthHandler::ApplyCritDamage(float damage) {
    // Lowers the health without callbacks or a check for death, so a unit that reaches 0 here is
    // not yet marked as dead.
    if (damage > 0 && !isDead) Lose(damage);
}

void HealthHandler::TellDamaged() {
    if (unit) unit->OnDamagedUnit();
    OnDamagedUnit();
}

// ---- healing

void HealthHandler::TellHealed() {
    if (unit) unit->OnHealUnit();
    OnHealUnit();
}

void HealthHandler::Heal(float amountHealed, HealInfo* info) {
    if (healingBlocked) return;
    const float missing = std::max(currentMaxHp - hp, 0.0f);
    // Healing 30 points at 80 of 100 health: 20 are missing, 10 are overheal, and the health
    // becomes 100.
    const float overheal = std::max(amountHealed - missing, 0.0f);
    if (missing > 0) hp = overheal > 0 ? currentMaxHp : hp + amountHealed;
    // HealMeOverTime computes the health anew from its start value, so without this the next frame
    // would wipe out the instant heal.
    if (healingOverTime) additionalHeal = amountHealed;
    if (info) {
        info->m_Healed = this;
        info->m_HealValue = amountHealed;
        info->m_OverHealValue = overheal;
    }
    if (Ref missions = Missions()) missions->OnPlayerHealed();
    if (Ref statistics = Statistics()) statistics->SomethingHasBeenHealed(info);
    TellHealed();
    CheckForHealthStates();
}

void HealthHandler::HealOverTime(float points, float duration) {
    // A second heal is ignored while one is running.
    if (healingOverTime) return;
    healingOverTime = true;
    healingOverTimeTimer = 0;
    healingOverTimeDuration = duration;
    healingOverTimeStartHp = hp;
    healingOverTimeTargetValue = hp + points;
    healedOverTime = 0;
}

// Computes the health from its value when the heal began. So the heal also gives back what the unit has lost since then.
void HealthHandler::HealMeOverTime() {
    if (!healingOverTime) return;
    if (healingBlocked) return EndHealOverTime();
    // Also catches a duration of 0 before the division below. The clamp removes what the last step
    // put above the maximum.
    if (healingOverTimeTimer >= healingOverTimeDuration || hp >= currentMaxHp) {
        hp = VaskMath::Clamp(hp, 0.0f, currentMaxHp);
        EndHealOverTime();
        return;
    }
    const float progress = healingOverTimeTimer / healingOverTimeDuration;
    const float start = healingOverTimeStartHp, target = healingOverTimeTargetValue;
    // Starting at 40 with 20 points over 2 seconds, the health is 50 after 1 second, or 60 with an
    // additional heal of 10.
    hp = engine::Lerp(start + additionalHeal, target + additionalHeal, progress);
    // Counts this heal alone and not what goes beyond the maximum: from 90 towards 120 with a
    // maximum of 100, at most 10.
    healedOverTime = std::min(progress * (target - start), currentMaxHp - start);
    healingOverTimeTimer += VaskTime::gameplayAndFX.deltaTime;
    if (Ref missions = Missions()) missions->OnPlayerHealed();
    TellHealed();
    CheckForHealthStates();
}

void HealthHandler::EndHealOverTime() {
    // Callers may call this whether or not a heal is running; the exchange makes sure that a heal
    // is registered once.
    if (!std::exchange(healingOverTime, false)) return;
    additionalHeal = 0;
    Ref statistics = GlobalStatisticsManager::Instance();
    if (statistics && unit && unit->rootUnit.As<Wingman>())
        statistics->RegisterHeal(HealInfoType::SKILL_REPAIR_OVER_TIME, healedOverTime, 0);
}

// ---- the maximum health

void HealthHandler::ApplyMod(Modifier& modifier) {
    // Stores the difference, as the maximum may change before it is undone. From 100, a factor of
    // 1.5 adds 50, then 0.8 takes 30 from 150. Undoing the first leaves 70, undoing the second
    // gives 100 again.
    modifier.previous = currentMaxHp * modifier.modifier - currentMaxHp;
    if (modifier.modifier > 1) currentBonusHP += modifier.previous;
    else if (modifier.modifier < 1) currentMalusHP -= modifier.previous;
    else currentBonusHP = currentMalusHP = 0;
    ChangeMaximum(modifier.previous);
    OnModifyHealth(modifier.modifier);
    if (Ref missions = Missions()) missions->OnApplyHealthMod(modifier.modifier);
}

void HealthHandler::ResetDeBuff(const Modifier& modifier) {
    if (modifier.modifier > 1) currentBonusHP = std::max(currentBonusHP - modifier.previous, 0.0f);
    if (modifier.modifier < 1) currentMalusHP = std::max(currentMalusHP + modifier.previous, 0.0f);
    // Takes back exactly the stored difference, so the Modifier must be the one that ApplyMod
    // filled in.
    ChangeMaximum(-modifier.previous);
    OnModifyHealth(modifier.modifier);
}

// Adds `difference` to the maximum and, if the unit is alive, to its health, which stays at 1 or above.
void HealthHandler::ChangeMaximum(float difference) {
    currentMaxHp += difference;
    // Losing a bonus cannot kill: 30 health minus 50 becomes 1. A dead unit stays at 0 even if its
    // maximum grows.
    if (hp > 0) hp = std::max(hp + difference, 1.0f);
    hasNewMaximum = true;
}

} // namespace Vask
