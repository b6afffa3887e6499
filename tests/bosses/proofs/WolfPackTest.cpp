/*
 * Plays the wolf pack fight frame by frame and checks how night, healing, death and phase changes
 * treat the alpha, its wolves and the players. A test opens the fight, takes the boss from it and
 * may change its fields before the first step, because the boss exists only once the fight is
 * open. It then steps until the boss reaches some state and reads health, projectiles or
 * directions. Waiting for a night to end needs a wait for its beginning first, or the condition
 * would already hold by day.
 */
#include "bosses/BossProof.h"
#include "bosses/common/BossWeapon.h"
#include "bosses/wolfpack/Boss_WolfPack.h"
#include "bosses/wolfpack/DarknessWolf.h"
#include "input/Player.h"
#include "input/PlayerInput.h"
#include "skills/active/HellRing.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/missiles/BossMissiles.h"
#include "weapons/pool/ProjectilePool.h"
#include "wingmen/WingmanManager.h"

namespace Vask {

class WolfFight : public BossProof {
protected:
    static constexpr char level[] = "LEVEL_AXIS_03_05";

    /// Opens a fight in which only the dark wolf comes, and steps until it brings the night.
    Boss_WolfPack& WaitForTheNight(int players) {
        // The spawn sequence is replaced after the fight opens and before any step, so no other
        // wolf can come first. The returned pack belongs to the running fight.
        OpenFight({.level = level, .players = players});
        auto& pack = TheBoss<Boss_WolfPack>();
        pack.p1WolfSpawnSequence = {WolfType::DARKNESS};
        pack.wolfDarknessIdleDuration = 1;
        StepUntil([&] { return pack.DarkOne().IsNight(); });
        return pack;
    }
    // Hooked into a gun's projectile modifications, it is told of each shot and leaves the
    // projectile as it is.
    struct ShotCounter : engine::Living {
        int shots = 0;
        void Count(Projectile*) { ++shots; }
    };
    /// Steps until this night is over. Returns the largest number of missiles that were in the air at once to punish players.
    std::size_t JudgementsOf(const DarknessWolf& darkness) {
        // Missiles come and go during the night, so the peak over all checks is kept, not the
        // number left at the end.
        std::size_t most = 0;
        StepUntil([&] {
            // The cast is needed because count_if returns a signed number and std::max wants two
            // values of one type. Counting comes before the test for the night's end, so the last
            // frame counts too.
            most = std::max(most, std::size_t(std::ranges::count_if(ProjectilePool::Instance()->projectilesInUse(),
                                                                   [](const Ref<Projectile>& shot) { return bool(shot.As<JudgementMissile>()); })));
            return !darkness.IsNight();
        });
        return most;
    }
};

TEST_F(BossProof, WolfPack) { Prove({.level = "LEVEL_AXIS_03_05"}); }

TEST_F(WolfFight, TheEyeFindsOnlyWhoMovesFiresOrAsksForASkill) {
    const Boss_WolfPack& pack = WaitForTheNight(1);
    const DarknessWolf& darkness = pack.DarkOne();
    Steer({2, -3});                     // a night begins with a warning, when moving is still allowed
    HoldFire();
    StepSeconds(1.5f);
    StopSteering();
    HoldFire(false);
    StepUntil([&] { return darkness.IsJudging(); }, 1);
    // This has to be read before JudgementsOf, which runs the night to its end. The same question
    // afterwards must get the opposite answer.
    EXPECT_TRUE(pack.alphaWeakSpot->healthHandler->isImmortal());
    EXPECT_EQ(JudgementsOf(darkness), 0u);
    EXPECT_FALSE(pack.alphaWeakSpot->healthHandler->isImmortal());

    // Each offence is called with true to begin and with false to end. Asking for a skill is a
    // single flag, so its end does nothing.
    const std::pair<const char*, std::function<void(bool)>> offences[] = {
        {"who moves", [this](bool begins) { begins ? Steer({-6, -4}) : StopSteering(); }},
        {"who fires", [this](bool begins) { HoldFire(begins); }},
        {"who asks for a skill, and gets none", [this](bool begins) { if (begins) PlayerPlane()->player->input->SetSpecialFlag(); }}};
    for (const auto& [offender, offend] : offences) {
        SCOPED_TRACE(offender);
        // JudgementsOf has finished the former night by the time the next round gets here, so each
        // offender is judged in a night of its own.
        StepUntil([&] { return darkness.IsJudging(); });
        offend(true);
        StepSeconds(0.5f);
        offend(false);
        // Counting starts after the offence has ended, so a missile must still be in flight by
        // then or come later.
        EXPECT_GT(JudgementsOf(darkness), 0u);
    }
}

TEST_F(WolfFight, FriendsMayCatchUpWithAFingerThatRests) {
    const DarknessWolf& darkness = WaitForTheNight(4).DarkOne();
    // Sets the plane's position directly while the judging runs. The steering target stays the
    // same, so the plane is displaced although no finger has moved.
    const auto comeLate = [&] {
        StepUntil([&] { return darkness.IsJudging(); });
        PlayerPlane(1)->object->SetPosition({-8, 4, 0});
    };
    Steer({0, -3});
    comeLate();
    EXPECT_EQ(JudgementsOf(darkness), 0u);
    comeLate();
    // The target itself changes during the judging this time. More than 3 missiles at once means
    // at least 4, enough for one against each of the four players.
    Steer({6, 3});
    EXPECT_GT(JudgementsOf(darkness), 3u) << "now all players move";
}

TEST_F(WolfFight, ANightThatIsSkippedGivesEverythingBack) {
    const Boss_WolfPack& pack = WaitForTheNight(1);
    SkipPhase();
    EXPECT_FALSE(pack.DarkOne().IsNight());
    const auto canBeHit = [](const auto& collider) { return collider->registeredAtColissionSystem; };
    // The colliders may return some frames after the skip, so this waits for the first of them
    // instead of asking at once.
    StepUntil([&] { return std::ranges::any_of(pack.alphaWeakSpot->colliderHandler->Colliders, canBeHit); });
    EXPECT_FALSE(pack.alphaWeakSpot->healthHandler->isImmortal());
}

TEST_F(WolfFight, AnAngryAlphaReloadsFaster) {
    ShotCounter ghosts;
    OpenFight({.level = level});
    auto& pack = TheBoss<Boss_WolfPack>();
    // Both times are set before the skip, so that the second phase starts with them.
    pack.p2EnrageStartTime = 20;
    pack.p2EnrageMaxTime = 1;
    SkipPhase();
    pack.phases[1].bossWeaponUnits.front()->shootingHandler->projectileModifications.Add(&ghosts, &ShotCounter::Count);
    // Clears the counter first, so shots between two measurements do not count. Both measurements
    // last equally long and can be compared.
    const auto inBothPatterns = [&] {
        ghosts.shots = 0;
        StepSeconds(17);
        return ghosts.shots;
    };
    StepUntil([&] { return ghosts.shots > 0; }, 20);
    const int calm = inBothPatterns();
    // The 17 seconds just counted and these 5 make 22, which is past the start time of 20 plus the
    // 1 set above, so the second count begins with the rage at its height.
    StepSeconds(5);
    // A calm count of 11 gives a limit of about 14.3, so the angry alpha needs at least 15 shots.
    EXPECT_GT(inBothPatterns(), calm * 1.3f);
}

TEST_F(WolfFight, TheAlphasGhostsFlyAndHealIt) {
    OpenFight({.level = level}, 1);
    const auto& pack = TheBoss<Boss_WolfPack>();
    // Shots from wingmen could lower the alpha's health while the test waits for it to rise.
    for (Wingman* pilot : WingmanManager::Instance()->GetGoodGuys(true, false)) pilot->shootingHandler->SetBlockedFromExternal(true);
    // Collects the ghosts anew at each call. Those in the pool's list that are in another state
    // than FLYING are left out.
    const auto ghosts = [] {
        std::vector<Ref<GhostMissile>> flying;
        for (const Ref<Projectile>& shot : ProjectilePool::Instance()->projectilesInUse())
            if (const auto ghost = shot.As<GhostMissile>(); ghost && ghost->state == ProjectileState::FLYING) flying.push_back(ghost);
        return flying;
    };
    StepUntil([&] { return !ghosts().empty(); }, 20);
    StepSeconds(0.3f);
    EXPECT_GE(ghosts().size(), 2u) << "they would kill each other if they touched";
    HealthHandler& alpha = *pack.alphaWeakSpot->healthHandler;
    alpha.DealDamage(500, nullptr, true);
    // Read after the blow, so that any later rise above it must be healing.
    const float hurt = alpha.hp;
    StepUntil([&] {
        // Puts the player onto the first ghost at each check, so that the ghost hits even though
        // both keep moving.
        if (!ghosts().empty()) PlayerPlane()->object->SetPosition(ghosts().front()->object->Position());
        return alpha.hp > hurt;
    }, 20);
}

TEST_F(WolfFight, NoSquadEndsTheHuntBeforeItsFirstNight) {
    OpenFight({.level = level}, 1);
    const auto& pack = TheBoss<Boss_WolfPack>();
    HealthHandler& alpha = *pack.alphaWeakSpot->healthHandler;
    StepUntil([&] {
        // Deals exactly the health that is left, again and again. The alpha must survive this
        // until the night comes, and the same blow after the night must kill it.
        alpha.DealDamage(alpha.hp, nullptr, true);
        return pack.DarkOne().IsNight();
    });
    StepUntil([&] { return !pack.DarkOne().IsNight(); });
    EXPECT_FALSE(alpha.IsDead());
    alpha.DealDamage(alpha.hp, nullptr, true);
    EXPECT_TRUE(alpha.IsDead());
}

TEST_F(WolfFight, AfterTheFirstNightOfTheHuntAllWolvesFire) {
    OpenFight({.level = level}, 2);
    const auto& pack = TheBoss<Boss_WolfPack>();
    StepUntil([&] { return pack.DarkOne().IsNight(); });
    StepUntil([&] { return !pack.DarkOne().IsNight(); });
    StepSeconds(1);
    std::array<ShotCounter, 4> guns;
    // The counters are hooked in only after the night, so earlier shots cannot make the test pass.
    // Index i ties a counter to its wolf, and the message below gets that index back from the
    // counter's address.
    for (std::size_t i = 0; i < guns.size(); ++i)
        pack.wolfPack[i]->wolfWeapons.front()->shootingHandler->projectileModifications.Add(&guns[i], &ShotCounter::Count);
    StepSeconds(6);
    for (const ShotCounter& gun : guns) EXPECT_GT(gun.shots, 0) << "of wolf " << &gun - guns.data();
}

TEST_F(WolfFight, WolvesOutliveEverythingButTheAlpha) {
    OpenFight({.level = level}, 2);
    const auto& pack = TheBoss<Boss_WolfPack>();
    const auto hunts = [](const auto& wolf) { return wolf->state == Wolf::WolfState::ACTIVE; };
    StepUntil([&] { return std::ranges::all_of(pack.wolfPack, hunts); });
    for (const auto& wolf : pack.wolfPack) wolf->weakSpot->healthHandler->DealDamage(9999, nullptr, true);
    StepSeconds(1);
    for (const auto& wolf : pack.wolfPack) EXPECT_TRUE(wolf->IsAlive() && hunts(wolf));
    // The alpha cannot be killed before the first night of the hunt is over, so the deadly blow
    // has to wait for it.
    StepUntil([&] { return pack.DarkOne().IsNight(); });
    StepUntil([&] { return !pack.DarkOne().IsNight(); });
    pack.alphaWeakSpot->healthHandler->DealDamage(9999, nullptr, true);
    Step(3);
    for (const auto& wolf : pack.wolfPack) EXPECT_FALSE(wolf->IsAlive());
    EXPECT_TRUE(pack.IsKilled());
    const Vec3 nose = pack.wolfIce.body->Up();
    StepSeconds(4);
    // For unit vectors, a dot product of 0.95 allows a turn of about 18 degrees in the four
    // seconds.
    EXPECT_GT(glm::dot(nose, pack.wolfIce.body->Up()), 0.95f) << "dead wolves do not turn";
}

TEST_F(WolfFight, NobodyFiresAtWhoComesOutOfTheWolves) {
    OpenFight({.level = level}, 2);
    HoldFire();
    // After twelve seconds the level's timeline goes on, even if the alpha wolf is not beaten yet.
    StepSeconds(14);
    SkipPhase();
    // Asks for projectiles of any owner. The player was told to hold fire and is never released,
    // so his shots would show here as well.
    const auto areFiring = [] { return !ProjectilePool::Instance()->projectilesInUse().empty(); };
    // Without shots in the air right after the skip, an empty pool six seconds later would prove
    // nothing.
    EXPECT_TRUE(areFiring());
    StepSeconds(6);
    EXPECT_FALSE(areFiring());
}

TEST_F(WolfFight, AMomentInTheRingOfFireHurts) {
    OpenFight({.level = level});
    auto& pack = TheBoss<Boss_WolfPack>();
    pack.p1WolfSpawnSequence = {WolfType::FIRE};
    const SceneObject& wolf = *pack.wolfFire.body;
    // The search includes inactive objects, because the ring may be switched off until the wolf
    // uses it.
    StepUntil([&] { return !wolf.GetInChildren<HellRing>(engine::WithInactive)->IsDead(); });
    PlayerAircraft& player = *PlayerPlane();
    player.healthHandler->ResetHealth(-1);
    for (int frame = 0; frame < 20; ++frame) {
        // The place is worked out again in each frame, as the wolf flies on and would take the
        // ring away from a plane that stays behind.
        player.object->SetPosition(wolf.Position() - wolf.Up() * 1.5f);
        Step(1);
    }
    player.object->SetPosition(wolf.Position() - wolf.Up() * 4.0f);
    StepSeconds(1);
    // The two limits belong together: a short touch must cost health, but must leave more than 60.
    EXPECT_LT(player.GetCurrentHealth(), 90);
    EXPECT_GT(player.GetCurrentHealth(), 60);
}

TEST_F(WolfFight, ABeatenWolfTurnsDownWithoutAJerk) {
    OpenFight({.level = level});
    auto& pack = TheBoss<Boss_WolfPack>();
    pack.p1WolfSpawnSequence = {WolfType::FIRE};
    const SceneObject& wolf = *pack.wolfFire.body;
    Steer({0, 5});
    // Waits until the nose points within 60 degrees of straight up, so that the way down is a long
    // turn in which a jerk would show.
    StepUntil([&] { return wolf.Up().y > 0.5f; });
    pack.wolfFire.body->Get<WeakSpot>()->healthHandler->DealDamage(9999, nullptr, true);
    for (int frame = 0; frame < 90; ++frame) {
        const Vec3 former = wolf.Up();
        Step(1);
        // Allows about 11 degrees of turn in one frame. The assertion ends the test at the first
        // jerk, so the message names the frame where it happened.
        ASSERT_GT(glm::dot(former, wolf.Up()), 0.98f) << "in frame " << frame;
    }
    EXPECT_LT(wolf.Up().y, -0.9f);
}

TEST_F(WolfFight, WhoKeepsStillBesideAWolfOutlivesTheNightAndGetsAwayInTheLight) {
    for (const float distance : {0.5f, 1.3f}) {
        SCOPED_TRACE(distance);
        OpenFight({.level = level}, 2);
        const auto& pack = TheBoss<Boss_WolfPack>();
        StepUntil([&] { return pack.DarkOne().IsNight(); });
        PlayerAircraft& player = *PlayerPlane();
        player.healthHandler->ResetHealth(-1);
        // The place is taken once, when the night begins, and does not follow the wolf afterwards.
        const Vec3 place = pack.wolfFire.body->Position() - Vec3(0, distance, 0);
        const auto keepStill = [&] { player.object->SetPosition(place); };
        // Holding the plane inside the condition puts it back at each check, so that nothing can
        // push it away while the judging is awaited.
        StepUntil([&] { keepStill(); return pack.DarkOne().IsJudging(); });
        StepUntil([&] { keepStill(); return !pack.DarkOne().IsJudging(); });
        for (int frame = 0; frame < 66; ++frame) {
            keepStill();
            Step(1);
        }
        Steer({-6, -4});
        StepSeconds(1);
        EXPECT_GT(player.GetCurrentHealth(), 80);
        // Health alone could also be kept by a protection that still lasts, so the plane must be
        // open to hits again.
        EXPECT_FALSE(player.colliderHandler->untouchable.Blocked());
    }
}

} // namespace Vask
