/*
 * Proves passive skills from tables: a row pairs a skill label with a predicate that looks for the
 * effect and, where needed, an action that brings it about, and the rows go one at a time to
 * Prove. The predicates read the fixture's owner, comrade, skill and foes when they are called,
 * not when the table is built, so these members must be set by then. Two tests use no table: they
 * open a scene, set or spawn aircraft themselves and step time to see how auras reach pilots who
 * come late or come back.
 */
#include "skills/SkillProof.h"

#include "core/types/SkillLabel.h"
#include "flow/game/GameController.h"
#include "save/statistics/ScoreCalculator.h"
#include "skills/pilot/PilotSystem.h"
#include "units/contacts/Attractor.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/WeaponHandler.h"

using namespace Vask;

namespace {

using enum SkillLabel;

class PassiveSkills : public SkillProof {
protected:
    // The last comparison is an equality, so the comrade is checked either way: without forAll it
    // must not gain more than 0.01, with forAll it must. A gain of 0.3 for the owner and 0 for the
    // comrade passes Raises("damage") but fails Raises("damage", true).
    std::function<bool()> Raises(std::string value, bool forAll = false) {
        return [=, this] { return Gain(value) > 0.01f && (Gain(value, comrade) > 0.01f) == forAll; };
    }
    // Stops without a word after 400 hits, so the caller's own check has to reveal that isDone
    // never came true.
    void HitUntil(const std::function<bool()>& isDone, Aircraft* predator, Aircraft* victim) {
        for (int i = 0; i < 400 && !isDone(); ++i) {
            // One point of healing goes against each hit of 1, so that a death or a triggered
            // skill is not merely the sum of many small hits.
            victim->healthHandler->Heal(1, nullptr);
            Hit(predator, victim, 1);
        }
    }
};

TEST_F(PassiveSkills, Buffs) {
    // The reset makes both readings below start from the same weapon state; without it the second
    // would build on the upgrade of the first.
    const auto timeOfUpgrade = [&] {
        owner->weaponHandler->ResetWeapons();
        owner->weaponHandler->UpgradeWeapons();
        return owner->weaponHandler->GetWeaponTimer();
    };
    // ACTIVE_COOLDOWN counts down from 60, so an ability value of 15 must give 45. MEDAL_DROP is
    // the row in which a fall, not a rise, is the success.
    const SkillRow rows[] = {
        {DAMAGE_BOOST, Raises("damage")},
        {SPEED_BOOST, Raises("speed")},
        {FIRERATE, Raises("fire rate")},
        {DODGE, Raises("dodge chance")},
        {CRIT_CHANCE, Raises("critical chance")},
        {LUCK, [&] { return std::abs(skill->chance - skill->abilityValue) < 0.001f; }},
        {ACTIVE_COOLDOWN, [&] { return owner->pilotClass->GetCurrentGlobalCooldown() == 60 - skill->abilityValue; }},
        {POWER_UP_DROP_RATE, [&] { return Gain("drop rate") > 0; }},
        {MEDAL_DROP, [&] { return Gain("medal roll") < 0; }},
        {TREASURE_HUNTER, [&] { return Gain("rare drops") > 0; }},
        {RESPAWN_TIME, [&] { return Game()->respawnTimeDecrease == skill->abilityValue; }},
        {POWERUP_DURATION, [&] {
             // Measures with the skill on, then off, and expects the difference to be the ability
             // value. Enabling it again lets the predicate be called repeatedly.
             const float longer = timeOfUpgrade();
             skill->Disable();
             const float plain = timeOfUpgrade();
             skill->Enable();
             return std::abs(longer - plain - skill->abilityValue) < 0.01f;
         }},
    };
    for (const SkillRow& row : rows) Prove(row);

    // These two skills are judged against a scene opened with "none". The figures are copied as
    // plain numbers, so they stay usable whatever happens to these aircraft later.
    OpenWith("none");
    const int lives = Game()->initialPlayerLives;
    const float ofPlayer = PlayerPlane()->healthHandler->hp, ofHarlan = PlaneOf(WINGMAN_NAME::HARLAN_ASHVALE)->healthHandler->hp;
    // Current health serves as the baseline for a maximum, so both aircraft must be unhurt when
    // measured. With 100 and an ability value of 1.5 the owner needs exactly 150.
    Prove({HEALTH_BOOST, [&] { return owner->healthHandler->currentMaxHp == (owner->isPlayer ? ofPlayer : ofHarlan) * skill->abilityValue; }});
    Prove({EXTRA_LIVES, [&] { return Game()->initialPlayerLives == lives + 1; }});
}

TEST_F(PassiveSkills, Auras) {
    // Aims at 20 health left, for instance by 80 damage from 100, which is the mark that
    // comradeIsHealed must see exceeded.
    const auto hurtComrade = [&] { comrade->healthHandler->ForcedDamage(comrade->healthHandler->hp - 20, true); };
    const auto comradeIsHealed = [&] { return comrade->healthHandler->hp > 20; };
    const SkillRow rows[] = {
        {DASH, [&] { return PilotSystem::Instance()->IsDashReady(0); }},
        {DEAD_AIM, Raises("critical chance", true)},
        {AURA_DAMAGEREDUCTION, Raises("damage reduction", true)},
        {REPAIR, comradeIsHealed, hurtComrade},
        {COURAGE, Raises("damage", true), [&] { HitUntil([&] { return skill->isActive; }, owner, bigFoe); }},
        {AURA_BLOOD, comradeIsHealed,
         [&] {
             // The wound must come before the hits; dealt after the skill has begun, it could wipe
             // out the healing that the row looks for.
             hurtComrade();
             HitUntil([&] { return skill->isActive; }, comrade, bigFoe);
         }},
    };
    for (const SkillRow& row : rows) Prove(row);
}

TEST_F(PassiveSkills, AnAuraIsSeenWhenItBeginsAndWhenSomebodyComesBack) {
    OpenWith("harlan=aura_damagereduction");
    const auto shows = [](const Wingman* wingman) {
        for (const SceneObject& child : wingman->object->Children())
            if (child.IsActive() && child.name.Text().starts_with("AuraDamagereduction")) return true;
        return false;
    };
    owner = PlayerPlane();
    comrade = PlaneOf(WINGMAN_NAME::IVRA_TELFORD);
    Step(2);
    EXPECT_TRUE(shows(owner) && shows(comrade));
    // The first glow has to vanish from both aircraft, or the checks after the kill could mistake
    // it for a new one.
    StepUntil([&] { return !shows(owner) && !shows(comrade); }, 5);
    Kill(owner);
    StepUntil([&] { return owner->state == WingmanState::RESPAWNING; });
    EXPECT_TRUE(shows(owner));
    EXPECT_FALSE(shows(comrade));
}

TEST_F(PassiveSkills, WhoJoinsLaterHasTheAuraAsAllOthers) {
    OpenWith("dead_aim", {.wingmen = 1});
    StepSeconds(1);
    const WINGMAN_NAME late = WINGMAN_NAME::TAMSIN_LARKIN;
    // Each round ends with a kill, so the first spawn brings a new pilot and the second brings the
    // same one back.
    for (const char* when : {"new", "back"}) {
        RunEvent(engine::ToText("EventData_WingmanSpawn: {wingmanID: ", int(late), ", spawnPositionID: -1}"));
        StepSeconds(1);
        EXPECT_EQ(PlaneOf(late)->shootingHandler->criticalHitModifier, PlaneOf(WINGMAN_NAME::HARLAN_ASHVALE)->shootingHandler->criticalHitModifier) << when;
        Kill(PlaneOf(late));
        StepSeconds(1);
    }
}

TEST_F(PassiveSkills, OfAircraft) {
    // The big foe must stay unhurt, which shows that the effect is limited to small aircraft.
    const auto smallFoeIsHurt = [&] { return IsHurt(smallFoe) && !IsHurt(bigFoe); };
    // AIRCRAFT_FIRETRAIL needs movement: from x = 3 the player is steered to 0, from x = 2 to 5,
    // so the way is more than 2 long in either case.
    const SkillRow rows[] = {
        {AIRCRAFT_CRIT, Raises("critical chance")},
        {AIRCRAFT_DAMAGEREDUCTION, Raises("damage reduction")},
        {AIRCRAFT_LUCK, [&] { return std::abs(skill->chance - skill->abilityValue) < 0.001f; }},
        {AIRCRAFT_COOLDOWN, [&] { return Gain("cooldown") < -1; }},
        {AIRCRAFT_POWERUP, [&] { return skill->isActive; }},
        {AIRCRAFT_POISON, smallFoeIsHurt},
        {AIRCRAFT_CORRUPTION, smallFoeIsHurt},
        {AIRCRAFT_FIRETRAIL, [&] { return Gain("shots in flight") >= 2; },
         [&] { Steer({PlayerPlane()->object->Position().x > 2 ? 0 : 5, -2}); }},
        {AIRCRAFT_INSTADEATH, [&] { return smallFoe->healthHandler->IsDead() && !bigFoe->healthHandler->IsDead(); },
         [&] {
             // Both foes get the same treatment, up to 400 healed hits, and only the small one may
             // die of it.
             for (Aircraft* foe : {bigFoe, smallFoe}) HitUntil([&] { return foe->healthHandler->IsDead(); }, owner, foe);
         }},
        {AIRCRAFT_COMBOKILLER, [&] { return bigFoe->healthHandler->hp == 5000 - 120; },
         [&] {
             // The combo is built up to 7 before the blow, because the row expects 100 damage to
             // cost 120 and leave 4880 of 5000.
             ScoreCalculator::Instance()->ResetScoreMultiplier();
             while (ScoreCalculator::Instance()->GetCurrentCombo() < 7) ScoreCalculator::Instance()->AddScore(1, ScoreCalculator::WHOLE_STEP);
             Hit(owner, bigFoe, 100);
         }},
        {.label = AIRCRAFT_SCAVENGER,
         .noticed = [&] { return owner->object->FindInChildren("AircraftScavengerEffect", engine::ActiveOnly) != nullptr; },
         .setOff = [&] { PlayerPlane()->attractor->onCollect(); },
         .onlyForPlayers = true},
    };
    for (const SkillRow& row : rows) Prove(row);
}

} // namespace
