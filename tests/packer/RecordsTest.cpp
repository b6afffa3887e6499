#include "packer/Checker.h"

#include "database/events/EventData_Camera.h"
#include "database/events/EventData_Stage.h"
#include "database/levels/FlightPathData.h"
#include "database/levels/LevelData.h"
#include "database/units/WeaponData.h"
#include "engine/content/FieldData.h"
#include "engine/object/Fields.h"
#include "packer/LevelCheck.h"
#include "packer/MapCheck.h"
#include "packer/Plan.h"
#include "support/SceneTest.h"

#include <gmock/gmock.h>

using namespace Vask;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// A made-up asset with one member for each kind of field these tests need: a text key, names of
// other assets, a list of events and a mission. Problems name it by this class name, as in
// "Stage.title".
class Stage : public engine::Asset {
public:
    TextKey title;
    WeaponSlotData slot;
    std::vector<EventDataContainer> events;
    MissionDataContainer mission;
};
// A member has to be listed here to be checked and read by its name; the YAML keys in the tests
// are these names.
FIELDS(Stage, engine::Asset, title, slot, events, mission)

class RecordSourcesTest : public SceneTest {
protected:
    // The two languages differ on purpose: T_START is in both, T_END only in the English file, so
    // that a title of T_END has to be reported. The German text also begins with a comment line
    // and has no line break at its end, and both have to be readable.
    RecordSourcesTest() {
        Add("Assets/Resource/Database/WeaponData/Cannon.asset", "WeaponData").guid = "guid-of-cannon";
        Add("Assets/Texts/Localize/en.txt", "TextAsset").bytes = "\"T_START\" = \"Start\"\n\"T_END\" = \"End\"\n";
        Add("Assets/Texts/Localize/de_DE.txt", "TextAsset").bytes = "# words\n\"T_START\" = \"Anfang\"";
    }

    // Registers an asset under its path and hands back the item itself, so that a test can add
    // just the guid, bytes or data it needs. All items point to the fixture's one package.
    packer::Item& Add(const char* path, const char* type) {
        packer::Item& item = items.At(path);
        item.className = type;
        item.package = &package;
        return item;
    }
    // Runs a whole record through the packer. The index is built after the item was added and
    // before the checker looks up names. Reading comes last, because the guids asked for in the
    // tests are what the checker has put into item.data. The YAML must be readable, as the parsed
    // result is used without a test for null. The result belongs to the fixture.
    Stage* Check(const char* yaml) {
        packer::Item& item = Add("Assets/Resource/Stage.asset", "Stage");
        item.data = *engine::ParseYaml(yaml, "stage.yaml", problems);
        items.Index();
        packer::Checker(items, problems).Check(item);
        engine::ReadFields(item.data, stage);
        return &stage;
    }

    packer::Package package;
    packer::Items items;
    engine::Problems problems;
    Stage stage;
};

TEST_F(RecordSourcesTest, NamesBecomeGuidsAndRecordsText) {
    Check(R"(
title: T_START
slot: {weaponUpgradePath: [Cannon, guid-of-cannon]}
events:
  - EventData_PlayerSpawn: {speedMod: 2, wingmanName: [TAMSIN_LARKIN]}
  - EventData_LevelEnd:
mission:
  MissionData_War: {killsRequired: 9, targetIdList: [Cannon]}
  missionRewardXP: 100
)");
    EXPECT_THAT(problems.Lines(), ElementsAre());
    // The first entry was given by name and the second by guid; both end as the same guid, and
    // neither is a problem.
    EXPECT_THAT(stage.slot.weaponUpgradePath, ElementsAre("guid-of-cannon", "guid-of-cannon"));
    ASSERT_EQ(stage.events.size(), 2u);
    // The record holds no type number. The key EventData_PlayerSpawn alone decides both this
    // number and the class of the object in eventData.
    EXPECT_EQ(stage.events[0].selectedEventDataType, 10);
    auto spawn = std::dynamic_pointer_cast<EventData_PlayerSpawn>(stage.events[0].eventData);
    ASSERT_TRUE(spawn);
    EXPECT_EQ(spawn->speedMod, 2);
    EXPECT_THAT(spawn->wingmanName, ElementsAre(WINGMAN_NAME::TAMSIN_LARKIN));
    // An event without any fields, a key with nothing behind it, must still become an object of
    // its class and not a null pointer.
    EXPECT_TRUE(std::dynamic_pointer_cast<EventData_LevelEnd>(stage.events[1].eventData));
    // In the mission's map, the key that names a class stands beside an ordinary field.
    // MissionData_War becomes the missionData object, while missionRewardXP stays with the
    // container.
    auto war = std::dynamic_pointer_cast<MissionData_War>(stage.mission.missionData);
    ASSERT_TRUE(war);
    EXPECT_THAT(war->targetIdList, ElementsAre("guid-of-cannon"));
    EXPECT_EQ(stage.mission.missionRewardXP, 100);
}

TEST_F(RecordSourcesTest, LevelsListSpawnsAndEventsInTurn) {
    packer::Item& item = Add("Assets/Resource/Database/LevelData/Reef.asset", "LevelData");
    item.data = *engine::ParseYaml(R"(
levelDescription: T_START
blocks:
  - elements:
      - {spawnUnit: {dropScore: 7}, delay: 2, queue: true, queueMaxAircrafts: 3}
      - {EventData_LayerChange: {targetAltitudeEnum: HIGH}, delay: 1}
    delayToNext: 4
)", "reef.yaml", problems);
    items.Index();
    packer::Checker(items, problems).Check(item);
    EXPECT_THAT(problems.Lines(), ElementsAre());
    LevelData level;
    engine::ReadFields(item.data, level);
    ASSERT_EQ(level.blocks.size(), 1u);
    ASSERT_EQ(level.blocks[0].elements.size(), 2u);
    const LevelBlockElement& spawn = level.blocks[0].elements[0];
    const LevelBlockElement& event = level.blocks[0].elements[1];
    // An element holds either a unit to spawn or an event, and Get() returns the one that is
    // there. The comparison is by address, so it must be the element's own object.
    EXPECT_EQ(spawn.Get(), spawn.spawnUnit.get());
    EXPECT_EQ(spawn.spawnUnit->dropScore, 7);
    EXPECT_EQ(event.Get(), event.event.get());
    EXPECT_EQ(event.delay, 1);
    EXPECT_EQ(level.GetPlayerAltitude(), ALTITUDE_ENUM::HIGH);

    // What events write into their records is gone in the next run.
    std::unique_ptr<LevelData> run = level.CopyForRun(), next = level.CopyForRun();
    // Elements hold their contents through pointers, so CopyForRun has to copy what these point
    // to. If the copies shared the records, the LOW written here and in the next line would show
    // up in the other run as well. The cast is not checked at run time; it relies on the second
    // element being the EventData_LayerChange from the YAML above.
    std::static_pointer_cast<EventData_LayerChange>(run->blocks[0].elements[1].event->eventData)->targetAltitudeEnum = ALTITUDE_ENUM::LOW;
    run->blocks[0].elements[0].spawnUnit->altitudeEnum = ALTITUDE_ENUM::LOW;
    EXPECT_EQ(run->GetPlayerAltitude(), ALTITUDE_ENUM::LOW);
    EXPECT_EQ(next->GetPlayerAltitude(), ALTITUDE_ENUM::HIGH);
    // The record says nothing about the unit's altitude, so HIGH is what it gets without a word.
    EXPECT_EQ(next->blocks[0].elements[0].spawnUnit->altitudeEnum, ALTITUDE_ENUM::HIGH);
}

// A formation is written as rows of text, in which a digit places an aircraft and a space leaves a
// gap. The digits sort the aircraft into groups that can be counted one by one.
TEST_F(RecordSourcesTest, FormationsAreDrawn) {
    packer::Item& item = Add("Assets/Resource/Database/LevelData/Reef.asset", "LevelData");
    item.data = *engine::ParseYaml(R"(
levelDescription: T_START
blocks:
  - elements:
      - spawnUnit: {formation: [" 0 ", "1 1"]}
      - spawnUnit: {formation: [0, "012345678"]}
)", "reef.yaml", problems);
    items.Index();
    packer::Checker(items, problems).Check(item);
    EXPECT_THAT(problems.Lines(), ElementsAre(HasSubstr("reef.yaml:6: "), HasSubstr("reef.yaml:6: ")));
    LevelData level;
    engine::ReadFields(item.data, level);
    const SpawnUnitData& spawn = *level.blocks.at(0).elements.at(0).spawnUnit;
    // With -1 the aircraft of every digit count: one 0 and two 1s make 3. With 1 only the two 1s
    // count.
    EXPECT_EQ(spawn.GetAircraftCount(-1), 3);
    EXPECT_EQ(spawn.GetAircraftCount(1), 2);
    // The canvas is a flat list with seven spots to a row. The drawing is three wide, so it moves
    // right by (7 - 3) / 2 = 2: the 0 in its column 1 lands in column 3 of row 6, and the two 1s
    // in columns 2 and 4 of row 5. Lower rows of the drawing have smaller indices.
    for (std::size_t spot : {6 * 7 + 3, 5 * 7 + 2, 5 * 7 + 4}) EXPECT_TRUE(spawn.formationCanvas.at(spot)) << spot;
}

// The short form with "wave" is turned into an ordinary spawnUnit by the checker. Whatever a wave
// leaves out comes from "waves" of its block, and failing that from "waves" of the level.
TEST_F(RecordSourcesTest, AWaveIsOneLine) {
    Add("Assets/Resource/Database/AircraftData/Dart.asset", "AircraftData").guid = "guid-of-dart";
    Add("Assets/Art/menu/reef.sprite", "Sprite");
    packer::Item& item = Add("Assets/Resource/Database/LevelData/Reef.asset", "LevelData");
    item.data = *engine::ParseYaml(R"(
menuLevelIcon: reef
waves: {isFaction: AXIS, altitudeEnum: MIDDLE, modifiers: {healthModifier: 2}}
blocks:
  - waves: {altitudeEnum: LOW}
    elements: [{wave: [Dart, Dart], way: Dive, shape: "0/1 1", delay: 3, until: 0, modifiers: {speedModifier: 3}}]
  - elements:
      - {wave: Dart}
      - {wave: Drat, shape: 00}
)", "reef.yaml", problems);
    items.Index();
    packer::Checker(items, problems).Check(item);
    EXPECT_THAT(problems.Lines(), ElementsAre(HasSubstr("reef.yaml:9: LevelData: put the shape"),
                                              HasSubstr("with its folder: \"menu/reef\""), HasSubstr("reef.yaml:9: ")));
    LevelData level;
    engine::ReadFields(item.data, level);
    const LevelBlockElement &first = level.blocks.at(0).elements.at(0), &second = level.blocks.at(1).elements.at(0);
    // The first wave gives "until" and ends up queued; the second does not and is not queued.
    EXPECT_TRUE(first.queue && first.delay == 3 && !second.queue);
    EXPECT_EQ(first.spawnUnit->flightVariantID, "Dive");
    // The slash in "0/1 1" separates rows, so there are two aircraft with the digit 1.
    EXPECT_EQ(first.spawnUnit->GetAircraftCount(1), 2);
    // The block says LOW and the level MIDDLE; the nearer one wins. The second block has no
    // "waves", so its unit below keeps the level's MIDDLE.
    EXPECT_EQ(first.spawnUnit->altitudeEnum, ALTITUDE_ENUM::LOW);
    // Modifiers are merged field by field: health 2 comes from the level and speed 3 from the wave
    // itself, and 2 * 3 = 6. The wave's own map must not push out the level's.
    EXPECT_EQ(first.spawnUnit->modifiers.healthModifier * first.spawnUnit->modifiers.speedModifier, 6);
    EXPECT_EQ(second.spawnUnit->altitudeEnum, ALTITUDE_ENUM::MIDDLE);
    // Without a shape, one name makes one aircraft, and the single name is taken as a list of one.
    EXPECT_EQ(second.spawnUnit->GetAircraftCount(-1), 1);
    EXPECT_THAT(second.spawnUnit->aircraftDataIDs, ElementsAre("guid-of-dart"));
}

TEST_F(RecordSourcesTest, TalkOfNobodyOrWithoutWordsIsTold) {
    Add("Assets/Resource/Database/CharacterData/Ivra.asset", "CharacterData").guid = "guid-of-ivra";
    packer::Item& item = Add("Assets/Resource/Database/LevelData/Reef.asset", "LevelData");
    item.data = *engine::ParseYaml(R"({campaignSide: AXIS, chapterNumber: 2, levelNumber: 4, blocks: [elements: [
  {talk: Ivra, text: 7},
  {talk: Irva},
  EventData_ScrollText: {selectedScrollTextID: Nothing}]]})", "reef.yaml", problems);
    items.Index();
    packer::Checker(items, problems).Check(item);
    const auto told = [](const char* place, const char* what) { return testing::AllOf(HasSubstr(place), HasSubstr(what)); };
    EXPECT_THAT(problems.Lines(), testing::IsSupersetOf({told("reef.yaml:2:", "T_CAMPAIGN_AXIS_02_04_TEXT_07"), told("reef.yaml:3:", "needs a text"),
                                                         told("reef.yaml:3:", "Irva"), told("reef.yaml:4:", "no scrolling text")}));
}

TEST_F(RecordSourcesTest, BagsAndTheirItemsNameWhatExists) {
    Add("Assets/Resource/Database/AircraftData/Lark.asset", "AircraftData").guid = "guid-of-lark";
    Add("Assets/Resource/Database/GlobalData/Global.asset", "GlobalData").data = *engine::ParseYaml(R"(dropBags: [{dropBagID: Light, dropItems: [
  {dropType: QUALITY_CRATE, itemID: Light}, {dropType: AIRCRAFT_BLUEPRINT, itemID: Lark}, {dropType: DIFFICULTY, itemID: HARD},
  {dropType: QUALITY_CRATE, itemID: Lihgt},
  {dropType: AIRCRAFT_BLUEPRINT, itemID: Lurk},
  {dropType: DIFFICULTY, itemID: BRUTAL},
  {dropType: QUALITY_CRATE}]}])", "bags.yaml", problems);
    Add("Assets/Resource/Database/AircraftData/Dart.asset", "AircraftData").data = *engine::ParseYaml("medalDropConfig: [dropBagID: Heavy]", "dart.yaml", problems);
    items.Index();
    for (packer::Item& item : items.All()) packer::Checker(items, problems).Check(item);
    const auto told = [](const char* place, const char* what) { return testing::AllOf(HasSubstr(place), HasSubstr(what)); };
    EXPECT_THAT(problems.Lines(), testing::UnorderedElementsAre(told("bags.yaml:3:", "no drop bag \"Lihgt\""), told("bags.yaml:4:", "Lurk"),
                                                                told("bags.yaml:5:", "BRUTAL"), told("bags.yaml:6:", "needs an itemID"),
                                                                told("dart.yaml:1:", "no drop bag \"Heavy\"")));
}

// Flight paths live in another asset than the waves that use them, so this is checked across
// items. Each path can also be used mirrored, under its name with "Mirrored" behind it, and the
// mirror image asks for a facing just as Peek does.
TEST_F(RecordSourcesTest, AWayMustExistAndGetWhatItAsksFor) {
    Add("Assets/Resource/Database/AircraftData/Dart.asset", "AircraftData").guid = "guid-of-dart";
    packer::Item& ways = Add("Assets/Resource/Database/FlightPathData/Ways.asset", "FlightPathData");
    ways.guid = "guid-of-ways";
    ways.data = *engine::ParseYaml("{needsFacing: [Peek], ways: {Dive: [[0, 1], [0, -1]], Peek: [[0, 1], [0, 0, 2], [0, 1]]}}", "ways.yaml", problems);
    Add("Assets/Resource/Database/LevelData/Reef.asset", "LevelData").data = *engine::ParseYaml(R"(
waves: {flightTypeDBItemID: Ways}
blocks:
  - elements:
      - {wave: Dart, way: Dive}
      - {wave: Dart, way: Dvie}
      - {wave: Dart, way: PeekMirrored}
      - {wave: Dart, way: Peek, facing: PLAYER}
)", "reef.yaml", problems);
    items.Index();
    // The items that were added with just a guid or bytes have no record to check.
    for (packer::Item& item : items.All())
        if (item.data.IsMap()) packer::Checker(items, problems).Check(item);
    // Comes after the checker, so that it sees the waves in their long form, where "way" has
    // become the flightVariantID of a unit.
    packer::CheckWays(items, problems);
    EXPECT_THAT(problems.Lines(), ElementsAre(HasSubstr("reef.yaml:6: there is no flight path \"Dvie\""), HasSubstr("reef.yaml:7: aircraft on the path PeekMirrored need")));
}

// These names are plain words, not references, so they need neither the index nor the checker. A
// strip is found by its path below Assets/Resource without the ending, a vibration in the global
// data, and a playlist in the sound banks of the scenes. Each wrong name stands beside a right
// one, except the storybook.
TEST_F(RecordSourcesTest, WhatALevelNamesInPlainWordsMustExist) {
    Add("Assets/Resource/ComicStrips/Escape.prefab", "Prefab");
    Add("Assets/Resource/Database/GlobalData/Global.asset", "GlobalData").data =
        *engine::ParseYaml("vibrationData: {levelSpecific: {tremor: [[0, 1]]}}", "global.yaml", problems);
    Add("Assets/Scenes/Playlists/Menu.scene", "Scene").data =
        *engine::ParseYaml("objects: [{components: [SoundBank: {playlists: [{name: Calm}]}]}]", "menu.yaml", problems);
    Add("Assets/Resource/Database/LevelData/Reef.asset", "LevelData").data = *engine::ParseYaml(R"(
levelOutroStorybookPath: Books/Reef
blocks:
  - elements:
      - EventData_ComicStrip: {stripPrefabPath: ComicStrips/Escape}
      - EventData_ComicStrip: {stripPrefabPath: ComicStrips/Escpae}
      - EventData_Vibration: {curve: tremor}
      - EventData_Vibration: {curve: tremble}
      - EventData_ChangePlaylist: {playlists: [Calm, Wild]}
)", "reef.yaml", problems);
    packer::CheckNames(items, problems);
    EXPECT_THAT(problems.Lines(), ElementsAre(HasSubstr("reef.yaml:2: there is no storybook"), HasSubstr("reef.yaml:6: there is no comic strip"),
                                              HasSubstr("reef.yaml:8: there is no vibration"), HasSubstr("reef.yaml:9: there is no playlist \"Wild\"")));
}

// The map's upper edge is at 50 + 50 = 100. Flak at 82 is still fine, while 83 and 84 are told, so
// the limit lies between 82 and 83. Tree stands higher than all others but is mere scenery and
// does not count.
TEST_F(RecordSourcesTest, WhatFightsAtTheTopOfAMapIsTold) {
    Add("Assets/Maps/Reef.prefab", "Template").data =
        *engine::ParseYaml("components: [LevelPrefabDetails: {LevelBounds: {center: [0, 50], extents: [22, 50]}}]", "map", problems);
    Add("Assets/Scenes/Reef.scene", "SceneAsset").data = *engine::ParseYaml(R"(
objects:
  - components: [LevelMap: {map: Assets/Maps/Reef.prefab}]
    children:
      - {name: Flak, at: [0, 82], components: [GroundUnitSpawner]}
      - {name: Tank, at: [0, 80], components: [GroundUnitSpawner: {spawnerConfiguration: {movementTargetPosition: [0, 3]}}]}
      - {name: Tree, at: [0, 95], components: [SpriteRenderer]}
      - {name: Farm, at: [0, 80], children: [{at: [0, 4], components: [DestroyableBackgroundObject]}]}
)", "reef.yaml", problems);
    items.Index();
    packer::CheckMapTops(items, problems);
    // Tank starts at 80 and moves up by 3, so its target counts as well as its place. Farm's
    // object is a child without a name: its place adds to the parent's, 80 + 4 = 84, and it is
    // told under the parent's name.
    EXPECT_THAT(problems.Lines(), ElementsAre(HasSubstr("reef.yaml:6: \"Tank\" reaches y = 83"), HasSubstr("reef.yaml:8: \"Farm\" reaches y = 84")));
}

TEST_F(RecordSourcesTest, FlightPathsAreCurvesThroughAFewPoints) {
    packer::Item& item = Add("Assets/Resource/Database/FlightPathData/Ways.asset", "FlightPathData");
    item.data = *engine::ParseYaml(R"(
ways:
  Hook: [[-0.6, 0.3], [0, 0, 1.5], [-0.6, -0.3]]
  Nowhere: [[0, 0]]
  Guard: [[0, 0.6], [-0.3, 0.3], [0, 0.1], [0.3, 0.3], round]
)", "ways.yaml", problems);
    packer::Checker(items, problems).Check(item);
    // A path with a single point leads nowhere and is refused; the other two are fine and are
    // still read below.
    EXPECT_THAT(problems.Lines(), ElementsAre(HasSubstr("ways.yaml:4: ")));
    FlightPathData paths;
    engine::ReadFields(item.data, paths);
    const FlightVariant* hook = paths.GetFlightVariant("Hook");
    ASSERT_TRUE(hook);
    // A path is found by name or by where it begins. Hook's first point, at the left and above the
    // middle, puts it under LEFT_MIDDLE_UP, and both ways must lead to the same object.
    EXPECT_EQ(hook, paths.GetFlightVariant(int(START_POINT::LEFT_MIDDLE_UP), 0));
    EXPECT_TRUE(paths.GetFlightVariant(int(START_POINT::RIGHT_MIDDLE_UP), 0)) << "its mirror image";
    ASSERT_EQ(hook->flightData.size(), 3u);
    // The third number of a point is a pause in seconds. The last point has no successor, which is
    // told by -1.
    EXPECT_EQ(hook->flightData[1].pauseDuration, 1.5f);
    EXPECT_EQ(hook->flightData[2].nextPathPointIndex, -1);

    // The path has no corners: its points lie close together, and its direction changes little from one to the next.
    std::vector<Vec2> samples = hook->flightData[0].toNextPathPoint;
    // Each stretch holds its samples up to, but not including, the next point, so the stretches
    // join without a repeated point and the very last position is added by hand. A point that
    // stood twice would give a step of length zero, whose direction is not a number, and the
    // comparison below would fail.
    samples.insert(samples.end(), hook->flightData[1].toNextPathPoint.begin(), hook->flightData[1].toNextPathPoint.end());
    samples.push_back(hook->flightData[2].position);
    for (std::size_t i = 1; i + 1 < samples.size(); ++i) {
        const Vec2 before = samples[i] - samples[i - 1], after = samples[i + 1] - samples[i];
        EXPECT_LT(glm::length(after), 0.03f) << i;
        // A cosine above 0.98 allows a turn of about 11 degrees from one step to the next.
        EXPECT_GT(glm::dot(glm::normalize(before), glm::normalize(after)), 0.98f) << i;
    }

    // This path begins above the battle area, whose upper edge is at 0.5, and then goes round and round. The rounds have to
    // stay below that edge.
    const FlightVariant* guard = paths.GetFlightVariant("Guard");
    ASSERT_TRUE(guard);
    // "round" closes the path from its last point, index 3, back to index 1. Point 0 is where the
    // aircraft come in and is not part of the rounds.
    EXPECT_EQ(guard->flightData.back().nextLoopPointIndex, 1);
    for (Vec2 sample : guard->flightData.back().toNextLoopPoint) EXPECT_LT(sample.y, 0.5f);
}

// Each mistake gives one problem, in the order of the record. The misspelt event is told once,
// without more complaints about the fields inside it, and names close to an existing one come with
// a suggestion.
TEST_F(RecordSourcesTest, SaysWhatIsWrongAndWhere) {
    Check(R"(
title: T_END
slot: {weaponUpgradePath: [Canon]}
events:
  - EventData_PlayerSpwan: {speedMod: 2}
  - EventData_PlayerSpawn: {speedMode: 2}
)");
    EXPECT_THAT(problems.Lines(), ElementsAre(
        HasSubstr("stage.yaml:2: Stage.title: the text \"T_END\" is missing in de"),
        HasSubstr("there is no WeaponData \"Canon\""),
        HasSubstr("there is no event \"PlayerSpwan\"; is \"PlayerSpawn\" meant?"),
        HasSubstr("there is no field \"speedMode\"; is \"speedMod\" meant?")));
}

} // namespace
