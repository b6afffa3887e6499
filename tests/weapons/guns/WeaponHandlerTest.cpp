/*
 * Checks how a unit's weapons climb and fall through their levels and share a cycle, and what
 * allows a unit to fire at all. Both fixtures build on Battle and put one armed or unarmed Gunship
 * at the origin. The weapon tests read the level off the number of bullets in a shot; the shooting
 * tests change behaviours, delays and blocks, and mostly step the game before they read the
 * result.
 */
#include "weapons/Battle.h"

#include "database/units/UpgradeData.h"

using namespace Vask;

class WeaponHandlerTest : public Battle {
protected:
    WeaponHandlerTest() {
        for (int i = 0; i < 4; ++i) {
            levels[i] = gun;
            // The levels are copies of one gun and need ids of their own, because SlotWith files
            // them by id. Level i fires i + 1 bullets, so counting them tells the level.
            levels[i].DBItemID = "level " + std::to_string(i);
            levels[i].numberOfBullets = i + 1;
        }
        // Seconds that each level lasts, from level 0 up.
        for (float seconds : {0, 10, 8, 6}) upgrades.weaponUpgrades.emplace_back().activeDuration = seconds;
        slot = SlotWith({&levels[0], &levels[1], &levels[2], &levels[3]});
    }
    // Nothing steps between the two counts, so the difference is this one salvo: no shot can land
    // and no other can start.
    int BulletsOfAShot() {
        const std::size_t before = InFlight().size();
        ship->weaponHandler->ShootAllWeapons(true);
        return int(InFlight().size() - before);
    }

    WeaponData levels[4];
    UpgradeData upgrades;
    WeaponSlotData slot;
    // Safe to call here, because the base class has set up the game before the members are
    // initialized.
    Gunship* ship = MakeUnit(FACTION::AXIS, {0, 0});
};

TEST_F(WeaponHandlerTest, APowerUpLastsForAWhile) {
    Arm(*ship, {slot});
    WeaponHandler& handler = *ship->weaponHandler;
    handler.SetUpgradePath(&upgrades);
    ship->shootingHandler->alwaysAllowShooting = false;         // nobody fires but the test
    EXPECT_EQ(BulletsOfAShot(), 1);
    handler.UpgradeWeapons();
    // Two upgrades lead to level 2, with three bullets and 8 seconds.
    handler.UpgradeWeapons();
    EXPECT_EQ(BulletsOfAShot(), 3);
    EXPECT_EQ(handler.GetWeaponTimer(), 8);
    // Three steps more than 8 seconds. The unit falls by one level, not to the bottom, and level 1
    // starts with its own 10 seconds, of which about 0.05 are gone.
    Step(8 * 60 + 3);
    EXPECT_EQ(handler.GetCurrentWeaponLevel(), 1);
    EXPECT_NEAR(handler.GetWeaponTimer(), 10, 0.1f);
    EXPECT_EQ(BulletsOfAShot(), 2);
    Step(10 * 60 + 3);
    EXPECT_EQ(handler.GetCurrentWeaponLevel(), 0);

    for (int i = 0; i < 9; ++i) handler.UpgradeWeapons();
    EXPECT_EQ(handler.GetCurrentWeaponLevel(), 3) << "there is no higher level";
    handler.ModifyUpgradeDuration(2);
    handler.ModifyUpgradeDuration(-5);
    // Gives back the full 6 seconds of level 3, whatever the two changes before it did.
    handler.ResetWeaponTimer();
    EXPECT_EQ(handler.GetWeaponTimer(), 6);
    handler.ResetWeapons();
    EXPECT_EQ(BulletsOfAShot(), 1);
}

TEST_F(WeaponHandlerTest, ShorterPathsKeepTheirLastWeapon) {
    // The slot made in the fixture holds ids, so this change reaches it as well.
    levels[1].specialWeaponUse = SpecialWeaponUse::MISSION_STEALTH;
    WeaponSlotData second = SlotWith({&levels[0], &levels[1], &levels[2]});     // two weapons and one for stealth missions
    Arm(*ship, {slot, second});
    // Bullets of the first slot + of the second. Both leave out levels[1], which is only for stealth missions.
    const int bullets[] = {1 + 1, 3 + 3, 4 + 3, 4 + 3};
    // Without levels[1] the first path has 1, 3 and 4 bullets and the second 1 and 3. At level 2
    // the second path has ended and stays at 3; at level 3 both repeat their last weapon.
    for (int level = 0; level < 4; ++level) {
        EXPECT_EQ(BulletsOfAShot(), bullets[level]) << level;
        ship->weaponHandler->UpgradeWeapons();
    }
}

TEST_F(WeaponHandlerTest, WeaponsShareACycle) {
    levels[0].timeToReload = 2;
    levels[1].timeToReload = 3;
    // Alone the weapons would reload in 2 and 3 seconds. Once synced, both must report the same
    // time, which depends on the sync value.
    const struct { int sync; float reloadTime; } cases[] = {{1, 2.5f}, {-1, 3.5f}};
    for (const auto& [sync, reloadTime] : cases) {
        Gunship* unit = MakeUnit(FACTION::AXIS, {0, 0});
        WeaponSlotData one = SlotWith({&levels[0]}), other = SlotWith({&levels[1]});
        other.weaponSyncModifier = 0.5f;
        Arm(*unit, {one, other});
        unit->weaponHandler->SyncWeapons(sync);
        for (const auto& place : unit->weaponHandler->weaponSlots) EXPECT_FLOAT_EQ(place->ActiveWeapon()->GetReloadTime(), reloadTime);
        // The sync modifier of the second slot becomes its delay before the first shot.
        EXPECT_EQ(unit->weaponHandler->weaponSlots[1]->ActiveWeapon()->initialShootingDelayTimer, 0.5f);
    }
}

// ---- what decides whether a unit fires

class ShootingHandlerTest : public Battle {
protected:
    // A behaviour with a fixed answer, so that the fire state shows which one was asked.
    struct Answer : IShootBehaviour {
        explicit Answer(bool fires) : fires(fires) {}
        bool GetFireState() override { return fires; }
        bool fires;
    };

    Gunship* ship = MakeUnit(FACTION::AXIS, {0, 0});
    ShootingHandler& handler = *ship->shootingHandler;
};

TEST_F(ShootingHandlerTest, TheFirstBehaviourDecides) {
    const auto yes = std::make_shared<Answer>(true), no = std::make_shared<Answer>(false);
    // Removes the behaviour that MakeUnit registered, which would otherwise come first.
    handler.UnregisterCurrentBehaviour();
    Step();
    EXPECT_FALSE(handler.fireState) << "nobody wants to";
    handler.RegisterBehaviour(yes);
    handler.RegisterBehaviour(no);
    handler.RegisterBehaviour(yes);
    Step();
    EXPECT_TRUE(handler.fireState);
    // Puts the refusal in front of the others. Once it is removed, both entries of yes are left,
    // since one object may be registered twice.
    handler.ImmediateBehaviourChange(no);
    Step();
    EXPECT_FALSE(handler.fireState);
    handler.UnregisterSpecificBehaviour(no.get());
    Step();
    EXPECT_TRUE(handler.fireState);
    EXPECT_EQ(handler.GetAllSpecifiedShootingPattern<Answer>(), (std::vector{yes.get(), yes.get()}));
}

TEST_F(ShootingHandlerTest, GetsReadyOnTheBattleArea) {
    // Half a second is 30 steps. The 60 steps outside the battle area do not count; after 28
    // inside it is still blocked, after 32 it is free.
    handler.SetNewActivationDelay(0.5f, true);
    handler.enteredBattleArea = false;
    ship->object->SetPosition({0, 50, 0});
    Step(60);
    EXPECT_TRUE(handler.IsShootingBlocked()) << "its time has not begun";
    ship->object->SetPosition(Vec3(0));
    Step(28);
    EXPECT_TRUE(handler.IsShootingBlocked());
    Step(4);
    EXPECT_FALSE(handler.IsShootingBlocked());
}

TEST_F(ShootingHandlerTest, EveryBlockNeedsItsRelease) {
    // Two blocks and one release leave one block in force.
    for (bool block : {true, true, false}) handler.SetBlockedFromExternal(block);
    Step();
    EXPECT_FALSE(handler.fireState);
    // One release more than there were blocks, which must do no harm.
    for (bool block : {false, false}) handler.SetBlockedFromExternal(block);
    Step();
    EXPECT_TRUE(handler.fireState);

    handler.ToggleShooting(false, true);
    EXPECT_FALSE(handler.IsShootingBlocked()) << "alwaysAllowShooting outweighs the block";
    handler.alwaysAllowShooting = false;
    handler.ToggleShooting(false, true);
    // Shooting was switched off with true as second argument, so switching it on with false does
    // not lift the block; only the call with true does.
    handler.ToggleShooting(true, false);
    EXPECT_TRUE(handler.IsShootingBlocked());
    handler.ToggleShooting(true, true);
    EXPECT_FALSE(handler.IsShootingBlocked());
}
