#include "core/types/SkillLabel.h"
#include "engine/base/Random.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "save/statistics/ScoreCalculator.h"
#include "skills/pilot/PilotBuffSkill.h"
#include "skills/tools/AttachedEffect.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/Attractor.h"
#include "units/health/HealthHandler.h"
#include "world/effects/EffectsPool.h"

namespace Vask {

// Skills of aircraft that react to what happens in the fight.

/// Drops fly to the aircraft from farther away. Attractor sees to that for aircraft with this skill; the class itself only shows
/// an effect when a drop begins to fly to the aircraft.
class AircraftSkillScavenger final : public PilotBuffSkill {
    void Apply() override {
        const Ref<PlayerAircraft> player = skilledWingman.As<PlayerAircraft>();
        const Ref<Attractor> attractor = player ? player->attractor : nullptr;
        if (!attractor) return;
        attractor->onCollect.Add(this, &AircraftSkillScavenger::ShowCollectEffect);
        changes.OnUndo(attractor, [this](Attractor& same) { same.onCollect.Remove(this, &AircraftSkillScavenger::ShowCollectEffect); });
    }

    void ShowCollectEffect() { effectAtPilot.Flash(skilledWingman->wingmanIndex, *skilledWingman); }
};
SKILL(AIRCRAFT_SCAVENGER, AircraftSkillScavenger)

/// Each shot has a chance to destroy the aircraft that it hits. Modifiers in the skill's record, in this order: the chance, and
/// the full health that such an aircraft may have at most.
class AircraftSkillInstaDeath final : public PilotBuffSkill {
    void PostInitialization() override { ListenToDamage(); }

    void OnDamaged(UnitType, UnitType, bool isGoingToDie, DamageInfo* hit) override {
        if (disabled || !IsOwner(hit->m_Predator) || hit->m_InfoType != DamageInfoType::PROJECTILE || !hit->m_Victim) return;
        if (engine::Random::Play().Value() > Value(0)) return;
        const Ref<Aircraft> victim = hit->m_Victim.As<Aircraft>();
        if (!victim || victim->IsDead || isGoingToDie) return;
        if (victim->healthHandler->currentMaxHp > Value(1) || victim->m_Immunities.m_DeathImmunity) return;
        if (const auto effect = EffectsPool::Instance()->Get(FXPoolDict::FX_Aircraft_InstantKill, victim.Get(), RelativeHeight::OVER, nullptr,
                                                             true, RelativeHeight::OVER)) {
            effect->effectObject->SetPosition(victim->object->Position());
            effect->effectObject->SetLocalScale(AltitudeScale());
        }
        victim->healthHandler->KillIt(hit, false);
    }
};
SKILL(AIRCRAFT_INSTADEATH, AircraftSkillInstaDeath)

/// Shots hurt aircraft more for each step of the score multiplier above a minimum. Modifiers in the skill's record, in this
/// order: the increase a step, the minimum.
class AircraftSkillComboKiller final : public PilotBuffSkill {
    static constexpr float largestAura = 2;

    void PostInitialization() override {
        ListenToDamage();
        aura.Make(SkillTemplate(0), *skilledWingman, RelativeHeight::OVER);
        if (aura.Particles()) madeSize = aura.Particles()->startSize;
    }

    void Apply() override { aura.SetVisible(true); }

    int StepsAboveMinimum() const { return ScoreCalculator::Instance()->GetCurrentCombo() - int(Value(1)); }

    void OnDamaged(UnitType, UnitType, bool, DamageInfo* hit) override {
        if (disabled || !IsOwner(hit->m_Predator) || hit->m_InfoType != DamageInfoType::PROJECTILE || !hit->m_Victim) return;
        if (StepsAboveMinimum() <= 0) return;
        if (!std::exchange(isGlowing, true)) Glow(1);
        if (!hit->m_Victim.As<Aircraft>()) return;
        const float increase = Value(0) * float(StepsAboveMinimum());
        Glow(std::min(1 + increase, largestAura));
        hit->m_Victim->healthHandler->ApplyCritDamage(engine::RoundHalfEven(hit->m_Damage * increase));
        hit->m_Damage *= 1 + increase;
    }

    void Update() override {
        if (MayUpdate()) aura.FollowOwner();
        if (isGlowing && (!MayUpdate() || GameController::Instance()->currentGameState() != GameState::GAMEPLAY || StepsAboveMinimum() < 0))
            EndGlow();
    }

    void CleanUp() override {
        EndGlow();
        PilotBuffSkill::CleanUp();
    }

    void Glow(float size) {
        engine::ParticleSystem* particles = aura.Particles();
        if (!particles) return;
        particles->startSize = {size * madeSize.Evaluate(0, 0), size * madeSize.Evaluate(0, 1)};
        if (!particles->IsEmitting()) particles->Play();
    }

    void EndGlow() {
        isGlowing = false;
        if (aura.Particles()) aura.Particles()->Stop();
    }

    AttachedEffect aura;
    engine::MinMaxCurve madeSize = 1;
    bool isGlowing = false;
};
SKILL(AIRCRAFT_COMBOKILLER, AircraftSkillComboKiller)

} // namespace Vask
