/*
 * Checks events that move, kill, support or teach aircraft, and those that fill the sky with
 * objects and drones. A case opens a battle, sends events as text through RunEvent or a timeline,
 * and compares positions, scales, shots or states afterwards. Finish ties the cases together: it
 * steps until the event queue is empty and returns the time taken, so the same call serves as a
 * wait and as a measurement. Much of the code is about what remains after an event: held places,
 * blocks, borrowed triggers and parents have to be given back, also when a pilot falls in between.
 */
#include "core/types/SkillLabel.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/ui/Image.h"
#include "flow/game/GameController.h"
#include "hud/HUDManager.h"
#include "level/events/units/ControlEvents.h"
#include "level/timeline/EventManager.h"
#include "level/timeline/LevelExecutionManager.h"
#include "motion/MotionHandler.h"
#include "save/profile/UserProfile.h"
#include "skills/pilot/Pilot.h"
#include "story/dialogue/DialogueBox.h"
#include "support/game/BattleTest.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/HealthHandler.h"
#include "weapons/shots/Projectile.h"
#include "weapons/guns/ShootingHandler.h"
#include "world/background/LevelBackgroundManager.h"
#include "world/camera/ALTITUDE.h"

using namespace Vask;

namespace {

class UnitEventsTest : public BattleTest {
protected:
    float Finish() { return StepUntil([&] { return !Game()->eventManager->eventsInQueue(); }, 10); }
    // The time runs until the whole queue is empty, so an event left running from before is
    // measured as well.
    float TimeOf(std::string_view event) {
        RunEvent(event);
        return Finish();
    }
    // The plane is dereferenced unchecked, so the level has to be opened with a wingman first.
    Wingman& Harlan() const { return *PlaneOf(WINGMAN_NAME::HARLAN_ASHVALE); }
    std::vector<Ref<SceneObject>>& Sky() const { return Game()->levelBackgroundManager->activeSkyObjects; }
    // The distance is taken from realPosition of the motion handler, not from the position of the
    // scene object.
    static float Distance(const Aircraft& aircraft, Vec2 place) { return glm::distance(Vec2(aircraft.motionHandler->realPosition), place); }
    // Only active projectiles are counted, so the number is that of shots in the air now, not of
    // shots ever fired.
    static int ShotsOf(const Aircraft* aircraft) {
        return int(std::ranges::count_if(engine::FindAllAnywhere<Projectile>(engine::ActiveOnly), [&](const Projectile* shot) { return shot->shooter.Get() == aircraft; }));
    }
};

TEST_F(UnitEventsTest, WhoIsNotThereHoldsNobodyUp) {
    Open({.wingmen = 1});
    // Several of these ask for 5 seconds but name a boss, a pilot or a sky object that the level
    // lacks. Each has to leave the queue at once instead of waiting out its duration.
    for (const char* event : {"EventData_Move: {wingman_Name: IVRA_TELFORD, eventDuration: 5}", "EventData_Move: {movedObjType: MISSION_OBJ, useOwnSpeed: true}",
                              "EventData_Move: {movedObjType: BOSS, eventDuration: 5}", "EventData_AltitudeChange: {modifiedObjType: BOSS, eventDuration: 5}",
                              "EventData_PuppetAction: {puppetActionElements: [{puppetActionID: Hop, actionDuration: 5}]}",
                              "EventData_AirObjectDespawn: {skyObjectName: Balloon, movingOut: true, eventDuration: 5}", "EventData_BattleSimulation: {}",
                              "EventData_CallForSupport: {spawningAircraftID: SupportBomber, eventDuration: 5}", "EventData_MedalSpawn: {eventDuration: 5}",
                              "EventData_DroneSpawn: {aircraftSpawnDbItemID: Escort, wingmanReference: IVRA_TELFORD}"})
        EXPECT_LT(TimeOf(event), 0.1f) << event;
    // The drone asked for by the absent pilot must not have been added either.
    EXPECT_TRUE(Sky().empty());

    // The turn and the altitude change would last 500 seconds and the target is 500 away, while
    // Finish waits only 10. The queue can empty in time only if the death of the pilot ends all
    // three.
    RunEvent("EventData_Move: {wingman_Name: HARLAN_ASHVALE, targetPosition: [0, 500], useOwnSpeed: true}");
    RunEvent("EventData_PuppetAction: {puppetWingman: HARLAN_ASHVALE, puppetActionElements: [{puppetActionID: Bank, actionDuration: 500}]}");
    RunEvent("EventData_AltitudeChange: {wingman_Name: HARLAN_ASHVALE, eventDuration: 500}");
    StepSeconds(0.5f);
    Kill(&Harlan());
    Finish();
}

TEST_F(UnitEventsTest, TheLevelGoesOnWithoutAnEventThatFails) {
    Open({.timeline = R"(
- elements:
    - {EventData_LayerChange: {targetAltitudeEnum: LOW, adjustHorizontalPosition: true, waitForFinished: true}, delay: 0.5}
  delayCondition: AllEventsDequeued
)"});
    // The event has to be in the queue first, otherwise the step without participants would pass
    // before it runs.
    StepUntil([&] { return Game()->eventManager->eventsInQueue(); });
    ExpectError("a routine");
    // The participants are missing for exactly one step, which makes the running event fail. They
    // are put back before the timeline goes on, so that only this event is hit.
    const Ref participants = std::exchange(Game()->activeBattleParticipants, nullptr);
    Step();
    Game()->activeBattleParticipants = participants;
    FinishTimeline(3);
}

TEST_F(UnitEventsTest, AMoveArrivesAndHoldsThePlaceUntilTheNextOne) {
    // A move by duration and a move at the pilot's own speed have to end alike, so both run
    // through the same checks in a fresh level.
    for (const char* manner : {"eventDuration: 1", "useOwnSpeed: true"}) {
        SCOPED_TRACE(manner);
        Open({.wingmen = 1});
        // Both points are taken before any event runs. The target in the event is relative, so [4,
        // 2] is added to where the pilot is now.
        const Vec2 home = Harlan().motionHandler->realPosition, target = Vec2(Harlan().object->Position()) + Vec2(4, 2);
        const float size = Harlan().object->LocalScale().y;
        RunEvent(engine::ToText("EventData_Move: {wingman_Name: HARLAN_ASHVALE, targetPosition: [4, 2], stayOnPosition: true, ", manner, "}"));
        EXPECT_TRUE(Harlan().GetAircraftState(AircraftStateType::MOTION_EVENT));
        Finish();
        StepSeconds(1);
        EXPECT_LT(Distance(Harlan(), target), 0.5f);
        EXPECT_NEAR(Harlan().object->LocalScale().y, size, 0.05f);
        // Without stayOnPosition the pilot flies home afterwards. The key frames lead the scale
        // from 1 over 0 to 2 at the end, and that last value stays, hence twice the size below.
        TimeOf("EventData_Move: {wingman_Name: HARLAN_ASHVALE, targetPosition: [-1, 0], keyFrames: [[0, 1, 0, 0], [0.5, 0, 0, 0], [1, 2, 0, 0]], eventDuration: 1}");
        StepSeconds(2);
        EXPECT_LT(Distance(Harlan(), home), 0.5f);
        EXPECT_NEAR(Harlan().object->LocalScale().y, 2 * size, 0.1f);
    }
}

TEST_F(UnitEventsTest, WhoeverMovesAPilotLastSaysWhetherHeStays) {
    Open({.wingmen = 1});
    const Vec2 home = Harlan().motionHandler->realPosition;
    RunEvent("EventData_Move: {wingman_Name: HARLAN_ASHVALE, targetPosition: [4, 2], stayOnPosition: true, eventDuration: 1}");
    StepSeconds(0.1f);
    // The second move starts 0.1 seconds into the first, which lasts 1 second and asks to stay. As
    // the later one does not ask for it, the pilot has to end up at home.
    RunEvent("EventData_Move: {wingman_Name: HARLAN_ASHVALE, targetPosition: [-1, 0], useOwnSpeed: true}");
    Finish();
    StepSeconds(2);
    EXPECT_LT(Distance(Harlan(), home), 0.5f);
}

TEST_F(UnitEventsTest, WhoFallsOnArrivalIsNotSentThereAgain) {
    Open({.wingmen = 1});
    const Vec2 place = Vec2(Harlan().object->Position()) + Vec2(0, 6);
    TimeOf("EventData_Move: {wingman_Name: HARLAN_ASHVALE, targetPosition: [0, 6], useOwnSpeed: true}");
    Kill(&Harlan());
    // Only once the pilot is back can a leftover order pull on him. For 240 frames he must keep
    // more than 3 away from the place, which lay 6 from his start.
    StepUntil([&] { return !Harlan().alreadyDeadOrGone; }, 45);
    for (int frame = 0; frame < 240; ++frame, Step()) ASSERT_GT(Distance(Harlan(), place), 3);
}

TEST_F(UnitEventsTest, WhoIsStoppedTwiceIsLetGoTwice) {
    Open({.wingmen = 1});
    // The answer is read after the event has left the queue, so it shows the settled state.
    const auto isFreeAfter = [&](const char* moves) {
        TimeOf(engine::ToText("EventData_WingmanActivityToggle: {wingmanName: HARLAN_ASHVALE, changeMotion: true, toggleBaseMotion: ", moves, "}"));
        return Harlan().IsFreeTo(Freedom::MOVE);
    };
    EXPECT_FALSE(isFreeAfter("false"));
    EXPECT_FALSE(isFreeAfter("false"));
    // Stops are counted: two of them need two releases, so after the first release the pilot is
    // still held.
    EXPECT_FALSE(isFreeAfter("true"));
    EXPECT_TRUE(isFreeAfter("true"));
}

TEST_F(UnitEventsTest, TheFormationFliesTheLeadersFigures) {
    Open({.wingmen = 1});
    const Vec2 leader = PlayerPlane()->motionHandler->realPosition, wingman = Harlan().motionHandler->realPosition;
    const SceneObject* parent = Harlan().object->Parent();
    // The event lasts until its latest action ends: Surge starts at 1 and takes 1, which makes 2
    // seconds, while Slide is over after 0.9.
    EXPECT_NEAR(TimeOf("EventData_PuppetAction: {puppetActionElements: [{puppetActionID: Surge, actionValueMod: 2, actionStartTime: 1, actionDuration: 1},"
                       "{puppetActionID: Slide, actionValueMod: 3, actionDuration: 0.9}]}"), 2, 0.1f);
    StepSeconds(1);
    // Slide gives the 3 in x and Surge the 2 in y. The wingman has to be shifted by the same
    // amount, so the formation keeps its shape.
    EXPECT_LT(Distance(*PlayerPlane(), leader + Vec2(3, 2)), 0.3f);
    EXPECT_LT(Distance(Harlan(), wingman + Vec2(3, 2)), 0.3f);
    // The wingman must hang under the same parent as before the figure.
    EXPECT_EQ(Harlan().object->Parent(), parent);
}

TEST_F(UnitEventsTest, InASimulatedBattleAllPlayersFireAndGetTheirOwnTriggersBack) {
    Open({.players = 2});
    // The behaviours are remembered for each player separately, because giving both the same one
    // back would go unnoticed if only the leader were compared.
    const auto leaders = PlayerPlane(0)->shootingHandler->GetCurrentBehaviour(), others = PlayerPlane(1)->shootingHandler->GetCurrentBehaviour();
    RunEvent("EventData_BattleSimulation: {targets: [[0.25, 0, 0]], eventDuration: 2}");
    StepSeconds(1.5f);
    EXPECT_GT(PlayerPlane()->object->Position().x, 3);
    EXPECT_GT(ShotsOf(PlayerPlane(0)), 0);
    EXPECT_GT(ShotsOf(PlayerPlane(1)), 0);
    // By now 3.5 seconds have passed, well beyond the event's 2, so the borrowed behaviour has to
    // be gone.
    StepSeconds(2);
    EXPECT_EQ(PlayerPlane(0)->shootingHandler->GetCurrentBehaviour(), leaders);
    EXPECT_EQ(PlayerPlane(1)->shootingHandler->GetCurrentBehaviour(), others);
}

TEST_F(UnitEventsTest, AltitudesChangeAtTheirMoment) {
    Open({.wingmen = 1});
    const float size = Harlan().object->LocalScale().y;
    RunEvent("EventData_AltitudeChange: {wingman_Name: HARLAN_ASHVALE, targetAltitude: HIGH, relativeDurationTillAltitudeChange: 0.5, eventDuration: 2}");
    // The change falls at the given share of the duration: 0.5 of 2 seconds is 1 second. Altitudes
    // are compared by address, as each is one shared object.
    EXPECT_NEAR(StepUntil([&] { return Harlan().altitude == &ALTITUDE::HIGH; }), 1, 0.05f);
    Finish();
    // The size was measured at MIDDLE, so the new one is scaled by the ratio of the two factors
    // and not by that of HIGH alone.
    EXPECT_NEAR(Harlan().object->LocalScale().y, size * ALTITUDE::HIGH.scaleFactor / ALTITUDE::MIDDLE.scaleFactor, 0.05f);

    Open({.timeline = "[{EventData_LayerChange: {adjustHorizontalPosition: true, eventDuration: 1}, delay: 0.1}, EventData_BlockPlayer: {}]"});
    // The enemy has to be there before the delay of 0.1 seconds is over, since the layer change
    // waits for an empty sky and holds back the BlockPlayer behind it.
    SpawnTarget("Dart", {0, 3});
    StepSeconds(3);
    EXPECT_EQ(PlayerPlane()->altitude, &ALTITUDE::MIDDLE);
    EXPECT_TRUE(Game()->IsPlayerMotionEnabled()) << "the timeline waits for an empty sky";
    KillEnemies();
    FinishTimeline();
    EXPECT_EQ(PlayerPlane()->altitude, &ALTITUDE::LOW);
    EXPECT_FALSE(Game()->IsPlayerMotionEnabled());
}

TEST_F(UnitEventsTest, AirObjectsGrowDriftAndGoOldestFirst) {
    Open({.record = "levelSkyObjectPaths: [Prefabs/AirObjects/Balloon]"});
    RunEvent("EventData_AirObjectSpawn: {eventObjectName: Balloon, altitude: HIGH, moveObject: true, targetPosition: [0.25, 0], changeScale: true, newScaleFactor: 2,"
             "autoDespawn: false, eventDuration: 1}");
    ASSERT_EQ(Sky().size(), 1u);
    const Ref<SceneObject> first = Sky().front();
    // The balloon is in the list at once but starts at scale 0 and grows to the new factor 2 times
    // that of its altitude.
    EXPECT_EQ(first->LocalScale().x, 0);
    Finish();
    EXPECT_FLOAT_EQ(first->LocalScale().x, 2 * ALTITUDE::HIGH.scaleFactor);
    EXPECT_GT(first->Position().x, 3);
    TimeOf("EventData_AirObjectSpawn: {eventObjectName: Balloon, autoDespawn: false}");
    // Three more requests leave just one more balloon: the first stays, this one despawns by
    // itself after its second, and the last names a pilot who is not there.
    TimeOf("EventData_AirObjectSpawn: {eventObjectName: Balloon, eventDuration: 1}");
    TimeOf("EventData_AirObjectSpawn: {eventObjectName: Balloon, autoDespawn: false, parentAtWingman: true, parentWingman: IVRA_TELFORD}");
    EXPECT_EQ(Sky().size(), 2u);
    TimeOf("EventData_AirObjectDespawn: {skyObjectName: Balloon}");
    // The reference turns false when its object is destroyed, which proves that the oldest balloon
    // went and not the newer one.
    EXPECT_FALSE(first);
    EXPECT_EQ(Sky().size(), 1u);
}

TEST_F(UnitEventsTest, AFlareLeavesItsSmokeBehind) {
    Open({.record = "levelSkyObjectPaths: [Prefabs/AirObjects/Flare]"});
    TimeOf("EventData_AirObjectSpawn: {eventObjectName: Flare, eventDuration: 1}");
    StepSeconds(0.2f);
    // The event is over by now, yet the object has to live on for as long as its smoke does; 2
    // seconds later it is gone.
    const Ref<SceneObject> flare = engine::FindObject("Flare");
    ASSERT_TRUE(flare);
    EXPECT_FALSE(flare->Find("Smoke")->Get<engine::ParticleSystem>()->Particles().empty());
    StepSeconds(2);
    EXPECT_FALSE(flare);
}

TEST_F(UnitEventsTest, SupportFiresBeyondTheMiddleEachTimeAndADroneWithTheLeader) {
    Open({.timeline = R"(
        - {EventData_CallForSupport: {spawningAircraftID: SupportBomber, spawningAircraftFaction: PLAYER, spawningAltitude: MIDDLE, eventDuration: 4}, delay: 8}
        - {EventData_CallForSupport: {spawningAircraftID: SupportBomber, spawningAircraftFaction: PLAYER, spawningAltitude: MIDDLE, eventDuration: 4}, delay: 5}
        - EventData_DroneSpawn: {aircraftSpawnDbItemID: Escort, distance: 2, droneOnHostDeath: DIE_ON_FIRST_DEATH})"});
    for (int pass = 0; pass < 2; ++pass) {
        // Each pass ends with the bomber gone, so the second pass cannot find the first one again.
        StepUntil([] { return engine::FindObject("SupportBomber"); });
        const Aircraft* bomber = engine::FindObject("SupportBomber")->Get<Aircraft>();
        // The first shot comes halfway through the 4 seconds of the event, that is after 2.
        EXPECT_NEAR(StepUntil([&] { return ShotsOf(bomber) > 0; }, 4), 2, 0.2f);
        StepUntil([] { return !engine::FindObject("SupportBomber"); }, 2.5f);
    }
    EXPECT_EQ(PlayerPlane()->healthHandler->hp, PlayerPlane()->healthHandler->currentMaxHp);
    FinishTimeline();
    const Aircraft* drone = Sky().at(0)->Get<Aircraft>();
    SpawnTarget("Bomber", {7, 4});
    StepSeconds(2);
    // An enemy in reach is not enough: the drone stays silent until HoldFire makes the leader
    // shoot.
    EXPECT_EQ(ShotsOf(drone), 0);
    HoldFire();
    StepUntil([&] { return ShotsOf(drone) > 0; }, 3);
    Kill(PlayerPlane());
    StepUntil([&] { return drone->IsDead; }, 1);
}

TEST_F(UnitEventsTest, OnceTheFirstPlayerIsOutTheLevelTurnsToWhoeverIsLeft) {
    Open({.players = 2, .wingmen = 2, .timeline = R"(
        - {EventData_ShowHUD: , delay: 2}
        - EventData_DroneSpawn: {aircraftSpawnDbItemID: Escort, droneOnHostDeath: CHANGE_LIVING_PLAYER_HOST}
        - &line {talk: anybody, text: T_CAMPAIGN_ALLIES_01_01_TEXT_03, face: DEFAULT, for: 0.5}
        - *line
        - *line
        - *line)"});
    const DialogueBox& box = *Game()->hudManager->dialogueBox;
    // Without extra lives the fallen stay out. This has to be set before the kills, or they could
    // come back.
    Game()->availablePlayerExtraLives = 0;
    for (WINGMAN_NAME fallen : {WINGMAN_NAME::DORRAN_QUILL, WINGMAN_NAME::IVRA_TELFORD, WINGMAN_NAME::TAMSIN_LARKIN}) Kill(PlaneOf(fallen));
    StepUntil([&] { return box.dialogueIsActive; });
    // The line is repeated three times by its YAML alias, so the choice of a speaker is checked on
    // four occasions, frame by frame.
    for (; box.dialogueIsActive; Step()) ASSERT_EQ(box.characterImage->sprite->Name(), "harlan");
    EXPECT_EQ(Sky().size(), 1u);
    TimeOf("EventData_Move: {movedObjType: LEADER, targetPosition: [0.2, 0], useAbsoluteCoordinatesX: true, eventDuration: 1}");
    // LEADER now means the second player, as the first is out for good.
    EXPECT_GT(PlayerPlane(1)->object->Position().x, 3);
}

TEST_F(UnitEventsTest, ALeaderWhoHasJustFallenIsBackForTheScene) {
    for (int players : {1, 2}) {
        SCOPED_TRACE(players);
        Open({.players = players, .wingmen = 2});
        // With lives left the first player remains the leader even if a second one is flying, and
        // the move brings him back instead of passing to the other.
        Game()->availablePlayerExtraLives = 2;
        Kill(PlayerPlane());
        TimeOf("EventData_Move: {movedObjType: LEADER, targetPosition: [0.2, 0], useAbsoluteCoordinatesX: true, useAbsoluteCoordinatesY: true, eventDuration: 1}");
        EXPECT_FALSE(PlayerPlane()->alreadyDeadOrGone);
        EXPECT_GT(PlayerPlane()->object->Position().x, 3);
        EXPECT_GT(PlayerPlane()->object->Position().y, -1);
        EXPECT_FALSE(PlayerPlane()->GetAircraftState(AircraftStateType::MOTION_EVENT));
    }
}

TEST_F(UnitEventsTest, ARankBringsTheLowerOnesAndIsLearntOnce) {
    Open({.wingmen = 1});
    const auto& ranks = UserProfile::Instance()->selectedProfile->wingmanSaveData.at(std::size_t(WINGMAN_NAME::HARLAN_ASHVALE)).wingmanSkillsSaveData;
    constexpr SkillLabel label = SkillLabel::HEALTH_BOOST;
    ASSERT_FALSE(Harlan().pilotClass->GetSpecificSkill(label));
    // Rank 1 unlocks the saved ranks 0 and 1, as they count from 0. The event for rank 2 then
    // meets a skill already learnt, so the same two are expected again. Entries of other skills
    // are passed over.
    for (int rank : {1, 2}) {
        TimeOf(engine::ToText("EventData_SkillUnlock: {wingman: HARLAN_ASHVALE, skillLabel: ", label, ", skillRank: ", rank, "}"));
        EXPECT_TRUE(Harlan().pilotClass->GetSpecificSkill(label));
        for (const SkillSaveData& saved : ranks)
            EXPECT_TRUE(saved.skillLabel != label || saved.skillUnlocked == (saved.skillRank <= 1)) << saved.skillRank;
    }
}

} // namespace
