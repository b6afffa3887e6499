#include "core/constants/PilotSkills.h"
#include "core/types/SkillLabel.h"
#include "core/types/SoundFxLabel.h"
#include "engine/base/Random.h"
#include "engine/particles/ParticleSystem.h"
#include "skills/pilot/PilotAuraSkill.h"
#include "skills/tools/ParkedRing.h"
#include "units/health/HealthHandler.h"
#include "wingmen/Wingman.h"
#include "world/layers/LayerManager.h"

namespace Vask {

class DeadAimSkill final : public PilotPermanentAuraSkill {
    void Affect(Wingman& wingman) override { changes.CritChance(wingman, abilityValue); }
};
SKILL(DEAD_AIM, DeadAimSkill)

class DamageAuraSkill final : public PilotPermanentAuraSkill {
public:
    DamageAuraSkill() { waitsForGameplay = true; }

private:
    void Affect(Wingman& wingman) override { changes.Damage(wingman, abilityValue); }
};
SKILL(AURA_DAMAGE, DamageAuraSkill)

class DamageReductionAuraSkill final : public PilotPermanentAuraSkill {
public:
    DamageReductionAuraSkill() { waitsForGameplay = true; }

private:
    void Affect(Wingman& wingman) override { changes.DamageReduction(wingman, abilityValue); }
    void Announce(Wingman& wingman) override { PlaySound(SoundFxLabel::PilotSkill_DamageReduction, &wingman); }
};
SKILL(AURA_DAMAGEREDUCTION, DamageReductionAuraSkill)

/// After every cooldown, heals one damaged friend by a part of that friend's maximum health: usually the one with the smallest
/// percentage of health, sometimes a random one.
class RepairSkill final : public PilotAuraSkill {
public:
    RepairSkill() { periodicalTrigger = true; }

private:
    static float Health(const Ref<Wingman>& wingman) { return wingman->healthHandler->GetCurrentHealthPercentage(); }

    Wingmen GetTargetForSkill() override {
        constexpr float forWorstOff = GameConstants::PilotSkills::CHANCE_FOR_HEALING_LOWEST_HEALTH;
        Wingmen damaged = LivingFriends();
        std::erase_if(damaged, [](const auto& wingman) { return Health(wingman) >= 1; });
        if (damaged.empty()) return {};
        engine::Random& random = engine::Random::Play();
        Ref<Wingman> pick = damaged[std::size_t(random.Int(0, int(damaged.size()) - 1))];
        if (random.Value() <= forWorstOff)
            for (const Ref<Wingman>& wingman : damaged)
                if (Health(wingman) < Health(pick)) pick = wingman;
        return {pick};
    }

    void ApplyEffect(const Wingmen& targets) override {
        isActive = false;
        if (targets.empty() || targets.front()->alreadyDeadOrGone) return;
        Wingman& target = *targets.front();
        target.healthHandler->Heal(target.healthHandler->currentMaxHp * abilityValue, &skilledWingman->healthHandler->healInfo);
        PlaySound(SoundFxLabel::PilotSystemRepair, &target);
        effectAtPilot.Flash(0, target);
    }
};
SKILL(REPAIR, RepairSkill)

/// When its owner hits or is hit, all friends may get stronger. Modifiers in the skill's record, in this order: added dodge
/// chance, factors for damage and speed.
class CourageSkill final : public PilotAuraSkill {
public:
    CourageSkill() { autoDisplayBuff = true; }

private:
    void PostInitialization() override { ListenToDamage(); }

    void OnDamaged(UnitType, UnitType, bool, DamageInfo* hit) override {
        if ((IsOwner(hit->m_Predator) || IsOwner(hit->m_Victim)) && RollChance() && Trigger(false)) PlaySound(SoundFxLabel::PilotSystemCourage);
    }

    void Affect(Wingman& wingman) override {
        changes.DodgeChance(wingman, Value(0));
        changes.Damage(wingman, Value(1));
        changes.Speed(wingman, Value(2));
        effectAtPilot.Hold(changes, wingman.wingmanIndex, wingman, RelativeHeight::UNDER);
    }
};
SKILL(COURAGE, CourageSkill)

/// When a friend's shot hits, a drop of blood may fly back from the victim and heal the friend by the damage.
class BloodAuraSkill final : public PilotAuraSkill {
public:
    BloodAuraSkill() { autoDisplayBuff = true; }

private:
    struct OneBloodHeal {
        Ref<engine::ParticleSystem> bloodEffect;
        RendererTable renderers;
        Ref<Wingman> wingmanToHeal;         // null while the drop is not in use
        float healValue = 0;
        float flyingSpeed = 0;
    };

    void PostInitialization() override {
        ListenToDamage();
        for (OneBloodHeal& drop : drops) {
            SceneObject* made = MakeParked(EffectTemplate(0));
            drop.bloodEffect = made->Get<engine::ParticleSystem>();
            int top = 0, bottom = 0;
            drop.renderers = LayerManager::SetupBaseRenderers(made, top, bottom);
        }
    }

    // While the skill is active, hits send no drops. At other times a hit may send a drop of blood from the victim to the
    // shooter, even during the cooldown. If the cooldown is over, the hit also activates the skill for `duration` seconds.
    void OnDamaged(UnitType, UnitType, bool, DamageInfo* hit) override {
        const Ref<Wingman> shooter = hit->m_Predator.As<Wingman>();
        if (disabled || isActive || !shooter || !hit->m_Victim || hit->m_InfoType != DamageInfoType::PROJECTILE || !RollChance()) return;
        const auto free = std::ranges::find_if(drops, [](const OneBloodHeal& drop) { return !drop.wingmanToHeal; });
        if (free != drops.end()) Launch(*free, *shooter, *hit);
        Trigger(false);
    }

    static bool CanBeHealed(const Wingman& wingman) { return !wingman.isGhostified && !wingman.healthHandler->IsDead(); }

    static void Launch(OneBloodHeal& drop, Wingman& wingman, const DamageInfo& hit) {
        drop.wingmanToHeal = &wingman;
        drop.healValue = hit.m_Damage;
        drop.flyingSpeed = 0;
        drop.bloodEffect->object->SetPosition(hit.m_Victim->DamageInfoTransform()->Position());
        if (!CanBeHealed(wingman)) return;
        drop.bloodEffect->Restart();
        LayerManager::SortRelative(drop.renderers, &wingman, RelativeHeight::OVER, RelativeHeight::OVER);
    }

    void Update() override {
        PilotAuraSkill::Update();
        for (int slot = 0; slot < SkillEffects::slots; ++slot)
            if (drops[std::size_t(slot)].wingmanToHeal) Fly(drops[std::size_t(slot)], slot);
    }

    void Fly(OneBloodHeal& drop, int slot) {
        constexpr float acceleration = 60, topSpeed = 6, arrivalSquared = 0.1f;
        Wingman& wingman = *drop.wingmanToHeal;
        drop.flyingSpeed = std::min(topSpeed, drop.flyingSpeed + acceleration * DeltaTime());
        const Vec2 goal(wingman.object->Position());
        const Vec2 place = engine::MoveTowards(Vec2(drop.bloodEffect->object->Position()), goal, drop.flyingSpeed * DeltaTime());
        drop.bloodEffect->object->SetPosition(Vec3(place, 0));
        if (CanBeHealed(wingman)) {
            if (glm::dot(goal - place, goal - place) > arrivalSquared) return;
            wingman.healthHandler->Heal(drop.healValue, nullptr);
            effecSpecial.Flash(slot, wingman);
        }
        drop.bloodEffect->Stop();
        drop.wingmanToHeal = nullptr;
    }

    std::array<OneBloodHeal, SkillEffects::slots> drops;
};
SKILL(AURA_BLOOD, BloodAuraSkill)

} // namespace Vask
