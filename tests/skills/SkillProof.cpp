/*
 * Takes one skill through four stages of a fight and checks after each that the measured values
 * are back where they were. Prove does this once for a computer pilot and once for the player.
 * Begin opens the battle and stores in `before` what is measured with the skill off, so it has to
 * come before the first SetOff. Each stage then sets the skill off, disturbs it in its own way and
 * ends in ExpectAllAsBefore, which measures anew and compares. The stages share owner, comrade and
 * skill, which FindSquad fills, and the foes and projectile count, which SetOff renews.
 */
#include "skills/SkillProof.h"

#include "audio/MixerSnapshotManager.h"
#include "core/time/VaskTime.h"
#include "core/types/SkillTypes.h"
#include "flow/game/GameController.h"
#include "level/timeline/LevelExecutionManager.h"
#include "missions/drops/DropManager.h"
#include "motion/MotionHandler.h"
#include "skills/pilot/SkillTrial.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/pool/ProjectilePool.h"
#include "weapons/shots/Projectile.h"
#include "wingmen/DodgeAbility.h"
#include "wingmen/WingmanManager.h"

namespace Vask {

void SkillProof::OpenWith(const std::string& skills, BattlePlan plan) {
    // The lambda keeps a copy of the old `prepare`, since the assignment replaces it. The skills
    // are read first, so the plan's own preparation can already change their records.
    plan.prepare = [skills, more = plan.prepare] {
        EXPECT_TRUE(SkillTrial::current->Read(skills));
        if (more) more();
    };
    Open(plan);
}

void SkillProof::Prove(const SkillRow& row) {
    for (const bool forPlayer : {false, true}) {
        if (row.onlyForPlayers && !forPlayer) continue;
        SCOPED_TRACE(engine::ToText(row.label, forPlayer ? " of the player" : " of a computer pilot"));
        // An exception, such as the one from FindSquad, becomes a failure of this pilot only, and
        // the loop goes on with the other one.
        EXPECT_NO_THROW(ProveFor(row, forPlayer));
    }
}

void SkillProof::ProveFor(const SkillRow& row, bool forPlayer) {
    Begin(row, forPlayer);

    SetOff(row);
    RunOut(row);
    ExpectAllAsBefore("when it has run out");

    // Sets the skill off a second time while the first is still at work. An effect that is applied
    // twice but taken back once would be left over in the comparison.
    SetOff(row);
    if (skill->skillType != SkillType::PASSIVE) skill->Trigger(true);
    skill->Enable();
    RunOut(row);
    ExpectAllAsBefore("after twice at once");

    SetOff(row);
    Kill(owner);
    StepSeconds(1);
    Revive();
    RunOut(row);
    ExpectAllAsBefore("after its owner's death");

    // Leaves the level without RunOut, while the skill may still be at work. The squad has to be
    // looked up again in the new level, but `before` still holds the values of the first one.
    SetOff(row);
    BeginAgain();
    FindSquad(row, forPlayer);
    ExpectAllAsBefore("in the next level");
}

void SkillProof::Begin(const SkillRow& row, bool forPlayer) {
    OpenWith(engine::ToText(forPlayer ? "" : "harlan=", row.label));
    FindSquad(row, forPlayer);
    before = MeasureWithSkillOff();
}

void SkillProof::FindSquad(const SkillRow& row, bool forPlayer) {
    owner = forPlayer ? PlayerPlane() : PlaneOf(WINGMAN_NAME::HARLAN_ASHVALE);
    comrade = PlaneOf(WINGMAN_NAME::IVRA_TELFORD);
    skill = owner->pilotClass->GetSpecificSkill(row.label);
    // Throws instead of noting a failure, because the lines after it and all later stages use the
    // skill.
    if (!skill) throw std::runtime_error("the skill was not made");
    if (skill->skillType == SkillType::ACTIVE) owner->pilotClass->SetCooldownTimer(1000);       // so that the computer does not set it off
    StepSeconds(2);
}

void SkillProof::SetOff(const SkillRow& row) {
    if (!owner->isPlayer) PlayerPlane()->healthHandler->Heal(1000, nullptr);        // the small foe rams the leader each time
    const Vec2 place(owner->object->Position());
    bigFoe = SpawnTarget("Bomber", place + Vec2(0, 4.5f));
    bigFoe->healthHandler->SetHP(5000, 5000);
    bigFoe->aircraftAttributes.hardMod = 1;             // with 1, ramming kills it; otherwise it would ram all pilots in turn
    smallFoe = SpawnTarget("Dart", place + Vec2(-1.6f, 0.8f));
    StepSeconds(0.5f);
    // Counts inactive projectiles too, so those waiting in the pool are included. It has to happen
    // before the skill goes off, as RunOut expects the same number and so notices when more had to
    // be made.
    projectilesMade = engine::FindAllAnywhere<Projectile>(engine::WithInactive).size();

    // Active skills share the cooldown of their pilot, others have one of their own.
    if (skill->skillType == SkillType::ACTIVE) owner->pilotClass->SetCooldownTimer(0);
    else skill->SetCooldownTimer(0);
    if (row.setOff) row.setOff();
    else EXPECT_TRUE(skill->skillType != SkillType::ACTIVE || skill->Trigger(false));
    if (skill->skillType == SkillType::ACTIVE) owner->pilotClass->SetCooldownTimer(1000);
    StepUntil(row.noticed, 20);
}

void SkillProof::RunOut(const SkillRow& row) {
    // Ends the steering and firing that a row may have begun in setOff or noticed.
    StopSteering();
    HoldFire(false);
    // A skill without a duration has no end to wait for. For one of 8 seconds this waits 13 at the
    // most.
    if (skill->duration > 0) StepUntil([&] { return !skill->isActive; }, skill->duration + 5);
    StepSeconds(row.aftermath + 0.1f);
    EXPECT_EQ(engine::FindAllAnywhere<Projectile>(engine::WithInactive).size(), projectilesMade) << "the pool had too few projectiles";
    // Removes the foes of this round, as the next SetOff brings new ones.
    KillEnemies();
    StepSeconds(3);
}

void SkillProof::Revive() {
    // A computer pilot has to be called back, while for the player it is enough to wait.
    if (!owner->isPlayer) WingmanManager::Instance()->RespawnWingman(nullptr, false);
    StepUntil([&] { return !owner->alreadyDeadOrGone && owner->state == WingmanState::ACTIVE && State() == GameState::GAMEPLAY; });
    StepSeconds(4);
}

void SkillProof::Hit(Aircraft* predator, Aircraft* victim, float damage) {
    // The info is a member, so the address given to DealDamage stays valid after this method has
    // returned.
    hit.SetInfo(predator, victim, static_cast<Projectile*>(nullptr), damage);
    victim->healthHandler->DealDamage(damage, &hit, false);
}

// ---- what skills change

SkillProof::Values SkillProof::Measure() const {
    const GameController& game = *Game();
    // Everything is kept as a float so that one comparison fits all: a bool counts as 0 or 1, the
    // sound mix as the number of its snapshot.
    Values values = {
        {"enemies may fire", game.IsShootingForRestAllowed()},
        {"friends may fire", game.IsShootingForWingmanAllowed()},
        {"timeline held", game.levelExecutionManager->GetExecutionIsBlocked()},
        {"time scale", VaskTime::gameplayAndFX.GetTimeScale()},
        {"sound mix", float(MixerSnapshotManager::Instance()->currentSnapshotType)},
        {"drop rate", game.dropManager->dropRateModifier},
        {"rare drops", game.dropManager->rareDropChanceModifier},
        {"medal roll", game.dropManager->medalDropChanceModifier},
        {"first lives", game.initialPlayerLives},
        {"shots in flight", ProjectilePool::Instance()->projectilesInUse().size()},
    };
    for (const Wingman* wingman : WingmanManager::Instance()->GetLevelWingmen()) {
        const Values own = {
            {"damage", wingman->shootingHandler->damageModifier},
            {"fire rate", wingman->shootingHandler->shootingRateModifier},
            {"critical chance", wingman->shootingHandler->criticalHitModifier},
            {"critical damage", wingman->shootingHandler->criticalMultiplier},
            {"guns blocked", wingman->shootingHandler->IsShootingBlocked()},
            {"speed", wingman->motionHandler->speedModifier},
            {"dodge chance", wingman->dodgeAbility->dodgingChance},
            {"most health", wingman->healthHandler->currentMaxHp},
            {"damage reduction", wingman->healthHandler->damageReceivedMod},
            {"immortal", wingman->healthHandler->isImmortal()},
            {"fire resistance", wingman->m_Immunities.m_FireResistance},
            {"radius", wingman->radius()},
            {"cooldown", wingman->pilotClass->GetCurrentGlobalCooldown()},
            {"skills blocked", wingman->pilotClass->skillsBlocked()},
        };
        // The name of the pilot makes the key unique, as in "speed of " and the name. Gain builds
        // its keys in the same way, so both have to change together.
        for (const auto& [name, value] : own) values[engine::ToText(name, " of ", wingman->wingmanName)] = value;
    }
    return values;
}

// Returns the values without the skill. If the skill ends by itself, this waits for its end, to see that it cleans up by itself.
// Otherwise the skill is switched off for the measurement.
SkillProof::Values SkillProof::MeasureWithSkillOff() {
    // An aura counts as permanent only without a duration; one that lasts 10 seconds is waited for
    // like an active skill.
    const bool isPermanent = skill->skillType == SkillType::PASSIVE || (skill->skillType == SkillType::AURA && skill->duration <= 0);
    if (!isPermanent) {
        if (skill->duration > 0) StepUntil([&] { return !skill->isActive; }, skill->duration + 5);
        return Measure();
    }
    skill->Disable();
    StepSeconds(2);
    const Values values = Measure();
    // Switches the skill on again, because the next stage needs it at work.
    skill->Enable();
    return values;
}

float SkillProof::Gain(const std::string& name, const Wingman* of) const {
    // A value of the level is found under its plain name, as "time scale". Other names, as "fire
    // rate", get the pilot added. A name that fits neither makes `at` throw.
    const std::string key = before.contains(name) ? name : engine::ToText(name, " of ", (of ? of : owner)->wingmanName);
    return Measure().at(key) - before.at(key);
}

void SkillProof::ExpectAllAsBefore(const char* when) {
    for (const auto& [name, value] : MeasureWithSkillOff()) EXPECT_NEAR(value, before.at(name), 1e-3) << name << ", " << when;
}

} // namespace Vask
