/*
 * Exercises the object layer of the engine on small scenes: weak references, events, copies of
 * object trees, searches, angles and poses, and the reflection of enums and classes. The component
 * Unit holds one field for each way in which a copy can treat a value, and the FIELDS lists decide
 * what copies and reflection get to see. Make puts objects into the scene of the fixture, and Step
 * runs a frame, at whose end a pending Destroy takes effect. Heavy adds nothing of its own, so it
 * shows what a class inherits and what a search by derived type finds.
 */
#include "engine/object/Event.h"
#include "engine/object/Fields.h"
#include "support/SceneTest.h"

#include <unordered_set>

using namespace engine;

namespace {

class HasHealth {
public:
    virtual ~HasHealth() = default;
    virtual float Health() const = 0;
};

// References inside a struct inside a list or an optional: a copy has to reach them here as well
// as at the top level of Unit.
struct Slot {
    Ref<SceneObject> anchor;
    std::vector<Ref<Component>> guns;
};
// Slot has no base with fields, so void stands where the other lists name their base.
FIELDS(Slot, void, anchor, guns)

class Unit : public Component, public HasHealth {
public:
    float health = 10;
    std::string label;
    Ref<Unit> leader;
    Ref<SceneObject> outside;
    std::vector<Slot> slots;
    std::optional<Slot> spare;
    // A copy takes the pointer and not the vector, so the original and its copy own the same one.
    std::shared_ptr<std::vector<int>> shared;
    int hits = 0;                   // not in FIELDS, so copies do not get it

    Event<int> onHit;
    std::string heard;

    float Health() const override { return health; }
    void Hear(int damage) { heard += std::to_string(damage); }
    // Returns a value so that the test can show that an event also accepts handlers whose result
    // is not void.
    int HearAndAnswer(int damage) { Hear(damage); return damage; }
    // Changes the list from inside a call of the same event. The added Hear must wait for the next
    // call: after event(1) and event(2) the text is "12", while a walk over the changed list would
    // already have given "11" after the first.
    void HearOnce(int damage) {
        Hear(damage);
        onHit.Remove(this, &Unit::HearOnce);
        onHit.Add(this, &Unit::Hear);
    }
    void Break(int) { throw std::runtime_error("broken"); }
};
// The order matters: EachField reports the names in this order, and a test compares them as one
// string.
FIELDS(Unit, Component, health, label, leader, outside, slots, spare, shared)

class Heavy : public Unit {};
FIELDS(Heavy, Unit)

using ObjectTest = SceneTest;

} // namespace

TEST_F(ObjectTest, ReferencesReadAsNoneOnceTheirObjectHasDied) {
    Unit* unit = Make<Unit>();
    Ref<Unit> direct = unit;
    Ref<HasHealth> byInterface = unit;
    Ref<SceneObject> object = unit->object;
    // One reference to a unit that stays alive and one to the unit that dies, so the erase further
    // down has to tell them apart.
    std::vector<Ref<HasHealth>> list = {Make<Unit>(), byInterface};
    std::unordered_set<Ref<Unit>> set = {direct};
    EXPECT_EQ(byInterface->Health(), 10);
    EXPECT_EQ(byInterface.As<Unit>(), direct);
    // A cast to a class that the object does not have gives none instead of failing.
    EXPECT_EQ(direct.As<Heavy>(), nullptr);

    Destroy(unit->object);
    EXPECT_TRUE(direct) << "until the end of the frame";
    Step();
    EXPECT_FALSE(direct);
    EXPECT_FALSE(object);
    EXPECT_EQ(byInterface, nullptr);
    EXPECT_EQ(byInterface.Get(), nullptr);
    // Access through a dead reference throws, so a forgotten check shows up at once. Last is the
    // way round this, for code that wants to read the dead object.
    EXPECT_THROW(direct->hits++, std::runtime_error);
    EXPECT_EQ(direct.Last()->Health(), 10) << "a dead unit can still be asked who it was";
    EXPECT_EQ(std::erase(list, byInterface), 1u);
    // The reference was put into the set while its unit lived. Its hash must not change with the
    // death, or the set would look in the wrong bucket and erase nothing.
    EXPECT_EQ(set.erase(direct), 1u);

    EXPECT_NE(Ref<Unit>(Make<Unit>()), direct) << "a new object never answers for an old one";
}

TEST_F(ObjectTest, EventsWalkTheListAsItWas) {
    Unit* source = Make<Unit>();
    Unit* listener = Make<Unit>();
    Event<int>& event = source->onHit;
    event.Add(source, &Unit::HearOnce);
    event.Add(listener, &Unit::Hear);
    event.Add(listener, &Unit::Hear);
    event(1);
    EXPECT_EQ(source->heard, "1");
    EXPECT_EQ(listener->heard, "11") << "the same handler may be added twice";
    event.Remove(listener, &Unit::Hear);
    event.Remove(listener, &Unit::HearOnce);        // was never in the list, so nothing happens
    // One Hear of the listener is in the list after this, whether or not the removal above has
    // left one, so event(2) turns "11" into "112" and not into "1122".
    event.AddUnique(listener, &Unit::Hear);
    event(2);
    EXPECT_EQ(source->heard, "12") << "the handler has removed itself and added another one";
    EXPECT_EQ(listener->heard, "112");

    event.Add(listener, &Unit::HearAndAnswer);
    // The handlers of the listener are still in the list when it dies, so event(3) has to pass
    // them by without calling into the dead object.
    DestroyNow(listener->object);
    Unit* last = Make<Unit>();
    // Break goes in before Hear, so that its exception comes while a handler is still to be
    // called.
    event.Add(last, &Unit::Break);
    event.Add(last, &Unit::Hear);
    event(3);
    EXPECT_EQ(last->heard, "3") << "a handler that fails does not stop the others";
    EXPECT_TRUE(log.Has(LogLevel::Error, "broken"));
    event.Clear();
    EXPECT_TRUE(event.IsEmpty());
}

TEST_F(ObjectTest, CopiesPointInwards) {
    Unit* outsider = Make<Unit>();
    SceneObject* root = Make("plane");
    SceneObject* wing = Make("wing", root);
    Unit* pilot = root->Add<Unit>();
    Unit* gunner = wing->Add<Unit>();
    gunner->health = 3;
    gunner->label = "gunner";
    gunner->leader = pilot;
    gunner->outside = outsider->object;
    gunner->hits = 5;
    // The three guns are one object above in the copied tree, the owner itself and one outside the
    // tree. In the copy the first two must point to their copies, and the third must stay as it
    // is.
    gunner->slots = {{wing, {pilot, gunner, outsider}}};
    gunner->spare = gunner->slots[0];
    gunner->shared = std::make_shared<std::vector<int>>(3);
    gunner->onHit.Add(pilot, &Unit::Hear);
    gunner->SetEnabled(false);
    wing->SetLocalPosition({1, 2, 3});
    wing->tag = "Wing";

    // The root copy stands at (10, 0, 0) and the wing keeps its local (1, 2, 3), which makes (11,
    // 2, 3) in the world.
    SceneObject* copy = Instantiate(root, nullptr, {10, 0, 0});
    // The first Unit found is the pilot's copy on the root itself, and the path leads from there
    // to the wing.
    Unit* copied = copy->GetInChildren<Unit>(WithInactive)->object->Find("wing")->Get<Unit>();
    EXPECT_EQ(copy->name, "plane(Clone)");
    EXPECT_EQ(copied->object->Position(), Vec3(11, 2, 3));
    EXPECT_EQ(copied->object->tag, "Wing");
    EXPECT_EQ(copied->health, 3);
    EXPECT_EQ(copied->label, "gunner");
    EXPECT_EQ(copied->leader, copy->Get<Unit>());
    EXPECT_EQ(copied->outside, outsider->object);
    EXPECT_EQ(copied->slots[0].anchor, copied->object);
    EXPECT_EQ(copied->slots[0].guns, (std::vector<Ref<Component>>{copy->Get<Unit>(), copied, outsider}));
    EXPECT_EQ(copied->spare->anchor, copied->object);
    EXPECT_EQ(copied->shared, gunner->shared);
    EXPECT_FALSE(copied->IsEnabled());
    EXPECT_EQ(copied->hits, 0) << "what happened since is not copied";
    EXPECT_TRUE(copied->onHit.IsEmpty());

    EXPECT_EQ(Instantiate(nullptr), nullptr);
}

TEST_F(ObjectTest, Searches) {
    SceneObject* root = Make("root");
    SceneObject* a = Make("a", root);
    SceneObject* b = Make("b", root);
    SceneObject* deep = Make("deep", a);
    Unit* inA = a->Add<Heavy>();
    Unit* inDeep = deep->Add<Unit>();
    Unit* inB = b->Add<Unit>();
    // Takes deep out of the active objects too, as it lies below a. An active search from the root
    // is left with inB alone.
    a->SetActive(false);

    EXPECT_EQ(root->GetInChildren<Unit>(ActiveOnly), inB);
    EXPECT_EQ(root->GetInChildren<Unit>(WithInactive), inA);
    EXPECT_EQ(root->GetInChildren<HasHealth>(WithInactive), inA);
    EXPECT_EQ(root->GetAllInChildren<Unit>(WithInactive), (std::vector<Unit*>{inA, inDeep, inB})) << "depth first";
    EXPECT_EQ(deep->GetInParents<Heavy>(WithInactive), inA);
    EXPECT_EQ(deep->GetInParents<Heavy>(ActiveOnly), nullptr);
    EXPECT_EQ(root->Find("a/deep"), deep);
    EXPECT_EQ(root->Find(""), root);
    // Find follows a path from child to child and does not look further down, so "deep" needs its
    // "a/" in front. FindInChildren searches the whole tree by name.
    EXPECT_EQ(root->Find("deep"), nullptr);
    EXPECT_EQ(root->FindInChildren("deep", WithInactive), deep);
    EXPECT_EQ(FindObject("deep"), nullptr);
    EXPECT_EQ(FindObject("b"), b);
    EXPECT_EQ(FindAnywhere<Unit>(), inB);
    EXPECT_EQ(FindAllAnywhere<Unit>(WithInactive), (std::vector<Unit*>{inA, inDeep, inB}));
    // Searches over the whole scene follow the order of siblings, so b moves from the last place
    // to the first.
    b->SetAsFirstSibling();
    EXPECT_EQ(FindAllAnywhere<Unit>(WithInactive), (std::vector<Unit*>{inB, inA, inDeep}));
}

TEST_F(ObjectTest, AnglesKeepWhatWasWritten) {
    SceneObject* object = Make("a");
    // Angles are brought into one turn: 725 - 2 * 360 = 5. A hair below zero must come out as 0
    // and not as nearly 360.
    object->SetLocalAngles({0, 0, -0.000001f});
    EXPECT_EQ(object->LocalAngles().z, 0);
    object->SetLocalAngles({0, 0, 725});
    EXPECT_EQ(object->LocalAngles().z, 5);

    // For about three minutes, each frame tilts the object and takes the tilt back.
    object->SetLocalAngles({0, 0, 137});
    for (int frame = 0; frame < 10000; ++frame) {
        Vec3 tilt(float(frame % 30), 0, float(frame % 7));
        object->SetLocalAngles(object->LocalAngles() + tilt);
        object->SetLocalAngles(object->LocalAngles() - tilt);
    }
    // The comparison is exact on purpose. After 20000 writes even a tiny rounding error in each
    // would have added up.
    EXPECT_EQ(object->LocalAngles(), Vec3(0, 0, 137));

    object->SetLocalAngles({30, 0, 90});
    // Turning by z = 90 brings up to (-1, 0, 0), which lies on the x axis, so the tilt of 30 about
    // x leaves it there. In the other order up would also get a part along z.
    EXPECT_LT(glm::length(object->Up() - Vec3(-1, 0, 0)), 1e-6f) << "z is applied first, so a tilt keeps the heading";
}

TEST_F(ObjectTest, PosesBelowTurnedMirroredAndFlatParents) {
    SceneObject* parent = Make("parent");
    SceneObject* child = Make("child", parent);
    parent->SetLocalPosition({666, 666, 666});
    parent->SetLocalAngles({0, 0, 90});
    parent->SetLocalScale({-2, 2, 1});
    child->SetPosition({1, 2, 3});
    // The tolerance is wide because floats near 666 are coarse, and the position has to go through
    // the parent's offset and back.
    EXPECT_LT(glm::length(child->Position() - Vec3(1, 2, 3)), 1e-3f);
    EXPECT_EQ(child->Scale(), Vec3(-2, 2, 1));

    SceneObject* free = Make("free");
    free->SetLocalPosition({5, 0, 0});
    free->SetLocalAngles({10, 0, 20});
    SceneObject* flat = Make("flat");
    flat->SetLocalScale(0);
    // A scale of 0 cannot be divided out, so there is no local pose that would keep the world
    // pose. The local angles and scale must then stay as they were instead of becoming infinite or
    // NaN.
    free->SetParent(flat, KeepWorld);
    EXPECT_EQ(free->LocalAngles(), Vec3(10, 0, 20));
    EXPECT_EQ(free->LocalScale(), Vec3(1));
    free->SetParent(nullptr, KeepLocal);
    EXPECT_EQ(free->LocalAngles(), Vec3(10, 0, 20));

    std::uint32_t version = child->PoseVersion();
    // The version of a pose changes with the object's ancestors, and free is not one of them.
    free->SetLocalPosition({1, 1, 1});
    EXPECT_EQ(child->PoseVersion(), version);
    parent->SetLocalPosition({0, 0, 0});
    EXPECT_NE(child->PoseVersion(), version);
}

// Mixes counted, given, negative and hexadecimal values. STORM has none of its own and follows
// RAIN, so it is 6.
ENUM(Weather, SUN, RAIN = 5, STORM, NONE = -1, HAZE = 0x10)

TEST(Enumerations, KnowTheirNames) {
    EXPECT_EQ(NameOf(Weather::STORM), "STORM");
    // A number without a name gives an empty text, not an error.
    EXPECT_EQ(NameOf(Weather(77)), "");
    EXPECT_EQ(ToText("after ", Weather::RAIN), "after RAIN");
    EXPECT_EQ(int(Weather::HAZE), 16);
    Weather weather = Weather::SUN;
    EXPECT_TRUE(FromName("NONE", weather));
    EXPECT_EQ(weather, Weather::NONE);
    EXPECT_FALSE(FromName("SNOW", weather));
    for (const EnumInfo::Value& value : InfoOf<Weather>().values) EXPECT_EQ(NameOf(Weather(value.number)), value.name);
}

TEST(Classes, KnowBasesFieldsAndCallbacks) {
    const ClassInfo& heavy = ClassInfo::Of<Heavy>();
    EXPECT_TRUE(heavy.Is(ClassInfo::Of<Component>()));
    EXPECT_FALSE(ClassInfo::Of<Unit>().Is(heavy));
    // Neither Heavy nor its base Unit overrides a callback of the frame, so no bit may be set.
    EXPECT_EQ(heavy.callbacks, 0);
    std::string names;
    heavy.EachField([&](const Field& field, std::ptrdiff_t) { names += std::string(field.name) + " "; });
    EXPECT_EQ(names, "health label leader outside slots spare shared ");
    EXPECT_EQ(ClassInfo::Find("Heavy"), &heavy);
}
