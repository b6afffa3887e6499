/*
 * Checks what level and unit records work out from their own fields: copies of spawns and flight
 * paths, the length of a path, the places of bullets, the hash of a debuff and the health bonus.
 * The tests fill a record in code, call its methods and compare, without a scene fixture.
 */
#include "database/DifficultyModule.h"
#include "database/levels/FlightPathData.h"
#include "database/levels/SpawnUnitData.h"
#include "database/units/DebuffData.h"
#include "database/units/WeaponData.h"
#include "support/SceneTest.h"

#include <gmock/gmock.h>

using namespace Vask;
using testing::ElementsAre;

namespace {

TEST(SpawnUnitDataTest, ClonesMayBeChanged) {
    SpawnUnitData spawn;
    spawn.SetupDefaultFormationCanvas();
    spawn.enrageType = EnrageType::TIME;
    spawn.enrageTime = 3;
    spawn.modifiers.speedModifier = 2;
    spawn.aircraftDataIDs.clear();
    // The clone has a canvas of its own, so setting a cell in it leaves the original at one
    // aircraft. The speed modifier is carried over, but the enrage settings go back to NONE and
    // 10, and an empty aircraft list becomes one with a single empty ID.
    std::shared_ptr<SpawnUnitData> clone = spawn.CloneMe();
    clone->formationCanvas[0] = true;

    struct { const char* name; const SpawnUnitData& record; int index; int count; } cases[] = {
        {"original", spawn, -1, 1}, {"original", spawn, 0, 1}, {"original", spawn, 1, 0}, {"clone", *clone, -1, 2}};
    for (const auto& [name, record, index, count] : cases) EXPECT_EQ(record.GetAircraftCount(index), count) << name << ", aircraft " << index;
    EXPECT_EQ(clone->targetInfo, spawn.targetInfo);
    EXPECT_EQ(clone->modifiers.speedModifier, 2);
    EXPECT_EQ(clone->enrageType, EnrageType::NONE);
    EXPECT_EQ(clone->enrageTime, 10);
    EXPECT_THAT(clone->aircraftDataIDs, ElementsAre(""));
    EXPECT_NE(clone->GetInstanceID(), spawn.GetInstanceID());
}

TEST(FlightPathDataTest, FindsAndCopiesVariants) {
    FlightPathData path;
    EXPECT_FALSE(path.GetAnyFlightVariant());
    EXPECT_FALSE(path.SetDefaultVariant());
    path.startPoint[2].variant.resize(2);
    FlightVariant& empty = path.startPoint[2].variant[0];
    FlightVariant& flown = path.startPoint[2].variant[1];
    // Flight data sets the two variants apart: without it, a variant is still found and listed,
    // but it is passed over as the default and left out by CopyData.
    flown.flightData.resize(1);

    EXPECT_NE(empty.id, flown.id);
    EXPECT_EQ(path.GetFlightVariant(empty.id), &empty);
    EXPECT_EQ(path.GetFlightVariant(2, 1), &flown);
    EXPECT_FALSE(path.GetFlightVariant(2, 2));
    EXPECT_FALSE(path.GetFlightVariant(16, 0));
    int start = 0, place = 0;
    EXPECT_TRUE(path.GetIDsOfVariant(flown, start, place));
    EXPECT_EQ(std::pair(start, place), std::pair(2, 1));
    // A failed search sets both results to -1, so the values from the search before are lost.
    EXPECT_FALSE(path.GetIDsOfVariant(FlightVariant(flown), start, place)) << "a copy does not belong to the path";
    EXPECT_EQ(std::pair(start, place), std::pair(-1, -1));
    EXPECT_EQ(path.GetAllFlightVariants().size(), 2u);
    EXPECT_EQ(path.GetAnyFlightVariant(), &flown);
    EXPECT_EQ(path.SetDefaultVariant(), &flown);

    std::unique_ptr<FlightPathData> copy = path.CopyData(false), twin = path.CopyData(true);
    EXPECT_NE(copy->DBItemID, path.DBItemID);
    EXPECT_EQ(twin->DBItemID, path.DBItemID);
    EXPECT_EQ(copy->GetAllFlightVariants().size(), 1u);
    EXPECT_TRUE(copy->GetFlightVariant(flown.id));
}

TEST(FlightPathDataTest, MeasuresTheWayWithItsLoops) {
    // Points as the content has them: with positions along the path, but without lengths. There is no battle area here, so
    // the positions are not scaled to it.
    auto point = [](int next, float x) {
        FlightPoint point;
        point.position = {x, 0};
        point.nextPathPointIndex = next;
        point.toNextPathPoint = {point.position};
        return point;
    };
    std::vector<FlightPoint> path = {point(1, 0), point(2, 2), point(-1, 22)};
    EXPECT_EQ(FlightVariant::GetLength({}), 0);
    EXPECT_EQ(FlightVariant::GetLength(path), 22);

    // The path leads from the second point back to the first, twice, before it goes on.
    path[1].totalLoopCount = 2;
    path[1].nextLoopPointIndex = 0;
    path[1].toNextLoopPoint = {{2, 0}, {4, 0}};
    // One loop goes from 2 to 4 and back to 0, which is 6, and then 2 to the second point again.
    // The plain way is 2 + 20 = 22, so two loops make 38.
    EXPECT_EQ(FlightVariant::GetLength(path), 22 + 2 * (6 + 2));

    path = {point(1, 0), point(0, 11)};
    // 11 there and 11 back; measuring ends on reaching a point already visited.
    EXPECT_EQ(FlightVariant::GetLength(path), 22) << "a circle is flown once";
}

TEST(WeaponDataTest, BulletsStandSideBySideAndFanOut) {
    WeaponData weapon;
    weapon.bulletOffset = {5, 1, 0};
    weapon.volleyWidth = 2;
    weapon.spread = 30;
    struct { int bullets; std::vector<float> places; std::vector<float> angles; } cases[] = {
        {0, {}, {}}, {1, {5}, {0}}, {3, {4, 5, 6}, {15, 0, -15}}};
    // Three bullets share a width of 2 around the offset 5, so they stand 1 apart, and the spread
    // of 30 runs from 15 to -15 in steps of 15. A single bullet takes the middle.
    for (const auto& [bullets, places, angles] : cases) {
        weapon.numberOfBullets = bullets;
        std::vector<float> x, angle;
        for (const auto& bullet : weapon.GenerateWeaponShotPositions()) x.push_back(bullet.pos.x), angle.push_back(bullet.angle);
        EXPECT_EQ(x, places) << bullets << " bullets";
        EXPECT_EQ(angle, angles) << bullets << " bullets";
    }
}

TEST(DebuffDataTest, SameEffectsHaveTheSameHash) {
    DebuffData debuff;
    EXPECT_EQ(debuff.GetHashCode(), -486);
    debuff.ghostValue = 4;
    EXPECT_EQ(debuff.GetHashCode(), -486) << "the hash is computed only once";
    DebuffData copy = debuff;
    // The stored hash is not taken over, so the copy works out its own with ghostValue 4.
    EXPECT_NE(copy.GetHashCode(), -486);
    DebuffData almost;
    almost.damagePerSec = 0.9f;
    // A fraction below 1 gives the hash of an untouched record, so equal hashes do not prove equal
    // effects.
    EXPECT_EQ(almost.GetHashCode(), -486);
    DebuffData endless;
    endless.duration = engine::Infinity;
    EXPECT_EQ(endless.GetHashCode(), (81 - 7) * -6);
}

TEST(DifficultyModuleTest, FirstEntriesCount) {
    DifficultyModule module;
    EXPECT_EQ(module.HealthBonus(GameDifficulty::HARD, 4), 0);
    // Adds a second entry for HARD. The first one counts, so the bonus of 50 does not show in the
    // results.
    module.difficultySettingsMode.push_back({DifficultySettingsType::DIFFICULTY, GameDifficulty::HARD, 0, 50, 1});
    module.difficultySettingsMode[1].healthBonus = 7;
    module.difficultySettingsMultiplayer[1].healthBonus = 100;
    struct { GameDifficulty difficulty; int players; int bonus; } cases[] = {
        {GameDifficulty::HARD, 1, 7}, {GameDifficulty::HARD, 3, 107}, {GameDifficulty::NORMAL, 3, 100}, {GameDifficulty::NORMAL, 5, 0}};
    // The bonuses for difficulty and player count add up, 7 + 100 = 107 for HARD with 3 players. A
    // player count without an entry, such as 5, adds nothing.
    for (const auto& [difficulty, players, bonus] : cases) EXPECT_EQ(module.HealthBonus(difficulty, players), bonus) << engine::NameOf(difficulty) << ", players: " << players;
}

} // namespace
