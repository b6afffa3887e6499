/*
 * Opens a whole battle over one standing map and checks what the map's ground units, houses,
 * silos, volcano and other objects do as it is scrolled past the player. Most tests follow the
 * same path: open the map, wake units by an event, move the camera to a height, let frames pass
 * and look at the result. ScrollTo moves the camera and the event helpers decide who is awake, so
 * a check depends on both having run before it. Heights in the tests are map heights, and the
 * battle's own objects are compared with them through the two cameras.
 */
#include "database/units/GroundUnitData.h"
#include "engine/draw/Camera.h"
#include "engine/draw/SpriteRenderer.h"
#include "flow/game/GameController.h"
#include "missions/drops/DropKinds.h"
#include "missions/mapobjects/BombingTarget.h"
#include "support/game/BattleTest.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/ground/GhostGameObject.h"
#include "units/ground/GroundUnitSpawner.h"
#include "units/health/HealthHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "weapons/guns/Shooter.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/pool/ProjectilePool.h"
#include "world/background/BackgroundObjectsManager.h"
#include "world/background/DestroyableBackgroundObject.h"
#include "world/background/GroundWeapon.h"
#include "world/background/LevelBackgroundLayer.h"
#include "world/background/LevelBackgroundLooper.h"
#include "world/background/LevelBackgroundManager.h"
#include "world/background/SpecialInterestObject.h"
#include "world/background/Volcano.h"
#include "world/background/WaterIdleAnimation.h"
#include "world/camera/CameraSystem.h"

using namespace Vask;
using engine::ToText;

namespace {

/// Over the map of the parade, which stands still until a test moves it.
class GroundTest : public BattleTest {
protected:
    // With scrollSpeed at 0 the camera stays where a test put it, so time can pass without
    // changing what is in sight. The player is mortal because several tests read damage from its
    // hp.
    void OpenMap(std::string_view altitude = "MIDDLE", bool isTablet = false) {
        Open({.level = "LEVEL_PARADE", .timeline = "- {EventData_ShowHUD: {}, delay: 600}",
              .record = ToText("{scrollSpeed: 0, playerImmortal: false, initialPlayerAltitudeEnum: ", altitude, "}"), .isTablet = isTablet});
    }
    // These look the managers up afresh on each call, so they still hold after a test has opened
    // the map again.
    LevelBackgroundManager& Map() const { return *Game()->levelBackgroundManager; }
    BackgroundObjectsManager& Objects() const { return *Game()->backgroundObjectsManager; }
    static LevelBackgroundLooper& Looper() { return *LevelBackgroundLooper::Instance(); }
    static int EnemyShots() { return ProjectilePool::Instance()->ActiveEnemyBullets; }
    static int Shots() { return int(ProjectilePool::Instance()->projectilesInUse().size()); }

    // Throws on an unknown name, so a changed map ends the test with that name in the message
    // instead of a null reference.
    GroundUnitSpawner& Spawner(std::string_view name) const {
        for (const Ref<GroundUnitSpawner>& spawner : Map().mapGroundUnits)
            if (spawner->object->name.Text() == name) return *spawner;
        throw std::runtime_error(ToText("no ", name, " on the map"));
    }
    /// Scrolls the map, a unit a frame, until this height is in the middle of the screen.
    void ScrollTo(float height) {
        // The distance is read from the camera but the move is written to
        // currentBackgroundPosition, and Step carries one over to the other. A way of 2.5 is done
        // as 1, 1 and 0.5. The small steps let units notice that they come into sight, as in play.
        for (float left; std::abs(left = height - Looper().backgroundCamera->object->Position().y) > 0.01f; Step())
            CameraSystem::Instance()->currentBackgroundPosition.y += std::clamp(left, -1.0f, 1.0f);
        Step(2);
    }
    // The given fields are put last in the event, so a test adds just the counts, offsets or
    // modifiers it is about.
    void Choose(std::string_view fields) { RunEvent(ToText("EventData_BackgroundSpawn: {usedState: SELECTED, spawnFaction: AXIS, ", fields, "}")); }
    // Nine is more than the six kinds the first test walks through, so a smaller count never
    // leaves one of them asleep.
    void ChooseAll() { Choose("activationCount: 9, inRandomCount: 9"); }
    /// Returns the names of the active units, from the lowest.
    std::string Active() const {
        // Names are joined by single blanks with none in front; with nobody awake the result is an
        // empty string, which ALevelChoosesWhoWakes expects for an inRandomCount of 0.
        std::string names;
        for (const Ref<GroundUnitSpawner>& spawner : Map().mapGroundUnits)
            if (spawner->isActive) names += (names.empty() ? "" : " ") + spawner->object->name.Text();
        return names;
    }
    // Steers anew in each frame to stay 2.5 below a target that may move. The target is held as a
    // Ref and tested first, because the object can be destroyed while isDown has yet to become
    // true.
    void ShootAt(Ref<SceneObject> target, const std::function<bool()>& isDown) {
        HoldFire();
        StepUntil([&] {
            if (target) Steer(Vec2(target->Position()) - Vec2(0, 2.5f));
            return isDown();
        });
    }
    // Being awake and being a target are two states: a unit 8 above the camera is active but not
    // yet in this list.
    bool IsTarget(const GroundUnitSpawner& spawner) const {
        return std::ranges::count(Game()->activeBattleParticipants->activeGroundUnits, spawner.logicalGroundUnit) > 0;
    }
    // The sprite and the authored fields are in place before Initialize runs. The thing is made
    // after the map was loaded, so it has to be entered by hand in both lists, the map's and the
    // layer's.
    SpecialInterestObject& AddThing(const char* name, float height, std::string_view fields) {
        SceneObject* made = Make(name, &Map().mapBackgroundLayer->Map());
        made->SetPosition({0, height, 0});
        made->SetLayer(Map().mapBackgroundLayer->object->Layer());
        made->Add<engine::SpriteRenderer>()->sprite = Map().levelDestroyableObjects.front()->spriteRenderer->sprite;
        auto* thing = made->Add<SpecialInterestObject>();
        ReadAuthored(fields, *thing);
        thing->Initialize();
        Map().mapFocusObjects.push_back(thing);
        Map().mapBackgroundLayer->levelInterestObjects.push_back(thing);
        return *thing;
    }
};

} // namespace

TEST_F(GroundTest, EveryKindWakesUnseenHurtsThePlayerAndLeavesAWreck) {
    OpenMap();
    ChooseAll();
    HealthHandler& player = *PlayerPlane()->healthHandler;
    for (const char* name : {"Sub", "Boat", "Flak", "Tank", "Tower", "Mech"}) {
        SCOPED_TRACE(name);
        GroundUnitSpawner& spawner = Spawner(name);
        // Read once for both scrolls, since units such as the tank and the mech leave their
        // starting height.
        const float height = spawner.object->Position().y;
        ScrollTo(height - 8);
        EXPECT_TRUE(spawner.isActive);
        EXPECT_FALSE(IsTarget(spawner));
        // First all ground units are silenced, then this one is switched on again. In the other
        // order it would be silenced too, and without the first call a neighbour could cause the
        // damage seen below.
        Objects().ToggleGroundUnitShooting(false, true);
        spawner.logicalGroundUnit->shootingHandler->ToggleShooting(true, true);
        ScrollTo(height - 1);
        EXPECT_TRUE(IsTarget(spawner));
        // Set again for each kind, so any hp below 1000 was lost in this round, and high enough
        // for the player to live through the rounds.
        player.SetHP(1000, 1000);
        StepUntil([&] { return player.hp < 1000; }, 15);
        EXPECT_EQ(spawner.logicalGroundUnit->object->Find("Mount")->LocalScale().x, 1) << "the unit fires from where its mirror's gun is seen once the mirror is awake";

        spawner.logicalGroundUnit->healthHandler->KillIt(nullptr, false);
        // A shot still in flight would lower the player's hp in the next round and be taken for
        // one of the next unit's.
        ProjectilePool::Instance()->ClearScreenOfOtherProjectiles();
        StepSeconds(6);
        EXPECT_FALSE(spawner.visualGroundUnit);
        EXPECT_EQ(spawner.groundUnitContainer->ChildCount(), 2) << "its sound and its wreck; the explosion is back in the pool";
    }
}

TEST_F(GroundTest, AUnitIsHitWhereItIsSeenAtEveryAltitudeAndOnEveryScreen) {
    for (const auto& [altitude, isTablet] : {std::pair{"LOW", true}, {"MIDDLE", false}, {"HIGH", true}}) {
        SCOPED_TRACE(altitude);
        OpenMap(altitude, isTablet);
        GroundUnitSpawner& boat = Spawner("Boat");
        // A Ref, because it turns false when the unit is destroyed; that is what ends ShootAt at
        // the bottom of the loop.
        Ref unit = boat.logicalGroundUnit;
        ScrollTo(51);
        RunEvent("EventData_CamZoom: {zoomFactor: 1.2, zoomInAndOut: true, eventDuration: 1, eventTransitionIn: 0.5, eventTransitionOut: 0.5}");
        // 70 frames are a little over a second at 60 frames a second, so the two places are
        // compared while the zoom is changing and not just at rest.
        for (int frame = 0; frame < 70; ++frame) {
            Step();
            // The unit is drawn through the background camera but hit through the game camera.
            // Each has its own position for it, and the two must fall on the same spot of the
            // screen to within half a unit.
            const Vec2 seen = Looper().backgroundCamera->WorldToScreen(boat.visualGroundUnit->object->Position());
            ASSERT_LT(glm::distance(seen, Vec2(CameraSystem::Instance()->gameCamera->WorldToScreen(unit->object->Position()))), 0.5f);
        }
        ShootAt(unit->object, [&] { return !unit; });
    }
}

TEST_F(GroundTest, ALevelChoosesWhoWakes) {
    // The smaller of the two counts decides: 5 and 2 wake two units, 5 and 0 wake none. At
    // position 120 the answer is Sub, the lowest unit in the table, so a choice that finds nobody
    // higher starts again from the bottom. That is also why 65 gives Sub together with Mech.
    const std::pair<const char*, const char*> cases[] = {
        {"activationCount: 5, inRandomCount: 2", "Sub Boat"},
        {"activationCount: 5, inRandomCount: 0", ""},
        {"activationCount: 1, inRandomCount: 1, activationOffset: 35", "Flak"},
        {"activationCount: 2, inRandomCount: 2, useFixActivationPosition: true, fixActivationPosition: 65", "Sub Mech"},
        {"activationCount: 1, inRandomCount: 1, useFixActivationPosition: true, fixActivationPosition: 120", "Sub"},
        {"activationCount: 1, inRandomCount: 1, useFixActivationPosition: true, fixActivationPosition: 20, allowSpawnInCam: false", "Boat"},
    };
    OpenMap();
    for (const auto& [fields, chosen] : cases) {
        Choose(ToText("cameraIndependentSpawn: true, ", fields));
        Step();
        EXPECT_EQ(Active(), chosen) << fields;
        // Puts the chosen units to sleep before the next case; otherwise Active would add up the
        // choices of several cases.
        RunEvent("EventData_BackgroundSpawn: {usedState: DISABLED, instantRemoval: true}");
        Step(3);
    }
    // Three units share the id 7 and two of them are expected to wake, while Mech stays asleep.
    for (const char* name : {"Sub", "Flak", "Mech"}) Spawner(name).spawnerConfiguration.specificID = 7;
    RunEvent("EventData_BackgroundSpawn: {usedState: SPECIFIC, specificIDRange: [7], activationCount: 1}");
    EXPECT_EQ(Active(), "Sub Flak");

    // Only the first modifier is switched on. The 2 doubles the tank's health to 300, the 5 is
    // ignored and the damage modifier stays 1. Tank_Allies keeps 150 because the event is for
    // AXIS.
    Choose("activationCount: 9, inRandomCount: 9, usedModifiers: [true, false, false], groundUnitModifiers: [2, 5, 7]");
    const GroundUnit& tank = *Spawner("Tank").logicalGroundUnit;
    EXPECT_EQ(tank.healthHandler->hp, 300);
    EXPECT_EQ(tank.shootingHandler->damageModifier, 1);
    EXPECT_EQ(Spawner("Tank_Allies").logicalGroundUnit->healthHandler->hp, 150);
}

TEST_F(GroundTest, ATankDrivesInSightOnlyAndBeginsItsNextPassAtHome) {
    OpenMap();
    // With this set, a spawner that is put to sleep goes home only when its home is out of sight,
    // which the checks after Deactivate show.
    Looper().DelayedGuMotionReset = true;
    PlayerPlane()->healthHandler->SetImmortal(true);
    GroundUnitSpawner& tank = Spawner("Tank");
    // A copy taken before anything moves; the spawner's own object drives, so its position can't
    // serve as the reference later.
    const Vec3 home = tank.object->Position();
    ChooseAll();
    // Nine below its home the tank is out of sight and must not use up any of its way during the
    // second that follows.
    ScrollTo(home.y - 9);
    StepSeconds(1);
    EXPECT_EQ(tank.object->Position(), home);
    ScrollTo(home.y);
    StepSeconds(5.2f);
    // An exact comparison: the tank has to stop on the end of its way, 3 above home, and not just
    // near it.
    EXPECT_EQ(tank.object->Position(), home + Vec3(0, 3, 0));

    tank.Deactivate(true);
    Step(3);
    EXPECT_FALSE(IsTarget(tank)) << "it is hidden";
    EXPECT_NE(tank.object->Position(), home) << "its home is in sight";
    ScrollTo(home.y + 20);
    EXPECT_EQ(tank.object->Position(), home);

    ScrollTo(138.9f);
    // The last unit is added by hand and not by ScrollTo, which waits for the camera to stand at a
    // given height. This takes the map over its end into the next pass.
    CameraSystem::Instance()->currentBackgroundPosition.y += 1;
    Step();
    ScrollTo(home.y);
    EXPECT_FALSE(tank.object->IsActive()) << "it was chosen for one pass";
    EXPECT_TRUE(Spawner("Tower").isActive) << "for good";
}

TEST_F(GroundTest, AWalkerNeverJerksItsLegs) {
    OpenMap();
    PlayerPlane()->healthHandler->SetImmortal(true);
    GroundUnitSpawner& mech = Spawner("Mech");
    const Vec3 home = mech.object->Position();
    ChooseAll();
    ScrollTo(home.y - 1);
    std::vector<const SceneObject*> legs;
    for (const char* name : {"LeftFore", "RightFore", "LeftHind", "RightHind"})
        legs.push_back(mech.visualGroundUnit->object->FindInChildren(name, engine::WithInactive));
    // The largest turn of any leg in one frame, kept over all calls of watch, so the limit below
    // covers setting off, the pause, going on and stopping.
    float fastest = 0;
    const auto watch = [&](float seconds) {
        for (int frame = 0; frame < int(60 * seconds); ++frame) {
            std::vector<float> before;
            for (const SceneObject* leg : legs) before.push_back(leg->LocalAngles().z);
            Step();
            // DeltaAngle takes the short way round: from 359 to 1 degree counts as 2, where a
            // plain difference would give 358 and fail the test.
            for (std::size_t i = 0; i < legs.size(); ++i) fastest = std::max(fastest, std::abs(engine::DeltaAngle(before[i], legs[i]->LocalAngles().z)));
        }
    };
    watch(4);
    EXPECT_GT(fastest, 0.5f) << "it walks";
    // The legs are watched during the pause and after it, since a walk that kept its own time
    // would jump when the game goes on.
    Game()->TogglePause();
    watch(0.5f);
    Game()->TogglePause();
    watch(5);
    EXPECT_EQ(mech.object->Position(), home + Vec3(0, 3, 0));
    EXPECT_LT(fastest, 4) << "degrees in a frame";
    EXPECT_NEAR(legs.front()->LocalAngles().z, 50, 0.1f) << "it stands";

    const auto wakeAgain = [&] {
        mech.Deactivate(true);
        Step(3);
        mech.Activate();
        Step();
    };
    wakeAgain();
    // Stops in the middle of the walk. The check for more than 55 degrees proves that a leg is
    // away from its resting 50; without it the last check would pass even if waking reset nothing.
    StepSeconds(2.8f);
    EXPECT_GT(legs.front()->LocalAngles().z, 55) << "in the middle of a step";
    wakeAgain();
    EXPECT_EQ(legs.front()->LocalAngles().z, 50) << "it crouches as it did at first";
}

TEST_F(GroundTest, AUnitThatIsMadeAgainDiesLikeTheFirst) {
    OpenMap();
    GroundUnitSpawner& flak = Spawner("Flak");
    ScrollTo(62);
    // The second life uses a unit that was made anew, so the reference to it is taken inside the
    // loop, after Activate.
    for (int life = 0; life < 2; ++life) {
        flak.Activate();
        Step(2);
        ASSERT_TRUE(IsTarget(flak));
        GroundUnit& unit = *flak.logicalGroundUnit;
        unit.ApplyFreeze();
        DamageInfo hit;
        hit.SetInfo(PlayerPlane(), &unit, "Blow", false);
        // A frozen unit hit without a critical loses just the 1 point, from 100 to 99. The same
        // hit marked critical then breaks it, although its damage is still 1.
        unit.healthHandler->DealDamage(1, &hit, true);
        EXPECT_EQ(unit.healthHandler->hp, 99);
        hit.m_IsCritical = true;
        unit.healthHandler->DealDamage(1, &hit, true);
        StepSeconds(0.5f);
        EXPECT_TRUE(flak.noUnit) << "frozen, it breaks";
        EXPECT_FALSE(flak.visualGroundUnit);
        // Puts the spawner to sleep after the death, so that Activate in the next round has a unit
        // to make.
        flak.Deactivate(false);
    }
}

TEST_F(GroundTest, AHouseIsATargetWhileItIsInSightAndWhole) {
    OpenMap();
    DestroyableBackgroundObject& house = *Map().levelDestroyableObjects.front();
    // A reference to the battle's own list, so the counts below see the house enter and leave it.
    const auto& targets = Game()->activeBattleParticipants->activeDamageableStuff;
    EXPECT_TRUE(targets.empty());
    ScrollTo(house.spriteRenderer->object->Position().y - 1);
    EXPECT_EQ(std::ranges::count(targets, Ref<IHasHealthHandler>(&house)), 1);
    // The house's object outlives its destruction and just changes its picture, so the end is read
    // from the sprite and not from a Ref.
    ShootAt(house.object, [&] { return house.spriteRenderer->sprite == house.destroyedSprite; });
    EXPECT_EQ(std::ranges::count(targets, Ref<IHasHealthHandler>(&house)), 0);
    EXPECT_EQ(engine::FindAllAnywhere<DropMedal>(engine::ActiveOnly).size(), 4u) << "the house held four medals";
}

TEST_F(GroundTest, ASiloFiresUntilItIsSwitchedOff) {
    OpenMap();
    EXPECT_EQ(engine::FindAllAnywhere<Shooter>(engine::WithInactive).size(), 3u) << "two silos and a volcano";
    // Keeps the ground units quiet, so the player's loss below comes from a silo.
    Objects().ToggleGroundUnitShooting(false, true);
    ScrollTo(87);
    HealthHandler& player = *PlayerPlane()->healthHandler;
    player.SetHP(1000, 1000);
    StepUntil([&] { return player.hp < 1000; }, 10);
    StepUntil([] { return EnemyShots() == 0; });
    RunEvent("EventData_GroundWeaponActivation: {reloadExtraTime: 60}");
    // Shots that were already on their way when the event came must be gone first, or the check
    // after eight seconds could count them.
    StepUntil([] { return EnemyShots() == 0; });
    StepSeconds(8);
    EXPECT_EQ(EnemyShots(), 0) << "it loads for a minute";
    // An event without fields takes the extra minute of loading back, and the silos fire again.
    RunEvent("EventData_GroundWeaponActivation: {}");
    StepUntil([] { return EnemyShots() > 0; });      // in mid-burst
    // The first entry keeps one group firing and the second stops the other. The player then loses
    // nothing more, while the bomber is still hit.
    RunEvent("EventData_GroundWeaponActivation: {groundWeaponMatrix: [true, false]}");
    StepUntil([] { return EnemyShots() == 0; });
    player.SetHP(1000, 1000);
    const Ref<Aircraft> bomber = SpawnTarget("Bomber", {-1, 3});
    StepSeconds(8);
    EXPECT_EQ(player.hp, 1000);
    EXPECT_LT(bomber->healthHandler->GetCurrentHealthPercentage(), 1) << "the friendly one goes on";
}

TEST_F(GroundTest, ASiloOpensEachTimeThatTheMapBringsIt) {
    OpenMap();
    // Measures how far the left door stands from the middle, whichever way its axis points.
    const auto opening = [] { return std::abs(engine::FindObject("Silo")->Find("Pit/Left")->LocalPosition().x); };
    const float shut = opening();
    for (int round = 0; round < 2; ++round) {
        ScrollTo(86);
        // Looked at right after the scroll, before the doors have had time to move. In the second
        // round it also proves that they shut while the map was back at 40.
        EXPECT_NEAR(opening(), shut, 0.001f) << round;
        StepUntil([&] { return opening() > 2 * shut; }, 3);
        StepSeconds(12);
        EXPECT_GT(opening(), 2 * shut) << round;
        ScrollTo(40);
        StepSeconds(20);
    }
}

TEST_F(GroundTest, AVolcanoBurnsWhatIsAboveItAndGivesItsRecordBack) {
    OpenMap();
    const auto damage = [] { return Record<WeaponData>("Eruption").projectileWeaponData->damageMin; };
    // Kept for the last line: the damage set for this battle goes into a record that is shared,
    // and after Leave it must read as before.
    const float own = damage();
    Volcano& volcano = *Map().volcanoObjects.front();
    ScrollTo(41);
    // PlaceInBattle turns a map position into one of the battle. Taking off the middle of the
    // camera leaves a place relative to it, like the {-1, 3} given to SpawnTarget elsewhere.
    const Vec3 crater = LevelBackgroundLooper::PlaceInBattle(volcano.object->Position()) - CameraSystem::Instance()->gameCameraBounds.center;
    HealthHandler& bomber = *SpawnTarget("Bomber", Vec2(crater) + Vec2(0, 2))->healthHandler;
    volcano.SetEruptionDamage(20, 20);
    volcano.SpawnVolcano();
    StepUntil([&] { return bomber.hp < bomber.currentMaxHp; }, 6);
    volcano.DespawnVolcano();
    // Gives the shots already in the air time to end before they are counted.
    StepSeconds(3);
    EXPECT_EQ(Shots(), 0);
    EXPECT_FALSE(volcano.spritesTransform->IsActive());
    Leave();
    EXPECT_EQ(damage(), own);
}

TEST_F(GroundTest, MapObjectsActWhenTheyAreToldOrHaveBeenPassed) {
    OpenMap();
    const SpecialInterestObject& told = AddThing("Flag", 40, "{specialInterestType: TRIGGER_VISIBILITY}");
    SpecialInterestObject& passed = AddThing("Hut", 25, "{specialInterestType: TRIGGER_SWAP, triggerType: CAM, triggerCamCountRange: [1, 1]}");
    // The hut begins with the whole house's sprite, so the destroyed one is sure to differ and the
    // comparison below can tell the two apart.
    passed.swappedSprite = Map().levelDestroyableObjects.front()->destroyedSprite;
    SceneObject* place = AddThing("Goal", 45, "{isMissionObject: true}").object;
    auto* goal = Make("Logic", place)->Add<BombingTarget>();
    goal->Initialize(place, nullptr, nullptr, 1, {}, 1, nullptr);
    // Runs after the three things were added, so that they are among the objects it works with.
    Objects().Initialize(0);
    Objects().InitializeMissionObjects();
    Step(2);

    RunEvent("EventData_MapObjectActivation: {actionObjectName: Flag, actionObjectActivationType: TRIGGER_VISIBILITY, activationDelay: 1}");
    // With a delay of 1 second the flag is still hidden after 0.8 and seen after 1.2.
    StepSeconds(0.8f);
    EXPECT_FALSE(told.myRenderers.front()->IsEnabled());
    StepSeconds(0.4f);
    EXPECT_TRUE(told.myRenderers.front()->IsEnabled());

    // The hut is brought to the middle and left again twice. After the first trip it must still
    // have its old picture, after the second the new one.
    for (bool isSwapped : {false, true}) {
        for (float height : {25.0f, 12.0f}) {
            ScrollTo(height);
            StepSeconds(0.6f);
        }
        EXPECT_EQ(passed.object->Get<engine::SpriteRenderer>()->sprite == passed.swappedSprite, isSwapped);
    }

    Objects().ActivateNextMissionObjectives({.activationCount = 1, .inNext = 1});
    EXPECT_EQ(Objects().GetNextActivatedMissionObject(), goal->object);
    Step(2);
    // Being chosen is not enough: at height 12 the goal at 45 is too far off, and it senses once
    // the camera stands at 35.
    EXPECT_FALSE(goal->IsSensing());
    ScrollTo(35);
    EXPECT_TRUE(goal->IsSensing());
}

TEST_F(GroundTest, WhatFloatsCloseTogetherRocksTogether) {
    OpenMap();
    std::vector<std::pair<SceneObject*, Vec3>> floats;
    // The second buoy is about 2.7 from the first in a straight line and the third just 2, yet it
    // is the second that must rock with the first. So closeness is not measured in a straight
    // line.
    for (Vec3 place : {Vec3(0, 200, 0), Vec3(1.9f, 198.1f, 0), Vec3(-2, 200, 0)}) {
        floats.emplace_back(Make("Buoy"), place).first->tag = "WaterIdle";
        floats.back().first->SetPosition(place);
    }
    // Made last, when the buoys already have their tag and their places.
    Make<WaterIdleAnimation>();
    StepSeconds(0.5f);
    const auto drift = [&](std::size_t i) { return floats[i].first->Position().x - floats[i].second.x; };
    EXPECT_NEAR(drift(0), drift(1), 1e-5f);
    EXPECT_GT(std::abs(drift(0) - drift(2)), 1e-4f);
}

TEST_F(GroundTest, AHiddenPilotComesBackWithoutAnOutlineUnlessThatIsAskedFor) {
    Open();
    PlayerAircraft& player = *PlayerPlane();
    const auto* look = player.object->FindInChildren("Look", engine::WithInactive)->Get<engine::SpriteRenderer>();
    RunEvent("EventData_Visibility: {wingmanCount: 2, wingmanName: [IVRA_TELFORD, DORRAN_QUILL]}");
    EXPECT_FALSE(look->IsEnabled() || player.isVisible || player.outlineRenderers.front()->IsEnabled());
    // Naming the second pilot alone brings the player back, so that entry is the one that matches
    // the player's aircraft.
    RunEvent("EventData_Visibility: {wingmanCount: 1, wingmanName: [DORRAN_QUILL], visible: true, includeOutlines: false}");
    EXPECT_TRUE(look->IsEnabled() && player.isVisible);
    EXPECT_FALSE(player.outlineRenderers.front()->IsEnabled());
}
