/*
 * Writes structs to Data by their FIELDS lists and reads them back, in the readable form through
 * YAML and in the explicit form through JSON. Everything has a field of each supported kind, and
 * Filled gives it values that are easy to lose on the way. Further tests cover the short spellings
 * people may use, the messages for wrong values, and the order in which the hooks of nested
 * objects run.
 */
#include "engine/content/FieldData.h"

#include "engine/object/Fields.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// WINTER follows SUMMER and so is 6, the number that the explicit form writes.
ENUM(Season, SPRING, SUMMER = 5, WINTER)

struct Part {
    int count = 1;
    // A Part holds further Parts, so reading and writing have to recurse.
    std::vector<Part> parts;
    bool operator==(const Part&) const = default;
};
FIELDS(Part, void, count, parts)

struct Happening {
    // The virtual destructor makes the type polymorphic, which the dynamic_cast in the tests
    // needs.
    virtual ~Happening() = default;
    float duration = 2;
};
struct Explosion : Happening {
    float radius = 1;
};
// The second argument names the base whose fields are included, or void if there is none. Base
// fields are written first, so an Explosion begins with its duration.
FIELDS(Happening, void, duration)
FIELDS(Explosion, Happening, radius)

struct Plain {
    bool truth = false;
    std::int8_t small = 0;
    std::uint32_t bits = 0;
    std::uint64_t huge = 0;
    float number = 0;
    double precise = 0;
    std::string text;
    Season season = Season::SPRING;
    bool operator==(const Plain&) const = default;
};
FIELDS(Plain, void, truth, small, bits, huge, number, precise, text, season)

struct Everything : Plain {
    Vec2 point;
    Vec3 place;
    Vec4 four;
    Quat turn;
    Rect rect;
    Color color;
    Curve curve;
    Gradient gradient;
    MinMaxCurve amount;
    MinMaxGradient tint;
    Part part;
    std::vector<bool> flags;
    std::vector<std::string> names;
    // The defaults here and in pair are not zero, so a test can tell an entry that was left alone
    // from one that was cleared.
    std::array<int, 3> triple{1, 2, 3};
    float pair[2] = {4, 5};
    OrderedMap<std::string, int> byName;
    OrderedMap<Season, Part> bySeason;
    std::optional<std::string> maybe;
    std::optional<int> never;
    // The defaulted comparison of a shared_ptr compares addresses, not contents. The round trip
    // test has to allow for that.
    std::shared_ptr<std::vector<int>> shared;
    std::shared_ptr<Happening> happening;
    bool operator==(const Everything&) const = default;
};
FIELDS(Everything, Plain, point, place, four, turn, rect, color, curve, gradient, amount, tint, part, flags, names, triple, pair,
       byName, bySeason, maybe, never, shared, happening)

Everything Filled() {
    Everything all;
    all.truth = true;
    // The lowest value of its type, followed by the highest of the two unsigned ones, to catch a
    // range check that is off by one.
    all.small = -128;
    all.bits = 4294967295u;
    all.huge = 18446744073709551615u;
    all.number = 0.1f;
    all.precise = 1.0 / 3;
    all.text = "a: \"b\"";
    // No Season has this number, so it can't be written as a name and still must come back. The
    // key 77 below tries the same for a map.
    all.season = Season(99);
    all.point = {1, 2.5f};
    all.place = {1, 2, 3};
    all.four = {1, 2, 3, 4};
    all.turn = FromEuler({10, 20, 30});
    all.rect = {1, 2, 3, 4};
    all.color = {1, 0, 0.2f, 0.3333f};
    // An infinite tangent has to survive both text forms.
    all.curve = Curve({{0, 1, 0, Infinity}, {1, 3, -2, 0.5f}});
    all.gradient = Gradient({{{1, 0, 0}, 0}, {{0, 0, 1}, 0.7f}}, {{0.5f, 0.1f}});
    all.amount = MinMaxCurve(Curve::Linear(), Curve::EaseInOut());
    all.tint = MinMaxGradient(Color{1, 0, 0, 1}, Color{0, 1, 0, 1});
    all.part = {2, {{3, {}}, {4, {{5, {}}}}}};
    all.flags = {true, false, true};
    all.names = {"", "x"};
    all.triple = {7, 8, 9};
    all.pair[1] = 6;
    // Added against the alphabet, so a map that gets sorted on the way would be noticed.
    all.byName["second"] = 2;
    all.byName["first"] = 1;
    all.bySeason[Season::WINTER].count = 6;
    all.bySeason[Season(77)].count = 7;
    // An empty text is not the same as no text, and the empty list below is not the same as a null
    // pointer.
    all.maybe = "";
    all.shared = std::make_shared<std::vector<int>>();
    return all;
}

Data Yaml(std::string_view text) {
    Problems problems;
    std::optional<Data> data = ParseYaml(text, "test.yaml", problems);
    EXPECT_TRUE(data) << problems.Lines()[0];
    return data.value_or(Data());
}

} // namespace

TEST(FieldData, EveryKindOfFieldComesBack) {
    const Everything all = Filled();
    for (DataForm form : {DataForm::Readable, DataForm::Explicit}) {
        Data written = WriteFields(all, form);
        Problems problems;
        Data read = form == DataForm::Readable ? Yaml(ToYaml(written)) : *ParseJson(ToJson(written), "", problems);
        Everything copy;
        // The written value is empty, so reading has to clear this 3 and not just skip the field.
        copy.never = 3;
        ReadFields(read, copy, &problems);
        EXPECT_TRUE(problems.IsEmpty()) << problems.Lines()[0];
        ASSERT_TRUE(copy.shared);
        EXPECT_TRUE(copy.shared->empty());
        // Reading made a list of its own, which was just found to be empty. With the pointer made
        // equal, the comparison of the whole struct can succeed.
        copy.shared = all.shared;
        EXPECT_EQ(copy.triple, all.triple);
        // Compared as text first, since that shows which field differs when the check fails.
        EXPECT_EQ(ToJson(WriteFields(copy, form)), ToJson(written));
        EXPECT_TRUE(copy == all) << ToYaml(written);
    }
}

TEST(FieldData, ExplicitFormIsTheOneOfRecords) {
    Explosion explosion;
    // Neither the name of the type nor that of its base is written, only the fields.
    EXPECT_EQ(ToJson(WriteFields(explosion, DataForm::Explicit)), R"({"duration":2,"radius":1})");
    Season season = Season::WINTER;
    EXPECT_EQ(ToJson(WriteValue(FieldTypeOf<Season>(), &season, DataForm::Explicit)), "6");
    Vec2 point{1, 0.1f};
    EXPECT_EQ(ToJson(WriteValue(FieldTypeOf<Vec2>(), &point, DataForm::Explicit)), R"({"x":1,"y":0.1})");
    Color color{1, 0.5f, 0, 1};
    EXPECT_EQ(ToJson(WriteValue(FieldTypeOf<Color>(), &color, DataForm::Explicit)), R"({"r":1,"g":0.5,"b":0,"a":1})");
}

TEST(FieldData, ShortFormsMeanTheSameAsLongOnes) {
    Everything all;
    Problems problems;
    ReadFields(Yaml(R"(
color: "#F00"
turn: [0, 0, 90]
place: [5, 6]
curve: [[0, 0], [2, 4]]
gradient: ["#FFF", "#FFFFFF00"]
amount: [3, 5]
tint: {min: "#000000", max: "#FFFFFF"}
season: SUMMER
happening: {Explosion: {radius: 3}}
pair: [9]
)"), all, &problems);
    EXPECT_TRUE(problems.IsEmpty()) << problems.Lines()[0];
    EXPECT_EQ(all.color, (Color{1, 0, 0, 1}));
    EXPECT_EQ(all.turn, FromEuler({0, 0, 90}));
    EXPECT_EQ(all.place, Vec3(5, 6, 0));
    // The keys are joined by a straight line from 0 to 4 over 2 seconds, so 0.5 gives 1.
    EXPECT_FLOAT_EQ(all.curve.Evaluate(0.5f), 1);
    // Alpha falls from 1 to 0 along the gradient, so a quarter of the way leaves 0.75.
    EXPECT_FLOAT_EQ(all.gradient.Evaluate(0.25f).a, 0.75f);
    EXPECT_EQ(all.amount, MinMaxCurve(3, 5));
    EXPECT_EQ(all.tint.Evaluate(0, 1), Color());
    EXPECT_EQ(all.season, Season::SUMMER);
    // A list that is too short sets only the entries it has, so the second keeps its default of 5.
    EXPECT_EQ(all.pair[1], 5);
    auto* explosion = dynamic_cast<Explosion*>(all.happening.get());
    ASSERT_TRUE(explosion);
    EXPECT_EQ(explosion->radius, 3);

    // Read into the same object on purpose: the plain Happening has to replace the Explosion from
    // above.
    ReadFields(Yaml("curve: {ease: [[0, 0], [1, 2]]}\namount: ease\ntint: [\"#000\", \"#FFF\"]\nhappening: Happening"), all, &problems);
    EXPECT_TRUE(problems.IsEmpty()) << problems.Lines()[0];
    // Easing follows 3t² - 2t³, which at 0.25 is 0.1875 - 0.03125 = 0.15625. The curve rises to 2,
    // hence the factor.
    EXPECT_FLOAT_EQ(all.curve.Evaluate(0.25f), 2 * 0.15625f);
    EXPECT_FLOAT_EQ(all.amount.Evaluate(0.25f, 0), 0.15625f);
    // A list of two colours is a gradient over time, while {min: …, max: …} above gives two
    // colours to choose between by the second argument.
    EXPECT_FLOAT_EQ(all.tint.Evaluate(0.5f, 0).g, 0.5f);
    EXPECT_FALSE(dynamic_cast<Explosion*>(all.happening.get()));
}

TEST(FieldData, WrongValuesAreReportedAndKeepTheDefault) {
    struct Case { const char* text; const char* message; };
    // Each text holds one mistake and must give one message. A near miss is answered with the name
    // that was probably meant, and a name like no other with the list of choices. In the last case
    // the message names the inner type and its own line.
    for (const Case& bad : {
             Case{"trutH: true", "test.yaml:1: Everything: there is no field \"trutH\"; is \"truth\" meant?"},
             {"\nsmall: 128", "test.yaml:2: Everything.small: 128 is out of the range from -128 to 127"},
             {"bits: -1", "Everything.bits: -1 is out of the range from 0 to 4294967295"},
             {"small: 1.5", "a whole number is expected, not 1.5"},
             {"number: fast", "a number is expected, not \"fast\""},
             {"text: 12", "a text is expected, not 12; put it in quotes"},
             {"season: SUMER", "no Season is called \"SUMER\"; is \"SUMMER\" meant?"},
             {"season: x", "\"x\"; there is SPRING, SUMMER, WINTER"},
             {"place: [1]", "[x, y, z] is expected, not a list"},
             {"point: {x: 1, z: 2}", "[x, y] is expected, not a map"},
             {"color: \"#12\"", "a colour like \"#FF8000\" is expected, not \"#12\""},
             {"triple: [1, 2, 3, 4]", "the list has 4 entries, and 3 is the most"},
             {"names: x", "a list is expected, not \"x\""},
             {"byName: [1]", "a map is expected"},
             {"bySeason: {AUTUMN: {count: 1}}", "no Season is called \"AUTUMN\""},
             {"part: 3", "its fields are expected, {name: value, …}, not 3"},
             {"part:\n  parts:\n    - cuont: 2", "test.yaml:3: Part: there is no field \"cuont\"; is \"count\" meant?"}}) {
        Everything all;
        Problems problems;
        ReadFields(Yaml(bad.text), all, &problems);
        ASSERT_EQ(problems.Lines().size(), 1u) << bad.text;
        EXPECT_NE(problems.Lines()[0].find(bad.message), std::string::npos) << problems.Lines()[0];
        // The same text is read again without Problems, to show that this neither fails nor
        // changes these fields.
        Everything untouched;
        ReadFields(Yaml(bad.text), untouched);      // without Problems, as in the game, wrong values are skipped
        EXPECT_EQ(untouched.small, 0);
        EXPECT_EQ(untouched.season, Season::SPRING);
        EXPECT_EQ(untouched.place, Vec3(0));
    }
}

namespace {

// value is not in FIELDS, so it travels only inside stored: one hook packs it before writing, the
// other unpacks it after reading.
struct Hooked {
    explicit Hooked(int value = 0) : value(value) {}

    std::string stored;
    int value;
    std::vector<Hooked> inner;
    // Shared by all objects, so a test has to clear it before it reads.
    static inline std::string order;

    void OnBeforeSerialize() { stored = "value " + std::to_string(value); }
    void OnAfterDeserialize() {
        order += stored + ";";
        // Skips the 6 characters of "value ", so both hooks must agree on that prefix.
        value = std::atoi(stored.c_str() + 6);
    }
};
FIELDS(Hooked, void, stored, inner)

} // namespace

TEST(FieldData, HooksRunBeforeWritingAndAfterAllIsRead) {
    Hooked hooked(3);
    hooked.inner = {Hooked(4), Hooked(5)};
    Hooked copy;
    Hooked::order.clear();
    ReadFields(WriteFields(hooked), copy);
    // The inner objects come first, so the hook of an outer one finds its contents finished.
    EXPECT_EQ(Hooked::order, "value 4;value 5;value 3;");
    EXPECT_EQ(copy.inner[1].value, 5);
}
