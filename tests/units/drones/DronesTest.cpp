/*
 * Plays out battles with units that fight at the player's side: single drones, a converted
 * airship, the army of recruits and a swinging air mine. The drone tests launch a Drone with the
 * player's aircraft as host and watch where its aircraft goes, and what becomes of it when host or
 * altitude changes. The army test enlists enemies through ArmyMemberController, then freezes,
 * kills and releases them by their index. Since units need time to reach their places, checks of
 * position come after many steps.
 */
#include "support/game/BattleTest.h"

#include "flow/game/GameController.h"
#include "motion/AirMineSwingManager.h"
#include "save/statistics/RunStatisticsManager.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/drones/ArmyMemberController.h"
#include "units/contacts/ColliderHandler.h"
#include "units/drones/Drone.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/pool/ProjectilePool.h"
#include "weapons/shots/Projectile.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"

#include <set>

using namespace Vask;

namespace {

class DronesTest : public BattleTest {
protected:
    std::shared_ptr<Drone> Launch(FollowStyle style) {
        PlayerAircraft* host = PlayerPlane();
        auto drone = std::make_shared<Drone>(Record<AircraftData>("Dart").DBItemID,
                                             DroneSetup{.host = host, .rendererReference = host, .altitude = host->altitude,
                                                        .shootingStyle = ShootingStyle::NONE, .followStyle = style});
        // Setting the drone up is not enough; it enters the battle with Activate, which the tests
        // call again after a death.
        drone->Activate({0, 0});
        return drone;
    }
    static Vec2 PlaceOf(const Component* unit) { return Vec2(unit->object->Position()); }
};

TEST_F(DronesTest, EachStyleKeepsItsPlaceInEveryLife) {
    Open();
    for (const FollowStyle style : {FollowStyle::CLOSE, FollowStyle::SCREEN_BOTTOM, FollowStyle::RANDOM, FollowStyle::PUPPET_TO_LEADER}) {
        SCOPED_TRACE(engine::NameOf(style));
        const auto drone = Launch(style);
        // The first round checks the drone's first life. At its end the drone dies and is
        // activated again, so the second round checks the next life, with the player on the other
        // side.
        for (const float x : {-5.0f, 5.0f}) {
            Steer({x, 1});
            for (int frame = 0; frame < 360; ++frame, Step())
                ASSERT_TRUE(BattleArea::Instance()->IsInsideBattleAreaExtended(drone->aircraft->object->Position()));
            const Vec2 place = PlaceOf(drone->aircraft.Get());
            // The random style isn't tied to the player's x, so it is merely expected away from
            // the middle. The other styles have to come within 1.3 of the player.
            if (style == FollowStyle::RANDOM) EXPECT_GT(glm::length(place), 0.3f);
            else EXPECT_NEAR(place.x, x, 1.3f);
            if (style == FollowStyle::SCREEN_BOTTOM) { EXPECT_LT(place.y, -3); }
            if (style == FollowStyle::PUPPET_TO_LEADER) { EXPECT_GT(place.y, 1.5f); }

            drone->Die(0);
            // The next life begins after the dead aircraft has left the scene.
            StepUntil([&] { return !drone->aircraft->object->IsActive(); });
            drone->Activate({0, 0});
            EXPECT_EQ(drone->aircraft->healthHandler->GetCurrentHealthPercentage(), 1);
        }
        // Ends this drone before the next style is launched, so that two of them don't fly side by
        // side.
        drone->Deactivate();
    }
    EXPECT_EQ(Game()->runStatisticsManager->GetValue(RunStatisticsValues::KilledEnemies), 0) << "nobody is paid for the death of a friend";
}

TEST_F(DronesTest, ADroneDiesWithItsPilotOrGoesToAnother) {
    // With an extra life left the drone dies along with its pilot. With none left it passes to the
    // second player, and goes back when the first one respawns.
    for (const int extraLives : {1, 0}) {
        Open({.players = 2});
        Game()->availablePlayerExtraLives = extraLives;
        const auto drone = Launch(FollowStyle::CLOSE);
        drone->RotatingFateOnWingmanDeath(PlayerPlane());
        Kill(PlayerPlane());
        EXPECT_EQ(drone->aircraft->IsDead, extraLives > 0);
        // The drone is dead in this case, so there is no change of host to follow.
        if (extraLives > 0) continue;
        EXPECT_EQ(drone->host.Get(), PlayerPlane(1)->object);
        PlayerPlane()->onRespawn();
        EXPECT_EQ(drone->host.Get(), PlayerPlane()->object);
    }
}

TEST_F(DronesTest, AtAnotherAltitudeItIsAsLargeToTheTouchAsToTheEye) {
    Open();
    const auto drone = Launch(FollowStyle::CLOSE);
    // The collider's radius divided by the visible scale. A change of altitude alters the scale,
    // and the radius has to follow it; if the scale halved and the radius did not, this would
    // double.
    const auto proportion = [&] { return drone->aircraft->colliderHandler->Colliders.front()->mainColliderRadius / drone->aircraft->object->LocalScale().x; };
    const float before = proportion();
    for (const ALTITUDE_ENUM altitude : {ALTITUDE_ENUM::LOW, ALTITUDE_ENUM::HIGH}) {
        RunEvent(engine::ToText("EventData_LayerChange: {targetAltitudeEnum: ", engine::NameOf(altitude), ", eventDuration: 1}"));
        // The change of layer lasts one second, so after three it is complete.
        StepSeconds(3);
        EXPECT_EQ(drone->aircraft->altitude, ALTITUDE::GetAltitudeFromEnum(altitude));
        EXPECT_NEAR(proportion(), before, 0.05f * before);
    }
}

TEST_F(DronesTest, WhoIsWonOverChangesSidesWithAllItsParts) {
    Open();
    Aircraft* airship = SpawnTarget("Airship", {4, 3});
    // Without weak spots the loop at the end would check nothing.
    ASSERT_FALSE(airship->weakSpots.empty());
    Drone master(DroneSetup{.host = PlayerPlane(), .rendererReference = PlayerPlane(), .altitude = PlayerPlane()->altitude});
    master.SetNewAircraft(airship);
    for (const auto& spot : airship->weakSpots) EXPECT_EQ(spot->faction, FACTION::PLAYER);
}

TEST_F(DronesTest, TheArmysRowsFillFromTheMiddle) {
    using Places = std::vector<Vec2>;
    // The order counts as well as the places: the first recruit gets the middle, and the next ones
    // go outwards, left before right. With 0 as the second argument, all three stand in one row.
    EXPECT_EQ(ArmyMemberController::SlotPlaces(6, 2), (Places{{0, 0}, {-0.5f, -1}, {0.5f, -1}, {-1, 0}, {1, 0}, {-1.5f, -1}}));
    EXPECT_EQ(ArmyMemberController::SlotPlaces(4, 2), (Places{{0, 0}, {-0.5f, -1}, {0.5f, -1}, {-1, -1}}));
    EXPECT_EQ(ArmyMemberController::SlotPlaces(3, 0), (Places{{0, 0}, {-1, 0}, {1, 0}}));
}

TEST_F(DronesTest, RecruitsTakeTheirPlacesFireInVolleysAndCanBeLost) {
    // The timeline never gets to the event. The level only reads from it how many enemies the players may recruit, and how often
    // these fire.
    Open({.timeline = R"(
- {wave: Bomber, way: StraightDown, flightTypeDBItemID: EnemyPaths, delay: 1000}
- EventData_SpawnTakeOverEnemy: {spawnType: ARMYMEMBER, armyMembers: [{spawnID: Dart, spawnAmount: 3}], shootingRate: 4, shootingChance: 0.4}
)"});
    ArmyMemberController& army = *Game()->armyMemberController;
    std::vector<Aircraft*> recruits;
    for (const float x : {-4.0f, 4.0f, 6.0f}) army.EnlistToArmy(recruits.emplace_back(Spawn("Dart", {x, 3})), false);
    // The three recruits use up the spawnAmount of 3 from the event, so the fourth, enlisted
    // below, has to be turned down with this error.
    ExpectError("recruit more than allowed");
    army.EnlistToArmy(SpawnTarget("Dart", {-8, 4}), false);

    // Holds each shooter once, however many shots it has in the air, so its size is the number of
    // units that fired during the 420 frames.
    std::set<const IHasWeaponHandler*> fired;
    for (int frame = 0; frame < 7 * 60; ++frame, Step())
        for (const Ref<Projectile>& shot : ProjectilePool::Instance()->projectilesInUse())
            if (shot->faction == FACTION::PLAYER) fired.insert(shot->shooter.Get());
    EXPECT_EQ(fired.size(), 2u);
    EXPECT_NEAR(PlaceOf(recruits[0]).x, 0, 0.2f);
    EXPECT_LT(PlaceOf(recruits[0]).y, -3);
    // The second and third recruits stand to the left and right of the middle at equal distances,
    // so their x values cancel out.
    EXPECT_NEAR(PlaceOf(recruits[1]).x, -PlaceOf(recruits[2]).x, 0.3f);

    army.FreezeArmy(true);
    // The place is read one step after freezing and compared exactly: a frozen recruit may not
    // drift at all.
    Step();
    const Vec2 frozenAt = PlaceOf(recruits[0]);
    StepSeconds(1);
    EXPECT_EQ(PlaceOf(recruits[0]), frozenAt);
    army.FreezeArmy(false);

    army.Kill(1);
    // There is no recruit with this index, and the call has to pass without harm.
    army.Kill(7);
    EXPECT_TRUE(recruits[1]->IsDead);
    // Index 2 still means the third recruit although the second is dead, so a death doesn't move
    // the others up.
    army.ConvertToGhost(2);
    const Vec2 before = PlaceOf(recruits[2]);
    StepSeconds(1);
    // The released recruit no longer counts as the player's and flies away from its place, by more
    // than 1 within a second.
    EXPECT_EQ(recruits[2]->faction, FACTION::ALLIES);
    EXPECT_GT(glm::distance(PlaceOf(recruits[2]), before), 1);
}

TEST_F(DronesTest, AnAirMineSwingsFromEndToEndAloneAndBelowAnAircraft) {
    Open();
    // The cast gives both entries the same pointer type, which the braced list needs. With nullptr
    // the mine hangs free; otherwise it is a child of the aircraft.
    for (SceneObject* parent : {static_cast<SceneObject*>(nullptr), SpawnTarget("Dart", {4, 3})->object}) {
        auto* mine = SceneObject::Make("Mine", parent)->Add<AirMineSwingManager>();
        mine->m_MaxSwingSpeed = 100;
        // The mine must reach each end in turn, 70 degrees apart, within the limit of 1.6.
        // DeltaAngle takes full turns out, so 325 degrees count as -35.
        for (const float end : {35.0f, -35.0f, 35.0f})
            StepUntil([&] { return std::abs(engine::DeltaAngle(mine->object->Angles().z, end)) < 0.01f; }, 1.6f);
    }
}

} // namespace
