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
    float modifier = 1;         // times the maximum
    float previous = 0;         // the points that it added when it was applied
};

/// A unit's health: what a hit does to it, how it heals, and how it shows.
///
/// The order of events in one hit, on which skills, statistics and missions are built:
///   1. incoming damage      OnIncomingDamage; who listens may still change the record
///   2. scaling              by resistance, amplifier and reduction
///   3. rounding             to whole points, halves to the even one; nothing more happens for 0, nor to the dead
///   4. shot at              OnShotAt
///   5. possible damage      OnPossibleDamage, with the points in the record
///   6. shield               takes the whole hit: OnShieldRemoved
///   7. immortality          lets it end here
///   8. statistics           which may add the points of a critical hit
///   9. loss of health
///  10. dealt                OnDealDamage, then OnDamagedUnit
///  11. death                once: OnDeath
class HealthHandler : public VaskModularUnitModule {
public:
    float hp = 0;
    float currentMaxHp = 0;
    float damageAmplifier = 1;                  // times all damage
    float damageReceivedMod = 0;                // the part of it that does not arrive
    bool damageShieldIsActive = false;          // the next hit does nothing
    bool keepHealthAtOne = false;               // it cannot die
    bool godMode = false;
    bool debugMode = false;
    bool healingBlocked = false;
    bool forceDamageFx = false;                 // it blinks though it is immortal
    bool healthStatesUsed = true;               // it smokes and burns
    bool healthStateOnlySmoke = false;
    HealInfo healInfo;                          // with this unit as the healer
    Ref<IHasHealthHandler> unit;
    Ref<DamageInfo> dmgInfo;                    // of the hit that it died of

    // ---- set-up and values
    /// `hitHiglightTargets` blink with all below them; without any it is the whole unit.
    void Initialize(IHasHealthHandler* owner, int baseHealth, const std::vector<SceneObject*>& hitHiglightTargets,
                    const std::vector<FXOffsetData>& offsetData, bool startUpdate);
    /// The maximum with which it comes back to life, too.
    void SetSpawnHP(float health, float maximum);
    void SetHP(float health, float maximum);
    /// A new life; with -1 at full health.
    void ResetHealth(float startValue);

    float GetCurrentHealth() const { return hp; }
    /// 0 to 1.
    float GetCurrentHealthPercentage() const { return hp / currentMaxHp; }
    bool IsDead() const { return isDead; }
    float GetRealStartHp() const { return realStartHp; }        // of a new life
    bool isImmortal() const { return immortality.Blocked() || godMode || debugMode; }
    /// Adds a request, or takes one back. Who protects it for a while holds BE_HURT instead.
    void SetImmortal(bool value);
    engine::BlockCount immortality;

    // ---- damage. The record may be null.
    void DealDamage(float damage, DamageInfo* record, bool ignoreStatistics);
    void KillIt(DamageInfo* record, bool ignoreImmortality);
    /// Whatever protects it.
    void ForcedDamage(float damage, bool updateHpDisplay);
    /// What a critical hit costs beyond the hit, from within the statistics.
    void ApplyCritDamage(float damage);

    // ---- healing
    void Heal(float amountHealed, HealInfo* info);
    /// Ignored while another one runs.
    void HealOverTime(float points, float duration);

    // ---- the maximum, for a while
    void ApplyMod(Modifier& modifier);
    void ResetDeBuff(const Modifier& modifier);
    float currentBonusHP = 0;
    float currentMalusHP = 0;

    // The unit itself is told first.
    engine::Event<DamageInfo*> OnIncomingDamage, OnPossibleDamage;
    engine::Event<> OnShotAt, OnHealUnit, OnDamagedUnit, OnRespawn;
    engine::Event<HealthHandler*> OnShieldRemoved;
    engine::Event<float, HealthHandler*> OnDealDamage;      // the points without those of a critical hit
    engine::Event<int> OnDeath;                             // with the forced death type
    engine::Event<float> OnModifyHealth;                    // with the factor, when it comes and when it goes

    // ---- how it shows: smoke and fire, and a blink at every hit
    HealthStates myHealthState = HealthStates::FULL;
    void CheckForHealthStates();
    /// At once, or as after a repair: what burns still burns down.
    void RemoveAllHealthEffects(bool burnDown = false);
    /// Whoever leaves the fight goes without them: they burn down where they are.
    void LeaveHealthEffects();
    /// For somebody who gives them back to the pool later. It forgets them.
    std::vector<Ref<EffectPoolItem>> HandOverHealthEffects();

    /// Only these, or all when there are none.
    void ForceBlink(const std::vector<engine::SpriteRenderer*>& specificRenderers);
    void SetNewMaxHitAlpha(float newHitMaxAlpha);           // when it does not blink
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
    bool hasNewMaximum = false;                 // which may be given back for another one in the same frame
    bool damageShieldWasActive = false;         // since the last update

    bool healingOverTime = false;
    float healingOverTimeTimer = 0;
    float healingOverTimeDuration = 1;
    float healingOverTimeTargetValue = 1;
    float healingOverTimeStartHp = 1;
    float additionalHeal = 0;                   // what another heal has added meanwhile
    float healedOverTime = 0;                   // points so far

    FXPoolDict smokeEffectName{};
    FXPoolDict fireEffectName{};
    std::vector<FXOffsetData> fxOffsetInfos;    // where smoke and fire may stand
    std::vector<ShownEffect> healthStateEffects;

    std::vector<Ref<engine::SpriteRenderer>> renderers;             // that blink
    std::vector<Ref<engine::SpriteRenderer>> tempSpecificRenderers; // in this blink
    float onHitTimer = 0;
    bool showHitHighlight = false;
    float maxHitAlpha = 1;
};

} // namespace Vask
