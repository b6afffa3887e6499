#include "audio/Sounds.h"
#include "core/time/VaskTime.h"
#include "core/types/SkillLabel.h"
#include "core/types/SkillTypes.h"
#include "core/types/SoundFxLabel.h"
#include "flow/game/GameController.h"
#include "skills/active/StanceDanceSkill.h"
#include "skills/debuffs/DebuffHandler.h"
#include "skills/pilot/Pilot.h"
#include "skills/pilot/PilotProcSkill.h"
#include "skills/procs/ProcTools.h"
#include "units/health/HealthHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "wingmen/Wingman.h"

namespace Vask {

/// After a kill by any player, its owner may deal more damage, or in the defensive stance of StanceDanceSkill get more health.
/// Modifier in the skill's record: the factor.
class AdrenalinSkill final : public PilotProcSkill {
    void PostInitialization() override {
        ListenToDamage();
        defensiveEffect = {EffectTemplate(1), name + "Defence"};
        OnSkillsRebuilt();
    }
    void OnSkillsRebuilt() override {
        auto* stanceSkill = dynamic_cast<StanceDanceSkill*>(pilot->GetSpecificSkill(SkillLabel::STANCE_DANCE));
        if (stanceSkill) {
            stanceSkill->beforeStanceChange.AddUnique(this, &AdrenalinSkill::RemoveCurrentEffect);
            stanceSkill->onStanceChanged.AddUnique(this, &AdrenalinSkill::ChangeProccModifiers);
        }
        ChangeProccModifiers(!stanceSkill || stanceSkill->currentlyInAggressiveStance());
    }
    void OnDamaged(UnitType predatorType, UnitType, bool isGoingToDie, DamageInfo* hit) override {
        if (isStriking || predatorType != UnitType::PLAYER || disabled || !isGoingToDie || !RollChance()) return;
        hit->SetAffectingSkill("Adrenalin");
        isStriking = true;
        if (hit->m_Victim && hit->m_Victim->healthHandler) hit->m_Victim->healthHandler->DealDamage(Value(0) * hit->m_Damage, hit, false);
        isStriking = false;
        Trigger(false);
    }
    void ApplyEffect(const Wingmen&) override {
        PlaySound(SoundFxLabel::Adrenalin);
        ApplyCurrentEffect();
    }
    void ApplyCurrentEffect() {
        (adrenalineOffensive ? effectAtPilot : defensiveEffect).Hold(changes, 0, *skilledWingman, RelativeHeight::UNDER);
        if (adrenalineOffensive) return changes.Damage(*skilledWingman, Value(0));
        MultiplyHealth(*skilledWingman->healthHandler, Value(0));
        changes.OnUndo(skilledWingman->healthHandler, [factor = Value(0)](HealthHandler& health) { MultiplyHealth(health, 1 / factor); });
    }
    static void MultiplyHealth(HealthHandler& health, float factor) { health.SetHP(health.hp * factor, health.currentMaxHp * factor); }
    // Ends the effect before the stance changes. The defensive stance adds points to the maximum health, and takes as many away
    // when it ends. If this effect still multiplied the maximum health then, the owner would not get the old maximum back.
    void RemoveCurrentEffect() { changes.Undo(); }
    void ChangeProccModifiers(bool offStance) {
        if (buffBarIcon.size() > 1) ChangeBuffIcon(buffBarIcon[offStance ? 1 : 0]);
        if (std::exchange(adrenalineOffensive, offStance) != offStance && isActive) ApplyCurrentEffect();
    }

    SkillEffects defensiveEffect;
    bool adrenalineOffensive = true;
    bool isStriking = false;        // true while the skill deals its extra damage, which is reported to OnDamaged, too
};
SKILL(ADRENALINE, AdrenalinSkill)

/// After a kill by any player, all friends may get stronger for a while, and show it.
class SquadFrenzySkill : public PilotProcSkill {
protected:
    void PostInitialization() override { ListenToDamage(); }
    void OnDamaged(UnitType predatorType, UnitType, bool isGoingToDie, DamageInfo*) override {
        if (predatorType == UnitType::PLAYER && isGoingToDie) TriggerByChance();
    }
    Wingmen GetTargetForSkill() override { return LivingFriends(true); }
    void ApplyEffect(const Wingmen& targets) override {
        for (int slot = 0; slot < int(targets.size()); ++slot) {
            Affect(*targets[std::size_t(slot)]);
            effectAtPilot.Hold(changes, slot, *targets[std::size_t(slot)], RelativeHeight::UNDER);
        }
    }
    virtual void Affect(Wingman& wingman) = 0;
};

/// A kill by any player may make all friends fire faster. Modifier in the skill's record: factor for the rate.
class BerserkSkill final : public SquadFrenzySkill {
    Wingmen GetTargetForSkill() override { return LivingFriends(); }
    void Affect(Wingman& wingman) override {
        PlaySound(SoundFxLabel::Berserk, &wingman);
        changes.FireRate(wingman, Value(0));
    }
};
SKILL(BERSERK, BerserkSkill)

/// A kill by any player may give all friends more critical hits. Modifier in the skill's record: added chance.
class BloodRushSkill final : public SquadFrenzySkill {
    void Affect(Wingman& wingman) override {
        PlaySound(SoundFxLabel::Berserk, &wingman);
        changes.CritChance(wingman, Value(0));
    }
};
SKILL(BLOOD_RUSH, BloodRushSkill)

/// After each cooldown, the first hit on any unit, friend or enemy, makes all friends fire faster. Modifier in the skill's
/// record: factor for the rate.
class ComradesSkill final : public SquadFrenzySkill {
    void PostInitialization() override {
        SquadFrenzySkill::PostInitialization();
        pilot->onGhostificationSignal.Add(this, &ComradesSkill::ChangeOnGhostification);
    }
    void OnDamaged(UnitType, UnitType, bool, DamageInfo*) override {
        if (Trigger(false)) PlaySound(SoundFxLabel::PilotSystemCourage);
    }
    void Affect(Wingman& wingman) override { changes.FireRate(wingman, Value(0)); }
    void ChangeOnGhostification(Wingman* ghost) {
        const auto place = std::ranges::find(affectedAircrafts, Ref(ghost));
        if (place != affectedAircrafts.end()) effectAtPilot.Hide(int(place - affectedAircrafts.begin()));
    }
};
SKILL(COMRADES, ComradesSkill)

/// A hit by its owner may frighten all enemy aircraft on the screen, so that they stop firing for a while.
class FearSkill final : public PilotProcSkill {
    void PostInitialization() override {
        fearDebuff.debuffType = DebuffEffectType::FEAR;
        fearDebuff.duration = duration;
        fearDebuff.shootRateModifier = 0;
        ListenToDamage();
    }
    void OnDamaged(UnitType, UnitType, bool, DamageInfo* hit) override {
        if (IsOwner(hit->m_Predator)) TriggerByChance();
    }
    void ApplyEffect(const Wingmen&) override {
        effectAtPilot.Flash(0, *skilledWingman);
        for (const auto& enemy : GameController::Instance()->activeBattleParticipants->GetAllPlayerEnemiesOnScreen(false, true)) {
            const Ref<Aircraft> aircraft = enemy.As<Aircraft>();
            if (!enemy || !enemy->debuffHandler || (aircraft && aircraft->m_Immunities.m_FearImmunity)) continue;
            enemy->debuffHandler->ApplyDebuff(fearDebuff, Vec2(0), nullptr, Vec3(0), false);
        }
    }

    DebuffData fearDebuff;
};
SKILL(FEAR, FearSkill)

/// After every cooldown, its owner cannot be hurt for a while, flies faster, and does great damage by ramming. Modifiers in the
/// skill's record, in this order: seconds between two checks whether the cooldown is over, the damage of ramming, factor for the
/// speed.
class LivingWhirlwindSkill final : public PilotProcSkill {
    void PostInitialization() override { triggerTimer = Value(0); }
    void Update() override {
        PilotProcSkill::Update();
        if (IsDue(triggerTimer, Value(0))) Trigger(false);
    }
    void ApplyEffect(const Wingmen&) override {
        Wingman& owner = *skilledWingman;
        if (!icon.empty()) DisplayFullScreenEffect(icon.front(), 0.5f, 2);
        effecSpecial.Hold(changes, 0, owner);
        changes.Hold(owner, Freedom::BE_HURT);
        changes.Speed(owner, Value(2));
        changes.OnUndo(skilledWingman, [usual = owner.collisionDamage](Wingman& same) { same.OverwriteCollisionDamage(usual, int(DeathType::EXPLOSION)); });
        owner.OverwriteCollisionDamage(Value(1), int(DeathType::CIRCLING));
    }

    float triggerTimer = 0;
};
SKILL(LIVING_WHIRLWIND, LivingWhirlwindSkill)

/// Two kills by the squad in quick succession slow down the enemies and the map, but not the squad or the level's timeline.
/// Modifier in the skill's record: the most seconds between the two.
class TimeStopSkill final : public PilotProcSkill {
    void PostInitialization() override {
        displayIcons = false;
        if (!triggerIcons.empty()) currentFullScreenEffect = SetupTemporaryEffects(triggerIcons.front(), 1).front();
        ListenToDamage();
    }
    void Update() override {
        PilotProcSkill::Update();
        if (comboTimer > 0 && (comboTimer -= DeltaTime()) <= 0) comboCounter = 0;
    }
    void OnDamaged(UnitType, UnitType, bool isGoingToDie, DamageInfo* hit) override {
        constexpr int killsNeeded = 2;
        if (disabled || !isGoingToDie || !hit->m_Predator.As<Wingman>()) return;
        comboTimer = Value(0);
        if (++comboCounter >= killsNeeded && Trigger(false)) DisplayFullScreenEffect(currentFullScreenEffect, 0.25f, 2);
    }
    void ApplyEffect(const Wingmen&) override {
        VaskTime::gameplayAndFX.ChangeTimeScale(0.4f, -1, duration);
        m_SlowDownSfx = Sounds::Play(SoundFxLabel::SlowdownStart);
        changes.SoundMix(SnapshotType::SLOW_DOWN);
    }
    void CleanUp() override {
        PilotProcSkill::CleanUp();
        if (const SoundInstanceRef sound = std::exchange(m_SlowDownSfx, nullptr)) sound->EndSound(nullptr, true, true);
        Sounds::Play(SoundFxLabel::SlowdownEnd);
    }

    SoundInstanceRef m_SlowDownSfx;
    float comboTimer = 0;
    int comboCounter = 0;
};
SKILL(TIME_STOP, TimeStopSkill)

} // namespace Vask
