/*
 * Fights the carrier, and once a ship, in their real levels and checks what can be hurt and when.
 * In the carrier's first phase the turrets come first: once they are silenced, the flight goes low
 * over the deck and the lifts open, and while a lift survives, the turrets return. The second
 * phase is about turbines, the harrier, rockets and sparks. Tests that look at single parts call
 * OpenFight first, since the lifts, weak spots and players they refer to belong to the fight that
 * it opens.
 */
#include "bosses/BossProof.h"
#include "bosses/carrier/Boss_Carrier.h"
#include "bosses/carrier/CarrierShaftBombingTarget.h"
#include "bosses/common/BossWeapon.h"
#include "bosses/common/Switcher.h"
#include "bosses/ship/Boss_Ship.h"
#include "core/types/SkillTypes.h"
#include "engine/draw/SpriteRenderer.h"
#include "missions/mapobjects/DroppedBomb.h"
#include "skills/debuffs/DebuffHandler.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/missiles/BossMissiles.h"
#include "weapons/pool/ProjectilePool.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/CameraSystem.h"
#include "world/screen/ScreenEffects.h"

namespace Vask {

static constexpr char level[] = "LEVEL_AXIS_04_05";

// The altitude is told by its address, so this holds as long as the formation uses the very object
// ALTITUDE::LOW.
static bool IsOverDeck() { return WingmanManager::Instance()->FormationAltitude() == &ALTITUDE::LOW; }

/// Called once a frame. Lets a bomb hit an open lift every 90 frames.
static void BombALift(Boss& boss) {
    // The counter runs on from fight to fight, so the first bomb of a fight may come sooner than
    // after 90 frames.
    static int frame = 0;
    if (++frame % 90) return;
    for (const Ref<CarrierShaftBombingTarget>& lift : dynamic_cast<Boss_Carrier&>(boss).bombingTargets)
        if (lift->IsOpen()) return lift->Hit(1);
}

TEST_F(BossProof, Carrier) { Prove({.level = level, .help = BombALift, .patience = 90}); }

TEST_F(BossProof, CarrierLiftsFearOnlyTheBombsOfWhoStaysOverThem) {
    OpenFight({.level = level});
    Boss_Carrier& carrier = TheBoss<Boss_Carrier>();
    const auto silenceTurrets = [&] {
        for (const Ref<WeakSpot>& turret : carrier.p1DefenseWeakspots) Boss::DestroyWeakSpot(turret.Get());
    };
    CarrierShaftBombingTarget& lift = *carrier.bombingTargets[1];
    const HealthHandler& health = *carrier.p1Shafts[1]->weakSpot->healthHandler;
    silenceTurrets();
    StepUntil([&] { return lift.IsOpen(); });
    EXPECT_TRUE(IsOverDeck());
    health.unit->healthHandler->DealDamage(300, nullptr, false);
    EXPECT_EQ(health.hp, health.currentMaxHp) << "shots do not hurt a lift";
    // Static, because a lambda without captures can reach no ordinary local variable. It outlives
    // the test, so it is set to 0 by hand.
    static int shots;
    shots = 0;
    carrier.p1Shafts[1]->weakSpot->OnProjectileImpact.Add(+[](Projectile*, Vec2) { ++shots; });
    // The trigger stays pressed while the player keeps below the lift and in line with it;
    // otherwise a count of zero would prove nothing.
    HoldFire();
    StepUntil([&] {
        Steer(Vec2(lift.object->Position().x, -4));
        return lift.object->Position().y < 2;
    });
    HoldFire(false);
    EXPECT_EQ(shots, 0) << "the shots fly past the lift";
    DroppedBomb& bomb = *carrier.droppedBombs.front();
    // The player has to stay over the lift until the bomb falls, so the aim follows the moving
    // lift in each step.
    StepUntil([&] {
        Steer(Vec2(lift.object->Position()));
        return bomb.IsFalling();
    }, 8);
    StepUntil([&] { return lift.currentHits == 1; }, 3);
    EXPECT_NEAR(health.hp, health.currentMaxHp / 2, 3);
    // One hit took half the health, so one more would do. Hit(5) asks for more than is left, and
    // the lift still just dies and closes.
    lift.Hit(5);
    EXPECT_TRUE(health.IsDead());
    EXPECT_FALSE(lift.IsOpen());
    StopSteering();

    StepUntil([&] { return !IsOverDeck(); });
    // The turrets come back because a lift is still alive, and the cycle begins again within the
    // same phase.
    StepUntil([&] { return !carrier.p1DefenseWeakspots.front()->isDead; }, 6);
    EXPECT_EQ(carrier.currentPhaseIndex, 0) << "one lift is not enough";
    silenceTurrets();
    StepUntil([&] { return carrier.bombingTargets[0]->IsOpen(); });
    EXPECT_FALSE(lift.IsOpen()) << "it is a wreck";
}

TEST_F(BossProof, CarrierFlakAimsOnlyOverTheDeck) {
    OpenFight({.level = level});
    Boss_Carrier& carrier = TheBoss<Boss_Carrier>();
    const Ref<BossWeapon> flak = carrier.phases[0].WeaponsInSlot(0).front();
    // Compared exactly later: the flak has to return to this very angle, not just near it.
    const float rest = flak->defaultWeapon()->angle;
    static int shots;
    shots = 0;
    flak->shootingHandler->projectileModifications.Add(+[](Projectile*) { ++shots; });
    Steer({-6, -3});
    StepUntil([] { return shots >= 4; });
    EXPECT_EQ(flak->defaultWeapon()->angle, rest);
    for (const Ref<WeakSpot>& turret : carrier.p1DefenseWeakspots) Boss::DestroyWeakSpot(turret.Get());
    StepUntil([&] { return carrier.bombingTargets[0]->IsOpen(); });
    StepUntil([&] { return flak->defaultWeapon()->angle != rest; }, 3);
    StepUntil([&] { return flak->defaultWeapon()->angle == rest; });
}

TEST_F(BossProof, CarrierLiftsLaunchNoMoreThanTheyHold) {
    OpenFight({.level = level});
    Boss_Carrier& carrier = TheBoss<Boss_Carrier>();
    carrier.shaftSpawnSequenceDefense.clear();                  // no lift launches anything unless the test asks it to
    // POOLING_AMOUNT + 2 launches ask for more planes than the lift holds, so it has to report
    // this error.
    ExpectError("Pool more aircrafts for shaft");
    Shaft& lift = *carrier.p1Shafts.front();
    const std::vector<Aircraft*> planes = lift.aircraftDummyAnchor->GetAllInChildren<Aircraft>(engine::WithInactive);
    ASSERT_EQ(planes.size(), std::size_t(Shaft::POOLING_AMOUNT));
    const float health = planes[0]->healthHandler->currentMaxHp;
    const auto keepThemAlive = [&](bool keep) {                 // otherwise the lift uses the dead ones again
        for (const Aircraft* plane : planes) plane->healthHandler->keepHealthAtOne = keep;
    };
    keepThemAlive(true);
    for (int i = 0; i < Shaft::POOLING_AMOUNT + 2; ++i) {
        lift.StartSpawnAnimation();
        StepSeconds(3);
    }
    // KillEnemies could not finish them off as long as their health is kept at 1.
    keepThemAlive(false);
    KillEnemies();
    StepSeconds(6);
    lift.StartSpawnAnimation();
    StepUntil([&] { return !Enemies().empty(); }, 4);           // a plane that was shot down is used again
    // The health read at the start already contains the modifier, so dividing by it gives the
    // plain health of a second flight. A modifier of 2 would turn 200 into 100.
    EXPECT_NEAR(Enemies().front()->GetCurrentHealth(), health / carrier.aircraftIdList[0].spawnMods.healthModifier, 1) << "only its first flight is the stronger one";
}

TEST_F(BossProof, CarrierAircraftStayOnALiftThatIsBombed) {
    OpenFight({.level = level});
    Boss_Carrier& carrier = TheBoss<Boss_Carrier>();
    carrier.shaftSpawnSequenceDefense.clear();
    Shaft& lift = *carrier.p1Shafts.front();
    StepSeconds(2);
    lift.StartSpawnAnimation();
    // One second into the launch the aircraft is on the lift but has not taken off.
    StepSeconds(1);
    lift.KillMe();
    StepSeconds(3);
    EXPECT_TRUE(Enemies().empty());
    EXPECT_FALSE(lift.aircraftDummyAnchor->GetAllInChildren<engine::SpriteRenderer>(engine::ActiveOnly).empty()) << "the aircraft is still seen on the lift";
}

TEST_F(BossProof, CarrierHarrierCanBeHurtOnlyWhileItAttacks) {
    OpenFight({.level = level}, 1);
    Boss_Carrier& carrier = TheBoss<Boss_Carrier>();
    const HealthHandler& harrier = *carrier.p2HarrierWeakspot->healthHandler;
    const float reload = carrier.p2turbineWeapons[0]->defaultWeapon()->GetReloadTime();
    Boss::DestroyWeakSpot(carrier.turbineDeath[2]->object->Get<WeakSpot>());
    EXPECT_FLOAT_EQ(carrier.p2turbineWeapons[0]->defaultWeapon()->GetReloadTime(), reload * carrier.p2TurbineKilledShootingSpeedUpFactor);

    // One full round of the harrier: immortal after it has passed, announced by the sign, open to
    // hits before the sign goes out, and immortal again. The next opening is used for the kill.
    StepUntil([&] { return harrier.isImmortal(); });            // the harrier has flown past
    StepUntil([&] { return carrier.approachSign->IsActive(); }, 6);
    StepUntil([&] { return !harrier.isImmortal(); }, 6);
    StepUntil([&] { return !carrier.approachSign->IsActive(); }, 6);
    EXPECT_TRUE(CameraSystem::Instance()->IsInsideGameCamera(carrier.p2HarrierTransform->Position())) << "it is announced until it is there";
    StepUntil([&] { return harrier.isImmortal(); });
    EXPECT_FALSE(carrier.IsKilled());
    StepUntil([&] { return !harrier.isImmortal(); }, 6);
    // A long delay separates the end of the death throes from the ship's removal, so that both
    // states can be seen one after the other.
    carrier.delayTillDeathDespawn = 6;
    ScreenEffects::Instance()->ShowWarningMessage("Cause a short circuit!", "", 3, 2, true, true, false);
    Boss::DestroyWeakSpot(carrier.p2HarrierWeakspot.Get());
    StepSeconds(0.1f);
    EXPECT_FALSE(ScreenEffects::Instance()->IsWarningShown()) << "the hint goes with it";
    StepUntil([&] { return carrier.deathThroesFinished; });
    EXPECT_TRUE(carrier.object->IsActive()) << "the ship stays afloat";
    StepUntil([&] { return !carrier.object->IsActive(); });
}

/// Remembers the hardest hit that the given unit takes.
struct HardestHit : engine::Living {
    explicit HardestHit(HealthHandler& health) { health.OnDealDamage.Add(this, &HardestHit::Note); }
    void Note(float damage, HealthHandler*) { most = std::max(most, damage); }
    float most = 0;
};

TEST_F(BossProof, NobodyRamsWhatStandsOnADeck) {
    const struct {
        const char* level;
        int phase;
        // A function, not a pointer to the spot, because the boss is there only after OpenFight
        // has run.
        const WeakSpot* (*find)();
    } rows[] = {{"LEVEL_ALLIES_05_03", 0, []() -> const WeakSpot* { return TheBoss<Boss_Ship>().cannon.Get(); }},
                {level, 0, []() -> const WeakSpot* { return TheBoss<Boss_Carrier>().p1DefenseWeakspots[0].Get(); }},
                {level, 1, []() -> const WeakSpot* { return TheBoss<Boss_Carrier>().turbineDeath[0]->object->Get<WeakSpot>(); }}};
    for (const auto& row : rows) {
        SCOPED_TRACE(row.level);
        OpenFight({.level = row.level}, row.phase);
        StepSeconds(4);                                         // in the first seconds, collisions do no harm
        const WeakSpot& spot = *row.find();
        // Made anew in each fight, after the wait, so earlier hits do not count.
        HardestHit hit(*PlayerPlane()->healthHandler);
        for (int frame = 0; frame < 30; ++frame, Step()) PlayerPlane()->object->SetPosition(spot.object->Position());
        EXPECT_LT(hit.most, 100) << "a touch hurts no more than a shot";
    }
}

TEST_F(BossProof, CarrierRocketDiesOnWhoHasTouchedASpark) {
    for (const bool isCharged : {false, true}) {
        SCOPED_TRACE(isCharged);
        OpenFight({.level = level}, 1);
        TheBoss<Boss_Carrier>().p2DisableShafts = true;         // so that no aircraft from the lifts rams the player
        // The harrier must not touch the player, or its hit could count as the hardest.
        TheBoss<Boss_Carrier>().p2HarrierWeakspot->colliderHandler->DisableAllCollidersPermanently();
        PlayerAircraft& player = *PlayerPlane();
        HardestHit hit(*player.healthHandler);
        const auto find = [](auto isWanted) {
            const auto shots = ProjectilePool::Instance()->projectilesInUse();
            const auto found = std::ranges::find_if(shots, [&](const Ref<Projectile>& shot) { return shot && isWanted(*shot); });
            return found == shots.end() ? nullptr : found->Get();
        };
        const auto rocket = [&] { return find([](const Projectile& shot) { return dynamic_cast<const AchillesMissile*>(&shot) != nullptr; }); };
        const auto hasCharge = [&] { return player.debuffHandler->CheckForDebuff(DebuffEffectType::ELECTRO); };
        StepUntil([&] { return rocket(); }, 60);
        StepUntil([&] {
            // Without charge: sparks picked up by chance are wiped off in each step.
            if (!isCharged) player.debuffHandler->CleanUpDebuffs(false);
            // With charge: the player goes for a spark first, and for the rocket once the charge
            // is there. If no spark is in flight, it heads for the rocket meanwhile.
            const Projectile* spark = isCharged && !hasCharge() ? find([](const Projectile& shot) {
                return shot.weaponData && shot.weaponData->debuffData.debuffType == DebuffEffectType::ELECTRO;
            }) : nullptr;
            if (const Projectile* goal = spark ? spark : rocket()) Steer(Vec2(goal->object->Position()));
            return !rocket();
        }, 20);
        // Below 30 counts as spared: the rocket must hit hard without the charge and not with it.
        EXPECT_EQ(hit.most < 30, isCharged) << hit.most;
    }
}

} // namespace Vask
