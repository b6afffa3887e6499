/*
 * Proves skills that answer to events such as a hit, a kill or low health, and follows some of
 * them through scenes of their own: shields, curses, gamepad rumble, slow motion and stances. The
 * helpers build actions that first make the skill certain to go off and then deal the damage; the
 * predicates compare gains, wounds, shots or health. LossBy deals real damage, so a predicate that
 * calls it changes what it measures, and the order of its conditions matters. Scenes opened by
 * hand must assign the owner, skill or foe that a helper uses before they run it.
 */
#include "skills/SkillProof.h"

#include "core/constants/GeneralIngame.h"
#include "core/time/VaskTime.h"
#include "core/types/SkillLabel.h"
#include "core/types/SkillTypes.h"
#include "database/Database.h"
#include "database/units/WeaponData.h"
#include "engine/input/InputFeed.h"
#include "engine/input/Pad.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "input/Player.h"
#include "input/PlayerInput.h"
#include "skills/active/StanceDanceSkill.h"
#include "skills/debuffs/DebuffHandler.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/pool/ProjectilePool.h"
#include "weapons/shots/Projectile.h"
#include "wingmen/WingmanManager.h"

using namespace Vask;

namespace {

using enum SkillLabel;

class ProcSkills : public SkillProof {
protected:
    // Looks the owner up on each call, so it follows when a test assigns another one.
    HealthHandler& Health() const { return *owner->healthHandler; }
    /// Returns a function that sets the skill's chance to 1 and then calls `cause`, because these tests are not about chance.
    std::function<void()> Surely(std::function<void()> cause) {
        // The cause is copied, but the skill is read only when the function runs, so it must be
        // set by then. Locals that the cause holds by reference must still exist too.
        return [=, this] {
            skill->chance = 1;
            cause();
        };
    }
    // Health is set before the blow, to the maximum if no figure is given. HitOwner(50, 30) thus
    // strikes an owner at 30 with 50, which would be fatal without help.
    std::function<void()> HitOwner(float damage, std::optional<float> fromHealth = {}) {
        return Surely([=, this] {
            Health().SetHP(fromHealth.value_or(Health().currentMaxHp), Health().currentMaxHp);
            Hit(bigFoe, owner, damage);
        });
    }
    // The player's aircraft strikes even when a wingman owns the skill, so the skill must also
    // react to kills by others.
    std::function<void()> PlayerKills() {
        return Surely([this] { Hit(PlayerPlane(), bigFoe, 10000); });
    }
    /// Returns what the owner loses by a hit now; below 0 if it heals.
    float LossBy(float damage, DebuffEffectType element = DebuffEffectType::NONE) {
        // A drop from 100 to 96 gives 4, a rise from 40 to 50 gives -10. The health stays changed,
        // so a second call starts from there.
        const float former = Health().hp;
        blow.SetInfo(bigFoe, owner, static_cast<Projectile*>(nullptr), damage);
        // Written on every call, NONE included, so that the element of an earlier blow cannot
        // linger in the shared member.
        blow.m_ElementalType = element;
        Health().DealDamage(damage, &blow, false);
        return former - Health().hp;
    }
    // Really tries to set the owner alight and then looks for the debuff; an owner without
    // immunity is left burning.
    bool CatchesFire() const {
        DebuffData fire;
        fire.debuffType = DebuffEffectType::FIRE;
        owner->debuffHandler->ApplyDebuff(fire, Vec2(0), bigFoe, Vec3(0), false);
        return owner->debuffHandler->CheckForDebuff(DebuffEffectType::FIRE);
    }
    // Counts by side and not by shooter, so shots of comrades are included.
    static int ShotsOf(FACTION side) {
        return int(std::ranges::count_if(ProjectilePool::Instance()->projectilesInUse(), [=](const auto& shot) { return shot->faction == side; }));
    }

    // A member and not a local of LossBy, so the address handed to DealDamage stays valid after
    // the call.
    DamageInfo blow;
};

TEST_F(ProcSkills, ThatProtect) {
    // Carries the result of the fire hit from the action to the predicate, which runs later: 30
    // fire damage must cost nothing, while a plain hit of 1 still costs 1.
    float loss = 0;
    const auto shieldsAreUp = [&] { return Health().damageShieldIsActive && comrade->healthHandler->damageShieldIsActive; };
    // Where LossBy stands last, the conditions before it keep it from hurting the owner until the
    // skill works. SURVIVAL_INSTINCT lets 4 of 10 through, and BLOOD_SHIELD turns 20 damage into
    // 20 health, so its owner starts at 50 to have room for the gain.
    const SkillRow rows[] = {
        {ELEMENTAL_IMMUNITY, [&] { return loss == 0 && Gain("fire resistance") == 200 && !CatchesFire() && LossBy(1) == 1; },
         Surely([&] { loss = LossBy(30, DebuffEffectType::FIRE); })},
        {SECOND_CHANCE, [&] { return !owner->alreadyDeadOrGone && !IsHurt(owner); }, HitOwner(500)},
        {HARD_SKIN, [&] { return !owner->alreadyDeadOrGone && LossBy(500) == 0; }, HitOwner(500)},
        {SURVIVAL_INSTINCT, [&] { return skill->isActive && std::abs(LossBy(10) - 4) < 0.1f; }, HitOwner(50, 30)},
        {INFENRO, [&] { return skill->isActive && LossBy(10) == -10; }, HitOwner(60, 50)},
        {SHIELD, [&] { return shieldsAreUp() && LossBy(20) == 0; }},
        {BLOOD_SHIELD, [&] { return shieldsAreUp() && LossBy(20) == -20; }, [&] { Health().SetHP(50, Health().currentMaxHp); }},
    };
    for (const SkillRow& row : rows) Prove(row);
}

TEST_F(ProcSkills, NobodyLightsUpWhoDiesAllTheSame) {
    OpenWith(engine::ToText("harlan=", SURVIVAL_INSTINCT, ",ivra=", INFENRO));
    bigFoe = SpawnTarget("Bomber", {0, 4});
    for (const auto& [pilot, label] : {std::pair(WINGMAN_NAME::HARLAN_ASHVALE, SURVIVAL_INSTINCT), {WINGMAN_NAME::IVRA_TELFORD, INFENRO}}) {
        owner = PlaneOf(pilot);
        skill = owner->pilotClass->GetSpecificSkill(label);
        // With no cooldown left the skill is free to go off, and a timer still at 0 after the
        // fatal blow shows that it did not.
        skill->SetCooldownTimer(0);
        HitOwner(1000, 10)();
        EXPECT_TRUE(owner->alreadyDeadOrGone);
        EXPECT_EQ(skill->cooldownTimer(), 0) << engine::ToText(label);
    }
}

TEST_F(ProcSkills, ShieldsTakeOneHitEachAndComeAgainWhenAllAreGone) {
    OpenWith("shield");
    const PilotSkill& shields = *PlayerPlane()->pilotClass->GetSpecificSkill(SHIELD);
    StepUntil([&] { return shields.isActive; });
    Step(2);
    // The skill has to stay active as long as one aircraft keeps its shield, so this is checked
    // before each pair of hits. Of the two hits of 10 the shield takes the first, and the second
    // costs exactly 10.
    for (Wingman* wingman : WingmanManager::Instance()->GetGoodGuys(false, false)) {
        EXPECT_TRUE(shields.isActive);
        for (int i = 0; i < 2; ++i) wingman->healthHandler->DealDamage(10, nullptr, false);
        EXPECT_EQ(wingman->healthHandler->currentMaxHp - wingman->healthHandler->hp, 10);
    }
    EXPECT_FALSE(shields.isActive);
    // No time passes between the fall of the last shield and this wait, so its length can be
    // compared with the full cooldown.
    EXPECT_NEAR(StepUntil([&] { return shields.isActive; }), shields.cooldown, 1.2f);
}

TEST_F(ProcSkills, NothingGlowsWhereACurseHasHiddenAnAircraft) {
    // In the first row the player owns the skill and the glow is sought on the cursed wingman; in
    // the others the cursed aircraft is itself the owner.
    const struct {
        const char* loan;
        SkillLabel label;
        bool isOwnerCursed;
        const char* particles;
    } rows[] = {{"blood_shield", BLOOD_SHIELD, false, "BloodShield"},
                {"lisbet=fire_column", FIRE_COLUMN, true, "Flames"},
                {"lisbet=hell_ring", HELL_RING, true, "HellRingEffect"},
                {"lisbet=aircraft_corruption", AIRCRAFT_CORRUPTION, true, "CorruptionAura"}};
    for (const auto& row : rows) {
        SCOPED_TRACE(row.loan);
        OpenWith(row.loan, {.side = CampaignFaction::AXIS, .wingmen = 1});
        Wingman& cursed = *WingmanManager::Instance()->GetAllActiveWingmen(false).front();
        owner = row.isOwnerCursed ? &cursed : PlayerPlane();
        owner->pilotClass->GetSpecificSkill(row.label)->Trigger(true);
        // An active object is not enough: the particles must be switched on and playing, so an
        // effect that has been stopped counts as unseen.
        const auto isSeen = [&] {
            return std::ranges::any_of(cursed.object->GetAllInChildren<engine::ParticleSystem>(engine::ActiveOnly), [&](const auto* particles) {
                return particles->object->name.Text().starts_with(row.particles) && particles->IsOn() && particles->IsPlaying();
            });
        };
        // The glow should be there before the curse, or its absence afterwards would prove
        // nothing.
        StepUntil(isSeen, 1);
        // Adds the maximum at once, so that a single call is enough to hide the aircraft.
        cursed.IncreaseGhostCounter(GameConstants::GeneralIngame::GHOST_CURSE_MAXIMUM, nullptr);
        StepUntil([&] { return !cursed.isVisible; });
        StepUntil([&] { return !isSeen(); }, 0.5f);
    }
}

TEST_F(ProcSkills, ThatDriveTheFight) {
    // FEAR is looked for on the small foe although the big one is hit, so it has to spread.
    // TIME_STOP compares two clocks within the same frame, which makes the length of the frame
    // irrelevant.
    const SkillRow rows[] = {
        {ADRENALINE, [&] { return Gain("damage") > 0.3f; }, PlayerKills()},
        {BERSERK, [&] { return Gain("fire rate") > 0 && Gain("fire rate", comrade) > 0; }, PlayerKills()},
        {BLOOD_RUSH, [&] { return Gain("critical chance", comrade) > 0; }, PlayerKills()},
        {COMRADES, [&] { return Gain("fire rate", comrade) > 0; }, [&] { Hit(bigFoe, comrade, 1); }},
        {FEAR, [&] { return smallFoe->shootingHandler->shootingRateModifier == 0 || smallFoe->shootingHandler->IsShootingBlocked(); },
         Surely([&] { Hit(owner, bigFoe, 1); })},
        {LIVING_WHIRLWIND, [&] { return Gain("speed") > 0 && LossBy(500) == 0; }},
        {TIME_STOP, [&] { return VaskTime::gameplayAndFX.deltaTime < 0.5f * VaskTime::player.deltaTime; },
         [&] {
             // The kills come from two different aircraft and must add up; the check between them
             // shows that the first alone starts nothing.
             Hit(comrade, smallFoe, 1000);
             EXPECT_FALSE(skill->isActive) << "one kill is not enough";
             Hit(owner, bigFoe, 10000);
         }, 1},
        {SPREAD_OUT, [&] { return Gain("critical chance", comrade) > 0; }},
    };
    for (const SkillRow& row : rows) Prove(row);
}

// The skill Puppeteer makes enemies shoot at their own side, so a frightened enemy may also be hit by weapons of other enemies.
TEST_F(ProcSkills, WhoIsFrightenedStaysSoWhateverWeaponHitsThem) {
    OpenWith(engine::ToText(FEAR));
    bigFoe = SpawnTarget("Bomber", {0, 4});
    // Surely writes to this member, so it must point at the right skill before the call below.
    skill = PlayerPlane()->pilotClass->GetSpecificSkill(FEAR);
    skill->SetCooldownTimer(0);
    Surely([&] { Hit(PlayerPlane(), bigFoe, 1); })();
    // The debuffs pile up on one foe with no time passing, so the fright cannot simply run out.
    // The assertion stops at the first weapon that ends it, since the later ones would find no
    // fright to test.
    for (const WeaponData* weapon : Database::FindItems<WeaponData>()) {
        bigFoe->debuffHandler->ApplyDebuff(weapon->debuffData, Vec2(0), nullptr, Vec3(0), false);
        ASSERT_TRUE(bigFoe->debuffHandler->CheckForDebuff(DebuffEffectType::FEAR)) << weapon->DBItemName;
    }
}

TEST_F(ProcSkills, ThatStrike) {
    const auto bigFoeIsHurt = [&] { return IsHurt(bigFoe); };
    // AIRCRAFT_STONEEXPLOSION wants exactly 10 shots, so no other shot of the owner's side may be
    // in flight then; ICE_SPLINTERS wants at least 12 and tolerates more.
    const SkillRow rows[] = {
        {FIRE_COLUMN, bigFoeIsHurt, [&] { bigFoe->object->SetPosition(owner->object->Position() + Vec3(0, 2.4f, 0)); }},
        {FREEZING_COLD, [&] { return IsHurt(bigFoe) && !bigFoe->alreadyDeadOrGone; },
         [&] {
             // Noted before anybody moves, because the foe is to be put where the owner was and
             // not where it is later.
             const Vec2 place(owner->object->Position());
             StepSeconds(1);
             // Seven to the side and across the middle: an owner at x = 3 sends the player to -4,
             // one at x = 0 to 7.
             Steer(Vec2(PlayerPlane()->object->Position()) + Vec2(place.x > 0 ? -7 : 7, 0));
             StepSeconds(1.5f);
             bigFoe->object->SetPosition(Vec3(place - Vec2(0, 1), 0));
         }, 7},
        {ICE_SPLINTERS, [&] { return ShotsOf(owner->faction) >= 12; }, HitOwner(1)},
        {AIRCRAFT_REVENGE, bigFoeIsHurt, HitOwner(1)},
        {AIRCRAFT_CROWSWARM, bigFoeIsHurt, HitOwner(1)},
        {AIRCRAFT_STONEEXPLOSION, [&] { return ShotsOf(owner->faction) == 10; }, Surely([&] { Hit(owner, bigFoe, 10000); })},
        {AIRCRAFT_LEGACY, [&] { return skill->isActive; }, HitOwner(30, 50)},
    };
    for (const SkillRow& row : rows) Prove(row);
}

TEST_F(ProcSkills, AGhostFiresBesideItsAircraft) {
    // Looks for a shot of the player's side whose shooter exists but is not a wingman. The shooter
    // is tested first, as a shot may have none.
    const auto shotsBeside = [&] {
        return std::ranges::any_of(ProjectilePool::Instance()->projectilesInUse(), [](const auto& shot) {
            return shot->shooter && !shot->shooter.template As<Wingman>() && shot->faction == FACTION::PLAYER;
        });
    };
    Prove({AIRCRAFT_GHOSTCALL, shotsBeside, Surely([&] { HoldFire(); })});
}

TEST_F(ProcSkills, AStormTurnsShotsOnTheirSenders) {
    // This assigns as well as tests: as soon as a shot flies for the owner's side, the big foe's
    // guns are blocked, and the same value is the result.
    const auto hasCaughtOne = [&] { return bigFoe->shootingHandler->forceBlockShooting = ShotsOf(owner->faction) > 0; };
    Prove({BULLET_STORM, hasCaughtOne, [&] {
               HitOwner(1)();
               // The guns are freed again here, since the storm needs enemy shots to turn round.
               bigFoe->shootingHandler->forceBlockShooting = false;
           }, 3});
}

TEST_F(ProcSkills, AStormEndsWithTwoJolts) {
    OpenWith("bullet_storm");
    engine::InputFeed::AttachPad(0, "Pad");
    StepSeconds(1);
    PilotSkill& storm = *PlayerPlane()->pilotClass->GetSpecificSkill(BULLET_STORM);
    storm.Trigger(true);
    // Counting starts only when the storm is over, so rumble from its course is left out.
    StepUntil([&] { return !storm.isActive; });
    int jolts = 0;
    bool grows = false;
    float strength = 0;
    for (int frame = 0; frame < 30; ++frame, Step()) {
        const float former = std::exchange(strength, engine::Pad::InSlot(0)->Rumbling().x);
        // Counts where a rise begins, not each stronger frame: 0, 0.5, 0.8, 0.3, 0.6 makes two
        // jolts, as 0.8 only continues the first.
        jolts += strength > former && !grows;
        grows = strength > former;
    }
    EXPECT_EQ(jolts, 2);
}

TEST_F(ProcSkills, OnlyTheOwnersPadFeelsASkill) {
    for (const int player : {0, 1}) {
        // The second player's skills are given by way of Harlan, so that the same three can be
        // tried from either seat.
        OpenWith(player == 0 ? "repair_all,freezing_cold,infenro" : "harlan=repair_all,harlan=freezing_cold,harlan=infenro", {.players = 2});
        for (const int slot : {0, 1}) engine::InputFeed::AttachPad(slot, "Pad");
        PlayerPlane(1)->player->input->gamePadIndex = 1;        // the first player takes any pad that is left
        StepSeconds(1);
        for (const SkillLabel label : {REPAIR_ALL, FREEZING_COLD, INFENRO}) {
            SCOPED_TRACE(engine::ToText(label, " of player ", player));
            PlayerPlane(player)->pilotClass->GetSpecificSkill(label)->Trigger(true);
            StepUntil([=] { return engine::Pad::InSlot(player)->Rumbling().x > 0; }, 5);
            // Checked in the very frame in which the owner's pad is first felt, when a rumble sent
            // to both would show.
            EXPECT_EQ(engine::Pad::InSlot(1 - player)->Rumbling(), engine::Vec2(0));
            // Lets the rumble die down, so that the next skill is not credited with what this one
            // left.
            StepSeconds(2);
        }
    }
}

TEST_F(ProcSkills, SlowMotionLastsItsTimeWhateverBecomesOfItsOwner) {
    OpenWith("harlan=time_stop");
    owner = PlaneOf(WINGMAN_NAME::HARLAN_ASHVALE);
    PilotSkill& slowMotion = *owner->pilotClass->GetSpecificSkill(TIME_STOP);
    slowMotion.Trigger(true);
    StepSeconds(0.5f);
    Kill(owner);
    // A time scale above 0.41 marks the end. Half a second had passed before the kill, so a
    // duration of 4 must leave 3.5, give or take 0.1.
    EXPECT_NEAR(StepUntil([] { return VaskTime::gameplayAndFX.GetTimeScale() > 0.41f; }), slowMotion.duration - 0.5f, 0.1f);
}

TEST_F(ProcSkills, StancesAndAdrenalineLeaveNothingBehind) {
    OpenWith("stance_dance,adrenaline");
    owner = PlayerPlane();
    StepSeconds(2);
    PilotSkill& dance = *owner->pilotClass->GetSpecificSkill(STANCE_DANCE);
    PilotSkill& adrenaline = *owner->pilotClass->GetSpecificSkill(ADRENALINE);
    // Checks damage and maximum health together, because a stance moves its bonus from one to the
    // other.
    const auto expect = [&](float damage, float health, const char* when) {
        EXPECT_NEAR(owner->shootingHandler->damageModifier, damage, 1e-3) << when;
        EXPECT_NEAR(Health().currentMaxHp, health, 0.1) << when;
    };
    expect(1.3f, 100, "it begins aggressive");
    adrenaline.Trigger(true);
    expect(1.3f * 1.4f, 100, "fired up");
    // The stance changes while adrenaline is still active, so both bonuses have to move: damage
    // falls from 1.82 to 1 and maximum health rises from 100 to 182.
    dance.Trigger(true);
    expect(1, 130 * 1.4f, "both give health now");
    // Sets 54.6 of 182. When adrenaline ends the maximum shrinks to 130, and health must shrink
    // with it to 39, the same three tenths.
    Health().SetHP(0.3f * Health().currentMaxHp, Health().currentMaxHp);
    StepUntil([&] { return !adrenaline.isActive; });
    expect(1, 130, "defensive");
    EXPECT_NEAR(Health().hp, 0.3f * 130, 0.1) << "who is hurt stays as hurt";

    // The order of the pairs follows the stance: defensive from above in the first round,
    // aggressive in the second.
    for (const auto& [damage, health] : {std::pair{1.0f, 130.0f}, {1.3f, 100.0f}}) {
        Kill(owner);
        StepSeconds(1);
        // Being alive again is not enough; the game must also be back in play before the values
        // are read.
        StepUntil([&] { return !owner->alreadyDeadOrGone && State() == GameState::GAMEPLAY; });
        StepSeconds(4);
        expect(damage, health, "the stance outlasts a life");
        // Changes the stance for the next round, which then shows that the other one outlasts a
        // death too.
        dance.Trigger(true);
    }
}

} // namespace
