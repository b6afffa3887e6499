/*
 * Keeps a player close to spawned aircraft, either to refuel them or to win them over, and checks
 * the army that results. `NextWaiting` finds a `RefuelComponent` within reach, `Follow` steers
 * after it frame by frame and adds up the time in contact, and `FillNext` combines both until the
 * component stops waiting. The takeover tests go on to look at the player's side among the battle
 * participants; one of them spawns its army directly, without a mission.
 */
#include "missions/MissionProof.h"

#include "engine/draw/LineRenderer.h"
#include "flow/game/GameController.h"
#include "missions/kinds/Mission_AirRefuel.h"
#include "missions/kinds/RefuelComponent.h"
#include "missions/kinds/ThrownObject.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/drones/ArmyMemberController.h"
#include "units/health/HealthHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "world/camera/BattleArea.h"

using namespace Vask;

namespace {

/// The two missions in which players stay close to an aircraft.
class KeepingCompany : public MissionProof {
protected:
    /// Returns a timeline with two aircraft that point upwards. The path of the second is the mirror image of that of the first.
    static std::string Two(const std::string& event, const std::string& aircraft, float speed) {
        // `event` is a complete entry with its own braces, such as `EventData_SpawnRefuelTarget:
        // {}`. Both string parts end up on one line for each aircraft.
        std::string lines;
        for (const char* way : {"Stray", "StrayMirrored"})
            lines += engine::ToText("- {", event, ", wave: ", aircraft, ", way: ", way, ", flightTypeDBItemID: GuestPaths, altitudeEnum: MIDDLE, isFaction: AXIS,",
                                    " facing: ANGLE, facingAngle: 90, modifiers: {speedModifier: ", speed, ", startShootDelayModifier: 600}, delay: 4}\n");
        return lines + "- EventData_ConditionFlag: {flagIndex: 1}";
    }
    static BattlePlan Refuelling() {
        return {.timeline = Two("EventData_SpawnRefuelTarget: {}", "Scout", 0.8f),
                .record = "missionDataContainer: {MissionData_AirRefuel: {targetAircraftID: Scout, hp: 100, requiredAircraftCount: 2}}"};
    }
    // Here `event` holds just the fields inside the braces and may be empty. `mission` replaces
    // the default requirement of two aircraft as a whole.
    static BattlePlan TakeOver(const std::string& event, const std::string& aircraft, const std::string& mission = "requiredAircraftCount: 2") {
        return {.timeline = Two("EventData_SpawnTakeOverEnemy: {" + event + "}", aircraft, 0.22f),
                .record = "missionDataContainer: {MissionData_TakeOver: {" + mission + "}}"};
    }

    RefuelComponent* NextWaiting() {
        RefuelComponent* found = nullptr;
        StepUntil([&] {
            for (auto* one : engine::FindAllAnywhere<RefuelComponent>(engine::ActiveOnly))
                if (one->IsWaiting() && one->object->Position().y - BattleArea::Instance()->object->Position().y < 4) found = one;
            return found != nullptr;
        });
        return found;
    }
    /// Flies along with the aircraft until `isOver` returns true for the seconds of refuelling so far, and returns these seconds.
    float Follow(RefuelComponent& other, const std::function<bool(float)>& isOver, Vec2 offset = {0, -1.5f}) {
        float contact = 0;
        StepUntil([&] {
            // `Steer` takes places relative to the battle area, so its position is subtracted. The
            // aircraft moves, hence the new course in each frame.
            Steer(Vec2(other.object->Position() - BattleArea::Instance()->object->Position()) + offset);
            // One step is a sixtieth of a second; 90 frames in contact make 1.5 seconds. Frames
            // out of contact add nothing, but do not reset the sum either.
            if (other.CurrentlyRefueling()) contact += 1 / 60.0f;
            return isOver(contact);
        });
        StopSteering();
        return contact;
    }
    Aircraft* FillNext(Vec2 offset = {0, -1.5f}) {
        RefuelComponent& other = *NextWaiting();
        Follow(other, [&](float) { return !other.IsWaiting(); }, offset);
        return other.Target();
    }
    static int Strings() {
        // Counts the lines that are switched on, as the object of a line can be active while the
        // line is off.
        return int(std::ranges::count_if(BattleArea::Instance()->MissionRelated->GetAllInChildren<engine::LineRenderer>(engine::ActiveOnly),
                                         [](auto* line) { return line->IsOn(); }));
    }
    std::vector<Ref<IHasHealthHandler>> Army() const { return Game()->activeBattleParticipants->GetPlayerRelatedStuff(false); }

    const Vec2 alongside{0, -0.5f};
};

// Two aircraft are required, so the first one filled is the halfway point and the second the
// solution.
TEST_F(KeepingCompany, Refuelling) {
    Prove({.plan = Refuelling(), .getHalfway = [&] { FillNext(alongside); }, .solve = [&] { FillNext(alongside); }, .fail = FinishLevel});
}

TEST_F(KeepingCompany, TakeOver) {
    for (const BattlePlan& plan : {TakeOver("", "LostFighter"), TakeOver("spawnConditionType: SWAP, spawnID: LostTwin", "Dart")})
        Prove({.plan = plan, .getHalfway = [&] { FillNext(); }, .solve = [&] { FillNext(); }, .fail = FinishLevel});
}

TEST_F(KeepingCompany, FuelStaysOverABreakAndWhoIsFullOrMissedLeaves) {
    Open(Refuelling());
    RefuelComponent& tank = *NextWaiting();
    Follow(tank, [](float contact) { return contact >= 1.5f; }, alongside);
    EXPECT_FALSE(engine::FindAllAnywhere<ThrownObject>(engine::ActiveOnly).empty());
    // Counts frames instead of contact: 120 of them are 2 seconds at 6 units to the side. Contact
    // lasts for a moment on the way out, and that time has to enter the sum below.
    const float leaving = Follow(tank, [frames = 0](float) mutable { return ++frames > 120; }, {6, 0});
    EXPECT_LT(leaving, 1);
    // The three stretches must add up to 3 seconds. If the break had cost fuel, the last stretch
    // would be longer and the sum too high.
    EXPECT_NEAR(1.5f + leaving + Follow(tank, [](float) { return Label() == "1/2"; }, alongside), 3, 0.1f);
    EXPECT_EQ(Missions().EnemyTarget()->target.Get(), static_cast<IHasHealthHandler*>(tank.Target()));

    // Gets out of the way and lets both aircraft go: the full one has to leave soon, the other one
    // when its path is over. The missed one must not change the label.
    Steer({-8, 4});
    StepUntil([&] { return !tank.Target()->object->IsActive(); }, 6);
    StepUntil([] { return !Mission_AirRefuel::GetClosestActiveTargetAircraft({0, 0}); }, 40);
    EXPECT_EQ(Label(), "1/2");
}

TEST_F(KeepingCompany, ARecruitCannotBeShotUntilTheMissionIsSolvedWithoutIt) {
    Open(TakeOver("shootingRate: 0.5, shootingChance: 1", "LostFighter", "requiredAircraftCount: 1"));
    // The player fires throughout and mostly stays right below the recruit, so its health stays
    // whole only if the shots do nothing to it.
    HoldFire();
    RefuelComponent& first = *NextWaiting();
    Aircraft& recruit = *first.Target();
    const float whole = recruit.GetCurrentHealth();
    Follow(first, [](float contact) { return contact >= 2; });
    EXPECT_EQ(Strings(), 1);
    // Falls back to 6 units below until contact breaks, which must also remove the string. The
    // recruit is won over in a second attempt.
    Follow(first, [&](float) { return !first.CurrentlyRefueling(); }, {0, -6});
    Step(2);
    EXPECT_EQ(Strings(), 0);
    StepSeconds(2.5f);
    Follow(first, [&](float) { return !first.IsWaiting(); });
    EXPECT_EQ(recruit.GetCurrentHealth(), whole);
    EXPECT_EQ(recruit.faction, FACTION::PLAYER);
    EXPECT_EQ(Strings(), 0);
    RefuelComponent* other = nullptr;
    // Searches inactive objects too, as the second aircraft may not be on the screen yet.
    for (auto* one : engine::FindAllAnywhere<RefuelComponent>(engine::WithInactive))
        if (one != &first) other = one;
    // One aircraft was required, so the mission is solved and the remaining one must now take
    // damage from the same fire.
    Follow(*other, [&](float) { return other->Target()->GetCurrentHealth() < whole; }, {0, -2.5f});
}

TEST_F(KeepingCompany, ASwapEnlistsTheOtherAircraftAndOnlyTheFirstPlayerMayCall) {
    Open(TakeOver("spawnConditionType: SWAP, spawnID: LostTwin", "Dart"));
    const Aircraft* old = FillNext();
    EXPECT_TRUE(old->IsDead);
    // Stops the test here if the army is empty, since `front()` below needs an element.
    ASSERT_EQ(Army().size(), 1u);
    EXPECT_EQ(Army().front().As<Aircraft>()->dbID, Record<AircraftData>("LostTwin").DBItemID);
    StepSeconds(4);
    EXPECT_LT(Army().front()->transform()->Position().y - BattleArea::Instance()->object->Position().y, -3) << "the new aircraft does not take the old one's place";

    BattlePlan two = TakeOver("", "LostFighter", "requiredAircraftCount: 2, limitInteractionToPlayerOne: true");
    two.players = 2;
    Open(two);
    RefuelComponent& recruit = *NextWaiting();
    // The second player has to come first: once the first player has started the contact, a
    // refusal could no longer be seen. The collisions are reported by hand, so nobody has to fly
    // there.
    for (const int player : {1, 0}) {
        recruit.CollisionDetected(*recruit.colliderHandler->Colliders.front(), *PlayerPlane(player)->colliderHandler->Colliders.front());
        EXPECT_EQ(recruit.CurrentlyRefueling(), player == 0);
    }
}

TEST_F(KeepingCompany, AnArmyFightsInAnyLevelAndItsGhostsAreEnemies) {
    Open({.timeline = "- EventData_SpawnTakeOverEnemy: {spawnType: ARMYMEMBER, shootingRate: 0.5, shootingChance: 1,"
                      " armyMembers: [{spawnID: LostHeavy, spawnAmount: 1}, {spawnID: LostTwin, spawnAmount: 2}]}"});
    StepUntil([&] { return Army().size() == 3; });
    const Ref<Aircraft> first = Army().front().As<Aircraft>();
    EXPECT_EQ(first->dbID, Record<AircraftData>("LostHeavy").DBItemID);
    // Moves the player off to the side. The Dart appears above the first army member, so its death
    // is the army's work.
    Steer({-7, -3});
    const Aircraft* dart = SpawnTarget("Dart", {first->object->Position().x - BattleArea::Instance()->object->Position().x, 2});
    StepUntil([&] { return dart->IsDead; }, 10);

    // Id 0 means the first member, the LostHeavy. It leaves the player's side, which drops from 3
    // to 2, and the same object is then found as an enemy.
    RunEvent("EventData_SpawnTakeOverEnemy: {command: GHOSTIFY, killId: 0}");
    StepSeconds(0.1f);
    EXPECT_EQ(Army().size(), 2u);
    EXPECT_EQ(Game()->activeBattleParticipants->GetRandomEnemyOnScreen().Get(), static_cast<IHasHealthHandler*>(first.Get()));

    // Each expected error is announced before the event that raises it. The second event asks for
    // an ordinary takeover, for which this plan has no mission.
    ExpectError("PlayerArmyPool has not enough soldiers!");
    RunEvent("EventData_SpawnTakeOverEnemy: {spawnType: ARMYMEMBER, armyMembers: [{spawnID: LostHeavy, spawnAmount: 1}]}");
    ExpectError("Wrong Mission");
    RunEvent("EventData_SpawnTakeOverEnemy: {}");
    StepSeconds(0.1f);
    EXPECT_EQ(ArmyMemberController::Instance()->armyCountCurrent(), 3);
}

} // namespace
