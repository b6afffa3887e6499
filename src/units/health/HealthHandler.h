#pragma once

#include "core/types/CoreTypes.h"
#include "core/types/FXPoolDict.h"
#include "database/units/FXOffsetData.h"
#include "engine/base/BlockCount.h"
#include "engine/object/Event.h"
#include "units/VaskModularUnit.h"
#include "units/health/DamageInfo.h"

namespace engine {
class SpriteRenderer;
}

namespace Vask {

class EffectPoolItem;

/// A change of a unit's maximum health.
struct Modifier {
    float modifier = 1;         // factor for the maximum
    float previous = 0;         // the points that ApplyMod added to the maximum
};

/// A unit's health: what a hit does, how the unit heals, and what players see of it.
///
/// The order of events in one hit, on which skills, statistics and missions are built:
///   1. incoming damage      OnIncomingDamage; listeners may still change the hit's record (DamageInfo)
///   2. scaling              by resistance, amplifier and reduction
///   3. rounding             to whole points, halves to the even number; nothing more happens for 0, nor to the dead
///   4. shot at              OnShotAt
///   5. possible damage      OnPossibleDamage, with the points in the record
///   6. shield               takes the whole hit: OnShieldRemoved
///   7. immortality          ends the hit here
///   8. statistics           which may add the points of a critical hit
///   9. loss of health
///  10. dealt                OnDealDamage, then OnDamagedUnit
///  11. death                once: OnDeath
class HealthHandler : public VaskModularUnitModule {
public:
    float hp = 0;
    float currentMaxHp = 0;
    float damageAmplifier = 1;                  // factor for all damage taken
    float damageReceivedMod = 0;                // the part by which all damage is reduced, 0 to 1
    bool damageShieldIsActive = false;          // the next hit does nothing
    bool keepHealthAtOne = false;               // the unit cannot lose its last point
    bool godMode = false;
    bool debugMode = false;
    bool healingBlocked = false;
    bool forceDamageFx = false;                 // the unit blinks at hits even while it is immortal, but not in godMode
    bool healthStatesUsed = true;               // the unit smokes and burns when its health is low
    bool healthStateOnlySmoke = false;
    HealInfo healInfo;                          // names this unit as the healer; passed to Heal when the unit heals another
    Ref<IHasHealthHandler> unit;
    Ref<DamageInfo> dmgInfo;                    // the hit that killed the unit

    // ---- set-up and values
    /// Sets health and effects up. `hitHiglightTargets` and their children blink at hits; if there are none, the whole unit does.
    void Initialize(IHasHealthHandler* owner, int baseHealth, const std::vector<SceneObject*>& hitHiglightTargets,
                    const std::vector<FXOffsetData>& offsetData, bool startUpdate);
    /// Sets health and maximum, and the full health that ResetHealth(-1) restores.
    void SetSpawnHP(float health, float maximum);
    void SetHP(float health, float maximum);
    /// Brings the unit back to life with this much health, or at full health if `startValue` is -1.
    void ResetHealth(float startValue);

    float GetCurrentHealth() const { return hp; }
    /// 0 to 1.
    float GetCurrentHealthPercentage() const { return hp / currentMaxHp; }
    bool IsDead() const { return isDead; }
    float GetRealStartHp() const { return realStartHp; }        // the full health that ResetHealth(-1) restores
    bool isImmortal() const { return immortality.Blocked() || godMode || debugMode; }
    /// Makes the unit immortal, or undoes one such call. To protect another unit, call its Hold(Freedom::BE_HURT) instead, and
    /// keep the returned Block: no hit hurts the unit until that Block is destroyed, or the unit comes back from the pool.
    void SetImmortal(bool value);
    engine::BlockCount immortality;

    // ---- damage. The record describes the hit, and may be null.
    void DealDamage(float damage, DamageInfo* record, bool ignoreStatistics);
    void KillIt(DamageInfo* record, bool ignoreImmortality);
    /// Takes health even from a unit that is immortal or has a shield.
    void ForcedDamage(float damage, bool updateHpDisplay);
    /// Takes extra damage, such as that of a critical hit. Called while the statistics count the hit.
    void ApplyCritDamage(float damage);

    // ---- healing
    void Heal(float amountHealed, HealInfo* info);
    /// Heals so many points within `duration` seconds. Does nothing while another such heal runs.
    void HealOverTime(float points, float duration);

    // ---- temporary changes of the maximum health
    void ApplyMod(Modifier& modifier);
    void ResetDeBuff(const Modifier& modifier);
    float currentBonusHP = 0;
    float currentMalusHP = 0;

    // Before OnHealUnit, OnDamagedUnit, OnDealDamage and OnDeath are raised, the unit's function of the same name is called.
    engine::Event<DamageInfo*> OnIncomingDamage, OnPossibleDamage;
    engine::Event<> OnShotAt, OnHealUnit, OnDamagedUnit, OnRespawn;
    engine::Event<HealthHandler*> OnShieldRemoved;
    engine::Event<float, HealthHandler*> OnDealDamage;      // passes the hit's full damage, but not the extra of a critical hit
    engine::Event<int> OnDeath;                             // passes 0 for the usual death, or DamageInfo::ExplodeAtOnce
    engine::Event<float> OnModifyHealth;                    // a Modifier for the maximum begins or ends; passes its factor

    // ---- what players see: smoke and fire, and a blink at every hit
    HealthStates myHealthState = HealthStates::FULL;
    void CheckForHealthStates();
    /// Removes smoke and fire: at once, or with `burnDown` by letting them burn out.
    void RemoveAllHealthEffects(bool burnDown = false);
    /// Lets smoke and fire burn out where they are. For a unit that leaves the fight.
    void LeaveHealthEffects();
    /// Returns smoke and fire, and forgets them. The caller gives them back to the pool.
    std::vector<Ref<EffectPoolItem>> HandOverHealthEffects();

    /// Makes these renderers blink, or all if the list is empty.
    void ForceBlink(const std::vector<engine::SpriteRenderer*>& specificRenderers);
    void SetNewMaxHitAlpha(float newHitMaxAlpha);           // the unit's alpha while it does not blink
    void ResetToMaxAlpha();
    void ExchangeHighlightRenderer(const std::vector<engine::SpriteRenderer*>& newRenderers);
    void ReinitializeHighlighting(const std::vector<SceneObject*>& targets);

    void UpdateMe() override;

private:
    struct ShownEffect {
        FXPoolDict kind;
        Ref<EffectPoolItem> item;
    };

    float CheckImmunities(const DamageInfo* record) const;
    void Lose(float damage);
    void CheckForDeath(DamageInfo* record);
    void TellDamaged();
    void TellHealed();
    void HealMeOverTime();
    void EndHealOverTime();
    void ChangeMaximum(float difference);

    void TranslateHealthToState(float currentHealthRatio);
    void UpdateHealthStateEffects();
    void AddEffect(FXPoolDict kind);
    void RemoveEffect(FXPoolDict kind, bool burnsDown);

    void StartBlink();
    void PlayOnHitEffect();

    bool isDead = false;
    float realStartHp = 0;
    // The maximum has changed. Smoke and fire follow in the next update, because it may change back in the same frame.
    bool hasNewMaximum = false;
    bool damageShieldWasActive = false;         // `damageShieldIsActive` at the last update

    bool healingOverTime = false;
    float healingOverTimeTimer = 0;
    float healingOverTimeDuration = 1;
    float healingOverTimeTargetValue = 1;
    float healingOverTimeStartHp = 1;
    float additionalHeal = 0;                   // points of the last call of Heal during the heal over time
    float healedOverTime = 0;                   // points that the heal over time has given so far

    FXPoolDict smokeEffectName{};
    FXPoolDict fireEffectName{};
    std::vector<FXOffsetData> fxOffsetInfos;    // where smoke and fire may stand
    std::vector<ShownEffect> healthStateEffects;

    std::vector<Ref<engine::SpriteRenderer>> renderers;             // the renderers that blink
    std::vector<Ref<engine::SpriteRenderer>> tempSpecificRenderers; // the renderers of this blink; if empty, all
    float onHitTimer = 0;
    bool showHitHighlight = false;
    float maxHitAlpha = 1;
};

} // namespace Vask
