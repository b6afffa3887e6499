/*
 * Checks the scorpion boss: its claw, its guns and its poison breath. The claw seizes a pilot,
 * squeezes him and lets go; the tests wait for the squeeze, interfere, and then look at the claw,
 * its weak spot and the victim. For this OpenQuietFight silences both sides, so that lost health
 * can be put down to the claw. The gun tests count shots through callbacks, and the breath test
 * pins the player to a spot and reads the boss's state.
 */
#include "bosses/BossProof.h"
#include "bosses/common/BossWeapon.h"
#include "bosses/scorpion/Boss_Scorpion.h"
#include "bosses/scorpion/ClawController.h"
#include "motion/MotionHandler.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/pool/ProjectilePool.h"
#include "weapons/shots/Projectile.h"
#include "wingmen/WingmanManager.h"

namespace Vask {

class ScorpionFight : public BossProof {
protected:
    using ClawState = ClawController::ClawState;
    static constexpr char level[] = "LEVEL_ALLIES_04_05";

    static Boss_Scorpion& Scorpion() { return TheBoss<Boss_Scorpion>(); }
    static ClawController& Claw() { return *Scorpion().clawController; }

    /// Opens a fight in which nobody shoots, so that only the claw hurts anybody.
    void OpenQuietFight(GameDifficulty difficulty = GameDifficulty::NORMAL, int phase = 0) {
        OpenFight({.level = level, .difficulty = difficulty}, phase);
        // Shots at the claw make it let go early, so the pilots have to be silent too, not just
        // the boss.
        for (Wingman* pilot : WingmanManager::Instance()->GetGoodGuys(false, false)) {
            pilot->shootingHandler->SetBlockedFromExternal(true);
            pilot->shootingHandler->BlockTurretShooting(true);
        }
        // This reaches the guns of the phase just opened; those of a later phase are not silenced
        // here.
        for (const Ref<BossWeapon>& gun : Scorpion().currentWeapons()) gun->shootingHandler->ToggleShooting(false, true);
    }
    // Returns the captive by value, so a caller still has the victim after the claw has cleared
    // its own reference. The result can be empty, which is why callers assert it.
    Ref<IHasHealthHandler> WaitForSqueeze() {
        StepUntil([] { return Claw().state == ClawState::SQUEEZING; }, 60);
        return Claw().captive;
    }
    /// Returns how often each gun of the phase fires in this time.
    std::vector<int> ShotsWithin(float seconds) {
        const auto guns = Scorpion().currentWeapons();
        // The callbacks cannot capture, so they share a static map, which must be cleared for each
        // count. Its keys are the transforms of the shooters, and the lookup below uses the gun's
        // object as the same key.
        static std::map<const void*, int> shots;
        shots.clear();
        for (const auto& gun : guns) gun->shootingHandler->projectileModifications.Add(+[](Projectile* shot) { ++shots[shot->shooter->transform()]; });
        StepSeconds(seconds);
        std::vector<int> counts;
        for (const auto& gun : guns) {
            // Without this a second call would add a second callback and count each shot twice.
            // Clear removes the gun's other callbacks as well.
            gun->shootingHandler->projectileModifications.Clear();
            // A gun that never fired has no entry yet, and the lookup creates one with 0. The
            // counts keep the order of the guns.
            counts.push_back(shots[gun->object]);
        }
        return counts;
    }
};

TEST_F(BossProof, Scorpion) { Prove({.level = "LEVEL_ALLIES_04_05"}); }

TEST_F(ScorpionFight, TheClawSqueezesAWingmanAndAlwaysLetsGo) {
    // Each row names what ends the squeeze, the longest time the claw may take to become inactive,
    // and whether its weak spot can still be hit afterwards.
    const struct {
        const char* way;
        std::function<void()> happen;
        float seconds;
        bool clawIsLeft;
    } releases[] = {
        {"it tires", [] {}, 6.5f, true},
        {"the victim dies", [] { Claw().captive->healthHandler->KillIt(nullptr, true); }, 0.1f, true},
        {"it is shot at", [this] {
             for (Wingman* pilot : WingmanManager::Instance()->GetGoodGuys(false, false)) pilot->shootingHandler->SetBlockedFromExternal(false);
             HoldFire(true);
         }, 4.5f, true},
        {"it is destroyed", [] { Boss::DestroyWeakSpot(Scorpion().CurrentWeakSpots()[1].Get()); }, 0.1f, false},
    };
    for (const auto& release : releases) {
        SCOPED_TRACE(release.way);
        OpenQuietFight();
        // Taken before the release, because one of the cases destroys this weak spot and the
        // phase's list may then no longer hold it.
        const Ref<WeakSpot> spot = Scorpion().CurrentWeakSpots()[1];
        const Ref<IHasHealthHandler> victim = WaitForSqueeze();
        ASSERT_TRUE(victim);
        // The claw must have picked a wingman, not the player.
        EXPECT_FALSE(victim.As<PlayerAircraft>());
        constexpr float health = 100;
        victim->healthHandler->SetHP(health, health);
        StepSeconds(0.6f);
        EXPECT_LT(victim->healthHandler->hp, health);
        EXPECT_LT(glm::distance(Vec2(victim->transform()->Position()), Vec2(Claw().fixationSpot->Position())), 0.1f);
        // The spot cannot be destroyed by gunfire while it squeezes, so in the third case the
        // shots can only make it let go.
        EXPECT_TRUE(spot->healthHandler->isImmortal());

        release.happen();
        StepUntil([] { return Claw().state == ClawState::INACTIVE; }, release.seconds);
        EXPECT_FALSE(Claw().captive);
        EXPECT_FALSE(spot->healthHandler->isImmortal());
        EXPECT_EQ(spot->colliderHandler->Colliders[0]->collisionEnabled, release.clawIsLeft);
        // The victim is released right at a spot that is deadly to touch. Half a second on, he
        // must be alive unless the case itself killed him, and must fly by his own motion again.
        StepSeconds(0.5f);
        const bool wasKilled = std::string_view(release.way) == "the victim dies";
        EXPECT_EQ(victim->healthHandler->IsDead(), wasKilled) << "the claw's weak spot is deadly to touch";
        EXPECT_TRUE(wasKilled || victim->motionHandler->useBaseMotion());
    }
}

TEST_F(ScorpionFight, WhoHoversOverTheClawAsItLetsGoFindsTimeToLeave) {
    OpenQuietFight();
    const Collider& claw = *Scorpion().CurrentWeakSpots()[1]->colliderHandler->Colliders.front();
    ASSERT_TRUE(WaitForSqueeze());
    // Moves the player to the claw's collider and tells whether that collider can be touched yet.
    // As a condition of StepUntil it is called again and again, so the player follows the claw.
    const auto stayThere = [&] {
        Steer(claw.currentMainCollider);
        return claw.registeredAtColissionSystem;
    };
    StepUntil(stayThere);
    HealthHandler& player = *PlayerPlane()->healthHandler;
    player.ResetHealth(-1);
    // At 60 frames a second the player has 2.5 seconds in which the touch must not be deadly;
    // after one more second it must be. Health of 1 counts as dead, since the fight may keep a
    // pilot at his last point.
    for (const auto& [frames, isDeadly] : {std::pair{150, false}, {60, true}}) {
        for (int frame = 0; frame < frames; ++frame) {
            stayThere();
            Step(1);
        }
        EXPECT_EQ(player.hp <= 1, isDeadly);
    }
}

TEST_F(ScorpionFight, WhoIsFreedBesideTheCabinGetsAway) {
    OpenQuietFight(GameDifficulty::HARD);
    const Ref<IHasHealthHandler> victim = WaitForSqueeze();
    ASSERT_TRUE(victim);
    // Places the victim on the cabin before he is freed, where contact would kill him if he could
    // be touched at once.
    victim->transform()->SetPosition(Scorpion().object->Find("Body/Cabin")->Position());
    Claw().ClawVictim(true);
    StepSeconds(1.5f);
    EXPECT_FALSE(victim->healthHandler->IsDead());
    // The protection must also end: after 1.5 seconds he can be touched again.
    EXPECT_TRUE(victim->rootUnit->IsFreeTo(Freedom::BE_TOUCHED));
}

TEST_F(ScorpionFight, OnHardTheClawFightsToTheEnd) {
    OpenQuietFight(GameDifficulty::HARD, 2);
    const Ref<IHasHealthHandler> victim = WaitForSqueeze();
    ASSERT_TRUE(victim);
    // The phase ends while the claw still holds its victim, so the boss's end has to release him.
    SkipPhase();
    EXPECT_TRUE(victim->motionHandler->useBaseMotion());
    StepUntil([] { return Scorpion().deathThroesFinished; });
    EXPECT_EQ(Claw().state, ClawState::INACTIVE);
    EXPECT_FALSE(Claw().leftClaw->IsActive());
}

TEST_F(ScorpionFight, EveryGunFiresAndTheAirClearsAtItsEnd) {
    OpenFight({.level = level});
    // Three stretches of 17 seconds under fire would otherwise cost the squad pilots.
    for (Wingman* pilot : WingmanManager::Instance()->GetGoodGuys(false, false)) pilot->healthHandler->SetImmortal(true);
    for (int phase = 0; phase < 3; ++phase) {
        const std::vector<int> shots = ShotsWithin(17);
        for (std::size_t gun = 0; gun < shots.size(); ++gun) EXPECT_GT(shots[gun], 1) << "gun " << gun << " of phase " << phase;
        SkipPhase();
    }
    // The third skip has ended the last phase, and six seconds later neither bullets nor parts of
    // the wreck may be left to hit anybody.
    StepSeconds(6);
    EXPECT_EQ(ProjectilePool::Instance()->ActiveEnemyBullets, 0);
    for (const ColliderHandler* part : Scorpion().object->GetAllInChildren<ColliderHandler>(engine::WithInactive))
        for (const auto& collider : part->Colliders) EXPECT_FALSE(collider->registeredAtColissionSystem) << "the wreck passes through the squad: " << part->object->name.Text();
}

TEST_F(ScorpionFight, ItBreathesOnlyAtWhoIsInFrontAndWarnsFirst) {
    using Breath = Boss_Scorpion::PoisonBreathState;
    OpenFight({.level = level}, 2);
    SceneObject& player = *WingmanManager::Instance()->GetActivePlayerAircrafts().front()->object;
    // Sets the position anew before each step, so the pilot's own motion cannot carry him off. A
    // time of 0.8 seconds becomes 48 frames.
    const auto hover = [&](float x, float seconds) {
        for (int frame = 0; frame < int(seconds * 60); ++frame) {
            player.SetPosition({x, -2.5f, 0});
            Step();
        }
        return Scorpion().poisonBreathState;
    };
    // At x = 1.9 the player is too far aside, and at 1.1 he is in front. Flying off to 3 does not
    // call back a warning that has begun, but it does end the breath once that is active.
    EXPECT_EQ(hover(1.9f, 3), Breath::WAITING);
    EXPECT_EQ(hover(1.1f, 0.1f), Breath::WARNING);
    EXPECT_EQ(hover(3, 0.8f), Breath::WARNING);
    EXPECT_EQ(hover(0, 4), Breath::ACTIVE);
    EXPECT_EQ(hover(3, 1), Breath::WAITING);
}

} // namespace Vask
