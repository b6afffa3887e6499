/*
 * Lets a pilot seize an enemy aircraft, use it as a second gun and finally destroy it.
 * PassedTriggerCheck leaves the enemy it found in closestEnemy; ApplyEffect picks it up there,
 * takes it out of its formation, hands it to the drone and ties its speed and trigger to the
 * owner's. While it is held, its own updates drive DoOnDroneUpdate, which turns it and draws the
 * strings. A new use, the owner's death and the puppet's return to its pool all end in Release,
 * which undoes what is registered in spell and leaves the last steps to a delayed routine.
 */
#include "audio/Sounds.h"
#include "core/time/VaskTime.h"
#include "core/types/SkillLabel.h"
#include "core/types/SkillTypes.h"
#include "core/types/SoundFxLabel.h"
#include "engine/draw/LineRenderer.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "hud/labels/CombatInfoSpriteCollection.h"
#include "hud/labels/DisplayInfoLabel.h"
#include "motion/MotionHandler.h"
#include "motion/formations/SubFormation.h"
#include "save/statistics/RunStatisticsManager.h"
#include "skills/debuffs/DebuffHandler.h"
#include "skills/effects/LightningBranch.h"
#include "skills/pilot/PilotActiveSkill.h"
#include "skills/procs/ProcTools.h"
#include "skills/tools/ParkedRing.h"
#include "units/drones/Drone.h"
#include "units/health/HealthHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "weapons/guns/ShootBehaviours.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/guns/WeaponHandler.h"
#include "weapons/guns/WeaponSlot.h"
#include "wingmen/Wingman.h"
#include "world/camera/ALTITUDE.h"
#include "world/layers/LayerManager.h"

namespace Vask {

/// The nearest enemy aircraft becomes a puppet of the skill's owner: it flies ahead of the leader on strings of lightning, and
/// fires when the owner fires. It is destroyed when the owner takes another puppet, or dies. Modifier in the skill's record: the
/// puppet's hit points.
class PuppeteerSkill final : public PilotActiveSkill {
public:
    PuppeteerSkill() : PilotActiveSkill(ActiveSkillType::DEFENSIVE, SkillPriority::MIDDLE) {}

private:
    static constexpr float LIGHTNING_SPREAD = 0.5f;

    static ActiveBattleParticipants& Participants() { return *GameController::Instance()->activeBattleParticipants; }

    // The drone and the strings are made once and serve one puppet after another. The drone starts
    // without an aircraft; ApplyEffect gives it one and Release takes it away again.
    void PostInitialization() override {
        Wingman& owner = *skilledWingman;
        drone = std::make_unique<Drone>(DroneSetup{.host = &owner, .rendererReference = &owner, .faction = owner.faction, .altitude = owner.altitude,
                                                   .shootingStyle = ShootingStyle::LINKED2LEADER, .followStyle = FollowStyle::PUPPET_TO_LEADER});
        drone->DespawnOnPlayerDespawn();
        owner.onDeath.Add(this, &PuppeteerSkill::Release);
        if (Ref signs = GlobalController::Instance()->combatInfoSpriteCollection) signs->AddSkillSpriteCollection(skillLabel, currentBuffIcon);
        for (auto& string : strings) {
            SceneObject* made = MakeParked("Prefabs/PilotSystem/PuppetString");
            string = std::make_unique<LightningBranch>(made ? made->Get<engine::LineRenderer>() : nullptr, Vec2(0), Vec2(0), 1.0f);
            int top = 0, bottom = 0;
            if (made) stringRenderers.Add(LayerManager::SetupBaseRenderers(made, top, bottom));
        }
        HideStrings();
    }

    // ---- choosing a puppet

    Wingmen GetTargetForSkill() override { return {skilledWingman}; }

    // Asked when an enemy is chosen and again when the effect starts, because the enemy may have
    // died or changed sides in between. A null reference is refused too.
    bool MayTake(const Ref<Aircraft>& enemy) const { return enemy && !enemy->alreadyDeadOrGone && enemy->faction != skilledWingman->faction; }

    // Keeps the nearest enemy on the owner's altitude, measured in x and y only. With enemies at
    // 5, 3 and 3 units, the first one at 3 is kept, since an equal distance does not replace it.
    // The field is cleared first, so a failed check leaves no find from an earlier one. Immune
    // enemies are passed over however near they are.
    bool PassedTriggerCheck() override {
        const Wingman& owner = *skilledWingman;
        const auto distance = [&](const Ref<Aircraft>& enemy) { return glm::distance(Vec2(enemy->object->Position()), Vec2(owner.object->Position())); };
        closestEnemy = nullptr;
        for (const auto& target : Participants().GetEnemiesForFactionOnAltitude(owner.faction, owner.altitude, false)) {
            const Ref<Aircraft> enemy = target.As<Aircraft>();
            if (!MayTake(enemy)) continue;
            if (enemy->m_Immunities.m_PuppetImmunity) ShowImmunity(*enemy);
            else if (!closestEnemy || distance(enemy) < distance(closestEnemy)) closestEnemy = enemy;
        }
        if (!closestEnemy) ShowRefusal("T_SKILL_BLOCKED_PUPPETEER", 0.25f);
        return bool(closestEnemy);
    }

    // No label is taken while IsOnlyAsked() is true, so the check can then run without showing
    // anything. The icon's distance below the enemy follows the altitude: at a scale of 0.5 it is
    // 0.375 units.
    void ShowImmunity(const Aircraft& enemy) const {
        if (DisplayInfoLabel* label = IsOnlyAsked() ? nullptr : DisplayInfoLabel::Take(FXPoolDict::Display_InfoIcon))
            label->SetupLabel({.sprite = currentBuffIcon, .isForbidden = true, .showTime = 0.25f}, enemy.object->Position() - Vec3(0, 0.75f * AltitudeScale(), 0));
    }

    // ---- taking over the puppet

    void ApplyEffect(const Wingmen&) override {
        // Emptying the field means that one find serves for one use; another call without a new
        // check gets null and stops at the next line.
        const Ref<Aircraft> enemy = std::exchange(closestEnemy, nullptr);
        if (!MayTake(enemy) || skilledWingman->alreadyDeadOrGone) return;
        // Must come before the assignments below: Release still needs the faction, rotation and
        // health saved for the former puppet, and it undoes spell, which is about to be filled for
        // the new one.
        Release();
        puppet = enemy;
        previousFaction = puppet->faction;
        // Local angles are relative to the parent, so they are read before SetParent moves the
        // aircraft elsewhere.
        previousRotation = puppet->object->LocalAngles();
        // The aircraft leaves the participants before the drone takes it, and joins them again as
        // a spawn afterwards. That is why Release takes it out with DeRegisterAsSpawn.
        Participants().DeRegister(puppet.Get());
        if (puppet->subFormation) puppet->subFormation->UnlockFromFormation(puppet.Get());
        puppet->object->SetParent(SkillObjectParent(), engine::KeepWorld);
        drone->SetNewAircraft(puppet.Get());
        Participants().RegisterAsSpawn(puppet.Get(), true);
        puppet->onReturnToPool.Add(this, &PuppeteerSkill::ResetFormerPuppetOnDeath);
        puppet->DoOnUpdate.Add(this, &PuppeteerSkill::DoOnDroneUpdate);

        // The maximum has to be read before SetSpawnHP replaces it. With a Value(0) of 300, an
        // enemy whose maximum is 1000 becomes a puppet with 300 points, and the 1000 is kept for
        // Release.
        originalHealth = puppet->healthHandler->currentMaxHp;
        puppet->healthHandler->SetSpawnHP(Value(0), Value(0));
        TakeControls(*puppet->motionHandler);
        TakeGuns(*puppet);
        effectAtPilot.Hold(spell, 0, *puppet, RelativeHeight::UNDER);
        HoldSound(spell, SoundFxLabel::PilotSkill_Puppeteer, *skilledWingman);
    }

    void TakeControls(MotionHandler& motion) {
        // The lambda copies the speed at this moment, so this line must stay above the one that
        // writes the owner's speed.
        spell.OnUndo(Ref(&motion), [speed = motion.baseSpeed](MotionHandler& same) { same.baseSpeed = speed; });
        motion.motionHasEnded = false;
        motion.ResetRelativeMotion(true);
        motion.baseSpeed = skilledWingman->motionHandler->baseSpeed;
        motion.speedModifier = skilledWingman->motionHandler->speedModifier;
    }

    // The puppet's new behaviour is built on the owner's shooting handler, which is how the two
    // come to fire together. The undo step holds a share of the behaviour, so the pointer by which
    // it is unregistered is still valid then.
    void TakeGuns(Aircraft& aircraft) {
        const auto trigger = std::make_shared<WingmanBaseShootingBehaviour>(skilledWingman->shootingHandler.Get());
        aircraft.shootingHandler->ImmediateBehaviourChange(trigger);
        aircraft.shootingHandler->SetNewActivationDelay(0, false);
        spell.OnUndo(aircraft.shootingHandler, [trigger](ShootingHandler& same) { same.UnregisterSpecificBehaviour(trigger.get()); });
        for (const Ref<WeaponSlot>& slot : aircraft.weaponHandler->weaponSlots)
            for (const Ref<Weapon>& weapon : slot->weapons) {
                if (!weapon) continue;
                // Registered for each weapon before the `continue` below, because weapon movement
                // is switched off even for aircraft that keep their own reload time. The reload
                // time is copied now; shotsPerBurst is read when the step runs.
                spell.OnUndo(weapon, [reloadTime = weapon->weaponReloadTime](Weapon& same) {
                    same.UpdateWeaponValues(reloadTime, same.shotsPerBurst, nullptr);
                    same.ResetBurstReloadTime();
                    same.ToggleWeaponMovement(true);
                });
                weapon->ToggleWeaponMovement(false);
                // Such aircraft keep their own rhythm and initial delay. The others get the short
                // reload time and no initial delay.
                if (aircraft.alwaysUseOwnReloadTime) continue;
                weapon->SetResetReloadTime(0.3f);
                weapon->initialShootingDelayTimer = 0;
            }
    }

    void DoOnDroneUpdate(Aircraft* aircraft) {
        constexpr float turnRate = 540;     // degrees a second, to turn the enemy round
        Vec3 angles = aircraft->object->LocalAngles();
        // At 60 frames a second this is 9 degrees a frame, so an enemy that faces the other way,
        // at 180 degrees, is turned round in 20 frames, a third of a second.
        angles.z = engine::MoveTowardsAngle(angles.z, 0, turnRate * aircraft->timeRef->deltaTime);
        aircraft->object->SetLocalAngles(angles);

        if (!skilledWingman->isVisible) return HideStrings();           // the level hides the owner, or a ghost replaces it
        // Two strings are drawn if the aircraft has debuff offsets, otherwise a single one without
        // offset. At a scale of 0.8 the two lie at -0.4 and 0.4.
        const bool isWide = !aircraft->debuffHandler->m_DebuffOffsetArray.empty();
        const float scale = AltitudeScale();
        for (std::size_t i = 0; i < (isWide ? 2 : 1); ++i) {
            strings[i]->offset = isWide ? (i == 0 ? -scale : scale) * LIGHTNING_SPREAD : 0;
            strings[i]->UpdateSimpleLightningLine(*skilledWingman->object, *aircraft->object, scale, 1, 0.333f);
        }
        LayerManager::SortRelative(stringRenderers, skilledWingman.Get(), RelativeHeight::UNDER, RelativeHeight::SAME);
    }

    // ---- letting the puppet go

    void ResetFormerPuppetOnDeath(Aircraft*) { Release(); }

    // Can be called without a puppet, as happens at the first use. The field is emptied before
    // anything else, so a call that arrives during the work below finds no puppet and returns
    // early.
    void Release() {
        const Ref<Aircraft> former = std::exchange(puppet, nullptr);
        spell.Undo();
        HideStrings();
        if (!former) return;
        // The handlers come off before the damage is dealt, since the aircraft's death could
        // otherwise lead back into this method. It also keeps a reused aircraft from calling this
        // skill.
        former->onReturnToPool.Remove(this, &PuppeteerSkill::ResetFormerPuppetOnDeath);
        former->DoOnUpdate.Remove(this, &PuppeteerSkill::DoOnDroneUpdate);
        drone->SetNewAircraft(nullptr);
        HealthHandler& health = *former->healthHandler;
        // A puppet that is still alive loses all the points it has left. The test for a kill comes
        // afterwards, so it covers this case as well as a puppet that was shot down earlier.
        if (!former->alreadyDeadOrGone) health.ForcedDamage(health.hp, false);
        if (health.hp <= 0) CountAsKill(*former);
        // Brings back the enemy's own maximum, which the puppet's hit points had replaced, and
        // leaves the current health as it is.
        health.SetSpawnHP(health.hp, originalHealth);
        Participants().DeRegisterAsSpawn(former.Get());
        // The routine gets copies of the saved values, because a new puppet may overwrite the
        // fields during the wait.
        GameController::Instance()->Start(DelayedResetOfFormerPuppet(former, previousFaction, previousRotation));
    }

    // Counts the puppet as the owner's kill, whoever has shot it down, because it was an enemy.
    void CountAsKill(Aircraft& former) {
        Ref statistics = GameController::Instance()->runStatisticsManager;
        if (!statistics) return;
        // The statistics have to see the death of an enemy, so the former faction is set just for
        // the report. The lasting change of sides follows in DelayedResetOfFormerPuppet.
        const FACTION side = std::exchange(former.faction, previousFaction);
        dmgInfo.SetInfo(skilledWingman.Get(), &former, "Puppeteer", false);
        dmgInfo.m_IsActiveAbility = true;
        statistics->SomethingDied(&dmgInfo);
        former.faction = side;
    }

    // Waits until the wreck has come down, then gives it back to its side and formation, which can use it again.
    static Routine DelayedResetOfFormerPuppet(Ref<Aircraft> former, FACTION faction, Vec3 rotation) {
        co_await Seconds(4);
        if (!former || !former->alreadyDeadOrGone) co_return;       // the pool has reused the aircraft
        former->ChangeSides(faction);
        former->object->SetLocalAngles(rotation);
        // An aircraft without a formation keeps its present parent and altitude.
        if (const Ref<SubFormation> row = former->subFormation) {
            former->object->SetParent(row->object, engine::KeepWorld);
            former->SetNewAltitude(ALTITUDE::GetEnumFromAltitude(row->altitude), true, true);
        }
    }

    // A width of zero hides the lines but keeps the objects for the next puppet. A string whose
    // prefab could not be made has no line and is skipped.
    void HideStrings() const {
        for (const auto& string : strings)
            if (string->line) string->line->SetWidth(0);
    }

    std::unique_ptr<Drone> drone;
    std::array<std::unique_ptr<LightningBranch>, 2> strings;        // left and right
    RendererTable stringRenderers;
    Ref<Aircraft> closestEnemy;         // found by the last PassedTriggerCheck
    Ref<Aircraft> puppet;
    Changes spell;                      // changes to the puppet, until it is let go
    DamageInfo dmgInfo;                 // reports the puppet's death to the statistics
    // This and the next two fields describe the enemy as it was before the takeover, and mean
    // something only while there is a puppet.
    FACTION previousFaction{};
    Vec3 previousRotation{0};
    float originalHealth = 0;
};
SKILL(PUPPETEER, PuppeteerSkill)

} // namespace Vask
