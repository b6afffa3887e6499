/*
 * Checks that a level's mission can be solved with what the level offers. Each row of the table
 * holds a mission, the elements of the only block and the objects of the scene; ProblemsOf sets
 * these into a fixed set of assets and returns what the packer's run complains about. The rows go
 * through the kinds of mission, mostly with a demand that just exceeds the supply, and with some
 * solvable ones to show that the check does not refuse too much.
 */
#include "support/AssetsTest.h"

#include <gmock/gmock.h>

namespace {

struct Row {
    const char* mission;            // the level's mission; problems name its line, which is line 3 of the level's file
    const char* elements;           // of its only block
    const char* refusal;            // empty for one that can be solved
    const char* onMap = "";         // objects of its scene
};

// Wakes two mission objects, but no more than the scene holds: with a single Spot that is marked
// as one, the count is 1.
constexpr char wakeTwo[] = "EventData_BackgroundSpawn: {spawnType: MISSION_OBJECT, usedState: SELECTED, activationCount: 2, inRandomCount: 3}";
constexpr char twoSpots[] = "{use: Spot}, {use: Spot}";

// Digits in a shape pick from the wave's list: \"0 1 0/1 0\" with [Dart, Mule] sends three Darts
// and two Mules. So three kills of Mule on hard are refused, while five kills of whatever comes
// are accepted. Targets on the ground are counted in the scene, children included. To win over an
// aircraft, its wave must carry the event: the shape \"0 0\" gives two, and the plain Dart after
// it adds none. The highest demand of the difficulties decides, even when the normal one could be
// met.
const Row rows[] = {
    {"MissionData_War: {targetIdList: [Mule], killsRequired: 2, killsRequiredHard: 3}", "{wave: [Dart, Mule], shape: \"0 1 0/1 0\"}",
     "killsRequiredHard asks for 3 targets, and the level has 2"},
    {"MissionData_War: {specificTarget: false, killsRequired: 5}", "{wave: [Dart, Mule], shape: \"0 1 0/1 0\"}", ""},
    {"MissionData_War: {targetIdList: [Tank], isGroundUnit: true, killsRequired: 2}", "", "", "{use: Ground/Tank}, {name: Yard, children: [{use: Ground/Tank}]}"},
    {"MissionData_War: {targetIdList: [Tank], isGroundUnit: true, killsRequired: 2}", "", "and the level has 1", "{use: Ground/Tank}"},

    {"MissionData_Defense: {fosterlingID: Mule, fosterlingAltitude: MIDDLE, fosterlingHPEasy: 1, fosterlingHP: 1, fosterlingHPHard: 1}",
     "EventData_DefenseMissionChange: {setWaitingTime: true}", "no EventData_DefenseMissionChange brings in"},
    {"MissionData_Defense: {fosterlingID: Mule, fosterlingAltitude: MIDDLE, fosterlingHP: 1}", "EventData_DefenseMissionChange: {}", "health on each difficulty"},
    {"MissionData_Defense: {fosterlingID: Mule, fosterlingHPEasy: 1, fosterlingHP: 1, fosterlingHPHard: 1}", "EventData_DefenseMissionChange: {}", "never flies"},

    {"MissionData_AirRace: {enemyID: Mule, enemyAltitude: MIDDLE}", "EventData_SpawnAirRaceEnemy: {raceCommand: TOGGLE_SHOOTING}", "brings the rival in"},
    {"MissionData_AirRace: {enemyID: Mule}", "EventData_SpawnAirRaceEnemy: {}", "never fly at the rival's altitude"},
    {"MissionData_AirRefuel: {targetAircraftID: Mule, hp: 1, requiredAircraftCount: 1, requiredAircraftCountHard: 2}",
     "{EventData_SpawnRefuelTarget: {}, wave: Mule}, EventData_SpawnRefuelTarget: {}", "asks for 2 aircraft to refuel, and the level has 1"},
    {"MissionData_TakeOver: {requiredAircraftCount: 2, requiredAircraftCountHard: 3}",
     "{EventData_SpawnTakeOverEnemy: {}, wave: Dart, shape: \"0 0\"}, {wave: Dart}", "asks for 3 aircraft to win over, and the level has 2"},

    {"MissionData_AceFight: ", "", "no EventData_Boss"},

    {"MissionData_PickUp: {collectsRequired: 2}", wakeTwo, "", twoSpots},
    {"MissionData_PickUp: {collectsRequiredHard: 2}", wakeTwo, "asks for 2 activated mission objects, and the level has 1", "{use: Spot}, {components: [SpecialInterestObject]}"},
    {"MissionData_PickUp: {collectsRequired: 2}", "EventData_MapObjectActivation: {actionObjectActivationType: MISSION}", "and the level has 1", twoSpots},
    {"MissionData_Drop: {dropsRequired: 2}", wakeTwo, "the level never flies there", twoSpots},
    {"MissionData_Drop: {dropName: Anvil}", "EventData_LayerChange: {targetAltitudeEnum: LOW}", "no template Prefabs/Missions/Anvil"},
    {"MissionData_Destruction: {useGroundUnitsAsTarget: true, destroysRequiredExtreme: 2, hitsPerTarget: 1, hitsPerTargetHard: 1, hitsPerTargetExtreme: 1}", wakeTwo,
     "asks for 2 ground units, and the level has 1", "{use: Ground/Tank}, {use: Spot}"},
    {"MissionData_Destruction: {destroysRequired: 2, hitsPerTarget: 1, hitsPerTargetExtreme: 1}", wakeTwo, "hitsPerTargetHard is 0", twoSpots},
    {"MissionData_Stealth: {allowedAlarms: 2}", "EventData_Visibility: {changeStealthMissionVisibility: true}", "no EventData_Visibility hides the squad"},
};

class MissionCheckTest : public AssetsTest {
protected:
    std::vector<std::string> ProblemsOf(const Row& row) const {
        using engine::ToText;
        Put({
            {"bundles.yaml", "packages: [{name: BaseGame, number: 0, folder: base, path: Assets}]\nbundles: {Resource/*: resources, Scenes/*: scenes}\n"},
            {"base/Resource/Database/AircraftData/All.records.yaml", "class: AircraftData\nDart: {}\nMule: {}\n"},
            {"base/Resource/Database/GroundUnitData/Tank.asset.yaml", "class: GroundUnitData\n"},
            {"base/Resource/Ground/Tank.prefab.yaml", "components: [GroundUnitSpawner: {spawnerConfiguration: {unitData: Tank}}]\n"},
            {"base/Resource/Spot.prefab.yaml", "components: [SpecialInterestObject: {isMissionObject: true}]\n"},
            {"base/Scenes/Reef.scene.yaml", ToText("objects: [{name: Reef, children: [", row.onMap, "]}]\n")},
            {"base/Resource/Database/LevelData/Reef.asset.yaml",
             ToText("class: LevelData\nmissionDataContainer:\n  ", row.mission, "\nprefabPath: Reef.prefab\nblocks: [elements: [", row.elements, "]]\n")},
        });
        return Run().problems.Lines();
    }
};

TEST_F(MissionCheckTest, AMissionThatItsLevelCannotSolveIsRefusedWithItsLine) {
    using namespace testing;
    for (const Row& row : rows) {
        SCOPED_TRACE(row.mission);
        // A refused row must give exactly one problem with both texts, so a mission that fails for
        // one reason may not draw a second complaint.
        if (*row.refusal) EXPECT_THAT(ProblemsOf(row), ElementsAre(AllOf(HasSubstr("Reef.asset.yaml:3: the mission cannot be solved"), HasSubstr(row.refusal))));
        else EXPECT_THAT(ProblemsOf(row), IsEmpty());
    }
}

} // namespace
