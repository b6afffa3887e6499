/*
 * Three pilot skills that keep a squad alive by healing it, by protecting it at the owner's
 * expense, or by bringing back a lost pilot. The classes plug into PilotActiveSkill:
 * PassedTriggerCheck decides whether a use makes sense, GetTargetForSkill picks the wingmen
 * concerned, and ApplyEffect does the work. Anything that has to outlast that call runs as a
 * Routine handed to Start. Targets can die between these steps, so both healing skills test
 * alreadyDeadOrGone again just before they heal.
 */
#include "audio/Sounds.h"
#include "core/VaskUtil.h"
#include "core/time/Waits.h"
#include "core/types/SkillLabel.h"
#include "core/types/SkillTypes.h"
#include "core/types/SoundFxLabel.h"
#include "engine/particles/ParticleSystem.h"
#include "motion/MotionHandler.h"
#include "skills/pilot/PilotActiveSkill.h"
#include "units/health/HealthHandler.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"
#include "world/layers/LayerManager.h"

namespace Vask {

/// Heals the whole squad gradually, over two seconds. Modifier in the skill's record: the part of its maximum health that each
/// aircraft gets.
class RepairAllSkill final : public PilotActiveSkill {
public:
    RepairAllSkill() : PilotActiveSkill(ActiveSkillType::DEFENSIVE, SkillPriority::HIGH) { staysActive = true; }

private:
    static constexpr float REPAIR_DURATION = 2;

    Wingmen GetTargetForSkill() override { return LivingFriends(); }

    // One living friend below its current maximum is enough: 99 of 100 points passes, 100 of 100
    // does not. A computer pilot is refused silently; only a player hears and sees why.
    bool PassedTriggerCheck() override {
        const auto isDamaged = [](const auto& wingman) { return wingman->healthHandler->hp < wingman->healthHandler->currentMaxHp; };
        if (std::ranges::any_of(LivingFriends(), isDamaged)) return true;
        if (skilledWingman->isPlayer) {
            Sounds::Play(SoundFxLabel::PilotSystemRepairDeny);
            ShowRefusal("T_SKILL_BLOCKED_REPAIRALL", 0.25f);
        }
        return false;
    }

    void ApplyEffect(const Wingmen& targets) override {
        // Replaces whatever duration held before, so that the skill's timer matches the time given
        // to HealOverTime.
        duration = timer = REPAIR_DURATION;
        for (int i = 0; i < int(targets.size()); ++i) {
            Wingman& target = *targets[std::size_t(i)];
            // A skipped target still uses up its index, so each flash slot stays tied to one place
            // in the list.
            if (target.alreadyDeadOrGone) continue;
            // The amount depends on the maximum, not on the damage taken: with a Value(0) of 0.3,
            // an aircraft with a maximum of 200 gets 60 points.
            target.healthHandler->HealOverTime(target.healthHandler->currentMaxHp * Value(0), REPAIR_DURATION);
            effectAtPilot.Flash(i, target);
        }
        Sounds::Play(SoundFxLabel::PilotSystemRepair);
    }
};
SKILL(REPAIR_ALL, RepairAllSkill)

/// The skill's owner glows for two seconds, and is left with a single point of health. In return, the other living pilots of the
/// squad are healed fully, and immortal for the skill's duration.
class SacrificeSkill final : public PilotActiveSkill {
public:
    SacrificeSkill() : PilotActiveSkill(ActiveSkillType::DEFENSIVE, SkillPriority::LOW) {}

private:
    static constexpr float FINAL_SECONDS = 2;

    // Copies the duration as it stands at setup, so a later change to that field does not alter
    // the wait in Sacrifice.
    void SetupModifiers(const std::vector<float>&) override { immortalityDuration = duration; }

    Wingmen GetTargetForSkill() override {
        Wingmen others = LivingFriends();
        // The owner must not be among the targets, or Sacrifice would heal it right after cutting
        // it down to one point.
        std::erase(others, skilledWingman);
        return others;
    }

    void ApplyEffect(const Wingmen& targets) override { Start(Sacrifice(targets)); }

    // The targets are passed by value because the routine goes on after ApplyEffect has returned,
    // when a reference to its argument might no longer be valid.
    Routine Sacrifice(Wingmen targets) {
        Changes immortality;
        immortality.Hold(*skilledWingman, Freedom::BE_HURT);
        PlaySound(SoundFxLabel::PilotSystemSacrifice);
        effectAtPilot.Flash(0, *skilledWingman);
        LayerManager::SetSortingLayer(effectAtPilot.At(0), SortingLayers::BATTLEAREA_TOP, RelativeSorting::MIDDLE, false);
        co_await Seconds(FINAL_SECONDS);

        // Ends the owner's own protection before its health is cut, and empties the object for the
        // targets' turn.
        immortality.Undo();
        // An owner with 80 points takes 79 damage. With one point or less nothing is dealt, so the
        // damage is never zero or negative.
        if (HealthHandler& own = *skilledWingman->healthHandler; own.hp > 1) own.ForcedDamage(own.hp - 1, true);
        for (int i = 0; i < int(targets.size()); ++i) {
            const Ref<Wingman>& target = targets[std::size_t(i)];
            if (!target || target->alreadyDeadOrGone) continue;
            immortality.Hold(*target, Freedom::BE_HURT);
            // Slot 0 still belongs to the owner's glow, so the target at index 0 flashes in slot
            // 1.
            effectAtPilot.Flash(i + 1, *target);
            effecSpecial.Hold(immortality, i, *target);
            target->healthHandler->Heal(target->healthHandler->currentMaxHp, nullptr);
        }
        co_await WaitOn(VaskTime::gameUITimeInfo, immortalityDuration);
        immortality.Undo();
    }

    float immortalityDuration = 0;
};
SKILL(SACRIFICE, SacrificeSkill)

/// One of the fallen, a player or a computer pilot, comes back beside the skill's owner.
class RaiseDeadSkill final : public PilotActiveSkill {
public:
    RaiseDeadSkill() : PilotActiveSkill(ActiveSkillType::DEFENSIVE, SkillPriority::MIDDLE) {
        staysActive = true;
        displayIcons = false;
    }

    // The check itself is silent, so the message is shown here. The base class is called in either
    // case and makes the decision.
    bool Trigger(bool forced) override {
        if (!PassedTriggerCheck()) ShowRefusal("T_SKILL_BLOCKED_RAISEDEAD", 1.5f);
        return PilotActiveSkill::Trigger(forced);
    }

private:
    // The raised pilot is held in place for as long as the particle effect lasts, or for the
    // default of one second if there is no such effect.
    void PostInitialization() override {
        if (const auto* particles = EffectTemplate(0) ? EffectTemplate(0)->Get<engine::ParticleSystem>() : nullptr) effectTime = particles->duration;
    }

    bool PassedTriggerCheck() override { return !WingmanManager::Instance()->deadWingmanAircrafts.empty(); }
    Wingmen GetTargetForSkill() override { return {skilledWingman}; }

    Vec3 CalculatedOffset() const {
        const Vec3 place = skilledWingman->object->Position() - BattleArea::Instance()->object->Position();
        return {place.x < 0 ? -2 : 2, place.y > 0 ? -2 : 2, 0};
    }

    void ApplyEffect(const Wingmen&) override {
        WingmanManager& squad = *WingmanManager::Instance();
        // Only the name of the chosen pilot is used further on; the aircraft placed below is the
        // one that SpawnWingman returns.
        const Ref<Wingman> fallen = VaskUtil::ChooseRandomly(squad.deadWingmanAircrafts);
        if (!fallen) return;
        const Vec3 place = skilledWingman->object->Position() + CalculatedOffset();
        effectAtPilot.Flash(0, *skilledWingman, RelativeHeight::UNDER);
        if (effectAtPilot.IsShown(0)) effectAtPilot.ObjectAt(0)->SetPosition(place);

        // `setSpawnHp` is false, otherwise the pilot's health would be multiplied by PilotSystem::healthModifier a second time.
        Wingman* raised = squad.SpawnWingman(fallen->wingmanName, -1, true, false);
        if (!raised) return;
        PlaySound(SoundFxLabel::PilotSystemSacrifice);
        // The object and its motion handler get the same place, so that the two do not disagree
        // about where the aircraft is.
        raised->object->SetPosition(raised->motionHandler->realPosition = place);
        if (raised->isPlayer) raised->motionHandler->UnregisterCurrentBaseMotion();         // cancels a player's flight into view
        else raised->ReviveThisWingman(true);
        if (raised->wingmanName == WINGMAN_NAME::DORRAN_QUILL || raised->wingmanName == WINGMAN_NAME::VARRO_KETTEL) Start(HandOverLead());
        Start(HoldInPlace(raised, effectTime));
    }

    // The timeline is held during the wait and also during the exchange, because Undo comes last.
    static Routine HandOverLead() {
        Changes hold;
        hold.HoldTimeline();
        co_await WaitOn(VaskTime::levelExecution, 1);
        WingmanManager::Instance()->ExchangeLeader(nullptr);
        hold.Undo();
    }

    // The block is a local of the routine, so it lasts through the wait and ends with the routine,
    // without an explicit release.
    static Routine HoldInPlace(Ref<Wingman> raised, float seconds) {
        const engine::Block stillness = raised->Hold(Freedom::MOVE);
        co_await WaitOn(VaskTime::levelExecution, seconds);
    }

    float effectTime = 1;
};
SKILL(RAISE_DEAD, RaiseDeadSkill)

} // namespace Vask
