/*
 * Flies shots in a small battle, stepping it by sixtieths of a second, and checks where they are,
 * whom they hurt and when they are gone. Launch takes the kind, the shooter and the place, then
 * optionally the damage and the speed. Shots are pooled, so several tests repeat a flight to show
 * that nothing is left over from the one before. InFlight and the pool's count of enemy bullets
 * both have to be back at nothing once the enemy's shots have ended.
 */
#include "weapons/Battle.h"

#include "core/time/VaskTime.h"
#include "engine/draw/SpriteRenderer.h"
#include "units/contacts/ColliderHandler.h"
#include "weapons/shots/DamagingArea.h"
#include "weapons/shots/Explosion.h"
#include "wingmen/FormationTarget.h"

using namespace Vask;

using Shots = Battle;

TEST_F(Shots, AHitCostsHealthOnceAndTheShotCanFlyAgain) {
    Gunship* shooter = MakeUnit(FACTION::PLAYER, {0, -5});
    Gunship* enemy = MakeUnit(FACTION::AXIS, {0, 0});
    Gunship* above = MakeUnit(FACTION::AXIS, {0, -2});
    // This unit lies in the bullet's way, two units before the enemy, so altitude alone keeps it
    // from being hit.
    above->altitude = &ALTITUDE::MIDDLE;
    Projectile* shot = Launch("Bullet", *shooter, {0, -5});
    Step(100);
    EXPECT_EQ(enemy->Lost(), 10);
    EXPECT_EQ(above->Lost(), 0) << "it flies at another altitude";
    EXPECT_EQ(shooter->Lost(), 0);
    EXPECT_TRUE(InFlight().empty());
    above->altitude = &ALTITUDE::HIGH;
    for (int i = 0; i < 20; ++i) {
        // The pointer from the first launch is kept to look at the radius between flights. If each
        // launch scaled the radius it found instead of the original one, it would drift away from
        // 0.25 over the twenty rounds.
        EXPECT_NEAR(shot->colliderHandler->Colliders.front()->mainColliderRadius, 0.25f, 1e-5f);
        // Shooter and enemy change altitude together, LOW on even rounds and MIDDLE on odd ones,
        // so a shot that kept the altitude of an earlier flight would miss.
        shooter->altitude = enemy->altitude = i % 2 ? &ALTITUDE::MIDDLE : &ALTITUDE::LOW;
        Launch("Bullet", *shooter, {0, -5});
        Step(100);
    }
    // One hit before the loop and twenty in it, at 10 each, make 210. A shot that hurt twice, or
    // failed to hit after its reuse, would change the sum.
    EXPECT_EQ(enemy->Lost(), 210);
}

TEST_F(Shots, KnowsWhomItHitsEvenWithoutItsShooter) {
    Gunship* shooter = MakeUnit(FACTION::PLAYER, {0, -5});
    Gunship* enemy = MakeUnit(FACTION::AXIS, {0, 0});
    const Projectile* shot = Launch("Bullet", *shooter, {0, -5});
    // The shooter goes while the bullet is on its way, so the shot must have learned its side and
    // damage at launch.
    engine::Destroy(shooter->object);
    Step(100);
    EXPECT_EQ(enemy->Lost(), 10);
    EXPECT_EQ(shot->dmgInfo.m_Victim, enemy->rootUnit);
    // Two empty references would be equal as well, so the line above proves nothing without this
    // one.
    EXPECT_TRUE(shot->dmgInfo.m_Victim);
}

TEST_F(Shots, OfEnemiesAreSeenOnTopOfTheSquadAndItsBeams) {
    // Inactive renderers are collected too, so that an index means the same part for either side.
    const auto partsOf = [this](FACTION side, const char* kind = "Needle") {
        return Launch(kind, *MakeUnit(side, {0, 0}), {0, 0})->object->GetAllInChildren<engine::SpriteRenderer>(engine::WithInactive);
    };
    const auto ours = partsOf(FACTION::PLAYER), theirs = partsOf(FACTION::AXIS);
    EXPECT_EQ(theirs[0]->sortingOrder, ours[0]->sortingOrder) << "smoke hides nobody";
    EXPECT_GT(theirs[1]->sortingOrder, 700) << "the fourth player's beam lies up there";
    EXPECT_EQ(partsOf(FACTION::AXIS, "Flak")[0]->sortingOrder, ours[0]->sortingOrder) << "nor does the mark of a blast";
}

TEST_F(Shots, GrowsOnItsWayAndLeavesThePlayfieldQuietly) {
    Gunship* shooter = MakeUnit(FACTION::AXIS, {0, 0});
    Projectile* shot = Launch("Spark", *shooter, {0, 8}, 10, 6);
    EXPECT_EQ(pool->ActiveEnemyBullets, 1);
    Step();
    // At speed 6, one frame of a sixtieth of a second moves it by 0.1.
    EXPECT_NEAR(shot->object->Position().y, 8.1f, 1e-3f) << "it moves in its first frame";
    EXPECT_GT(shot->object->LocalScale().x, 0);
    EXPECT_LT(shot->object->LocalScale().x, 0.2f);
    Step(13);
    EXPECT_FLOAT_EQ(shot->object->LocalScale().x, 1);
    // After 34 frames in all it has come 3.4 units, to a height of about 11.4.
    Step(20);
    EXPECT_TRUE(InFlight().empty()) << "it has hit nobody, so there are no sparks to wait for";
    EXPECT_EQ(pool->ActiveEnemyBullets, 0);
}

TEST_F(Shots, SwingsAboutItsWay) {
    Gunship* shooter = MakeUnit(FACTION::PLAYER, {0, -5});
    Projectile* shot = Take("Mine");
    // The style is set on a shot taken from the pool but not yet initialized, which is why Launch
    // isn't used here.
    shot->movementStyle = FlightStyle::SINUSOIDAL;
    shot->movementStyleSpeed = engine::Pi;      // half a swing a second
    shot->object->SetPosition({0, -5, 0});
    shot->Initialize({.speed = 2, .shooter = shooter});
    Step(30);
    // After half a second, the angle is a quarter of a full turn and the swing is at its widest,
    // one unit aside. Meanwhile the shot has advanced 2 * 0.5 = 1 unit. Half a second later the
    // angle is half a turn, and it is back on its line.
    EXPECT_NEAR(shot->object->Position().x, -1, 1e-3f);
    EXPECT_NEAR(shot->object->Position().y, -4, 1e-3f);
    Step(30);
    EXPECT_NEAR(shot->object->Position().x, 0, 1e-3f);
    EXPECT_NEAR(shot->object->Position().y, -3, 1e-3f);
}

TEST_F(Shots, SomeCanBeShotDownAfterAMoment) {
    Gunship* enemy = MakeUnit(FACTION::AXIS, {0, 8});
    Gunship* player = MakeUnit(FACTION::PLAYER, {0, -8});
    // Three flights show that health and the protection at the start are renewed for a mine that
    // was shot down before.
    for (int flight = 0; flight < 3; ++flight) {
        Projectile* mine = Launch("Mine", *enemy, {0, 0}, 10, 0);
        EXPECT_EQ(game->activeBattleParticipants->activeDamageableStuff.size(), 1u);
        Step(5);
        Launch("Bullet", *player, {0, -0.6f}, 15);
        Step(8);
        EXPECT_EQ(mine->GetCurrentHealth(), 20) << "it is protected at first";
        Step(15);
        // The mine has 20 health and a bullet takes 15, so this one leaves 5 and the next one
        // destroys it.
        Launch("Bullet", *player, {0, -0.6f}, 15);
        Step(8);
        EXPECT_EQ(mine->GetCurrentHealth(), 5);
        EXPECT_EQ(mine->state, ProjectileState::FLYING);
        Launch("Bullet", *player, {0, -0.6f}, 15);
        Step(10);
        EXPECT_TRUE(InFlight().empty());
        EXPECT_TRUE(game->activeBattleParticipants->activeDamageableStuff.empty());
        EXPECT_EQ(pool->ActiveEnemyBullets, 0);
    }
}

TEST_F(Shots, PoorAimMissesAndFliesOn) {
    Gunship* shooter = MakeUnit(FACTION::PLAYER, {0, -5});
    Gunship* enemy = MakeUnit(FACTION::AXIS, {0, 0});
    shooter->shootingHandler->shootingAccuracy = 0;
    Projectile* shot = Launch("Bullet", *shooter, {0, -5});
    Step(100);
    EXPECT_EQ(enemy->Lost(), 0);
    // It has passed the enemy's place at height 0 and is still moving, so the miss didn't end its
    // flight.
    EXPECT_GT(shot->object->Position().y, 4);
}

TEST_F(Shots, AClusterFansOutWhenItsTimeIsOver) {
    Gunship* shooter = MakeUnit(FACTION::AXIS, {0, 5});
    shooter->altitude = &ALTITUDE::MIDDLE;
    // The parts belong to the cluster and are used again with it, so each round has to find them
    // resting and leave them so.
    for (int flight = 0; flight < 3; ++flight) {
        Projectile* cluster = Launch("Cluster", *shooter, {0, 0}, 10, 2);
        for (const auto& part : cluster->impactSpawn) EXPECT_FALSE(part->colliderHandler->isUpdating) << "it rests until it is let go";
        // The flight lasts half a second, or 30 frames, and one more frame lets the parts go.
        Step(31);
        EXPECT_EQ(pool->ActiveEnemyBullets, 4);
        // Degrees from straight up, which the middle part keeps while the outer two turn away by
        // the same angle.
        const float turns[] = {-45, 0, 45};
        for (std::size_t i = 0; i < 3; ++i) {
            const Projectile& part = *cluster->impactSpawn[i];
            EXPECT_TRUE(part.object->IsActive());
            EXPECT_TRUE(part.colliderHandler->isUpdating);
            EXPECT_NEAR(engine::SignedAngle({0, 1}, Vec2(part.movementDirection)), turns[i], 0.01f);
        }
        Step(30);
        EXPECT_NEAR(cluster->impactSpawn[0]->object->Scale().x, 0.7f, 1e-3f);
        Step(900);
        EXPECT_TRUE(InFlight().empty());
        EXPECT_EQ(pool->ActiveEnemyBullets, 0);
    }
}

TEST_F(Shots, ABlastHurtsEverybodyOnceAndLessFartherAway) {
    gun.explosionRadius = 4;
    // Damage falls evenly from the full amount at the centre to this share at the rim. At 2 units
    // of 4, it's 1 - 0.5 * 2 / 4 = 0.75, hence the 75 of 100 below.
    gun.minExplosionDamage = 0.5f;
    gun.projectileWeaponData->damageMin = gun.projectileWeaponData->damageMax = 100;
    Gunship* shooter = MakeUnit(FACTION::AXIS, {0, -3});
    Gunship* target = MakeUnit(FACTION::PLAYER, {0, 0});
    Gunship* near = MakeUnit(FACTION::PLAYER, {2.5f, -0.7f});
    Gunship* far = MakeUnit(FACTION::PLAYER, {6, -0.7f});
    // The unit must not fire by itself, or the damage could not be counted per shot.
    shooter->shootingHandler->BlockShooting(true);
    Weapon* weapon = Arm(*shooter);
    for (int shot = 1; shot <= 5; ++shot) {
        weapon->Shoot(true);
        Step(60);
        // At 6 units aside it is beyond the radius of 4, so it gets nothing, not even the minimum
        // share.
        EXPECT_EQ(far->Lost(), 0);
        EXPECT_NEAR(near->Lost(), 75 * shot, 2 * shot) << "2 units of 4 away";
        EXPECT_GT(target->Lost(), 95 * shot);
        EXPECT_LT(target->Lost(), 106 * shot);
        // The next round starts from an empty field, so the blasts are counted one at a time.
        StepUntil([&] { return InFlight().empty(); }, 3);       // its smoke has gone
        EXPECT_EQ(pool->ActiveEnemyBullets, 0);
    }
}

TEST_F(Shots, FireBurnsInTicks) {
    Gunship* shooter = MakeUnit(FACTION::AXIS, {0, -5});
    Gunship* first = MakeUnit(FACTION::PLAYER, {0, 0});
    Gunship* second = MakeUnit(FACTION::PLAYER, {0.2f, 0});
    Launch("Fire", *shooter, {0, 0}, 1, 2);
    Step(2);
    EXPECT_EQ(first->Lost(), 15) << "50 a second, in ticks of 0.3 s";
    EXPECT_EQ(second->Lost(), 15);
    // Twelve frames are 0.2 s, which is before the second tick.
    Step(10);
    EXPECT_EQ(first->Lost(), 15);
    Step(200);
    // Ticks at 0, 0.3, 0.6 and 0.9 s give 4 * 15 = 60.
    EXPECT_EQ(first->Lost(), 60) << "for one second";
    EXPECT_TRUE(InFlight().empty());
}

TEST_F(Shots, FlakWalksFromTheWeaponToItsTarget) {
    Gunship* shooter = MakeUnit(FACTION::AXIS, {0, -6});
    Gunship* target = MakeUnit(FACTION::PLAYER, {0, 2});
    // The middle between -6 and 2 is -2, where the first of two bursts is expected. The second has
    // to reach the target itself.
    Gunship* halfway = MakeUnit(FACTION::PLAYER, {0, -2});
    FormationTarget aimedAt;
    aimedAt.target = target;
    shooter->formationTarget = &aimedAt;
    // The weapon's data is changed before Arm, which builds the weapon from it.
    gun.projectileWeaponData->projectileData = pool->GetProjectileData("Flak");
    gun.shotsBeforeReload = 2;
    gun.delayBetweenShots = 1;
    Arm(*shooter);
    Step(45);
    EXPECT_EQ(halfway->Lost(), 10) << "half a second after the first of two shots";
    EXPECT_EQ(target->Lost(), 0);
    Step(60);
    EXPECT_EQ(halfway->Lost(), 10);
    EXPECT_EQ(target->Lost(), 10);
}

TEST_F(Shots, ABoomerangFliesAroundAndAway) {
    Gunship* shooter = MakeUnit(FACTION::AXIS, {-1, 0});
    Projectile* saw = Launch("Saw", *shooter, {0, 0}, 1, 8);
    float left = 0, right = 0, top = 0;
    // The extremes start at 0, the launch position, and are gathered over 100 frames because the
    // path bends back and no single frame shows its size.
    for (int frame = 0; frame < 100; ++frame) {
        Step();
        const Vec3 position = saw->object->Position();
        left = std::min(left, position.x);
        right = std::max(right, position.x);
        top = std::max(top, position.y);
        if (frame == 10) {
            EXPECT_GT(position.x, 0) << "to the side on which it was fired";
        }
    }
    EXPECT_NEAR(right, 2, 0.05f);
    EXPECT_NEAR(left, -2, 0.05f);
    EXPECT_NEAR(top, 8, 0.05f);
    Step(300);
    EXPECT_TRUE(InFlight().empty());
}

TEST_F(Shots, ABoomerangDoesNotShiverWhileTimeNearlyStandsStill) {
    Projectile* saw = Launch("Saw", *MakeUnit(FACTION::AXIS, {-1, 0}), {0, 0});
    Step(60);
    VaskTime::gameplayAndFX.ChangeTimeScale(0.01f, -1, -1);
    // One frame passes under the new time scale before the measuring begins, so the change itself
    // isn't taken for a shiver.
    Step();
    for (int frame = 0; frame < 20; ++frame) {
        const Vec3 before = saw->movementDirection;
        Step();
        // At a hundredth of the speed, a frame hardly moves the shot, and a heading worked out
        // from such tiny steps could jump about.
        EXPECT_LT(glm::distance(saw->movementDirection, before), 0.005f);
    }
}

TEST_F(Shots, ComeOutOfThePoolAndGoBack) {
    EXPECT_EQ(pool->Get(12345), nullptr);
    Gunship* enemy = MakeUnit(FACTION::AXIS, {0, 5});
    std::vector<Projectile*> taken;
    for (int i = 0; i < 5; ++i) taken.push_back(Launch("Bullet", *enemy, {float(i), 0}));
    EXPECT_EQ(InFlight().size(), 5u);
    taken[1]->ReturnToPool();
    // Returning twice must count once, or the same shot could be handed out to two shooters.
    taken[1]->ReturnToPool();
    EXPECT_EQ(InFlight().size(), 4u);
    // A shot destroyed from outside has to leave the count as well: five, less one returned and
    // one destroyed, are three.
    engine::DestroyNow(taken[2]->object);
    EXPECT_EQ(InFlight().size(), 3u);
    EXPECT_EQ(pool->ActiveEnemyBullets, 3);

    Projectile* fire = Launch("Fire", *enemy, {0, 0});
    // The filter compares exact types, so classes derived from Projectile are spared.
    const std::type_info* plain[] = {&typeid(Projectile)};
    pool->ClearScreenOfProjectiles(FACTION::PLAYER);
    // No frame has passed since the launch, so the bullet is still in its first state. Clearing
    // the other side's shots leaves it alone.
    EXPECT_EQ(taken[0]->state, ProjectileState::EMISSION);
    pool->ClearScreenOfProjectiles(FACTION::AXIS, plain);
    EXPECT_EQ(taken[0]->state, ProjectileState::CLEANUP);
    EXPECT_NE(fire->state, ProjectileState::CLEANUP) << "it is of another class";
    pool->ClearScreenOfOtherProjectiles();
    Step(2);
    EXPECT_TRUE(InFlight().empty());
}
