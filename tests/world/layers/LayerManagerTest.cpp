/*
 * Sorts things with known renderer orders and compares the layer names and orders they end up
 * with. A layer name joins an altitude with a band such as Top or Bottom, and the order decides
 * within it. Thing stands in for a unit: it records the orders it was given at the start, and
 * sorting adds to these. Some kinds also draw on a running count that outlasts a single call, so
 * in these tests the sequence of calls is part of what is checked.
 */
#include "world/layers/LayerManager.h"

#include "engine/draw/SpriteRenderer.h"
#include "support/SceneTest.h"
#include "world/camera/ALTITUDE.h"

using namespace Vask;

namespace {

/// An object with one renderer for each of these sorting orders.
struct Thing : IHaveRenderer, engine::Living {
    // The parts must exist before SetupBaseRenderers() runs, because it collects the renderers
    // under the object along with their orders.
    Thing(SortingKind kind, std::initializer_list<int> orders) : kind(kind), object(engine::SceneObject::Make("Thing")) {
        for (int order : orders) engine::SceneObject::Make("Part", object)->Add<engine::SpriteRenderer>()->sortingOrder = order;
        LayerManager::SetupBaseRenderers(*this, object);
    }
    ALTITUDE* Altitude() const override { return altitude; }
    void SetAltitude(ALTITUDE* newAltitude) override { altitude = newAltitude; }
    SortingKind GetSortingKind() const override { return kind; }

    engine::SpriteRenderer* Part(int i) const { return object->Child(i)->Get<engine::SpriteRenderer>(); }
    int Order(int i = 0) const { return Part(i)->sortingOrder; }
    const std::string& Layer() const { return Part(0)->SortingLayerName(); }

    SortingKind kind;
    engine::SceneObject* object;
    ALTITUDE* altitude = &ALTITUDE::MIDDLE;
};

using LayerManagerTest = SceneTest;

// Two things of a kind are sorted in turn, which shows how far apart neighbours lie: aircraft
// climb by 40, wingmen sink by 40, clouds sink by 1 and projectiles share one order. The first two
// rows draw on the same count, 0, 40, 80, 120, so their order cannot be changed. The gap of 5
// between the parts is kept.
TEST_F(LayerManagerTest, EveryKindHasItsBandAndOrders) {
    const struct {
        SortingKind kind;
        const char* layer;
        int first, second;
    } rows[] = {
        {SortingKind::AIRCRAFT, "Middle", 0, 40},       {SortingKind::MASSIVE_AIRCRAFT, "MiddleBottom", 80, 120},
        {SortingKind::PLAYER, "MiddleTop", 60, 100},    {SortingKind::WINGMAN, "MiddleTop", 0, -40},
        {SortingKind::CLOUD, "MiddleBottom", -100, -101}, {SortingKind::PROJECTILE, "MiddleTop", 40, 40},
        {SortingKind::DROP, "Middle", -130, -130},      {SortingKind::BOSS, "Middle", -80, -80},
        {SortingKind::GROUND_UNIT, "Middle", 0, 0},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(int(row.kind));
        Thing first(row.kind, {0, 5}), second(row.kind, {0});
        LayerManager::Sort(&first, SortingLayers::ALTITUDE_MIDDLE, false);
        LayerManager::Sort(&second, SortingLayers::ALTITUDE_MIDDLE, false);
        EXPECT_EQ(first.Layer(), row.layer);
        EXPECT_EQ(first.Order(), row.first) << row.layer;
        EXPECT_EQ(first.Order(1), row.first + 5);
        EXPECT_EQ(first.TopOrder, row.first + 5);
        EXPECT_EQ(second.Order(), row.second) << row.layer;
    }
    // Without the reset the leader would go on from the orders used up above and not begin at 0.
    LayerManager::ResetEnemyOrders();
    Thing leader(SortingKind::AIRCRAFT, {0}), follower(SortingKind::AIRCRAFT, {0}), next(SortingKind::AIRCRAFT, {0});
    IHaveRenderer* formation[] = {&leader, &follower};
    LayerManager::Sort(formation, SortingLayers::ALTITUDE_LOW, false);
    // Such a thing still gets an order, here the 40 after the formation, but its layer stays as it
    // was.
    next.keepOriginalLayers = true;
    LayerManager::Sort(&next, SortingLayers::ALTITUDE_LOW, false);
    EXPECT_EQ(follower.Order(), 0) << "a formation shares one order";
    EXPECT_EQ(next.Order(), 40);
    EXPECT_EQ(next.Layer(), "Default");
}

// The reference ends at orders 10 and 20, so OVER gives 21, UNDER gives 9 and SAME gives 10. The
// side moves the effect to the neighbouring band. Where there is none, above TOP or below BOTTOM,
// the side decides the order instead: the second row asks for UNDER and gets 21, the third asks
// for OVER and gets 9. STAY leaves the layer alone.
TEST_F(LayerManagerTest, OverAndUnderAnother) {
    const struct {
        SortingLayers layer;
        RelativeSorting band;
        RelativeHeight order, side;
        const char* expectedLayer;
        int expectedOrder;
    } rows[] = {
        {SortingLayers::ALTITUDE_LOW, RelativeSorting::MIDDLE, RelativeHeight::SAME, RelativeHeight::OVER, "LowTop", 10},
        {SortingLayers::ALTITUDE_LOW, RelativeSorting::TOP, RelativeHeight::UNDER, RelativeHeight::OVER, "LowTop", 21},
        {SortingLayers::ALTITUDE_LOW, RelativeSorting::BOTTOM, RelativeHeight::OVER, RelativeHeight::UNDER, "LowBottom", 9},
        {SortingLayers::ALTITUDE_LOW, RelativeSorting::MIDDLE, RelativeHeight::UNDER, RelativeHeight::SAME, "Low", 9},
        {SortingLayers::MAP, RelativeSorting::BOTTOM, RelativeHeight::OVER, RelativeHeight::OVER, "BackgroundEffects", 21},
        {SortingLayers::ALTITUDE_LOW, RelativeSorting::TOP, RelativeHeight::OVER, RelativeHeight::STAY, "Default", 21},
    };
    for (const auto& row : rows) {
        Thing reference(SortingKind::OTHER, {0, 10}), effect(SortingKind::OTHER, {0, 5});
        LayerManager::Sort(&reference, row.layer, row.band, 10);
        // Sorting again must give the same result. It has to start from the recorded orders and
        // not from those the first call set, or the effect would wander with every call.
        for (const char* time : {"first", "second"}) {
            LayerManager::SortRelative(&effect, &reference, row.order, row.side, false);
            EXPECT_EQ(effect.Layer(), row.expectedLayer);
            EXPECT_EQ(effect.Order(), row.expectedOrder) << row.expectedLayer << ", " << time << " time";
            EXPECT_EQ(effect.TopOrder, effect.Order(1)) << "or what lies over it would slip under it, the " << time << " time";
        }
    }
    // Half of the ring lies over the reference, half of it under.
    Thing reference(SortingKind::OTHER, {-60, -50}), ring(SortingKind::OTHER, {-2, 1});
    for (const char* time : {"first", "second"}) {
        LayerManager::SortRelativeOverAndUnder(&ring, &reference, RelativeHeight::STAY, false);
        EXPECT_LT(ring.Order(0), -60) << time << " time";
        EXPECT_GT(ring.Order(1), -50) << time << " time";
    }
}

TEST_F(LayerManagerTest, MovesToAnotherAltitude) {
    Thing plane(SortingKind::AIRCRAFT, {3});
    LayerManager::Sort(&plane, SortingLayers::ALTITUDE_MIDDLE, false);
    // The plane is on this altitude already, so there is nothing to move and the answer is false.
    EXPECT_FALSE(LayerManager::Move(&plane, &ALTITUDE::MIDDLE, true));
    EXPECT_TRUE(LayerManager::Move(&plane, &ALTITUDE::HIGH, true));
    EXPECT_EQ(plane.Layer(), "High");
    EXPECT_EQ(plane.Order(), 3);
    // Move() to HIGH changed the renderers but not the plane's own altitude, which is still
    // MIDDLE. Moving to a band starts from that field and so brings the plane back to the middle
    // layers.
    EXPECT_TRUE(LayerManager::Move(&plane, RelativeSorting::BOTTOM, true));
    EXPECT_EQ(plane.Layer(), "MiddleBottom") << "it has not changed its altitude yet";
}

} // namespace
