/*
 * Checks the ship boss: the dive to its deck, its zeppelins, anchors, fumes and mines. In the
 * first phase the loss of the cannon sends the squad down, where the chimney can be hurt for one
 * pass; then the squad climbs back and the cannon is mended. The tests destroy weak spots directly
 * to drive this cycle, and read from the chimney's immortality whether the pass is on. Destroying
 * the chimney leads to the second phase, in which both zeppelins have to fall.
 */
#include "bosses/BossProof.h"
#include "bosses/common/BossWeapon.h"
#include "bosses/ship/AnchorController.h"
#include "bosses/ship/Boss_Ship.h"
#include "core/types/SkillTypes.h"
#include "database/levels/LevelData.h"
#include "flow/game/GameController.h"
#include "motion/MotionHandler.h"
#include "skills/debuffs/DebuffHandler.h"
#include "tools/flight/BossPreview.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/contacts/SimpleCollidingObject.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/shots/Projectile.h"
#include "wingmen/DodgeAbility.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

static constexpr char level[] = "LEVEL_ALLIES_05_03";

// Compares addresses, so the formation must refer to the shared constant itself; a copy with equal
// values would not match.
static bool IsSquadAt(const ALTITUDE& altitude) { return WingmanManager::Instance()->FormationAltitude() == &altitude; }

/// Counts a gun's shots.
struct Shots : engine::Living {
    // The gun's list is given the address of this counter, so the counter has to stay where it was
    // made.
    explicit Shots(const BossWeapon& gun) { gun.shootingHandler->projectileModifications.Add(this, &Shots::Count); }
    void Count(Projectile*) { ++count; }
    /// Returns whether the gun has fired since the last call.
    bool HasFired() { return std::exchange(count, 0) > 0; }
    int count = 0;
};

TEST_F(BossProof, Ship) { Prove({.level = level}); }

TEST_F(BossProof, ShipBaresItsChimneyForOnePassAndMendsItsCannon) {
    OpenFight({.level = level});
    Boss_Ship& ship = TheBoss<Boss_Ship>();
    const HealthHandler &cannon = *ship.cannon->healthHandler, &chimney = *ship.chimney->healthHandler;
    const auto guns = ship.currentWeapons();
    Shots shells(*guns[0]), steam(*guns[1]), barrels(*guns[3]), torch(*guns[6]);
    // Returns at the start of the pass, when the chimney can be hurt and the squad must already be
    // down at the deck.
    const auto dive = [&] {
        Boss::DestroyWeakSpot(ship.cannon.Get());
        StepUntil([&] { return !chimney.isImmortal(); });
        EXPECT_TRUE(IsSquadAt(ALTITUDE::LOW));
    };
    StepSeconds(9);
    EXPECT_TRUE(chimney.isImmortal());
    EXPECT_TRUE(steam.HasFired());
    EXPECT_FALSE(barrels.HasFired() || torch.HasFired());

    dive();
    // Drops the shots fired before the pass, so that the check at its end sees only shots from the
    // pass itself.
    steam.count = shells.count = 0;
    StepUntil([&] { return chimney.isImmortal(); });
    EXPECT_TRUE(barrels.HasFired() && torch.HasFired());
    EXPECT_FALSE(steam.HasFired() || shells.HasFired());
    // The cannon has to come back soon after the chimney closes, with full health, and the squad
    // has to be high up again.
    StepUntil([&] { return !cannon.IsDead(); }, 3);
    EXPECT_TRUE(IsSquadAt(ALTITUDE::HIGH));
    EXPECT_EQ(cannon.hp, cannon.currentMaxHp);
    StepSeconds(16);
    EXPECT_TRUE(shells.HasFired()) << "the new cannon fires";

    dive();
    Boss::DestroyWeakSpot(ship.chimney.Get());
    StepUntil([&] { return ship.currentPhaseIndex == 1; }, 6);
    EXPECT_TRUE(IsSquadAt(ALTITUDE::MIDDLE));
    // This time the chimney was destroyed during the pass, so the cannon is not mended.
    EXPECT_TRUE(cannon.IsDead());
}

TEST_F(BossProof, WhoRestsWhereTheShipsZeppelinsComeDownFindsTimeToLeave) {
    OpenFight({.level = level, .players = 2});
    Boss_Ship& ship = TheBoss<Boss_Ship>();
    const Collider& zeppelin = *ship.colliderHandler->Colliders.front();
    // The game pulls the leader to the middle of the screen, so only the second player can stay where a zeppelin comes down.
    PlayerAircraft& second = *PlayerPlane(1);
    // Sets the motion handler's position together with the object's, or the handler would go on
    // from its old place. The result tells whether the zeppelin can be touched yet.
    const auto restThere = [&] {
        second.motionHandler->realPosition = Vec3(zeppelin.currentMainCollider, 0);
        second.object->SetPosition(second.motionHandler->realPosition);
        return zeppelin.registeredAtColissionSystem;
    };
    StepSeconds(3);
    Boss::DestroyWeakSpot(ship.cannon.Get());
    StepUntil(restThere);
    // Restores what the fight has cost so far, so the second that follows, 60 frames, is judged
    // alone.
    second.healthHandler->ResetHealth(-1);
    for (int frame = 0; frame < 60; ++frame) {
        restThere();
        Step(1);
    }
    EXPECT_GT(second.healthHandler->hp, 1);
}

TEST_F(BossProof, ShipsTorchesDoNotTurnRoundAsTheFightBegins) {
    // Uses Open instead of OpenFight, because the angles must be read as soon as the ship appears,
    // before the phase is carried out.
    Open({.level = level, .changeLevel = [](LevelData& record) { BeginAtBossPhase(record, 0); }});
    Boss_Ship& ship = TheBoss<Boss_Ship>();
    const auto angles = [&] {
        std::vector<float> all;
        for (const Ref<BossWeapon>& torch : ship.phases[0].WeaponsInSlot(3)) all.push_back(torch->defaultWeapon()->TurningTransform->LocalAngles().z);
        return all;
    };
    StepUntil([&] { return ship.object->IsActive(); });
    const std::vector<float> before = angles();
    StepUntil([&] { return ship.currentPhaseState == Boss::PhaseState::EXECUTION; });
    // The comparison is exact: no torch may turn at all in between.
    EXPECT_EQ(angles(), before);
}

TEST_F(BossProof, ShipLetsTheSquadGoWhereverASkipFindsIt) {
    // Seconds after the cannon is destroyed, at which the test skips the rest of the phase. At these times the squad has to hold
    // its fire, dives to the deck, flies along the deck, has to hold its fire again, and climbs back.
    for (const float seconds : {0.5f, 2.0f, 6.0f, 16.5f, 18.0f}) {
        SCOPED_TRACE(seconds);
        OpenFight({.level = level});
        Boss_Ship& ship = TheBoss<Boss_Ship>();
        StepSeconds(3);
        // The plane's size before the dive is the yardstick; the later size divided by it gives
        // the scale at which the skip has left the squad.
        const float size = PlayerPlane()->object->LocalScale().y;
        Boss::DestroyWeakSpot(ship.cannon.Get());
        StepSeconds(seconds);
        ship.EndCurrentPhase();
        StepUntil([&] { return ship.currentPhaseIndex == 1; }, 3);
        StepSeconds(3);
        EXPECT_TRUE(Game()->IsShootingForWingmanAllowed());
        EXPECT_FALSE(PlayerPlane()->healthHandler->isImmortal());
        // Camera, zeppelin and planes are checked one by one, since a skip in mid-dive could leave
        // any of them at another height.
        EXPECT_EQ(CameraSystem::Instance()->currentAltitude, &ALTITUDE::MIDDLE);
        EXPECT_EQ(ship.zeppelinLeft->altitude, &ALTITUDE::MIDDLE);
        EXPECT_NEAR(PlayerPlane()->object->LocalScale().y / size, float(ALTITUDE::MIDDLE.scaleFactor), 0.06f) << "give or take its bobbing";
    }
}

TEST_F(BossProof, ShipAnchorKillsWhomItIsAimedAtUnlessItIsCalledBack) {
    for (const bool isCalledBack : {false, true}) {
        SCOPED_TRACE(isCalledBack);
        OpenFight({.level = level});
        Boss_Ship& ship = TheBoss<Boss_Ship>();
        ship.state = Boss::BossState::INACTIVE;                 // so that the ship does not move
        AnchorController& anchor = *ship.anchorLeftController;
        const Vec3 victim = anchor.object->Position() + Vec3(-3.5f, -3.5f, 0), rest = anchor.anchorEnd->Position();
        Steer(Vec2(victim));
        StepSeconds(3);
        HealthHandler& health = *PlayerPlane()->healthHandler;
        // The anchor must be able to kill here, and it has to take all of the 80.4 points.
        health.keepHealthAtOne = false;
        health.hp = 80.4f;

        EXPECT_TRUE(anchor.DropDatAnchor(&ALTITUDE::HIGH, victim, false));
        // The second call aims 9 units to the right. The player's death at the first place shows
        // that the refused call has not moved the target.
        EXPECT_FALSE(anchor.DropDatAnchor(&ALTITUDE::HIGH, victim + Vec3(9, 0, 0), false)) << "it is busy";
        if (isCalledBack) anchor.RetractAnchorNow();
        StepSeconds(1.5f);
        EXPECT_FALSE(health.IsDead()) << "during the warning";
        // Ends with the kill or with the anchor at rest, so neither case waits for something that
        // cannot come.
        StepUntil([&] { return health.IsDead() || anchor.anchorState == AnchorController::AnchorStates::INACTIVE; });
        EXPECT_EQ(health.IsDead(), !isCalledBack);
        if (isCalledBack) { EXPECT_LT(glm::distance(anchor.anchorEnd->Position(), rest), 0.01f); }
    }
}

TEST_F(BossProof, ShipsChimneySetsComputerPilotsOnFireDownAtTheDeck) {
    OpenFight({.level = level});
    Boss_Ship& ship = TheBoss<Boss_Ship>();
    Wingman* pilot = WingmanManager::Instance()->GetAllActiveWingmen(false).at(0);
    pilot->dodgeAbility->DisableDoging();
    // Holds a plane in the sparks for 40 frames, placing it anew each time because ship and plane
    // both move. It can be hurt only during this time, and the result tells whether it has caught
    // fire.
    const auto burns = [&](const Wingman& plane) {
        plane.healthHandler->godMode = false;
        for (int frame = 0; frame < 40; ++frame) {
            plane.object->SetPosition(ship.object->Find("Fumes/Sparks")->Position());
            Step(1);
        }
        plane.healthHandler->godMode = true;
        return plane.debuffHandler->CheckForDebuff(DebuffEffectType::FIRE);
    };
    // The same place does nothing while the squad flies high above the deck.
    EXPECT_FALSE(burns(*pilot)) << "high above it";
    Boss::DestroyWeakSpot(ship.cannon.Get());
    StepUntil([&] { return !ship.chimney->healthHandler->isImmortal(); });
    StepSeconds(6);
    // With the turrets silent, the health lost below comes from the fumes.
    for (const auto& turret : ship.phases[0].bossWeaponUnits) turret->shootingHandler->ToggleShooting(false, true);
    // The player does not catch fire even down at the deck; the computer pilot after him does.
    EXPECT_FALSE(burns(*PlayerPlane()));
    const float health = pilot->healthHandler->hp;
    EXPECT_TRUE(burns(*pilot));
    EXPECT_LT(pilot->healthHandler->hp, health);
}

TEST_F(BossProof, ShipTakesItsMinesAndPlanesDownWithIt) {
    OpenFight({.level = level}, 1);
    Boss_Ship& ship = TheBoss<Boss_Ship>();
    // Counts the living mines whose damage is credited to this ship, so other colliding objects
    // are left out.
    const auto mines = [&] {
        return std::ranges::count_if(engine::FindAllAnywhere<SimpleCollidingObject>(engine::ActiveOnly),
                                     [&](const SimpleCollidingObject* mine) { return mine->damageReferenceUnit == &ship && !mine->IsDead(); });
    };
    Boss::DestroyWeakSpot(ship.zeppelinLeft.Get());
    // Waits until there are both mines and planes; with none around, the checks after the ship's
    // end would pass without proving anything, as all_of is true for an empty list.
    StepUntil([&] { return mines() > 0 && !Enemies().empty(); });
    EXPECT_FALSE(ship.IsKilled()) << "one zeppelin holds it";
    Boss::DestroyWeakSpot(ship.zeppelinRight.Get());
    Step(5);
    EXPECT_TRUE(ship.IsKilled());
    EXPECT_EQ(mines(), 0);
    EXPECT_TRUE(std::ranges::all_of(Enemies(), [](const Aircraft* plane) { return plane->healthHandler->IsDead(); }));
    StepUntil([&] { return ship.deathThroesFinished; });
    // The zeppelin's weak spot was destroyed long before, yet its object must still be active
    // after the death throes.
    EXPECT_TRUE(ship.zeppelinLeftObject->IsActive()) << "it drifts on";
}

} // namespace Vask
