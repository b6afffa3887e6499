/*
 * Tests single aircraft: how their values are worked out from a record, what collisions cost them,
 * and how temporary effects on speed, size and motion end. Most tests place their aircraft with
 * Add, which does by hand what a formation would otherwise do, and then let Step run the battle.
 * Health starts at 100 unless a test sets it otherwise, so the expected numbers can be read as 100
 * minus the damage.
 */
#include "units/Sky.h"

#include "motion/MotionHandler.h"
#include "motion/motions/FollowOverAltitudeMotion.h"
#include "wingmen/FormationTarget.h"
#include "wingmen/Wingman.h"

using namespace Vask;

namespace {

class AircraftTest : public Sky {
protected:
    /// Puts a single aircraft, without a formation, into play at this place.
    template<class T = Aircraft>
    T* Add(FACTION faction, Vec3 position, AircraftData data = {}) {
        // A record without a collider gets a default one, and a negative radius counts as not set.
        // A test can therefore pass an empty record and still get an aircraft that others can hit.
        if (data.colliderData.colliderSketches.empty()) data.colliderData.AddCollider({});
        if (data.radius < 0) data.radius = 0.5f;
        auto* aircraft = Make<T>();
        aircraft->object->SetPosition(position);
        aircraft->Initialize(AircraftSetup{.faction = faction, .aircraftData = data});
        // No formation looks after this aircraft, so it has to be registered for updates and
        // marked as activated here, after Initialize has given it its data.
        updates->RegisterForUpdate(aircraft, UpdateType::UPDATE, UpdateCategory::Aircraft, false);
        aircraft->SetGotActivated(true);
        return aircraft;
    }
    float Health(const Aircraft* aircraft) const { return aircraft->GetCurrentHealth(); }
};

} // namespace

TEST_F(AircraftTest, IsMadeFromItsRecord) {
    AircraftData data;
    data.DBItemID = "bomber";
    data.baseHealth = 100;
    data.baseScorePoints = 15;
    data.immunities.emplace().m_FireResistance = 40;
    data.aircraftQualityAttributes.resize(1);
    data.aircraftQualityAttributes[0].healthMod = 1.5f;
    data.aircraftQualityAttributes[0].fireResistanceMod = 0.5f;
    data.difficultyModule.difficultySettingsMode = {{DifficultySettingsType::DIFFICULTY, GameDifficulty::NORMAL, 0, 20}};
    user->selectedProfile->mSelectedGameDifficulty() = GameDifficulty::NORMAL;
    auto* aircraft = Make<Aircraft>();
    aircraft->aircraftQualityLevel = 3;             // the record has only one level, which counts instead
    AircraftSetup setup{.faction = FACTION::AXIS, .aircraftData = data, .altitude = ALTITUDE_ENUM::LOW};
    setup.modifiers.healthModifier = 2;
    setup.modifiers.scorePointsModifier = 1.5f;
    aircraft->Initialize(setup);
    EXPECT_EQ(aircraft->dbID, "bomber");
    // Base health is multiplied by the quality and setup modifiers, and the 20 for the difficulty
    // is added last: 100 * 1.5 * 2 + 20 = 320. Adding it before the setup modifier would give 340.
    // The score, 15 * 1.5 = 22.5, loses its half, and the resistance is 40 * 0.5 = 20.
    EXPECT_EQ(Health(aircraft), 320);
    EXPECT_EQ(aircraft->scorePoints, 22);
    EXPECT_EQ(aircraft->m_Immunities.m_FireResistance, 20);
    EXPECT_EQ(aircraft->object->LocalScale(), Vec3(0.5f));

    setup.altitude = ALTITUDE_ENUM::HIGH;           // a second Initialize takes over side and altitude, but not the modifiers
    setup.faction = FACTION::ALLIES;
    setup.modifiers.healthModifier = 1;
    aircraft->Initialize(setup);
    EXPECT_EQ(aircraft->faction, FACTION::ALLIES);
    EXPECT_EQ(Health(aircraft), 320);
    EXPECT_EQ(aircraft->object->LocalScale(), Vec3(1));
}

TEST_F(AircraftTest, ThoseThatMeetHurtEachOther) {
    AircraftData data;
    data.collisionDamage = 30;
    Aircraft* axis = Add(FACTION::AXIS, {0, 0, 0}, data);
    data.collisionDamage = 20;
    Aircraft* ally = Add(FACTION::ALLIES, {0.5f, 0, 0}, data);
    Step();
    // Each side loses the collision damage of the other: 100 - 20 for the axis plane and 100 - 30
    // for the ally.
    EXPECT_EQ(Health(axis), 80);
    EXPECT_EQ(Health(ally), 70);
    ally->unbreakable = true;
    // The two still overlap, yet neither may lose health now: an unbreakable aircraft takes no
    // damage and deals none either.
    Step();
    EXPECT_EQ(Health(axis), 80);
    EXPECT_EQ(Health(ally), 70);
}

TEST_F(AircraftTest, TheFriendlySideDestroysWhatItRams) {
    AircraftData hard;
    hard.collisionDamage = 10;
    hard.aircraftQualityAttributes.resize(1);
    hard.aircraftQualityAttributes[0].hardMod = 1.5f;
    Aircraft* soft = Add(FACTION::AXIS, {0, 0, 0});
    // The fraction matters: if the damage were rounded down to 80, 0.4 would remain and the
    // aircraft would live on.
    soft->healthHandler->SetHP(80.4f, 100);
    Aircraft* tank = Add(FACTION::AXIS, {0, 0, 0}, hard);
    user->playerHealth = 1000;
    auto* wingman = Add<Wingman>(FACTION::PLAYER, {0, 0, 0});
    Step();
    EXPECT_EQ(Health(soft), 0) << "to the last point";
    EXPECT_TRUE(soft->IsDead);
    EXPECT_EQ(Health(tank), 50) << "half of what the wingman deals";
    EXPECT_FALSE(wingman->IsDead);
}

TEST_F(AircraftTest, EveryWeakeningIsTakenBack) {
    Aircraft* aircraft = Add(FACTION::AXIS, Vec3(0));
    // Zero is the hard case. A modifier that is undone by division returns from 0.5 to 1, but
    // after a multiplication by 0 the old value is lost and 0 / 0 is not a number.
    for (float value : {0.5f, 0.0f}) {
        aircraft->SetSlowDownSpeed(value);
        aircraft->SetDamageMod(value);
        aircraft->SetSlowDownShootRate(value);
        aircraft->ResetSlowDownSpeed(value);
        aircraft->ResetDamageMod(value);
        aircraft->ResetSlowDownShootRate(value);
    }
    EXPECT_EQ(aircraft->motionHandler->speedModifier, 1);
    aircraft->healthHandler->SetImmortal(true);
    // The freeze comes while the aircraft is immortal and is removed when it no longer is. Whether
    // or not it took hold, the pair must leave nothing behind: a counter that fell to -1 would
    // only reach 0 with the next ApplyFreeze, and that freeze would have no effect.
    aircraft->ApplyFreeze();
    aircraft->healthHandler->SetImmortal(false);
    aircraft->RemoveFreeze();
    EXPECT_TRUE(aircraft->motionHandler->useBaseMotion());
    aircraft->ApplyFreeze();
    EXPECT_FALSE(aircraft->motionHandler->useBaseMotion());
    aircraft->RemoveFreeze();
    EXPECT_TRUE(aircraft->motionHandler->useBaseMotion());
}

TEST_F(AircraftTest, AHunterThatNobodyHasSeenCanLeaveTheFight) {
    Aircraft *prey = Add(FACTION::ALLIES, Vec3(0)), *hunter = Add(FACTION::AXIS, {0, 30, 0});
    FormationTarget target;
    target.target = prey;
    hunter->motionHandler->RegisterBehaviour(std::make_shared<FollowOverAltitudeMotion>(hunter, &target, 5.0f, 3, 60));
    hunter->motionHandler->realPosition = hunter->object->Position();
    game->activeBattleParticipants->Register(hunter, false);
    Step();
    // The prey drops to another altitude while the hunter, which started 30 units away, is still
    // registered in the fight. Within five frames the hunter must have given up its place there.
    prey->SetNewAltitude(ALTITUDE_ENUM::LOW, false, false);
    Step(5);
    EXPECT_FALSE(hunter->isActiveBattleParticipant);
}

TEST_F(AircraftTest, GrowsALittleTooFar) {
    Aircraft* aircraft = Add(FACTION::AXIS, Vec3(0));
    aircraft->ChangeSize(2, true);
    float largest = 0;
    for (int i = 0; i < 80; ++i) {
        Step();
        aircraft->UpdateMe();
        // The peak has to be tracked on the way, as the size is back at 1 by the end. Growing to 2
        // overshoots by about a tenth, to 2.2, before it settles.
        largest = std::max(largest, aircraft->object->LocalScale().x);
    }
    EXPECT_NEAR(largest, 2.2f, 0.07f);
    EXPECT_NEAR(aircraft->object->LocalScale().x, 1, 0.07f);
}
