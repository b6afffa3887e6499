#include "audio/Sounds.h"
#include "core/types/SkillLabel.h"
#include "core/types/SkillTypes.h"
#include "core/types/SoundFxLabel.h"
#include "database/GlobalVibrationData.h"
#include "input/vibration/VibrationManager.h"
#include "skills/pilot/Pilot.h"
#include "skills/pilot/PilotProcSkill.h"
#include "skills/procs/ProcTools.h"
#include "units/health/HealthHandler.h"
#include "wingmen/Wingman.h"

namespace Vask {

/// When an element such as fire hits its owner, the owner may become immune to it, this very hit included. The record has an icon
/// and an effect for each element, in the order of `elements`.
class ElementalImmunitySkill final : public PilotProcSkill {
    struct Element {
        DebuffEffectType type;
        float ImmunityData::* resistance;
        bool setsItOff;
    };
    static constexpr Element elements[] = {
        {DebuffEffectType::ELECTRO, &ImmunityData::m_ElectroResistance, true},
        {DebuffEffectType::FIRE, &ImmunityData::m_FireResistance, true},
        {DebuffEffectType::ICE, &ImmunityData::m_IceResistance, true},
        {DebuffEffectType::POISON, &ImmunityData::m_PoisonResistance, true},
        {DebuffEffectType::WIND, &ImmunityData::m_WindResistance, true},
        {DebuffEffectType::GHOST, &ImmunityData::m_GhostResistance, false},
        {DebuffEffectType::DARKNESS, &ImmunityData::m_DarknessResistance, false},
    };
    static constexpr float immunityIncrease = 200;

    void PostInitialization() override {
        displayIcons = false;
        SetCooldownTimer(0);
        for (std::size_t i = 0; i < std::size(elements); ++i) {
            icons.push_back(i < triggerIcons.size() ? SetupTemporaryEffects(triggerIcons[i], 1) : Displays());
            effects.emplace_back(EffectTemplate(i), name + "Effect");
        }
        skilledWingman->healthHandler->OnIncomingDamage.Add(this, &ElementalImmunitySkill::CheckProcTrigger);
    }
    void CheckProcTrigger(DamageInfo* hit) {
        if (!hit || !RollChance() || isActive || skilledWingman->isGhostified || !IsOwner(hit->m_Victim)) return;
        const Element* element = std::ranges::find(elements, hit->m_ElementalType, &Element::type);
        if (element == std::end(elements) || !element->setsItOff) return;
        current = std::size_t(element - elements);
        Trigger(false);
    }
    void ApplyEffect(const Wingmen& targets) override {
        const auto resistance = elements[current].resistance;
        skilledWingman->m_Immunities.*resistance += immunityIncrease;
        changes.OnUndo(skilledWingman, [resistance](Wingman& owner) { owner.m_Immunities.*resistance -= immunityIncrease; });
        effects[current].Hold(changes, 0, *skilledWingman, RelativeHeight::SAME);
        DisplayIcon(icons[current], targets);
    }

    std::vector<Displays> icons;
    std::vector<SkillEffects> effects;
    std::size_t current = 0;        // index into `elements`
};
SKILL(ELEMENTAL_IMMUNITY, ElementalImmunitySkill)

/// When a hit takes at least half of the health that its owner still had, the owner may get full health, even after a fatal hit.
class SecondChanceSkill final : public PilotProcSkill {
    void PostInitialization() override { skilledWingman->healthHandler->OnDealDamage.Add(this, &SecondChanceSkill::CheckProcTrigger); }
    void CheckProcTrigger(float damage, HealthHandler*) {
        if (RollChance() && IsAllButDown(*skilledWingman, damage)) Trigger(false);
    }
    void ApplyEffect(const Wingmen&) override {
        PlaySound(SoundFxLabel::Adrenalin);
        effectAtPilot.Flash(0, *skilledWingman);
        skilledWingman->healthHandler->Heal(skilledWingman->healthHandler->currentMaxHp, nullptr);
    }
};
SKILL(SECOND_CHANCE, SecondChanceSkill)

/// A hit that would kill its owner may heal instead, and then nothing hurts the owner for a while.
class HardSkinSkill final : public PilotProcSkill {
    void PostInitialization() override { skilledWingman->healthHandler->OnPossibleDamage.Add(this, &HardSkinSkill::CheckProcTrigger); }
    void CheckProcTrigger(DamageInfo* hit) {
        const HealthHandler& health = *skilledWingman->healthHandler;
        if (!hit || !RollChance() || hit->m_Damage < health.hp || health.isImmortal() || !IsOwner(hit->m_Victim)) return;
        damagedRecieved = hit->m_Damage;
        Trigger(false);
    }
    void ApplyEffect(const Wingmen&) override {
        changes.Hold(*skilledWingman, Freedom::BE_HURT);
        skilledWingman->healthHandler->Heal(damagedRecieved, nullptr);
        effectAtPilot.Hold(changes, 0, *skilledWingman, RelativeHeight::UNDER);
        HoldSound(changes, SoundFxLabel::PilotSystemHardskin, *skilledWingman);
    }

    float damagedRecieved = 0;
};
SKILL(HARD_SKIN, HardSkinSkill)

/// Returns whether a hit is survived if `healing` comes first. A hit that kills though its damage is below the health is an
/// instant kill, which nobody survives.
static bool Survives(const HealthHandler& health, float healing, bool isGoingToDie, float damage) {
    return !isGoingToDie || (damage >= health.hp && damage < std::min(health.hp + healing, health.currentMaxHp));
}

/// When hit at low health, its owner may toughen for a while. Modifiers in the skill's record, in this order: the part of the
/// health at which this begins, and the part of each hit that still counts then.
class SurvivalInstinctSkill final : public PilotProcSkill {
    void PostInitialization() override { ListenToDamage(); }
    void OnDamaged(UnitType, UnitType, bool isGoingToDie, DamageInfo* hit) override {
        if (!IsOwner(hit->m_Victim)) return;
        HealthHandler& health = *skilledWingman->healthHandler;
        // Even the hit that triggers the skill is softened.
        const float healing = (1 - Value(1)) * hit->m_Damage;
        if (!isActive && health.GetCurrentHealthPercentage() <= Value(0) && Survives(health, healing, isGoingToDie, hit->m_Damage)) TriggerByChance();
        if (isActive) health.Heal(healing, nullptr);
    }
    void ApplyEffect(const Wingmen&) override {
        effectAtPilot.Hold(changes, 0, *skilledWingman);
        PlaySound(SoundFxLabel::PilotSystemSurvivalInstinct);
    }
};
SKILL(SURVIVAL_INSTINCT, SurvivalInstinctSkill)

/// When hit, its owner may catch fire for a while. Each shot that hits then heals twice the damage that it does. So that shots do
/// hit, the owner's DodgeAbility is blocked meanwhile.
class InfernoSkill final : public PilotProcSkill {
    void PostInitialization() override { ListenToDamage(); }
    void OnDamaged(UnitType, UnitType, bool isGoingToDie, DamageInfo* hit) override {
        if (!IsOwner(hit->m_Victim)) return;
        HealthHandler& health = *skilledWingman->healthHandler;
        // Even the hit that triggers the skill heals.
        const float healing = hit->m_InfoType == DamageInfoType::PROJECTILE ? 2 * hit->m_Damage : 0;
        if (!isActive && !(Survives(health, healing, isGoingToDie, hit->m_Damage) && TriggerByChance())) return;
        if (healing <= 0) return;
        health.Heal(healing, nullptr);
        effecSpecial.Flash(0, *skilledWingman);
    }
    void ApplyEffect(const Wingmen&) override {
        effectAtPilot.Hold(changes, 0, *skilledWingman);
        changes.Hold(*skilledWingman, Freedom::DODGE);
        HoldSound(changes, SoundFxLabel::PilotSystemHellRing, *skilledWingman);
        HoldVibration(changes, *pilot, VibrationManager::Curves().specialSkillData.skillHellRing, std::nullopt);
    }
};
SKILL(INFENRO, InfernoSkill)

} // namespace Vask
