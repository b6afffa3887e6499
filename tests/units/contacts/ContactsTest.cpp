/*
 * Checks collisions on three levels: the overlap of two shapes, the search for contacts among many
 * colliders, and the reports that units receive from the running CollisionSystem. The search is
 * compared with PlainContacts on thousands of random skies. For the units, ContactsTest builds a
 * small scene in which Buoys record whom they touched, and Touched clears that record, steps the
 * frames and returns the count. InFrame puts an action into the middle of a frame, which matters
 * for colliders switched on or off before the search.
 */
#include "../../../measure/details/PlainContacts.h"

#include "core/update/UpdateManager.h"
#include "database/units/ColliderData.h"
#include "engine/base/Random.h"
#include "engine/object/Fields.h"
#include "engine/object/Routine.h"
#include "flow/game/GlobalController.h"
#include "support/SceneTest.h"
#include "units/contacts/ColliderHandler.h"
#include "units/contacts/CollisionSystem.h"
#include "world/camera/BattleArea.h"

using namespace Vask;

// ---- shapes

namespace {

Collider CircleAt(Vec2 centre, float radius) { return Collider(ColliderType::AIRCRAFT, true, centre, radius); }

// The corner, the upward edge and the rightward edge are passed twice, so both sets of values in
// the SubCollider describe the same rectangle.
SubCollider Rectangle(Vec2 corner, float width, float height) {
    return {corner, {0, height}, {width, 0}, corner, {0, height}, {width, 0}};
}

// The main circle has to enclose the rectangle. With the longer side as radius it does: a 4 by 1
// rectangle gets a radius of 4, while its corners lie about 2.06 from the centre.
Collider WithRectangle(Vec2 corner, float width, float height) {
    Collider collider = CircleAt(corner + Vec2(width, height) * 0.5f, std::max(width, height));
    collider.subCollider = {Rectangle(corner, width, height)};
    return collider;
}

} // namespace

TEST(ColliderTest, OverlapsByCircleOrRectangle) {
    // Edges that just meet count as touching: radii 1 and 2 at a distance of 3. The circle off the
    // corner is 0.4 away on each axis, less than its radius of 0.5, yet the true distance to the
    // corner is about 0.57, so a test by axes alone would get it wrong.
    const struct {
        const char* what;
        Collider one, other;
        bool touches;
    } cases[] = {
        {"circles whose edges meet", CircleAt({0, 0}, 1), CircleAt({3, 0}, 2), true},
        {"circles apart", CircleAt({0, 0}, 1), CircleAt({3.01f, 0}, 2), false},
        {"a circle beside the long side", WithRectangle({0, 0}, 4, 1), CircleAt({2, 1.4f}, 0.5f), true},
        {"a circle above it", WithRectangle({0, 0}, 4, 1), CircleAt({2, 1.6f}, 0.5f), false},
        {"a circle off the corner", WithRectangle({0, 0}, 4, 1), CircleAt({4.4f, 1.4f}, 0.5f), false},
        {"crossing rectangles", WithRectangle({0, 1}, 4, 1), WithRectangle({1, 0}, 1, 4), true},
        {"one within the other", WithRectangle({0, 0}, 4, 4), WithRectangle({1, 1}, 1, 1), true},
        {"rectangles side by side", WithRectangle({0, 0}, 1, 4), WithRectangle({2, 0}, 1, 4), false},
    };
    for (const auto& [what, one, other, touches] : cases) {
        EXPECT_EQ(one.IsColliding(other), touches) << what;
        // The answer must not depend on which collider asks, also when just one of them has a
        // rectangle.
        EXPECT_EQ(other.IsColliding(one), touches) << what << ", the other way round";
    }
}

// ---- the search

namespace {

/// A sky full of colliders of all kinds and sides, some of them rectangles, some far away, some huge, some with NaN for a
/// place. In every third sky, most are shots of one side.
struct RandomSky {
    engine::Random random;
    std::vector<std::unique_ptr<Collider>> colliders;
    std::vector<FACTION> factions;

    // The whole sky follows from the seed and from the order of the draws, so a seed named in a
    // failure brings the same sky back. Adding or moving a draw changes the skies of all seeds.
    explicit RandomSky(std::uint64_t seed) : random(seed) {
        const int count = random.Int(0, 10) == 0 ? random.Int(300, 900) : random.Int(0, 90);
        const int types = random.Int(1, 9), sides = random.Int(1, 6);
        const bool isLopsided = random.Int(0, 3) == 0;
        const float width = random.Float(0, 40), height = random.Float(0, 20), size = random.Float(0.05f, 2);
        for (int i = 0; i < count; ++i) {
            // Braces make C++ evaluate x before y, which keeps the order of the draws fixed;
            // arguments in parentheses would not promise that.
            Vec2 centre{random.Float(-width, width), random.Float(-height, height)};
            if (random.Int(0, 50) == 0) centre *= 50;
            if (random.Int(0, 200) == 0) centre.x = std::numeric_limits<float>::quiet_NaN();
            const bool isShot = isLopsided && random.Int(0, 10) > 0;
            const auto type = isShot ? ColliderType::PROJECTILE : ColliderType(random.Int(0, types));
            // Whole coordinates together with the radius of 0.5 drawn below give circles that meet
            // exactly, such as centres 1 apart with 0.5 + 0.5. A NaN stays NaN when rounded.
            if (random.Int(0, 4) == 0) centre = {std::round(centre.x), std::round(centre.y)};
            const float radius = random.Int(0, 40) == 0 ? size * 20 : random.Int(0, 4) == 0 ? 0.5f : random.Float(0, size);
            // Each collider lives in its own allocation, so its address survives the growth of the
            // vector; the contacts are later compared by these addresses.
            auto& collider = *colliders.emplace_back(std::make_unique<Collider>(type, true, centre, radius));
            // This square has the radius as its side and is centred on the circle, so its corners
            // lie at about 0.71 of the radius, inside the circle.
            if (random.Int(0, 6) == 0) collider.subCollider = {Rectangle(centre - radius * 0.5f, radius, radius)};
            // Runs parallel to colliders: entry i is the side of collider i.
            factions.push_back(isShot ? FACTION::AXIS : FACTION(random.Int(0, sides)));
        }
    }
};

} // namespace

TEST(ContactFinderTest, AnswersAsPlainLoopsDo) {
    // One finder and one plain counterpart serve all the skies. The colliders of a sky are
    // destroyed at the end of its turn, so the test relies on Find leaving none of them behind for
    // the next search.
    ContactFinder finder;
    PlainContacts plain;
    std::size_t found = 0;
    for (std::uint64_t seed = 0; seed < 4000; ++seed) {
        RandomSky sky(seed);
        for (std::size_t i = 0; i < sky.colliders.size(); ++i) {
            finder.Add(*sky.colliders[i], sky.factions[i]);
            plain.Add(*sky.colliders[i], sky.factions[i]);
        }
        std::vector<PlainContacts::Contact> contacts;
        for (const auto& contact : finder.Find()) contacts.emplace_back(contact.first.Get(), contact.second.Get());
        // Comparing the lists checks the order of the contacts as well as their content.
        ASSERT_EQ(contacts, plain.Find()) << "seed " << seed;
        found += contacts.size();
    }
    // This asks for an average of more than 25 contacts per sky; two searches that both found
    // nothing would agree too.
    EXPECT_GT(found, 100000u) << "the skies are too empty to prove anything";
}

// ---- units

namespace {

class Buoy : public VaskModularUnit, public IHasColliderHandler {
public:
    std::vector<VaskModularUnit*> touched;
    std::function<void()> onTouch;

    // The contact is recorded before the callback runs, so it counts even if the callback throws
    // or destroys a unit.
    void CollisionDetected(Collider&, Collider& other) override {
        touched.push_back(other.colliderHandler->colliderObject->rootUnit.Get());
        if (onTouch) onTouch();
    }
};
FIELDS(Buoy, VaskModularUnit)

class ContactsTest : public SceneTest {
protected:
    ContactsTest() {
        updates->Initialize();
        system->Initialize();
        global->InternalCurrentGameState = GameState::GAMEPLAY;
        // The bounds take a centre and a full size, so the battle area reaches to 10 on each axis
        // and the extended one to 15. The positions 12 and 16 in the tests are chosen around these
        // limits.
        area->battleAreaBounds = engine::Bounds(Vec3(0), Vec3(20));
        area->battleAreaExtendedBounds = engine::Bounds(Vec3(0), Vec3(30));
        area->SetEnabled(false);            // so that it keeps these bounds
        if (area->updateListNode) updates->StopUpdating(area->updateListNode);
    }

    Buoy* MakeBuoy(FACTION faction, Vec3 position = Vec3(0), ColliderType type = ColliderType::AIRCRAFT) {
        auto* buoy = Make<Buoy>();
        buoy->faction = faction;
        buoy->object->SetPosition(position);
        buoy->colliderHandler->InitializeSimpleCollider(type, 1, buoy, nullptr);
        return buoy;
    }
    /// Runs the action in the middle of the next frame, before the game looks for contacts.
    void InFrame(Buoy* buoy, std::function<void()> action) { buoy->Start(Later(std::move(action))); }
    // The action is taken by value because the coroutine goes on after the caller has returned; a
    // reference could dangle by then.
    static engine::Routine Later(std::function<void()> action) {
        co_await engine::NextFrame();
        action();
    }
    /// Counts the contacts in the next frames.
    int Touched(Buoy* buoy, int frames = 1) {
        buoy->touched.clear();
        Step(frames);
        return int(buoy->touched.size());
    }

    GlobalController* global = Make<GlobalController>();
    BattleArea* area = Make<BattleArea>();
    CollisionSystem* system = Make<CollisionSystem>();
    UpdateManager* updates = Make<UpdateManager>();
};

} // namespace

TEST_F(ContactsTest, BothSidesHearOfItInEveryFrame) {
    Buoy* ally = MakeBuoy(FACTION::ALLIES);
    Buoy* axis = MakeBuoy(FACTION::AXIS, {1, 0, 0});
    Buoy* friendOfAxis = MakeBuoy(FACTION::AXIS, {-1, 0, 0});
    Step(2);
    // The ally touches two opponents in each of three frames, which makes six reports.
    EXPECT_EQ(Touched(ally, 3), 6);
    EXPECT_EQ(axis->touched.back(), ally);
    EXPECT_EQ(Touched(friendOfAxis), 1) << "only the other side";
    axis->object->SetPosition({5, 0, 0});
    EXPECT_EQ(Touched(axis), 0);
}

TEST_F(ContactsTest, OnlyInPlayAndUnlessSwitchedOff) {
    Buoy* ally = MakeBuoy(FACTION::ALLIES);
    MakeBuoy(FACTION::AXIS);
    Step(2);
    system->ToggleCollisionSystem(false);
    system->ToggleCollisionSystem(false);
    // Switching off is counted: after two calls with false, one with true is not enough, and it
    // takes another to bring the contacts back.
    system->ToggleCollisionSystem(true);
    EXPECT_EQ(Touched(ally), 0);
    system->ToggleCollisionSystem(true);
    system->ToggleCollisionSystem(true);
    EXPECT_EQ(Touched(ally), 1);
    global->InternalCurrentGameState = GameState::PAUSED;
    EXPECT_EQ(Touched(ally), 0);
    global->InternalCurrentGameState = GameState::CUTSCENE;
    EXPECT_EQ(Touched(ally), 1);
}

TEST_F(ContactsTest, OnlyOnTheBattleArea) {
    Buoy* limited = MakeBuoy(FACTION::ALLIES, {12, 0, 0});
    limited->colliderHandler->limitedToBattleArea = true;
    Buoy* axis = MakeBuoy(FACTION::AXIS, {12, 0, 0});
    Step(2);
    EXPECT_EQ(Touched(axis), 0);
    limited->colliderHandler->limitedToBattleArea = false;
    EXPECT_EQ(Touched(axis), 1);
    // At 12 the collider was outside the battle area but within the extended one, and took part
    // unless limited. At 16 it is beyond the extended area too and loses its registration.
    axis->object->SetPosition({16, 0, 0});
    Step();
    EXPECT_FALSE(axis->colliderHandler->Colliders.front()->registeredAtColissionSystem);
}

TEST_F(ContactsTest, CollidersGoAndComeBack) {
    Buoy* ally = MakeBuoy(FACTION::ALLIES);
    Buoy* axis = MakeBuoy(FACTION::AXIS);
    ColliderHandler& colliders = *ally->colliderHandler;
    Step(2);
    // With false the collider still takes part in the current frame's search; with true, further
    // down, it is gone before that search.
    InFrame(ally, [&] { colliders.DisableAllColliders(false); });
    EXPECT_EQ(Touched(axis), 1) << "it takes part until the frame is over";
    EXPECT_EQ(Touched(axis), 0);
    InFrame(ally, [&] { colliders.EnableAllColliders(true); });
    EXPECT_EQ(Touched(axis), 1);
    InFrame(ally, [&] { colliders.DisableAllColliders(true); });
    EXPECT_EQ(Touched(axis), 0);

    colliders.EnableAllColliders(true);
    Step();
    // The removal asked for first is still pending when the collider is enabled again. It must
    // neither take effect later nor leave the collider registered twice: three frames have to give
    // exactly three contacts.
    InFrame(ally, [&] {
        colliders.DisableAllColliders(false);
        colliders.EnableAllColliders(true);
    });
    EXPECT_EQ(Touched(axis, 3), 3) << "back at once it has lost nothing, and does not count twice";
    ally->object->SetActive(false);
    EXPECT_EQ(Touched(axis), 0);
    ally->object->SetActive(true);
    EXPECT_EQ(Touched(axis), 1);
    colliders.SetColliderType(ColliderType::SKILLOBJECT);
    colliders.DisableAllColliders(true);
    EXPECT_EQ(Touched(axis), 0) << "although its type has changed since it was registered";
    // Unlike the other ways of disabling, this one must hold against a later EnableAllColliders.
    colliders.DisableAllCollidersPermanently();
    colliders.EnableAllColliders(true);
    EXPECT_EQ(Touched(axis), 0);
}

TEST_F(ContactsTest, WhoIsToldMayEndAnybody) {
    Buoy* ally = MakeBuoy(FACTION::ALLIES);
    Buoy* axis = MakeBuoy(FACTION::AXIS);
    Buoy* last = MakeBuoy(FACTION::AXIS);
    Step(2);
    // The ally touches both axis buoys, so it is destroyed while the contacts of the frame are
    // being reported, and the other callback throws. The Step below has to get through both.
    axis->onTouch = [&] { engine::DestroyNow(ally->object); };
    last->onTouch = [] { throw std::runtime_error("a fault in a unit"); };
    Step();
    EXPECT_EQ(Touched(axis), 0);
    EXPECT_EQ(Touched(last), 0);
}

TEST_F(ContactsTest, ACollidersCircleTurnsWithItsAnchorAndGrows) {
    Buoy* buoy = MakeBuoy(FACTION::ALLIES, {1, 2, 0});
    ColliderHandler& handler = *buoy->colliderHandler;
    ColliderData data;
    ColliderSketch sketch;
    sketch.mainCollider = {2, 0};
    // No child has this name. The handler logs that and, as the expected positions show, measures
    // from the buoy itself.
    sketch.mainColliderAnchorPath = "Gone";
    sketch.subColliderSketches = {{{0, 0}, {0, 1}, {3, 0}}};
    data.AddCollider(sketch);
    handler.Initialize(data, buoy, false, false);
    EXPECT_TRUE(log.Has(engine::LogLevel::Info, "Gone"));
    buoy->object->SetAngles({0, 0, 90});
    handler.ResizeAllColliders(2, true);
    const Collider& collider = *handler.Colliders.front();
    // The offset (2, 0) doubles to (4, 0), turns by 90 degrees to (0, 4) and is added to the
    // buoy's place (1, 2), giving (1, 6). The rectangle's edge (3, 0) becomes (0, 6) in the same
    // way, without the place, since it is a direction.
    EXPECT_TRUE(engine::NearlyEqual(collider.currentMainCollider, Vec2(1, 6)));
    EXPECT_TRUE(engine::NearlyEqual(collider.subCollider.front().currentRightDirection, Vec2(0, 6)));
    EXPECT_EQ(collider.currentMainColliderRadius, 1);
    handler.ResetScalingOfAllColliders();
    EXPECT_EQ(collider.mainColliderRadius, 0.5f);
    EXPECT_EQ(collider.currentScaleFactor, 1);
}
