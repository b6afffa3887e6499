/*
 * Plays the fight against Boss_Hydra through its phases and checks its heads, necks, wings and
 * squad of aces. OpenAt starts a fresh fight at one phase, Strike takes what health is left, and
 * NextShotOf waits for a gun to fire, which also proves that its owner is in action. Several tests
 * steer the player on each frame, because the target moves. Callbacks on guns and health handlers
 * are plain function pointers, so what they record is static and has to be reset first.
 */
#include "bosses/BossProof.h"
#include "bosses/common/BossWeapon.h"
#include "bosses/common/NeckController.h"
#include "bosses/common/NeckMovement.h"
#include "bosses/hydra/Boss_Hydra.h"
#include "bosses/hydra/HydraHead.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/DamageInfo.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/shots/Projectile.h"
#include "wingmen/DodgeAbility.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/ALTITUDE.h"

#include <gmock/gmock.h>

namespace Vask {

class HydraFight : public BossProof {
protected:
    static constexpr char level[] = "LEVEL_ALLIES_05_05";

    Boss_Hydra& OpenAt(int phase) {
        OpenFight({.level = level}, phase);
        return TheBoss<Boss_Hydra>();
    }
    static HealthHandler& HealthOf(const Ref<HydraHead>& head) { return *head->weakSpot->healthHandler; }
    // Uses the health that is left, not the maximum, and rounds it up so that no fraction
    // survives: 0.4 becomes a blow of 1.
    static void Strike(HealthHandler& health) { health.DealDamage(std::ceil(health.hp), nullptr, true); }

    /// Steps until the gun has fired, and returns the name of the shot.
    std::string NextShotOf(ShootingHandler& shooter) {
        // Static, because the callback cannot capture. It is cleared first, or the name from an
        // earlier call would end the wait at once. Clear() afterwards takes every callback off
        // this gun, including those that a test has added itself.
        static std::string name;
        name.clear();
        shooter.projectileModifications.Add(+[](Projectile* shot) { name = shot->object->name.Text(); });
        StepUntil([] { return !name.empty(); }, 20);
        shooter.projectileModifications.Clear();
        return name;
    }
};

// Equal hits would never have all heads down at once, so as soon as the first head has fallen, the others are killed.
TEST_F(BossProof, Hydra) {
    const auto shootAtAcesAndHeads = [frame = 0](Boss& boss) mutable {
        // Acts on every 30th call only. The counter is kept in the lambda between calls.
        if (++frame % 30) return;
        auto& hydra = dynamic_cast<Boss_Hydra&>(boss);
        for (EnemySquadMember& ace : hydra.axisSquad)
            if (ace.IsAlive() && ace.aircraft->gotActivated()) ace.aircraft->healthHandler->DealDamage(150, nullptr, true);
        // Nothing is done to the heads while all of them live. This also covers an empty list, for
        // which all_of is true. After the first fall, only heads that are ready for action are
        // killed.
        if (std::ranges::all_of(hydra.currentFightingHeads, [](const Ref<HydraHead>& head) { return head->IsAlive(); })) return;
        for (const Ref<HydraHead>& head : hydra.currentFightingHeads)
            if (head->IsAlive() && head->IsReadyForAction) head->weakSpot->healthHandler->DealDamage(head->weakSpot->healthHandler->hp, nullptr, true);
    };
    Prove({.level = "LEVEL_ALLIES_05_05", .help = shootAtAcesAndHeads});
}

// Guns of a later phase are ready to fire long before that phase begins. Even so, they must glow first, as a warning.
TEST_F(BossProof, GunsThatComeOutGlowBeforeTheirFirstShot) {
    const struct {
        const char* level;
        int phase;
        std::size_t gun;
        // The least time in seconds before the gun may start to glow. For the first row 0 sets no
        // limit, while the second gun must wait 1.5 seconds.
        float comesOut;
    } rows[] = {{"LEVEL_ALLIES_05_05", 1, 0, 0}, {"LEVEL_ALLIES_04_05", 1, 0, 1.5f}};
    for (const auto& row : rows) {
        SCOPED_TRACE(row.level);
        OpenFight({.level = row.level}, row.phase);
        BossWeapon& gun = *TheBoss().phases[std::size_t(row.phase)].bossWeaponUnits[row.gun];
        static int shots;
        shots = 0;
        gun.shootingHandler->projectileModifications.Add(+[](Projectile*) { ++shots; });
        // StepUntil returns how long it waited, so the wait itself is the measurement. No shot may
        // come before the glow, and the glow must last at least 0.45 seconds before the first one.
        EXPECT_GE(StepUntil([&] { return gun.defaultWeapon()->IsPrewarmActive; }), row.comesOut);
        EXPECT_EQ(shots, 0);
        EXPECT_GE(StepUntil([] { return shots > 0; }), 0.45f);
    }
}

TEST_F(HydraFight, ABitingHeadCannotBeKilledButBySkipping) {
    Boss_Hydra& hydra = OpenAt(0);
    Ref<HydraHead> biter;
    StepUntil([&] {
        for (const Ref<HydraHead>& head : hydra.currentFightingHeads)
            if (head->shootingState == HydraHead::ShootingState::SNAP) biter = head;
        return bool(biter);
    }, 40);
    // The strike lands in the frame in which the head was seen to snap, so it must stop at 1.
    // Ending the phase gets past this limit and draws the neck in.
    Strike(HealthOf(biter));
    EXPECT_EQ(HealthOf(biter).hp, 1);
    hydra.EndCurrentPhase();
    StepSeconds(1);
    EXPECT_EQ(biter->neckController->state, NeckController::NeckState::RETRACTED);
    StepUntil([&] { return hydra.currentPhaseIndex == 1; });
}

TEST_F(HydraFight, ANeckReachesAsFarAsItsLinksAllow) {
    HydraHead& head = *OpenAt(0).headFire;
    NeckController& neck = *head.neckController;
    const NeckMovement& chain = *head.neckMovement;
    EXPECT_FALSE(neck.SnapAttack(false)) << "before it has grown";
    StepUntil([&] { return head.IsReadyForAction; });
    // Stops the head's own activity, so that the target marker stays where the test puts it.
    head.ToggleActivity(false);
    // The reach is the number of links times elementRadius: 10 links of 0.5 would reach 5 units.
    const float length = float(chain.elements.size()) * chain.elementRadius;
    for (const Vec2& way : {Vec2(0, -30), Vec2(2, -1), Vec2(-30, 0)}) {
        head.targetMarker->SetPosition(chain.anchor->Position() + Vec3(way, 0));
        Step(30);
        Vec3 before = chain.anchor->Position();
        // A target out of reach is replaced by the point at full length on the way to it, and a
        // nearer target is kept. The loop then walks from link to link, so before ends up as the
        // position of the last link, which must be at the goal.
        const Vec3 goal = engine::MoveTowards(before, head.targetMarker->Position(), length);
        for (const Ref<SceneObject>& link : chain.elements)
            EXPECT_LT(glm::distance(std::exchange(before, link->Position()), link->Position()), chain.elementRadius * 1.1f);
        EXPECT_LT(glm::distance(before, goal), 0.2f);
    }

    const Vec3 out = neck.neckElementAnchor->LocalPosition();
    // The order matters: the first snap leaves the anchor 2 units from its starting place, and the
    // second, which pushes out, brings it back there.
    for (const bool pushesOut : {false, true}) {
        ASSERT_TRUE(neck.SnapAttack(pushesOut));
        StepSeconds(1.1f);
        EXPECT_NEAR(glm::distance(neck.neckElementAnchor->LocalPosition(), out), pushesOut ? 0 : 2, 0.001f);
    }
}

TEST_F(HydraFight, WhoRestsWhereAHeadGrowsFindsTimeToLeave) {
    const WeakSpot& head = *OpenAt(3).headLaser->weakSpot;
    const auto stayThere = [&] { Steer(Vec2(head.object->Position()) - Vec2(0, 1)); };
    // The condition also steers, so the player is already below the head when its collider is
    // registered.
    StepUntil([&] {
        stayThere();
        return head.colliderHandler->Colliders.front()->registeredAtColissionSystem;
    });
    HealthHandler& player = *PlayerPlane()->healthHandler;
    player.ResetHealth(-1);
    // The first 90 frames of contact must not bring the player down to 1, but the next 90 must.
    // Health is not reset in between, so the rounds form one stay.
    for (const bool isDeadly : {false, true}) {
        for (int frame = 0; frame < 90; ++frame) {
            stayThere();
            Step(1);
        }
        EXPECT_EQ(player.hp <= 1, isDeadly);
    }
}

TEST_F(HydraFight, HeadsGrowAgainUntilAllAreDownAtOnce) {
    Boss_Hydra& hydra = OpenAt(3);
    // Waiting for a shot from each head makes sure that all of them have grown and are fighting
    // before any is struck.
    for (const Ref<HydraHead>& head : hydra.currentFightingHeads) NextShotOf(*head->weapons.at(0)->shootingHandler);
    const std::vector<Ref<HydraHead>> three{hydra.headFire, hydra.headIce, hydra.headLaser};
    for (const Ref<HydraHead>& head : three) Strike(HealthOf(head));
    // The checks lie on both sides of the delay. With a base of 10 seconds, the heads are still
    // down after 7 and back after 13.
    StepSeconds(0.7f * hydra.p4HeadReviveDelayBase);
    for (const Ref<HydraHead>& head : three) EXPECT_FALSE(head->IsAlive());
    StepSeconds(0.6f * hydra.p4HeadReviveDelayBase);
    for (const Ref<HydraHead>& head : three) {
        EXPECT_NEAR(HealthOf(head).hp, HealthOf(head).GetRealStartHp() * hydra.hydraReviveStartingHpPercentage, 1);
        NextShotOf(*head->weapons.at(0)->shootingHandler);
    }
    ASSERT_EQ(hydra.currentPhaseIndex, 3);

    // This time all fighting heads are struck without a frame in between, so none can grow again
    // first, and the phase ends.
    for (const Ref<HydraHead>& head : hydra.currentFightingHeads) Strike(HealthOf(head));
    StepUntil([&] { return hydra.currentPhaseIndex == 4; });
    NextShotOf(*hydra.phases[1].bossWeaponUnits[0]->shootingHandler);       // the wings are back, and their guns fire
    StepUntil([&] { return hydra.headFire->IsAlive(); }, 20);
    EXPECT_FALSE(hydra.headIce->IsAlive()) << "they come one by one";
    StepUntil([&] { return hydra.headFire->IsReadyForAction; });
    HealthHandler& comingBack = HealthOf(hydra.headFire);
    // Half health leaves room to regenerate. In one second the head must gain
    // p5HeadRegenerationFactor points, give or take one.
    const float hurt = comingBack.hp = comingBack.currentMaxHp / 2;
    comingBack.SetImmortal(true);                   // so that nothing hurts it meanwhile
    StepSeconds(1);
    comingBack.SetImmortal(false);
    EXPECT_NEAR(comingBack.hp, hurt + hydra.p5HeadRegenerationFactor, 1);
    // Every current weak spot but the fire head's is destroyed. The hydra has to live on until
    // that head falls too.
    for (const Ref<WeakSpot>& spot : hydra.CurrentWeakSpots())
        if (spot != hydra.headFire->weakSpot) Boss::DestroyWeakSpot(spot.Get());
    Step(10);
    EXPECT_FALSE(hydra.IsKilled());
    Strike(HealthOf(hydra.headFire));
    Step(3);
    EXPECT_TRUE(hydra.IsKilled());
}

TEST_F(HydraFight, WhoIsInItsWayAsAPhaseBeginsIsWarnedAtOnce) {
    for (int phase : {1, 3, 4}) {
        SCOPED_TRACE(phase);
        Boss_Hydra& hydra = OpenAt(phase);
        // In phase 3 the hydra's own body is in the way, in the other two the first weak spot of
        // phase 1. The cast gives both branches the same type.
        const VaskModularUnit& part = phase == 3 ? static_cast<VaskModularUnit&>(hydra) : *hydra.phases[1].weakSpotList[0];
        EXPECT_TRUE(part.colliderHandler->MayBeTouched());
        HealthHandler& player = *PlayerPlane()->healthHandler;
        for (const bool isDeadly : {false, true}) {
            // Health is reset in each round, so the second one shows that 120 more frames of
            // contact are deadly by themselves, and not through damage left from the first.
            player.ResetHealth(-1);
            for (int frame = 0; frame < 120; ++frame) {
                Steer(Vec2(part.object->Position()) - Vec2(0, 1));
                Step(1);
            }
            EXPECT_EQ(player.hp <= 1, isDeadly);
        }
    }
}

TEST_F(HydraFight, WhatItCalledFallsWithItsWings) {
    Boss_Hydra& hydra = OpenAt(1);
    // The list is taken once, as the phase opens. Losing one wing must leave some of these
    // aircraft flying, and losing the second must bring all of them down.
    const std::vector<Aircraft*> called = hydra.spawns.GetAllAircrafts();
    const auto anyFlies = [&] { return std::ranges::any_of(called, [](Aircraft* one) { return one->enteredBattleArea && !one->alreadyDeadOrGone; }); };
    StepUntil(anyFlies, 20);
    Boss::DestroyWeakSpot(hydra.CurrentWeakSpots()[0].Get());
    Step(3);
    EXPECT_TRUE(anyFlies());
    Boss::DestroyWeakSpot(hydra.CurrentWeakSpots()[1].Get());
    Step(3);
    EXPECT_FALSE(anyFlies());
}

TEST_F(HydraFight, AcesRamWhoFliesIntoThemAndNobodyWhoRestsWhereTheyCome) {
    Boss_Hydra& hydra = OpenAt(2);
    // The player takes this place before the gunner is active, so the gunner arrives where
    // somebody already rests.
    Steer({0, -1});
    static int touches;
    touches = 0;
    // The callback may be given no hit, so that is tested before its type is read. The result adds
    // 1 for a collision and 0 for anything else.
    for (const Wingman* pilot : WingmanManager::Instance()->GetGoodGuys(false, true))
        pilot->healthHandler->OnPossibleDamage.Add(+[](DamageInfo* hit) { touches += hit && hit->m_InfoType == DamageInfoType::COLLISION; });
    Aircraft& gunner = *hydra.axisSquad[0].aircraft;               // the gunner, whose first place is where the player rests
    StepUntil([&] { return gunner.gotActivated(); });
    StepSeconds(10);
    EXPECT_EQ(touches, 0);
    Steer({0, -4});
    StepSeconds(5);
    // Steers at the gunner's new position on each step, since the gunner moves, until a collision
    // is reported.
    StepUntil([&] {
        Steer(Vec2(gunner.object->Position()));
        return touches > 0;
    });

    Steer({0, -4});
    gunner.noCollisionWithPlayers = true;
    StepSeconds(10);
    EXPECT_TRUE(gunner.noCollisionWithPlayers) << "a tornado may have set this, so the ace's own moves must not clear it";
}

TEST_F(HydraFight, AcesLeaveTheirGiftsWhileItWaitsBelow) {
    Boss_Hydra& hydra = OpenAt(2);
    EnemySquadMember &gunner = hydra.axisSquad[0], &engineer = hydra.axisSquad[1], &aerobat = hydra.axisSquad[2];
    // Returns the share of maximum health regained in 5 seconds: from 100 to 120 out of 200 is
    // 0.1. The block has to stay in scope until the wait is over.
    const auto healed = [&](const EnemySquadMember& ace) {
        HealthHandler& health = *ace.aircraft->healthHandler;
        const engine::Block armour = ace.aircraft->Hold(Freedom::BE_HURT);      // so that nothing hurts it meanwhile
        const float before = health.hp = health.currentMaxHp / 2;
        StepSeconds(5);
        return (health.hp - before) / health.currentMaxHp;
    };
    EXPECT_THAT(NextShotOf(*aerobat.aircraft->shootingHandler), testing::Not(testing::HasSubstr("ROCKET")));
    EXPECT_EQ(hydra.altitude, &ALTITUDE::LOW);
    EXPECT_NEAR(hydra.object->LocalScale().x, 0.5f / 0.7f, 0.05f) << "it bobs a little";
    // The engineer repairs itself from the start, while the aerobat gets nothing. The aerobat
    // gains the same repair only once the engineer has fallen, just as it gains its rockets from
    // the gunner's fall.
    EXPECT_NEAR(healed(engineer), hydra.squadRepairAmount, 0.001f);
    EXPECT_EQ(healed(aerobat), 0);
    EXPECT_EQ(engineer.dodgeAbility->dodgingChance, 0);

    Strike(*gunner.aircraft->healthHandler);
    EXPECT_THAT(NextShotOf(*aerobat.aircraft->shootingHandler), testing::HasSubstr("ROCKET_Nuclear"));
    Strike(*engineer.aircraft->healthHandler);
    EXPECT_NEAR(healed(aerobat), hydra.squadRepairAmount, 0.001f);
    StepSeconds(3);
    EXPECT_LT(glm::length(Vec2(aerobat.aircraft->object->Position())), 1.5f) << "the last one keeps the middle";

    Strike(*aerobat.aircraft->healthHandler);
    // With the last ace down, the hydra comes up again: altitude, size and direction must all be
    // back to normal by the time its air head is ready.
    StepUntil([&] { return hydra.headAir->IsReadyForAction; }, 20);
    EXPECT_EQ(hydra.altitude, &ALTITUDE::MIDDLE);
    EXPECT_NEAR(hydra.object->LocalScale().x, 1, 0.05f);
    EXPECT_NEAR(hydra.object->Up().y, -1, 0.001f) << "no tilt is left";
}

} // namespace Vask
