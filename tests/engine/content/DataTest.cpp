/*
 * Checks that Data survives being written and read as binary, JSON and YAML, and that bad input is
 * refused instead of being half read. EveryKind supplies one value that holds the awkward cases,
 * and both the round trip and the damage test start from it. The parsers return an optional and
 * put their complaints into Problems, so the tests look at both.
 */
#include "engine/content/Data.h"

#include "engine/base/Text.h"

#include <gtest/gtest.h>

#include <limits>

using namespace engine;

namespace {

// The message after << is evaluated only when the check fails, so Lines()[0] is not touched while
// the list is empty. After a failure a default Data lets the test go on.
Data Yaml(std::string_view text) {
    Problems problems;
    std::optional<Data> data = ParseYaml(text, "test.yaml", problems);
    EXPECT_TRUE(problems.IsEmpty()) << problems.Lines()[0];
    return data.value_or(Data());
}

Data EveryKind() {
    Data data;
    data.Set("none", nullptr);
    data.Set("truth", true);
    // This is -(2^53 + 1), which a double can't hold. A form that passes whole numbers through
    // double would bring back a neighbour.
    data.Set("whole", -9007199254740993);
    // The largest 64-bit value, too big for a signed integer.
    data.Set("unsigned", std::uint64_t(18446744073709551615u));
    data.Set("float", 0.1f);
    data.Set("double", 0.1);
    data.Set("text", "line\nand \"quote\" \\ – é 飛行機 🛩");
    // Text that would read as a number or as nothing if YAML wrote it without quotes.
    data.Set("looks like a number", "007");
    data.Set("looks like nothing", "");
    data.Set("empty list", Data::EmptyList());
    data.Set("empty map", Data::EmptyMap());
    data.Set("infinite", std::numeric_limits<double>::infinity());
    // The key "b: c" and the texts "#" and "- x" contain YAML syntax, so the writer has to quote
    // them, even deep inside lists and maps.
    data.Set("nested", Data::List{Data::List{1, 2}, Data::Map{{"deep", Data::List{Data::Map{{"a", 1}, {"b: c", "#"}}}}}, "- x"});
    return data;
}

} // namespace

TEST(Data, ComesBackFromEveryForm) {
    Data data = EveryKind();
    Problems problems;
    // Binary is checked while "float" still holds 0.1f, since this form must keep the exact value.
    EXPECT_EQ(*ParseBinary(ToBinary(data)), data);
    // Text gives a float as few digits as possible, and they are read as a double. So 0.1f comes back as 0.1, which is a slightly
    // different number, but 0.5 stays the same.
    data.Set("float", 0.5f);
    EXPECT_EQ(ToJson(*ParseJson(ToJson(data), "", problems)), ToJson(data));
    EXPECT_EQ(*ParseJson(ToJson(data), "", problems), data);
    EXPECT_EQ(Yaml(ToYaml(data)), data) << ToYaml(data);
    EXPECT_TRUE(problems.IsEmpty());
}

TEST(Data, JsonIsCompactAndInOrder) {
    Data data = Data::Map{{"z", 0.1f}, {"a", Data::List{1.0f, 1.5, -2, true, nullptr}}, {"e", Data::EmptyMap()}};
    EXPECT_EQ(ToJson(data), R"({"z":0.1,"a":[1,1.5,-2,true,null],"e":{}})");
    Problems problems;
    // A lone half of a surrogate pair does not make the parser fail. Of two equal keys the last
    // one wins here, while YAML refuses them below.
    EXPECT_EQ(ParseJson(R"( { "a" : "\u00e9\ud83d\udee9\ud800" , "b":1e3, "a": 2 } )", "", problems),
              Data(Data::Map{{"a", 2}, {"b", 1000}}));
}

TEST(Data, YamlWordsMeanWhatTheyLookLike) {
    // Only what is clearly a number or nothing is converted. So "yes", "1.2.3" and "e3" stay text,
    // and quotes keep '12' a text too.
    Data data = Yaml("a: 12\nb: '12'\nc: -.5\nd: 1e3\ne: yes\nf: ~\ng:\nh: 0x10\ni: 1.2.3\nj: .inf\nk: e3");
    const Data expected = Data::Map{{"a", 12}, {"b", "12"}, {"c", -0.5}, {"d", 1000.0}, {"e", "yes"}, {"f", nullptr}, {"g", nullptr},
                                    {"h", 16}, {"i", "1.2.3"}, {"j", std::numeric_limits<double>::infinity()}, {"k", "e3"}};
    EXPECT_EQ(data, expected) << ToYaml(data);
    EXPECT_EQ(Yaml("a: &x [1, 2]\nb: *x")["b"], (Data::List{1, 2}));
    EXPECT_EQ(Yaml("# comment\n\nlist:\n  - one\n  - two: 2")["list"].Items()[1]["two"].Place(), "test.yaml:5");
}

TEST(Data, BadTextIsRefusedWithItsLine) {
    // So many open brackets would exhaust the stack of a parser that recurses without a limit.
    std::string deep(100000, '[');
    // Each following line names the one before it ten times. The letters a to k make 11 levels, so
    // a few short lines would unfold to 10^11 entries if aliases were copied without a limit.
    std::string laughs = "a: &a [x, x, x, x, x, x, x, x, x, x]\n";
    for (char name = 'b'; name < 'l'; ++name) {
        std::string before = std::string("*") + char(name - 1);
        laughs += ToText(name, ": &", name, " [", before, ", ", before, ", ", before, ", ", before, ", ", before, ", ", before, ", ",
                         before, ", ", before, ", ", before, ", ", before, "]\n");
    }
    struct Case { std::string text, where; };
    for (const Case& bad : {Case{"a: 1\nb: [1, 2", "bad:"}, {"a: 1\nb: 2\na: 3", "bad:3:"}, {"a: &a [*a]", "bad:1:"}, {"{[1]: 2}", "bad:1:"},
                            {"a: b: c", "bad:1:"}, {deep, "bad:1:"}, {laughs, "bad:"}}) {
        Problems problems;
        EXPECT_FALSE(ParseYaml(bad.text, "bad", problems)) << bad.text.substr(0, 50);
        // The line below reads the first entry, so the test stops here if there is none.
        ASSERT_EQ(problems.Lines().size(), 1u);
        EXPECT_TRUE(problems.Lines()[0].starts_with(bad.where)) << problems.Lines()[0];
    }
    for (const char* bad : {"", "{", "{\"a\" 1}", "[1,]", "[1] 2", "\"open", "nul", "{a:1}", "\"\\x\"", "\"\\u12\"", "+"}) {
        Problems problems;
        EXPECT_FALSE(ParseJson(bad, "bad", problems)) << bad;
        EXPECT_EQ(problems.Lines().size(), 1u);
    }
    Problems problems;
    EXPECT_FALSE(ParseJson(deep, "bad", problems));
}

TEST(Data, DamagedBytesNeverCrash) {
    const std::string whole = ToBinary(EveryKind());
    for (std::size_t size = 0; size < whole.size(); ++size) EXPECT_FALSE(ParseBinary(std::string_view(whole).substr(0, size)));
    for (std::size_t at = 0; at < whole.size(); ++at)
        for (int bit = 0; bit < 8; ++bit) {
            std::string changed = whole;
            changed[at] = char(changed[at] ^ 1 << bit);
            // The result is ignored, since a flipped bit may still give valid data, such as
            // another number.
            ParseBinary(changed);
        }
}
