/*
 * Fires weapons from the game's records at dummies and players and checks whom they hurt, how much
 * and when. The usual path is to open a game, place the targets, set up a gun, fire and step until
 * the shot reaches a state or all shots are back in the pool. Losses add up until a target is
 * toughened again, so tests do that before they measure anew. Many tests run through a table of
 * weapons, and shots left over from one row would disturb the next.
 */
#include "../ShootingRange.h"

#include "database/units/AircraftData.h"
#include "database/units/BossData.h"
#include "engine/draw/LineRenderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/sound/Sound.h"
#include "engine/sound/SoundBank.h"
#include "flow/game/GlobalController.h"
#include "input/Player.h"
#include "input/PlayerInput.h"
#include "input/vibration/VibrationManager.h"
#include "motion/MotionHandler.h"
#include "motion/formations/SubFormation.h"
#include "skills/debuffs/DebuffHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "weapons/beams/Flamethrower.h"
#include "weapons/beams/LaserBeam.h"
#include "weapons/beams/RingShot.h"
#include "weapons/guns/WeaponHandler.h"
#include "weapons/guns/WeaponSlot.h"
#include "weapons/missiles/BossMissiles.h"
#include "weapons/shots/SimpleShots.h"
#include "weapons/shots/Trail.h"
#include "weapons/shots/WheelShot.h"

using namespace Vask;

namespace {

class FamiliesTest : public ShootingRange {
protected:
    static Vec2 PlaceOf(const Component* unit) { return Vec2(unit->object->Position()); }
    /// Returns false for weapons whose shots can miss a target straight ahead, because they do not fly straight towards it.
    static bool HitsWhatIsAhead(const WeaponData& weapon) {
        // These are names of projectile records, not of weapons. A new kind of shot that does not
        // fly straight ahead belongs in this list, or the test of all weapons will expect it to
        // hit.
        const std::string_view others[] = {"CloudRocket", "Cyclone", "FireTrail", "LocomotiveFire", "ChainedBlast", "FriendlyFlakBurst", "Meteor", "AuraFlame", "WolfFlame"};
        return std::ranges::count(others, weapon.projectileWeaponData->projectileData->DBItemName) == 0;
    }
    static int ActiveOf(const Projectile::Spawns& spawns) {
        // The list also holds shots that are at rest, so its size alone does not tell how many are
        // out.
        return int(std::ranges::count_if(spawns, [](const Ref<Projectile>& spawn) { return spawn->object->IsActive(); }));
    }
};

TEST_F(FamiliesTest, EveryWeaponHurtsAndGivesItsShotsBack) {
    // In the first round shots end by themselves. In the second they are cleared away in flight,
    // the other way in which they can get back to the pool.
    constexpr int rounds = 2, shotsInARound = 4;
    constexpr float forGood = 60;                       // seconds; the test itself ends beams that would last longer
    Open();
    PlayerAt({0, -2});
    Aircraft* dummy = Dummy({0, 3.5f});
    for (WeaponData* record : Database::FindItems<WeaponData>()) {
        SCOPED_TRACE(record->DBItemName);
        for (const FACTION side : {FACTION::PLAYER, FACTION::AXIS}) {
            Weapon* gun = Gun(record->DBItemName, {0, side == FACTION::PLAYER ? 1.5f : 0}, 100, side);
            // Counted once the gun exists and before it fires, so that shots made along with the
            // gun are part of the number.
            const int resting = Pool().RestingCount();
            for (int round = 0; round < rounds; ++round) {
                Toughen(dummy);
                Toughen(PlayerPlane());
                for (int shot = 0; shot < shotsInARound; ++shot) {
                    gun->Shoot(true);
                    Step(20);
                }
                // Beams that last longer than a minute are cleared in both rounds, because waiting
                // for their own end would take too long.
                if (round % 2 == 1 || record->specialDuration > forGood) {
                    Pool().ClearScreenOfProjectiles(FACTION::PLAYER);
                    Pool().ClearScreenOfOtherProjectiles();
                }
                StepUntilAllAreBack();
                // Damage is demanded just where a hit is certain: in the round without clearing,
                // and from a single bullet that flies straight ahead. A fan of several may pass on
                // both sides of the player.
                if (round == 0 && side == FACTION::AXIS && record->numberOfBullets == 1 && HitsWhatIsAhead(*record)) {
                    EXPECT_GT(Lost(PlayerPlane()), 0);
                }
            }
            // Stops at the first weapon that keeps a shot, since the counts of the weapons after
            // it would be wrong as well.
            ASSERT_EQ(Pool().RestingCount(), resting);
            ASSERT_EQ(Pool().ActiveEnemyBullets, 0);
            ASSERT_TRUE(Game()->activeBattleParticipants->activeDamageableStuff.empty());
            ASSERT_TRUE(Game()->activeBattleParticipants->activePlayerFriends.empty());
            engine::Destroy(gun->shootingEntity->transform());
        }
    }
}

TEST_F(FamiliesTest, TwoInTheSameAircraftHaveShotsEnoughForTheFastestFire) {
    // The second player's aircraft is chosen before the game starts, so that both draw on shots
    // for the same type.
    Open({.players = 2, .prepare = [] { GlobalController::Instance()->players[1]->aircraftGUID = Record<AircraftData>("Swift").DBItemID; }});
    for (int player : {0, 1}) {
        for (int powerUp = 0; powerUp < 3; ++powerUp) PlayerPlane(player)->weaponHandler->UpgradeWeapons();
        PlayerPlane(player)->shootingHandler->shootingRateModifier = 3.6f;      // two skills at once
    }
    // Shots at rest and shots in use together are all that exist. The sum grows only if the pool
    // has to make more.
    const auto shots = [] { return Pool().RestingCount() + int(Pool().projectilesInUse().size()); };
    const int made = shots();
    HoldFire();
    StepSeconds(3);
    // Shows that the demand really was high; with few shots in flight the unchanged total would
    // mean little.
    EXPECT_GT(Pool().projectilesInUse().size(), 300u);
    EXPECT_EQ(shots(), made);
}

TEST_F(FamiliesTest, GunsOnBothWingsHaveShotsOfTheirOwn) {
    Open({.players = 3});
    const auto& guns = PlayerPlane(2)->weaponHandler->weaponSlots;
    // Different name hashes mean different kinds of shot, so one wing cannot use up what the other
    // needs.
    EXPECT_NE(Fire(guns[0]->weapons[0].Get())->nameHash, Fire(guns[1]->weapons[0].Get())->nameHash);
}

TEST_F(FamiliesTest, EveryBossIsMilderOnEasyWithAllItsGuns) {
    Open();
    int guns = 0;
    for (const BossData* boss : Database::FindItems<BossData>())
        for (const auto& phase : *boss->GetPhaseDataByDifficulty(GameDifficulty::EASY))
            for (const WeaponSlotData& slot : phase._weaponSlotData)
                for (const WeaponData* gun : slot.IterateWeapons()) {
                    ++guns;
                    const float bonus = gun->difficultyModule.DamageBonus(GameDifficulty::EASY, 1);
                    // A weapon with a duration may do without a reduction, as long as its bonus is
                    // exactly zero and not positive.
                    const bool takesAPointAtATime = gun->specialDuration > 0 && bonus == 0;
                    EXPECT_TRUE(bonus < 0 || takesAPointAtATime) << boss->DBItemName << ": " << gun->DBItemName << ' ' << bonus;
                }
    // Guards against loops that find nothing and would pass without a single check.
    EXPECT_GT(guns, 70);
}

TEST_F(FamiliesTest, WhoseBeamBeginsFeelsItAndNobodyElse) {
    Open({.players = 2});
    // Gives the two players different pads. On a shared one it could not be told whose beam is
    // felt.
    for (const int pad : {0, 1}) PlayerPlane(pad)->player->input->gamePadIndex = pad;
    const auto isFelt = [](int pad) { return VibrationManager::GetValue(pad).LeftValue.HighAmplitude > 0; };
    const std::pair<const char*, bool> guns[] = {{"TwinGun_1", false}, {"HeavyGun_2", false}, {"Rockets_1", false}, {"Laser_4", true}, {"Flamethrower_1", true}};
    for (const auto& [name, isBeam] : guns) {
        SCOPED_TRACE(name);
        Weapon* gun = PlayerPlane(1)->weaponHandler->weaponSlots.front()->WeaponAt(0);
        // The same slot is given one record after the other, so the rows differ in nothing but the
        // weapon.
        gun->UpdateWeaponValues(60, 1, &Record<WeaponData>(name));
        gun->Shoot(true);
        Step(2);
        EXPECT_EQ(isFelt(1), isBeam);
        EXPECT_FALSE(isFelt(0));
        StepSeconds(5);
        // The vibration has to be gone by now, or the next weapon in the table would seem to cause
        // it.
        EXPECT_FALSE(isFelt(1));
    }
}

TEST_F(FamiliesTest, AShooterWaitsASecondAndObeysItsSwitch) {
    Open();
    Dummy({6, 3});
    Shooter* shooter = Stand("TwinGun_1", {-4, 0});
    const auto fires = [] { return !Pool().projectilesInUse().empty(); };
    EXPECT_NEAR(StepUntil(fires), 1, 0.15f);
    shooter->ToggleShooting(false);
    StepUntilAllAreBack();
    // Two seconds are longer than the first wait of one second, so a shooter that had merely
    // started over would show.
    StepSeconds(2);
    EXPECT_FALSE(fires());
    shooter->ToggleShooting(true);
    // Switched on again, it does not go through the first second once more.
    EXPECT_LT(StepUntil(fires), 0.3f);

    ExpectError("finds no weapon");
    EXPECT_FALSE(Shooter::MakeFor(*PlayerPlane(), "no such record")->weapon);
    // 90 frames are 1.5 s, long enough to carry the shooter without a weapon past the moment of
    // its first shot.
    Step(90);
}

TEST_F(FamiliesTest, AShooterMayTurnWithItsWeapon) {
    Open();
    const WeaponData& light = Record<WeaponData>("Lighthouse");
    auto* shooter = Make<Shooter>();
    shooter->weaponDataId = light.DBItemID;
    shooter->RotateWithWeapon = true;
    // The record and the switch are set beforehand, because the weapon is made from them here.
    shooter->Initialize();
    Step();
    const auto heading = [](const Component* turned) { return turned->object->Angles().z; };
    const float before = heading(shooter);
    StepSeconds(1);
    // After one second the heading has changed by just the degrees per second in the record. The
    // difference is taken as an angle, so passing 360 does no harm.
    EXPECT_NEAR(engine::DeltaAngle(before, heading(shooter)), light.rotationSpeed, 1);
    EXPECT_NEAR(engine::DeltaAngle(heading(shooter->weapon.Get()), heading(shooter)), 0, 0.01f);
}

TEST_F(FamiliesTest, MissilesSteerOnlyAsLongAsTheirRecordSays) {
    Open();
    Aircraft* aside = Dummy({4, 3});
    Weapon* gun = Gun("Missiles_1", {-3, -2}, 50);
    // With no time to steer, the missile flies past the dummy far to the side; with 1.5 s it
    // reaches it and takes the full 50.
    for (const auto& [seconds, damage] : {std::pair{0.0f, 0.0f}, {1.5f, 50.0f}}) {
        gun->weaponData->specialDuration = seconds;
        // A negative chance rules out critical hits, so the damage can be compared exactly.
        Fire(gun)->critChance = -1;
        StepUntilAllAreBack();
        EXPECT_EQ(Lost(aside), damage);
    }
}

TEST_F(FamiliesTest, AMissileIsSilentOnceItIsBackInThePool) {
    Open();
    Dummy({0, 1.5f});
    Projectile* missile = Fire(Gun("EnemySiloMissiles", {0, 0}, 1));
    const auto isHeard = [] {
        return std::ranges::any_of(engine::Sound::Playing(), [](const engine::PlayedSound& sound) {
            return sound.Group() && sound.Group()->Name() == "RocketSilo_Rocket";
        });
    };
    EXPECT_TRUE(isHeard());
    // Dropping the effects lets the missile return at once, while its sound could still be
    // playing.
    missile->trailFx = missile->impactFx = {};          // otherwise it would wait for them to fade
    StepUntilAllAreBack();
    StepSeconds(0.2f);
    EXPECT_FALSE(isHeard()) << "the next shot would carry the sound along";
}

TEST_F(FamiliesTest, MissilesAndTurretsGoFromWrecksToWhoCanBeHurt) {
    Open();
    Aircraft* left = Dummy({-4, 3});
    Aircraft* right = Dummy({4, 3});
    // As long as the right dummy cannot be hurt, the missile has just the left one to choose.
    engine::Block safe = right->Hold(Freedom::BE_HURT);
    Fire(Gun("Missiles_1", {0, -3}, 50));
    Step(5);
    // Released before the left one is killed, so that the missile finds a new target as soon as it
    // looks for one.
    safe.Release();
    Kill(left);
    StepUntil([&] { return Lost(right) > 0; }, 2);

    left = Dummy({-4, 3});
    safe = left->Hold(Freedom::BE_HURT);
    const Weapon& turret = *Stand("Turret_1", {0, -2})->weapon;
    StepUntil([&] { return turret.currentTarget == right->object; }, 2);
    // The turret has to stay with its target for a while and not merely touch on it once.
    StepSeconds(1);
    EXPECT_EQ(turret.currentTarget.Get(), right->object);
    Kill(right);
    // The hold on the left dummy still stands, so with nobody else around the turret takes even a
    // target that cannot be hurt.
    StepUntil([&] { return turret.currentTarget == left->object; }, 0.5f);
}

TEST_F(FamiliesTest, ClustersAndWheelsOpenOnlyAtTheEndOfTheirTime) {
    Open();
    PlayerAt({0, -3});
    for (const char* weapon : {"AirshipCluster", "BlinkWheel"}) {
        // The first place is right above the player, where the shot hits and nothing may come out
        // of it. From the second it misses, and at the end of its time all its parts have to be
        // active.
        for (const auto& [place, opens] : {std::pair{Vec2(0, -1.5f), false}, {Vec2(6, 4), true}}) {
            SCOPED_TRACE(engine::ToText(weapon, opens ? " misses" : " hits"));
            Projectile* shot = Fire(Gun(weapon, place, 1, FACTION::AXIS));
            StepUntil([&] { return shot->state == ProjectileState::CLEANUP; });
            EXPECT_EQ(ActiveOf(shot->impactSpawn), opens ? int(shot->impactSpawn.size()) : 0);
            StepUntilAllAreBack();
        }
    }

    auto* wheel = Fire<WheelShot>(Gun("BlinkWheel", {6, 5}, 1, FACTION::AXIS));
    const auto radius = [&] { return glm::length(wheel->impactSpawn.front()->object->LocalPosition()) / 0.7f; };
    StepUntil([&] { return wheel->wheelState == WheelShot::WheelState::SPAWNING; });
    EXPECT_GE(radius(), 1) << "it would cost a whole life at once";
    const auto* spoke = wheel->impactSpawn.front()->graphicalRepresentation->Get<engine::SpriteRenderer>();
    EXPECT_GT(spoke->sortingOrder, PlayerPlane()->TopOrder) << "a player's beam would hide it";
    // Pulsating starts at the largest radius. From there the wheel has to shrink to the smallest
    // and grow again, which is why the two waits below come in this order.
    StepUntil([&] { return wheel->wheelState == WheelShot::WheelState::PULSATING; });
    EXPECT_NEAR(radius(), wheel->expansionRadiusMax, 0.01f);
    StepUntil([&] { return radius() < wheel->pulsatingRadiusMin + 0.01f; }, 2);
    StepUntil([&] { return radius() > wheel->pulsatingRadiusMin + 0.3f; }, 2);
}

TEST_F(FamiliesTest, GhostMissilesUndoEachOtherAndAnAfflictionDisarmsTheAchillesRocket) {
    Open();
    PlayerAt({0, -3});
    Weapon* above = Gun("WolfGhostMissile", {6, 3}, 10, FACTION::AXIS);
    Weapon* below = Gun("WolfGhostMissile", {6, -1}, 10);
    // Without time to steer, the upper missile leaves it to the lower one to find it.
    above->weaponData->specialDuration = 0;
    Projectile* ghosts[] = {Fire(above), Fire(below)};
    StepSeconds(1);
    for (const Projectile* ghost : ghosts) EXPECT_EQ(ghost->state, ProjectileState::CLEANUP);

    auto* rocket = Fire<AchillesMissile>(Gun("CarrierAchilles", {0, 1}, 40, FACTION::AXIS));
    DebuffData affliction;
    affliction.debuffType = rocket->vulnerability;
    // The affliction would last a minute. That it is gone within three seconds shows that the
    // rocket has used it up.
    affliction.duration = 60;
    PlayerPlane()->debuffHandler->ApplyDebuff(affliction, {}, nullptr, {}, true);
    StepUntil([&] { return !PlayerPlane()->debuffHandler->CheckForDebuff(rocket->vulnerability); }, 3);
    // The rocket flies on for a fixed time after that, and the player loses nothing in the crash.
    EXPECT_NEAR(StepUntil([&] { return rocket->state != ProjectileState::FLYING; }), AchillesMissile::CRASH_DURATION, 0.05f);
    EXPECT_EQ(Lost(PlayerPlane()), 0);
}

TEST_F(FamiliesTest, CloudRocketsBurstRightAndThenLeftAlongTheLowerEdge) {
    Open();
    Toughen(PlayerPlane());
    Weapon* gun = Gun("ScorpionCloudRocket", {0, 4}, 10, FACTION::AXIS);
    // The same gun fires all six, because the change from right to left after three rockets
    // depends on the shots before.
    for (const float side : {1, 1, 1, -1, -1, -1}) {
        auto* rocket = Fire<GraphicMissile>(gun);
        StepUntil([&] { return ActiveOf(rocket->impactSpawn) == 2; }, 4);
        EXPECT_GT(PlaceOf(rocket).x * side, 0);
        EXPECT_LT(PlaceOf(rocket).y, 0);
        // Ends the fires early, so that the next rocket starts with no shots left in use.
        rocket->EndSpawnedImpactProjectiles();
        EXPECT_LT(StepUntil([] { return Pool().projectilesInUse().empty(); }), 1.5f);
    }
}

TEST_F(FamiliesTest, WhatComesOutOfAHitSparesItsVictim) {
    Open();
    Aircraft* dummy = Dummy({0, 1});
    for (const char* weapon : {"RotorShrapnel", "DarkGun_1"}) {
        SCOPED_TRACE(weapon);
        Toughen(dummy);
        Weapon* gun = Gun(weapon, {0, -1}, 10);
        // Gives the gun a kind of shot of its own. Parts taken from the stock of another gun would
        // then differ in their name hash.
        gun->m_ProjectileName = Pool().KindFor("a friend", *gun->weaponData->projectileWeaponData->projectileData)->prefabName;
        Projectile* shot = Fire(gun);
        shot->critChance = -1;
        StepUntil([&] { return shot->state == ProjectileState::CLEANUP; });
        for (const Ref<Projectile>& other : Pool().projectilesInUse()) EXPECT_EQ(other->nameHash, shot->nameHash) << "it takes no shots from other guns";
        // Depending on the weapon, the parts belong to the shot itself or fly as projectiles of
        // their own, so both are counted.
        EXPECT_GT(ActiveOf(shot->impactSpawn) + int(Pool().projectilesInUse().size()), 1);
        StepUntilAllAreBack();
        // Exactly one hit of 10. If the parts also struck the aircraft they came out of, it would
        // have lost more.
        EXPECT_EQ(Lost(dummy), 10);
    }
}

// In a race, the rival may fire its net as close to the player as here.
TEST_F(FamiliesTest, ANetRightInFrontOfSomebodyHitsWithTwoOfItsShotsAtMost) {
    Open();
    const Vec2 here = PlayerAt({0, 0});
    for (const float aside : {0.0f, 0.3f}) {
        Toughen(PlayerPlane());
        Gun("RivalNet", here + Vec2(aside, 0.3f), 1, FACTION::AXIS)->Shoot(true);
        StepUntilAllAreBack();
        // A shot does 1 damage, so the loss is the number of shots that hit.
        EXPECT_THAT(Lost(PlayerPlane()), testing::AllOf(testing::Ge(1), testing::Le(2)));
    }
}

TEST_F(FamiliesTest, FlakBurstsOnceAtItsTargetAndABlockStopsShotsAndHurts) {
    Open();
    Aircraft* dummy = Dummy({5, 3});
    Fire(Gun("FriendlyFlakGun", {-5, -3}, 30));
    EXPECT_NEAR(StepUntil([&] { return Lost(dummy) > 0; }), 0.5f, 0.06f);
    StepUntilAllAreBack();
    // Looked at again after everything has ended: a second burst would have brought the loss to
    // 60.
    EXPECT_EQ(Lost(dummy), 30);

    Weapon* thrower = Gun("HydraBlocks", {5, 2}, 1, FACTION::AXIS);
    const Projectile* block = thrower->ForcedSingleProjectileSpawn(1);
    // The gun stands below the block and the dummy above it. Four shots of 500 that got through
    // would show at once in the dummy's 30.
    Weapon* gun = Gun("TwinGun_1", {5, -4}, 500);
    for (int shot = 0; shot < 4; ++shot) {
        Step(15);
        Fire(gun);
    }
    Step(30);
    EXPECT_EQ(block->state, ProjectileState::FLYING);
    EXPECT_EQ(Lost(dummy), 30);

    PlayerAt({-5, -3});
    Gun("HydraBlocks", {-5, 1}, 20, FACTION::AXIS)->ForcedSingleProjectileSpawn(1);
    StepUntil([&] { return Lost(PlayerPlane()) > 0; }, 3);
}

TEST_F(FamiliesTest, FlakOfFriendsThrowsAircraftOutOfTheirRow) {
    Open();
    Aircraft* enemy = Dummy({0, 2});
    const Vec2 place = PlaceOf(enemy);
    const DebuffData push = Record<WeaponData>("FriendlyFlakGun").debuffData;
    Weapon* gun = Gun("FriendlyFlakGun", {-5, -3}, 1);
    gun->weaponData->debuffData = push;
    Fire(gun);
    // First the hit has to throw the aircraft well out of its place; then it has to return and be
    // held by its formation again. Checking just the end would also pass for a push that never
    // came.
    StepUntil([&] { return glm::distance(PlaceOf(enemy), place) > 0.7f; }, 2);
    StepUntil([&] { return enemy->subFormation->Holds(enemy) && glm::distance(PlaceOf(enemy), place) < 0.3f; }, 5);
}

TEST_F(FamiliesTest, FlakHitsWhoFliesOn) {
    for (const char* weapon : {"FlakGun", "VenomFlask"}) {
        SCOPED_TRACE(weapon);
        Open();
        Weapon* gun = Gun(weapon, {0, 5}, 10, FACTION::AXIS);
        PlayerPlane()->motionHandler->ModifySpeed(0.4f);
        int hits = 0;
        for (const float side : {1, -1, 1, -1, 1, -1, 1, -1, 1, -1}) {
            PlayerAt({0, -2});
            Steer({8 * side, -2});
            // The shot is fired at an aircraft already under way, which keeps flying while the
            // shot is in the air. The direction changes with each pass.
            StepSeconds(1.2f);
            Fire(gun);
            StepSeconds(0.7f);
            hits += Lost(PlayerPlane()) > 0;
        }
        EXPECT_GE(hits, 5);
    }
}

TEST_F(FamiliesTest, BeamsAndFlamesHurtWhomTheyShouldAtTheirPace) {
    Open();
    Aircraft* near = Dummy({3, 0});
    Aircraft* far = Dummy({3, 1.5f});
    const struct {
        const char* weapon;
        float nearLoses, farLoses;      // in a second
    } rows[] = {{"Laser_1", 90, 0}, {"SatelliteCutter", 3000, 3000}, {"PiercingRay", 6000, 6000}, {"Flamethrower_1", 95, 95}};
    for (const auto& row : rows) {
        SCOPED_TRACE(row.weapon);
        Projectile* shot = Fire(Gun(row.weapon, {3, -2}, 100));
        // Losses are measured from here on, so that the time a beam needs to build up does not
        // lower the result.
        StepUntil([&] { return shot->state == ProjectileState::FLYING; });
        Toughen(near);
        Toughen(far);
        StepSeconds(1);
        EXPECT_NEAR(Lost(near), row.nearLoses, row.nearLoses * 0.1f);
        // Where nothing is to be lost, the tolerance is zero as well: the first laser must not
        // touch the far dummy at all.
        EXPECT_NEAR(Lost(far), row.farLoses, row.farLoses * 0.1f);
        if (const auto* beam = dynamic_cast<LaserBeam*>(shot)) {
            // A piercing beam starts at y = -2 and ends at -2 + 30 * 0.7 = 19. One that is stopped
            // ends at the near dummy, at y = 0.
            EXPECT_NEAR(beam->endEffect->Position().y, row.farLoses > 0 ? -2 + 30 * 0.7f : 0, 0.05f);
        }
        StepUntilAllAreBack();
    }

    auto* beam = Fire<LaserBeam>(Gun("Laser_1", {3, -2}, 100));
    StepSeconds(1);
    beam->Flicker(3, 0.6f);
    Step();
    EXPECT_FALSE(beam->laserBeam->IsEnabled());
    Toughen(near);
    // One frame of the 0.6 s has already passed. While the beam flickers it does no damage, and
    // the first loss comes when it is back.
    EXPECT_NEAR(StepUntil([&] { return Lost(near) > 0; }), 0.57f, 0.07f);
    EXPECT_TRUE(beam->laserBeam->IsEnabled());

    Game()->TogglePause();
    StepSeconds(10);
    // Ten seconds of pause must not count towards the time the beam lasts.
    EXPECT_EQ(beam->state, ProjectileState::FLYING);
}

TEST_F(FamiliesTest, FlamesFumesAndPiercingRaysHurtALargeAircraftOnceAtATime) {
    for (const auto& [weapon, tick] : {std::pair{"Flamethrower_1", 10}, {"AuraPoison", 25}, {"SatelliteCutter", 100}, {"PiercingRay", 100}}) {
        SCOPED_TRACE(weapon);
        Open();
        const Aircraft* bomber = Toughen(SpawnTarget("Bomber", {0.3f, 2}));     // it has three colliders
        Fire(Gun(weapon, {0, 0.6f}, 100));
        float most = 0;
        for (int frame = 0; frame < 120; ++frame) {
            const float before = Lost(bomber);
            Step();
            // Keeps the largest loss within a single frame. If each of the three colliders
            // counted, the flamethrower would take 30 at once instead of 10.
            most = std::max(most, Lost(bomber) - before);
        }
        EXPECT_NEAR(most, tick, 0.1f);
    }
}

TEST_F(FamiliesTest, BeamsAndFlamesEndWithTheButtonAndWithTheirShooter) {
    for (const auto& [ours, theirs] : {std::pair{"Laser_1", "LanceBeam"}, {"Flamethrower_1", "TorchFlame"}}) {
        SCOPED_TRACE(ours);
        const auto arm = [](const char* aircraft, const char* weapon) {
            // Changes the aircraft records themselves, which has to happen before the game makes
            // aircraft from them.
            Record<AircraftData>(aircraft).weaponSlotDatas.front().weaponUpgradePath = {Record<WeaponData>(weapon).DBItemID};
        };
        Open({.prepare = [&] { arm("Swift", ours); arm("Gull", theirs); }});
        Pool().InitializeGroundWeapons({&Record<WeaponData>(theirs)});
        const auto burns = [] {
            return std::ranges::any_of(Pool().projectilesInUse(), [](const auto& shot) { return shot->state == ProjectileState::FLYING; });
        };
        // The second pass shows that letting go of the button leaves the weapon ready to start
        // again.
        for (int time = 0; time < 2; ++time) {
            HoldFire();
            EXPECT_LT(StepUntil(burns), 1) << "it need not reload";
            HoldFire(false);
            Step(3);
            EXPECT_FALSE(burns());
        }
        StepUntilAllAreBack();

        // A shooter can be destroyed or simply taken out of the game. In both cases its beam has
        // to end, and the count of enemy bullets has to return to zero.
        for (const bool dies : {true, false}) {
            Aircraft* enemy = Spawn("Gull", {5, 3});
            StepUntil(burns);
            if (dies) Kill(enemy);
            else enemy->BackToPool(false);
            StepSeconds(0.7f);
            EXPECT_TRUE(Pool().projectilesInUse().empty());
            EXPECT_EQ(Pool().ActiveEnemyBullets, 0);
        }
    }
}

TEST_F(FamiliesTest, RingsHitOnceAndArcsOnlyAhead) {
    Open();
    Aircraft* ahead = Dummy({0, 4});
    Aircraft* beside = Dummy({4, 1});
    Aircraft* behind = Dummy({-2, -1.5f});
    // The number is what the dummies beside and behind the gun lose. The two full rings reach all
    // three, and the arc of the last weapon spares those two.
    for (const auto& [weapon, around] : {std::pair{"ShockRing", 10}, {"EagleFeatherRing", 10}, {"SonicGun_1", 0}}) {
        SCOPED_TRACE(weapon);
        for (Aircraft* dummy : {ahead, beside, behind}) Toughen(dummy);
        Fire(Gun(weapon, {0, 1}, 10));
        StepUntilAllAreBack();
        // A loss of exactly 10 means a single hit, however long the ring takes to pass over the
        // aircraft.
        EXPECT_EQ(Lost(ahead), 10);
        EXPECT_EQ(Lost(beside), around);
        EXPECT_EQ(Lost(behind), around);
    }
}

TEST_F(FamiliesTest, ASatelliteDiesOfRingsAndRammingOnly) {
    Open();
    Aircraft* satellite = SpawnTarget("SmallSatellite", {3, 2});
    Aircraft* beyond = Dummy({3, 5});
    // 500 damage from a cannon leave it alive, while the ring below kills it with 10. What counts
    // is the kind of weapon and not its strength.
    Fire(Gun("TankCannon", {3, -2}, 500));
    StepUntilAllAreBack();
    EXPECT_FALSE(satellite->IsDead);
    Fire(Gun("TwinsRing", {3, -2}, 10));
    StepUntilAllAreBack();
    EXPECT_TRUE(satellite->IsDead);
    EXPECT_EQ(Lost(beyond), 0) << "this ring breaks on it";

    satellite = SpawnTarget("SmallSatellite", {-3, 1});
    // Putting the player in the same place is the ramming.
    PlayerAt({-3, 1});
    EXPECT_TRUE(satellite->IsDead);
}

TEST_F(FamiliesTest, AJudgementPassesAllButItsConvict) {
    Open({.players = 2});
    PlayerAt({0, 1});
    Aircraft* convict = Toughen(PlayerPlane(1));
    // The first player is right below the gun and would be hit first by a shot that struck whoever
    // is in its way.
    Fire<JudgementMissile>(Gun("WolfJudgement", {0, 4}, 30, FACTION::AXIS))->SentenceConvict(PlayerPlane(1));
    StepUntilAllAreBack();
    EXPECT_EQ(Lost(PlayerPlane()), 0);
    EXPECT_GT(Lost(convict), 20) << "somewhat less than alone";
}

TEST_F(FamiliesTest, APodDropsItsMinesOneByOneAndATrailBurnsWhereItWasLaid) {
    Open();
    PlayerAt({-6, -3});
    Weapon* layer = Gun("MuleMines", {5, 5}, 1, FACTION::AXIS);
    auto* pod = Fire<TrailShot>(layer);
    for (int dropped = 1; dropped <= 4; ++dropped)
        EXPECT_NEAR(StepUntil([&] { return ActiveOf(pod->impactSpawn) == dropped; }), pod->spawnDuration, 0.04f);
    StepUntilAllAreBack();
    // The four mines are back with the pod, ready for its next use.
    EXPECT_EQ(pod->spawnPool->ChildCount(), 4);

    Aircraft* under = Dummy({0, 2});
    Aircraft* aside = Dummy({0, 3.5f});
    Weapon* burner = Gun("LocomotiveFireTrail", {-3, 2}, 1);
    auto* trail = Fire<Trail>(burner);
    // Moves the gun by 0.1 a frame from x = -3 to 3, so the trail is laid straight across the
    // dummy at x = 0.
    for (int frame = 0; frame <= 60; ++frame, Step()) burner->shootingEntity->transform()->SetPosition({-3 + float(frame) / 10, 2, 0});
    // Losses while the trail was being laid are wiped out. What counts is the burning after the
    // gun has moved on.
    Toughen(under);
    StepSeconds(0.95f);
    EXPECT_NEAR(Lost(under), trail->trailDamage * 0.9f, 1);
    EXPECT_EQ(Lost(aside), 0);
    StepUntilAllAreBack();
}

TEST_F(FamiliesTest, BoomerangsComeBackAndBarrelsGoWithTheirShooter) {
    Open();
    PlayerAt({-6, -3});
    const Projectile* crescent = Fire(Gun("ShadeCrescents", {3, 4}, 1, FACTION::AXIS));
    // Down past y = -2.5 first and then back up above 3.5, close to the gun at y = 4. A shot that
    // simply flew on would pass the first wait and fail the second.
    StepUntil([&] { return PlaceOf(crescent).y < -2.5f; }, 2);
    StepUntil([&] { return PlaceOf(crescent).y > 3.5f; }, 2);

    Weapon* ramp = Gun("ShipBarrel", {3, 4}, 1, FACTION::AXIS);
    const Projectile* barrel = Fire(ramp);
    Step(10);
    ramp->shootingEntity->transform()->SetPosition({5, 4, 0});
    Step(10);
    // The barrel was fired at x = 3 and is now at 5 because its shooter moved there.
    EXPECT_NEAR(PlaceOf(barrel).x, 5, 0.01f);
    // Without its shooter the barrel has to end too, or the wait below would not be over.
    ramp->shootingEntity->transform()->SetActive(false);
    StepUntilAllAreBack();
}

} // namespace
