/*
 * Arms a ship with a gun, lets simulated frames pass and checks when shots appear and where they
 * point. A test usually adjusts the shared gun record, arms the ship and then either steps frames
 * or calls for a shot directly. For timing, frames with new shots are turned into gaps, at sixty
 * frames to the second. The second fixture builds on the first: it moves the same ship to the
 * origin, makes its gun a tracking turret and places a target around it by angle.
 */
#include "weapons/Battle.h"

#include "core/time/VaskTime.h"

using namespace Vask;

class WeaponTest : public Battle {
protected:
    /// Returns the frames, counted from now on, in which something is fired.
    std::vector<int> FramesOfShots(int frames) {
        // A shot is noticed by the growth of the number in flight. A volley of three in one frame
        // gives one entry, and a new shot that appears in the very frame in which another
        // disappears gives none.
        std::vector<int> fired;
        std::size_t before = InFlight().size();
        for (int frame = 1; frame <= frames; ++frame) {
            // The step comes before the count, so the first frame looked at has the number 1 and
            // shots already in flight are not reported.
            Step();
            const std::size_t now = InFlight().size();
            if (now > before) fired.push_back(frame);
            before = now;
        }
        return fired;
    }
    std::vector<int> Gaps(const std::vector<int>& frames) {
        std::vector<int> gaps;
        // Frames {5, 11, 17} give the gaps {6, 6}. With fewer than two frames the loop does not
        // run and the result is empty.
        for (std::size_t i = 1; i < frames.size(); ++i) gaps.push_back(frames[i] - frames[i - 1]);
        return gaps;
    }

    // Made before the constructor body of a derived fixture runs, which is why that body can
    // already move the ship.
    Gunship* ship = MakeUnit(FACTION::AXIS, {0, -8});
};

TEST_F(WeaponTest, FiresBurstsAndReloads) {
    gun.projectileWeaponData->flightSpeed = 0;
    gun.shotsBeforeReload = 3;
    // A tenth of a second is six frames. A burst of three shots therefore shows two gaps of 6,
    // followed by the reload of about 60.
    gun.delayBetweenShots = 0.1f;
    Weapon* weapon = Arm(*ship);
    std::vector<int> gaps = Gaps(FramesOfShots(200));
    // Ends the test before the indexing below could read past the end of a short list.
    ASSERT_GE(gaps.size(), 5u);
    EXPECT_EQ(gaps[0], 6);
    EXPECT_EQ(gaps[1], 6);
    EXPECT_NEAR(gaps[2], 60, 3) << "a second of reload";
    EXPECT_EQ(gaps[3], 6);

    // Twice the rate halves both waits: 6 frames become 3 within a burst, and 60 become 30 between
    // bursts.
    ship->shootingHandler->shootingRateModifier = 2;
    // Starts a fresh burst. Otherwise counting could begin in the middle of one, and gaps[2] need
    // not be the reload.
    weapon->ResetWeaponAndShoot(false, false);
    gaps = Gaps(FramesOfShots(100));
    EXPECT_EQ(gaps[0], 3);
    EXPECT_NEAR(gaps[2], 30, 3);
}

TEST_F(WeaponTest, FiresAsMuchFasterAsItsRateSays) {
    // With so short a reload, shots are only five frames apart. A weapon that rounded its times to whole frames would miss the
    // faster rates below.
    gun.timeToReload = 0.02f;
    Weapon* weapon = Arm(*ship);
    // Counts shots through the handler's callback instead of the number in flight, so shots that
    // disappear meanwhile cannot hide new ones.
    struct Counter : engine::Living {
        int shots = 0;
        void Count(Projectile*) { ++shots; }
    } counter;
    int& shots = counter.shots;
    ship->shootingHandler->projectileModifications.Add(&counter, &Counter::Count);
    const auto shotsAt = [&](float rate) {
        ship->shootingHandler->shootingRateModifier = rate;
        // The count is reset after the new rate is set, so the result covers exactly the 600
        // frames, or ten seconds, that follow.
        shots = 0;
        Step(600);
        return float(shots);
    };
    const float usual = shotsAt(1);
    EXPECT_NEAR(usual, 120, 1);
    // At rate 1.4 shots are 5 / 1.4 = 3.57 frames apart, which makes 168 in 600 frames. Waiting
    // four whole frames each time would make 150, a ratio of 1.25 and far outside the tolerance.
    for (const float rate : {1.4f, 1.8f, 2.0f, 3.6f}) EXPECT_NEAR(shotsAt(rate) / usual, rate, 0.02f);

    // Half the rate stretches the five frames between shots to ten. A request every 17 frames thus
    // finds the gun ready again.
    ship->shootingHandler->shootingRateModifier = 0.5f;
    const auto trigger = std::make_shared<TriggerShootingBehaviour>(ship->object, weapon);
    ship->shootingHandler->ImmediateBehaviourChange(trigger);
    // Lets shots and reloads from the earlier part run out before the count starts anew.
    Step(20);
    shots = 0;
    for (int time = 0; time < 10; ++time) {
        trigger->trigger = true;
        Step(17);
    }
    EXPECT_EQ(shots, 10) << "a slow gun misses no trigger";
}

TEST_F(WeaponTest, APauseTakesNoShotThatWasAskedFor) {
    const auto trigger = std::make_shared<TriggerShootingBehaviour>(ship->object, Arm(*ship));
    ship->shootingHandler->ImmediateBehaviourChange(trigger);
    // Gets the reload out of the way, so that after the pause nothing but the request decides when
    // the gun fires.
    Step(90);
    trigger->trigger = true;
    VaskTime::SetPause(true);
    EXPECT_TRUE(FramesOfShots(30).empty());
    VaskTime::SetPause(false);
    // Exactly one shot: the request made before the pause is neither lost nor carried out twice.
    EXPECT_EQ(FramesOfShots(90).size(), 1u);
}

TEST_F(WeaponTest, WaitsForItsFirstShotAndTheWarning) {
    gun.firstShotDelay = 0.5f;
    gun.prewarmData.prewarmColorizeDelay = 0.25f;
    Arm(*ship);
    // The waits add up to 0.5 + 0.25 + 0.5 = 1.25 s, or 75 frames, so 120 frames leave room for
    // the first shot.
    const std::vector<int> fired = FramesOfShots(120);
    ASSERT_FALSE(fired.empty());
    EXPECT_NEAR(fired.front(), 75, 3) << "0.5 s, and then 0.25 + 0.5 s of reload";
}

TEST_F(WeaponTest, StopsForEveryBlock) {
    gun.timeToReload = 0.1f;
    Weapon* weapon = Arm(*ship);
    // Shows that the gun does fire when nothing stops it. Without this, the empty lists below
    // would prove nothing.
    EXPECT_GT(FramesOfShots(60).size(), 5u);
    weapon->SetActive(false);
    weapon->SetActive(false);
    weapon->SetActive(true);
    EXPECT_TRUE(FramesOfShots(60).empty()) << "switched off twice, on once";
    // Blocks are counted: the second release matches the second switching off, and with it fire
    // resumes.
    weapon->SetActive(true);
    EXPECT_FALSE(FramesOfShots(60).empty());
    ship->shootingHandler->BlockShooting(true);
    EXPECT_TRUE(FramesOfShots(60).empty());
    // This block is lifted before the ship moves, so that its place alone can be what keeps the
    // gun quiet.
    ship->shootingHandler->BlockShooting(false);
    ship->object->SetPosition({0, -30, 0});
    EXPECT_TRUE(FramesOfShots(60).empty()) << "out of sight";
}

TEST_F(WeaponTest, ShotsOutrunTheirShooter) {
    gun.projectileWeaponData->flightSpeed = 4;
    ship->motionHandler->baseSpeed = 10;
    Weapon* weapon = Arm(*ship);
    // The record says 4 and the ship flies at 10. With both flags off a shot leaves at 11.5, ahead
    // of its ship; without the minimum it just keeps pace at 10; without the ship's speed it does
    // 5.5 and falls behind.
    const struct { bool ignoreUnitSpeed, ignoreMinSpeed; float speed; } cases[] = {{false, false, 11.5f}, {false, true, 10}, {true, false, 5.5f}};
    for (const auto& [ignoreUnitSpeed, ignoreMinSpeed, speed] : cases) {
        // The flags change after the gun was mounted, so they have to take effect when a shot is
        // spawned.
        gun.projectileWeaponData->ignoreUnitSpeed = ignoreUnitSpeed;
        gun.projectileWeaponData->ignoreMinSpeed = ignoreMinSpeed;
        EXPECT_FLOAT_EQ(weapon->ForcedSingleProjectileSpawn(0)->flyingSpeed, speed);
    }
}

TEST_F(WeaponTest, FansItsBulletsOut) {
    gun.numberOfBullets = 3;
    gun.spread = 40;
    gun.volleyWidth = 2;
    Weapon* weapon = Arm(*ship);
    // Turned by 90 degrees, the volley's width lies along y instead of x, which is why the places
    // are compared in y.
    ship->object->SetAngles({0, 0, 90});
    weapon->Shoot(true);
    gun.numberOfBullets = 1;                // skills change weapons while they fire
    weapon->Shoot(true);
    // Half the spread of 40 goes to either side of the heading 90, giving 110, 90 and 70. The
    // width of 2 puts the outer bullets one unit from the ship's y of -8. The lone last bullet
    // takes the middle.
    const struct { float y, angle; } bullets[] = {{-9, 110}, {-8, 90}, {-7, 70}, {-8, 90}};
    // No frame has passed since the volleys, so the shots are still where they were spawned.
    const auto shots = InFlight();
    ASSERT_EQ(shots.size(), 4u);
    for (std::size_t i = 0; i < 4; ++i) {
        EXPECT_NEAR(shots[i]->object->Position().y, bullets[i].y, 1e-4f) << i;
        EXPECT_NEAR(shots[i]->object->Angles().z, bullets[i].angle, 1e-3f) << i;
    }
}

TEST_F(WeaponTest, DamageGrowsWithDifficultyAndPlayers) {
    global->RegisteredPlayerCount = 2;
    // The rows use the difficulty of the selected profile, so they apply whichever one that is.
    const GameDifficulty difficulty = user->selectedProfile->mSelectedGameDifficulty();
    gun.difficultyModule.difficultySettingsMode = {{DifficultySettingsType::DIFFICULTY, difficulty, 0, 0, 2}};
    gun.difficultyModule.difficultySettingsMultiplayer = {{DifficultySettingsType::MULTIPLAYER, difficulty, 2, 0, 1}};
    ship->shootingHandler->damageModifier = 1.5f;
    // The bonuses 2 and 1 are added to the base of 10 before the modifier multiplies: (10 + 2 + 1)
    // * 1.5 = 19.5.
    EXPECT_FLOAT_EQ(Arm(*ship)->ForcedSingleProjectileSpawn(0)->baseDamage, 19.5f);
    // A gun on the player's side gets neither bonus, and the modifier belongs to the other ship.
    EXPECT_FLOAT_EQ(Arm(*MakeUnit(FACTION::PLAYER, {0, 0}))->ForcedSingleProjectileSpawn(0)->baseDamage, 10);
}

TEST_F(WeaponTest, ReloadTimeHasAFloor) {
    gun.timeToReload = 4;
    Weapon* weapon = Arm(*ship);
    weapon->weaponReloadTime = 1.5f;
    weapon->weaponReloadTimer = 0.6f;
    bool lowestReached = false;
    // 1.5 - 1 would be 0.5, but the time stops at 1. The running timer shrinks in proportion, 0.6
    // * 1 / 1.5 = 0.4, so the share of the reload still to come stays the same.
    weapon->ChangeWeaponReloadTime(-1, true, lowestReached);
    EXPECT_TRUE(lowestReached);
    EXPECT_FLOAT_EQ(weapon->weaponReloadTime, 1);
    EXPECT_FLOAT_EQ(weapon->weaponReloadTimer, 0.4f);
    // Upwards, the 4 s of the record are the limit, however much is added.
    weapon->ChangeWeaponReloadTime(100, false, lowestReached);
    EXPECT_FLOAT_EQ(weapon->weaponReloadTime, 4);
}

TEST_F(WeaponTest, AWarningOnRequestHoldsTheTrigger) {
    gun.prewarmData.prewarmColorizeDelay = 0.5f;
    gun.prewarmData.prewarmColor = {1, 0, 0, 1};
    Weapon* weapon = Arm(*ship);
    TriggerShootingBehaviour trigger(ship->object, weapon);
    trigger.trigger = true;
    // Reading the state uses the trigger up, so the order of these two reads matters.
    EXPECT_TRUE(trigger.GetFireState());
    EXPECT_FALSE(trigger.GetFireState()) << "a trigger counts once";

    weapon->TriggerPrewarm();
    trigger.trigger = true;
    // The warning lasts 0.5 s, or 30 frames. At frame 29 reading still leaves the trigger set;
    // three frames later the warning is over and the next read uses it up.
    Step(29);
    EXPECT_TRUE(trigger.GetFireState());
    EXPECT_TRUE(trigger.GetFireState());
    Step(3);
    EXPECT_TRUE(trigger.GetFireState());
    EXPECT_FALSE(trigger.GetFireState());

    weapon->TriggerPrewarm();
    weapon->object->SetActive(false);
    // The flag has to fall together with the routine. Left on, it would stand for a warning that
    // nothing ever ends.
    EXPECT_FALSE(weapon->IsPrewarmActive) << "its routine has ended";
    weapon->object->SetActive(true);
    weapon->TriggerPrewarm();
    EXPECT_TRUE(weapon->IsPrewarmActive);
}

// ---- aiming

class Aiming : public WeaponTest {
protected:
    Aiming() {
        gun.turnWeapon = true;
        gun.turretType = WeaponRotationType::Tracking;
        gun.rotationSpeed = 90;
        // So long a reload keeps regular fire out of these tests; those that need shots ask for
        // them directly.
        gun.timeToReload = 100;
        // Aim() places the target around the origin, so the ship has to stand there for the angles
        // to be right.
        ship->object->SetPosition(Vec3(0));
    }
    /// Puts a target this many degrees to the left of straight up.
    void Aim(Weapon& weapon, float degrees) {
        // Cosine and sine count from the x axis, hence the 90 degrees. For -30 that is 60 degrees,
        // which puts the target at about (2.5, 4.3), right of straight up.
        const float radians = (degrees + 90) * engine::RadiansPerDegree;
        target->SetPosition({std::cos(radians) * 5, std::sin(radians) * 5, 0});
        weapon.currentTarget = target;
    }

    engine::SceneObject* target = Make("Target");
};

TEST_F(Aiming, TurnsTowardsItsTarget) {
    Weapon* weapon = Arm(*ship);
    const float frame = engine::Time::step;
    Aim(*weapon, -30);
    Step();
    // 90 degrees a second make 1.5 in a frame.
    EXPECT_NEAR(weapon->angle, -90 * frame, 1e-3f) << "to the right at full speed";
    weapon->ForceInitialAngle(0);
    Aim(*weapon, 30);
    Step();
    // To the left the step is a share of what remains: 30 degrees in a second make 0.5 in a frame,
    // well below the 1.5 allowed.
    EXPECT_NEAR(weapon->angle, 30 * frame, 1e-3f) << "to the left it eases in";
    EXPECT_NEAR(weapon->object->LocalAngles().z, weapon->angle, 1e-3f);
}

TEST_F(Aiming, FiresOnlyWhenNearlyThere) {
    // The limit is the full width, 5 degrees to either side. That is why a target 6 degrees off
    // blocks the gun although 6 is less than 10.
    gun.maxTargetAngleDiff = 10;
    Weapon* weapon = Arm(*ship);
    Aim(*weapon, -6);
    Step();
    EXPECT_TRUE(weapon->IsBlockedForAngle());
    Aim(*weapon, -5);
    Step();
    EXPECT_FALSE(weapon->IsBlockedForAngle());
}

TEST_F(Aiming, StaysWithinItsCone) {
    gun.maxAngle = 90;
    // One step is then enough to reach the final angle, so turning speed plays no part in the
    // cases.
    gun.instantRotation = true;
    Weapon* weapon = Arm(*ship);
    // A cone of 90 degrees reaches 45 to either side. Targets at 20 are met exactly, and those at
    // 60 stop at the edge.
    const struct { float target, angle; } cases[] = {{20, 20}, {60, 45}, {-60, -45}, {-20, -20}};
    for (const auto& [to, angle] : cases) {
        Aim(*weapon, to);
        Step();
        EXPECT_NEAR(weapon->angle, angle, 1e-2f);
    }
}

TEST_F(Aiming, ShotsFollowTheAimOfAWeaponThatStandsStill) {
    gun.turnWeapon = false;
    WeaponSlotData slot = SlotWith({&gun});
    slot.initialAngle = 30;
    Weapon* weapon = Arm(*ship, {slot});
    EXPECT_NEAR(weapon->ForcedSingleProjectileSpawn(0)->object->Angles().z, 30, 1e-3f) << "at rest";
    ship->object->SetAngles({0, 0, 10});
    Aim(*weapon, 75);
    Step();
    // The shot heads for the target at 75 and not 85: the ship's own turn of 10 degrees is not
    // added to the aim.
    EXPECT_NEAR(weapon->ForcedSingleProjectileSpawn(0)->object->Angles().z, 75, 1e-2f);
    EXPECT_NEAR(weapon->object->LocalAngles().z, 30, 1e-3f);
}

TEST_F(Aiming, SweepsToBothSides) {
    gun.turretType = WeaponRotationType::PingPong;
    gun.maxAngle = 60;
    Weapon* weapon = Arm(*ship);
    float left = 0, right = 0;
    for (int frame = 0; frame < 240; ++frame) {
        Step();
        // Brings the angle into the range around zero. A raw 330 would otherwise count as far left
        // instead of 30 to the right.
        const float angle = engine::DeltaAngle(0, weapon->object->LocalAngles().z);
        left = std::max(left, angle);
        right = std::min(right, angle);
    }
    EXPECT_NEAR(left, 30, 0.5f);
    EXPECT_NEAR(right, -30, 0.5f);

    gun.maxAngle = 0;
    Weapon* narrow = Arm(*MakeUnit(FACTION::AXIS, {3, 0}));
    Step(10);
    EXPECT_EQ(narrow->angle, 0) << "no room to sweep in";
}

TEST_F(Aiming, GunsSpreadSideways) {
    gun.turretType = WeaponRotationType::Fixed;
    ship->shootingHandler->shootingAngleModifier = 0.5f;
    // The right slot is a copy made before the places are set, so the two differ in x alone.
    WeaponSlotData left = SlotWith({&gun}), right = left;
    left.weaponSlotPosition.x = -1;
    right.weaponSlotPosition.x = 1;
    Arm(*ship, {left, right});
    ship->weaponHandler->ShootAllWeapons(true);
    ASSERT_EQ(InFlight().size(), 2u);
    EXPECT_NEAR(InFlight()[0]->object->Angles().z, 4, 1e-3f);
    // 356 is 4 degrees to the right, the mirror image of the left gun.
    EXPECT_NEAR(InFlight()[1]->object->Angles().z, 356, 1e-3f);
}
