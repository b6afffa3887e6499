/*
 * Plays the fights against Boss_Eagle and Boss_Demo_Eagle step by step and checks what changes on
 * the way. Two tests hand a whole fight to Prove. The others open a fight at a chosen phase with
 * OpenFight, force a situation by hurting, killing or moving something, and then let time pass
 * until the result shows. The helpers read the current boss, so they need an open fight. The fight
 * moves on only as frames are stepped, which is why the order of blows, steps and checks matters.
 */
#include "bosses/BossProof.h"
#include "bosses/common/BossWeapon.h"
#include "bosses/eagle/Boss_Demo_Eagle.h"
#include "bosses/eagle/Boss_Eagle.h"
#include "bosses/eagle/ElectroEgg.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/sound/Sound.h"
#include "engine/sound/SoundBank.h"
#include "flow/game/GameController.h"
#include "missions/drops/DropManager.h"
#include "save/statistics/RunStatisticsManager.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "units/pools/BossPreloader.h"
#include "weapons/guns/Weapon.h"
#include "weapons/guns/WeaponHandler.h"
#include "weapons/guns/WeaponSlot.h"
#include "weapons/pool/ProjectilePool.h"
#include "weapons/shots/DamagingArea.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"

#include <gmock/gmock.h>

namespace Vask {

class EagleFight : public BossProof {
protected:
    static constexpr char level[] = "LEVEL_AXIS_05_03", demo[] = "LEVEL_DEMO";

    // Looked up on each call instead of being kept, so a test that opens a second fight reaches
    // the new eagle through the same helpers.
    static Boss_Eagle& Eagle() { return TheBoss<Boss_Eagle>(); }
    static ElectroEgg& Egg() { return *Eagle().p2Egg; }
    static HealthHandler& HealthOf(Boss_Eagle::WingmanType young) { return *Eagle().p1EagleWingmen[young]->weakSpot->healthHandler; }
    // The part is a share of currentMaxHp, not of the health that is left, and is rounded up: 0.5
    // of 75 deals 38. A part of 1 is therefore enough to empty a full bar, unless a shield or a
    // lower limit stops it.
    static void Hurt(HealthHandler& health, float part) { health.DealDamage(std::ceil(health.currentMaxHp * part), nullptr, true); }

    /// Shoots down an enemy, and reports that to the statistics, as a shot of the squad would. The place is relative to the egg.
    void ReportKill(Vec2 fromEgg) {
        // The offset is added to the egg's position, so {0, -1} puts the victim one unit below the
        // egg. The kill is reported before Kill() is called, while the victim is still in its
        // place.
        Aircraft* victim = SpawnTarget("Dart_Allies", Vec2(Egg().object->Position()) + fromEgg);
        DamageInfo record;
        record.m_Victim = victim;
        Game()->runStatisticsManager->OnKilled("NONE", victim->dbID, &record);
        Kill(victim);
    }
    /// Steps until the egg is laid and its electric field is on, and kills the other enemies.
    void WaitForEgg() {
        StepUntil([] { return Eagle().eggState == Boss_Eagle::EggState::DONE && Egg().IsActive(); }, 90);
        // With the other enemies gone, the egg's health and gaps depend on the kills that a test
        // reports itself, and not on a plane that happens to fall nearby.
        Eagle().spawns.KillAllAdds();
    }
    // The pool holds shots of other types too, and for those the cast gives an empty reference.
    // The comparison counts FLYING and the states declared before it, so the order of the
    // enumerators matters here.
    static std::vector<Ref<DamagingAreaToPosition>> BallsInTheAir() {
        std::vector<Ref<DamagingAreaToPosition>> balls;
        for (const Ref<Projectile>& shot : ProjectilePool::Instance()->projectilesInUse())
            if (const auto ball = shot.As<DamagingAreaToPosition>(); ball && ball->state <= ProjectileState::FLYING) balls.push_back(ball);
        return balls;
    }
};

// Only aircraft that are shot down beside the egg hurt it. Nobody shoots in this test, so the test breaks the egg itself.
TEST_F(BossProof, Eagle) {
    // The counter lives inside the mutable lambda and goes up on each call, whether or not the egg
    // is active. If the egg is inactive on the 60th call, the next try comes on the 120th.
    const auto breakEgg = [frame = 0](Boss& boss) mutable {
        const Boss_Eagle& eagle = dynamic_cast<Boss_Eagle&>(boss);
        if (++frame % 60 == 0 && eagle.p2Egg->IsActive()) Boss::DestroyWeakSpot(eagle.p2EggWeakspot.Get());
    };
    // The question has a side effect: whenever it is asked at phase index 3, it also strikes the
    // weak spots, which brings the win nearer. The answer is true in every phase.
    maySkip = [] {                              // the last phase cannot be skipped, only won
        if (TheBoss().currentPhaseIndex == 3) HitWeakSpots(1);
        return true;
    };
    Prove({.level = "LEVEL_AXIS_05_03", .help = breakEgg});
}

TEST_F(BossProof, DemoEagle) { Prove({.level = "LEVEL_DEMO"}); }

// The young join in a chain: first the aerobatic one, then the gunner when the aerobatic one has
// lost half its health, then the engineer when the aerobatic one is beaten. Before each step the
// test makes sure that the next one has not come early. Phase 1 follows once all three are down.
TEST_F(EagleFight, TheYoungCallEachOther) {
    using enum Boss_Eagle::WingmanType;
    OpenFight({.level = level});
    const auto isActive = [](Boss_Eagle::WingmanType young) { return Eagle().p1EagleWingmen[young]->state == EagleWingman::State::ACTIVE; };
    // This blow would empty the bar if it counted, so a share of 1 afterwards, which is full
    // health, shows that nothing got through.
    Hurt(HealthOf(AEROBATIC), 1);
    EXPECT_EQ(HealthOf(AEROBATIC).GetCurrentHealthPercentage(), 1) << "it has a shield until it fights";
    StepUntil([&] { return isActive(AEROBATIC); });
    EXPECT_EQ(Eagle().altitude, &ALTITUDE::LOW);
    EXPECT_FALSE(isActive(GUNNER));

    Hurt(HealthOf(AEROBATIC), 0.5f);
    StepUntil([&] { return isActive(GUNNER); });
    // Vec2 drops the height, so only the distance on the screen counts. The gunner has to come
    // within 3 units of the player.
    StepUntil([&] { return glm::distance(Vec2(Eagle().p1EagleWingmen[GUNNER]->weakSpot->object->Position()), Vec2(PlayerPlane()->object->Position())) < 3; });
    EXPECT_TRUE(Eagle().p1EagleWingmen[ENGINEER]->IsInactive());
    Hurt(HealthOf(AEROBATIC), 1);
    StepUntil([&] { return isActive(ENGINEER); });

    // When a shot has hit the engineer, a clock runs down, and then the engineer repairs itself. Hurt() does not start the clock.
    HealthHandler& engineer = HealthOf(ENGINEER);
    Hurt(engineer, 0.5f);
    const float hurt = engineer.hp;
    // The wait is longer than the whole clock. Unchanged health therefore proves that lost health
    // alone does not start the repair.
    StepSeconds(Eagle().p1EngineerCrankItUpDuration + 1);
    EXPECT_EQ(engineer.hp, hurt) << "nothing has touched it";
    // An impact without a projectile is enough to start the clock, and it leaves the health as it
    // is, so the gain measured below comes from the repair.
    Eagle().p1EagleWingmen[ENGINEER]->weakSpot->OnProjectileImpact(nullptr, Vec2(0));
    StepSeconds(Eagle().p1EngineerCrankItUpDuration + 0.2f);
    EXPECT_GT(engineer.hp, hurt);
    // The repair may refill health but must not raise the maximum by a full point above the real
    // starting value. The counter below shows that it ran exactly once.
    EXPECT_LT(engineer.currentMaxHp, engineer.GetRealStartHp() + 1);
    EXPECT_EQ(static_cast<EngineerWingman&>(*Eagle().p1EagleWingmen[ENGINEER]).extremeCounter, 1);

    Hurt(HealthOf(GUNNER), 1);
    Hurt(engineer, 1);
    StepUntil([] { return Eagle().currentPhaseIndex == 1; });
    StepSeconds(4);
    EXPECT_EQ(Eagle().altitude, &ALTITUDE::MIDDLE);
}

// The eagle already flies down the screen, where the squad is, while it is still laying its egg.
TEST_F(EagleFight, ItsWayIsShownAsSoonAsItComesDown) {
    // The second argument is the phase index, counted from zero, so the fight opens in its second
    // phase.
    OpenFight({.level = level}, 1);
    const auto canBeHurt = [](const Ref<WeakSpot>& spot) { return !spot->isOptional && !spot->healthHandler->isImmortal(); };
    StepUntil([&] { return std::ranges::any_of(Eagle().CurrentWeakSpots(), canBeHurt); });
    // Measured at the moment when the eagle can first be hurt. Being 0.6 units lower than this
    // proves that the descent has begun, and by then the lane must be visible.
    const float rest = Eagle().object->Position().y;
    StepUntil([&] { return Eagle().object->Position().y < rest - 0.6f; });
    EXPECT_TRUE(Eagle().object->Find("Lane")->IsActive());
    StepUntil([] { return Egg().IsActive(); }, 2);
}

TEST_F(EagleFight, OnlyWhoFallsBesideTheEggBreaksIt) {
    OpenFight({.level = level}, 1);
    WaitForEgg();
    HealthHandler& egg = *Eagle().p2EggWeakspot->healthHandler;
    const Vec2 place(Egg().object->Position());
    // The order is that of the segment indexes: 0 at negative x, 1 below, 2 at positive x, 3
    // above. The checks below pick their sides by these indexes.
    const Vec2 sides[] = {{-4, 0}, {0, -4}, {4, 0}, {0, 4}};
    for (int side = 0; side < 4; ++side) EXPECT_EQ(Egg().GetSegmentIndexForTarget(place, place + sides[side]), side);

    const float whole = egg.hp;
    // Neither a direct blow nor a kill half a unit outside vulnerabilityRadius costs the egg any
    // health. The kill still opens the segment on its side, index 1, while the opposite one, index
    // 3, stays closed.
    Hurt(egg, 1);
    ReportKill({0, -Egg().vulnerabilityRadius - 0.5f});
    EXPECT_EQ(egg.hp, whole);
    EXPECT_TRUE(Egg().IsGap(place + sides[1]));
    EXPECT_FALSE(Egg().IsGap(place + sides[3]));

    // The player is safe in the gap of the egg's electric field, and nowhere else.
    HealthHandler& player = *PlayerPlane()->healthHandler;
    // The side with the gap comes first, because the gap closes again after
    // segmentReactivationDuration. Shots are cleared and health is reset before each stay, so a
    // loss can be put down to the field.
    for (const Vec2& side : {sides[1], sides[0]}) {
        ProjectilePool::Instance()->ClearScreenOfOtherProjectiles();
        player.ResetHealth(-1);
        PlayerPlane()->object->SetPosition(Vec3(place + side, 0));
        const float before = player.hp;
        StepSeconds(2.1f);
        if (side == sides[1]) EXPECT_EQ(player.hp, before);
        else EXPECT_LT(player.hp, before);
    }
    // The two stays have already used 4.2 seconds. Waiting the full duration on top of that closes
    // the gap whatever the duration is.
    StepSeconds(Egg().segmentReactivationDuration);
    EXPECT_FALSE(Egg().IsGap(place + sides[1]));

    // This kill is about 1.12 units from the egg's centre, and it costs the egg damageToEgg
    // exactly once.
    ReportKill({0.5f, -1});
    EXPECT_EQ(egg.hp, whole - Egg().damageToEgg);
    while (!Eagle().p2EggWeakspot->isDead) ReportKill({1, 0});
    EXPECT_FALSE(Egg().IsActive());
    const auto canBeHurt = [](const Ref<WeakSpot>& spot) { return !spot->isOptional && !spot->healthHandler->isImmortal(); };
    // The eagle does not open up in the same moment as the egg breaks. For a while nothing can be
    // hurt, and the last wait shows that this ends.
    EXPECT_TRUE(std::ranges::none_of(Eagle().CurrentWeakSpots(), canBeHurt));
    const auto hums = [] {
        // A sound may have no group, so that is checked before the name is read.
        return std::ranges::any_of(engine::Sound::Playing(), [](const auto& sound) { return sound.Group() && sound.Group()->Name() == "EagleEggScreenCorruption"; });
    };
    EXPECT_TRUE(hums()) << "it fades away";
    StepUntil([&] { return !hums(); }, 3);
    StepUntil([&] { return std::ranges::any_of(Eagle().CurrentWeakSpots(), canBeHurt); });
}

TEST_F(EagleFight, EachPlaceHoldsOneBallOfLightning) {
    OpenFight({.level = level}, 2);
    StepUntil([] { return BallsInTheAir().size() >= 2; }, 30);
    // No frame passes between this call and the next one, so indexes 0 and 1 are two different
    // balls. Their targets must differ.
    const Ref<DamagingAreaToPosition> ball = BallsInTheAir()[0];
    EXPECT_NE(ball->targetPosition, BallsInTheAir()[1]->targetPosition);
    StepUntil([&] { return glm::distance(Vec2(ball->object->Position()), Vec2(ball->targetPosition)) < 0.1f; }, 5);
    EXPECT_FALSE(Game()->dropManager->DisableDrops);
    // Ending the phase has to clear the balls and turn drops off within four frames. Drops were
    // still on just before.
    Eagle().EndCurrentPhase();
    Step(4);
    EXPECT_TRUE(BallsInTheAir().empty());
    EXPECT_TRUE(Game()->dropManager->DisableDrops);
}

TEST_F(EagleFight, TheSquadChasesItWithRockets) {
    const auto nameOfShots = [this] { return PlayerPlane()->weaponHandler->weaponSlots.at(0)->WeaponAt(0)->m_ProjectileName; };
    OpenFight({.level = level}, 3);
    EXPECT_EQ(nameOfShots(), Eagle().rocketName);

    // Over some parts of the map the eagle cannot be shot down. Here, that is the whole map.
    Eagle().lowerBoundaryForDeath = Eagle().upperBoundaryForDeath + 1;
    // The lower bound now lies above the upper one, for example 6 against 5, so no position is
    // between them. The eagle gets two frames to take this in before the blows fall.
    Step(2);
    for (const Ref<WeakSpot>& spot : Eagle().CurrentWeakSpots()) Hurt(*spot->healthHandler, 1);
    StepSeconds(1);
    EXPECT_FALSE(Eagle().IsKilled());
    Eagle().lowerBoundaryForDeath = -Eagle().upperBoundaryForDeath;
    Step(2);
    for (const Ref<WeakSpot>& spot : Eagle().CurrentWeakSpots()) Hurt(*spot->healthHandler, 1);
    Step(3);
    EXPECT_TRUE(Eagle().IsKilled());
    EXPECT_FALSE(Game()->dropManager->DisableDrops);

    OpenFight({.level = level});
    EXPECT_NE(nameOfShots(), Eagle().rocketName) << "in the next flight";
}

TEST_F(EagleFight, TheDemosEagleCannotBeBeatenInACharge) {
    OpenFight({.level = demo}, 1);
    const auto& claw = *TheBoss().CurrentWeakSpots().at(0)->healthHandler;
    // During a charge keepHealthAtOne is set. A blow of full strength then leaves the claw at
    // exactly 1, and the phase goes on after the flag is cleared.
    StepUntil([&] { return claw.keepHealthAtOne; }, 30);
    for (const Ref<WeakSpot>& spot : TheBoss().CurrentWeakSpots()) Hurt(*spot->healthHandler, 1);
    EXPECT_EQ(claw.hp, 1);
    StepUntil([&] { return !claw.keepHealthAtOne; }, 30);
    EXPECT_EQ(TheBoss().currentPhaseIndex, 1);
    EXPECT_NEAR(TheBoss().object->Up().y, -1, 0.01f) << "it faces the squad again";
    Wingman* fallen = WingmanManager::Instance()->allNPCWingmen.front().Get();
    Kill(fallen);
    StepUntil([&] { return !fallen->object->IsActive(); });
    // The condition strikes the weak spots each time it is evaluated, so the waiting itself wins
    // the fight. Victory must bring back the fallen wingman and keep the squad from dying
    // afterwards.
    StepUntil([] {
        HitWeakSpots(1);
        return bool(BossPreloader::Instance()->bossKilled);
    });
    EXPECT_TRUE(fallen->object->IsActive());
    for (const Wingman* plane : WingmanManager::Instance()->GetGoodGuys(true, false)) EXPECT_TRUE(plane->healthHandler->keepHealthAtOne);
}

TEST_F(EagleFight, TheDemosEagleShowsItsWholeWayAcross) {
    OpenFight({.level = demo}, 1);
    const auto& eagle = TheBoss<Boss_Demo_Eagle>();
    // An Up().x beyond 0.9 either way means that the eagle points within about 26 degrees of the
    // horizontal, so it is about to cross from side to side.
    StepUntil([&] { return eagle.chargeLane->IsActive() && std::abs(eagle.object->Up().x) > 0.9f; }, 30);
    engine::Bounds shown;
    for (const auto* part : eagle.chargeLane->GetAllInChildren<engine::SpriteRenderer>(engine::ActiveOnly)) shown.Include(part->GetBounds());
    EXPECT_GT(shown.Size().x, BattleArea::Instance()->battleAreaExtendedBounds.Size().x);
}

TEST_F(EagleFight, TheDemosEndBringsBackAPlayerWhoHadNoLifeLeft) {
    OpenFight({.level = demo, .players = 2}, 2);
    PlayerAircraft& fallen = *PlayerPlane(1);
    const int lives = Game()->availablePlayerLives;
    Game()->availablePlayerExtraLives = 0;
    // With this flag set, health would stop at 1, so it is cleared to let the plane die. The extra
    // lives are zero, and the loss shows in availablePlayerLives.
    fallen.healthHandler->keepHealthAtOne = false;
    Kill(&fallen);
    Step(2);
    EXPECT_LT(Game()->availablePlayerLives, lives);
    StepUntil([] {
        HitWeakSpots(1);
        return bool(BossPreloader::Instance()->bossKilled);
    });
    StepSeconds(1);
    EXPECT_FALSE(fallen.alreadyDeadOrGone);
    EXPECT_EQ(fallen.revivals, 1);
    EXPECT_EQ(Game()->availablePlayerLives, lives);
}

TEST_F(EagleFight, TheDemosEagleIsNotHeardOnceItIsGone) {
    OpenFight({.level = demo}, 2);
    const auto isHeard = [] {
        return std::ranges::any_of(engine::Sound::Playing(), [](const auto& sound) { return sound.Group() && sound.Group()->Name() == "BossIdle"; });
    };
    HitWeakSpots(1);
    // The tail is the last part to leave. The sound must still play at that moment and then end
    // within the limit of the wait.
    StepUntil([] { return !BattleArea::Instance()->IsInsideBattleAreaExtended(TheBoss<Boss_Demo_Eagle>().tail->Position()); });
    EXPECT_TRUE(isHeard());
    StepUntil([&] { return !isHeard(); }, 3);
}

} // namespace Vask
