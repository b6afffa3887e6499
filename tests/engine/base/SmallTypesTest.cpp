/*
 * Covers the small helpers: text hash, ordered map, block counter, text formatting, log capture,
 * resettable statics and the application's dealings with the system. The map is checked against a
 * plain list that gets the same changes, the others mostly against tables. Log lines serve as
 * evidence in the application tests, where a LogCapture shows what was opened or what went wrong.
 * Tests that change statics or the environment put them back at their end.
 */
#include "engine/base/Application.h"
#include "engine/base/BlockCount.h"
#include "engine/base/Files.h"
#include "engine/base/Hash.h"
#include "engine/base/Log.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Random.h"
#include "engine/base/Static.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <memory>
#include <optional>
#include <string>
#include <thread>
#include <vector>

using namespace engine;

static_assert(Hash("") == 0);
// Each step multiplies by 31 and adds the next character: 68, 2209, 68576, 2125956.
static_assert(Hash("Dead") == 2125956);
// Written as a difference because 2147483648 alone is no int.
static_assert(Hash("polygenelubricants") == -2147483647 - 1, "wraps in 32 bits");

TEST(OrderedMap, BehavesLikeAListWithLookUp) {
    OrderedMap<std::string, int> map;
    std::vector<std::pair<std::string, int>> list;
    Random random(5);
    for (int i = 0; i < 5000; ++i) {
        // Only 200 keys for 5000 rounds, so keys are often overwritten, erased and added again.
        std::string key = std::to_string(random.Int(0, 200));
        auto known = std::find_if(list.begin(), list.end(), [&](auto& entry) { return entry.first == key; });
        if (random.Int(0, 2)) {
            if (known == list.end()) list.emplace_back(key, i);
            else known->second = i;
            // Like the list, the map keeps the place of a known key and puts a new one, or one
            // that was erased before, at the end.
            map[key] = i;
        } else {
            ASSERT_EQ(map.Erase(key), known != list.end());
            if (known != list.end()) list.erase(known);
        }
        ASSERT_EQ(map.Size(), list.size());
    }
    auto walk = [](const auto& m) {
        std::vector<std::pair<std::string, int>> entries;
        for (auto& [key, value] : m) entries.emplace_back(key, value);
        return entries;
    };
    EXPECT_EQ(walk(map), list);
    for (auto& [key, value] : list) EXPECT_EQ(*map.Find(key), value);

    OrderedMap copy = map;
    EXPECT_EQ(copy, map);
    // Would damage the original if the copy's look-up still pointed to the original's entries.
    copy.Erase(list[0].first);
    EXPECT_EQ(walk(map), list) << "copies are on their own";
    // Erase returns the entry after the erased one, so the loop steps forward only when it keeps
    // an entry.
    for (auto at = map.begin(); at != map.end();) at = at->second % 2 ? map.Erase(at) : ++at;
    std::erase_if(list, [](auto& entry) { return entry.second % 2; });
    EXPECT_EQ(walk(std::move(map)), list);
}

TEST(OrderedMap, EntriesStayWhereTheyAre) {
    OrderedMap<int, std::unique_ptr<int>> map;
    // This reference is held while 98 more entries come in, and is then written through. Storage
    // that moves its entries as it grows would leave it dangling.
    auto& first = map[1];
    for (int i = 2; i < 100; ++i) map[i] = std::make_unique<int>(i);
    first = std::make_unique<int>(1);
    map.Erase(2);
    EXPECT_EQ(**map.Find(1), 1);
    EXPECT_EQ(map.Find(2), nullptr);
}

TEST(BlockCount, NeverFallsBelowZero) {
    BlockCount count;
    // If this went to -1, the Add after it would reach just 0 and block nothing.
    count.Release();
    count.Add();
    EXPECT_TRUE(count.Blocked());
    count.Release();
    EXPECT_FALSE(count.Blocked());
}

TEST(BlockCount, ABlockEndsOnceAndWithItsHolder) {
    auto count = std::make_unique<BlockCount>();
    std::vector<Block> blocks;
    // A moved block must hand its hold over, or destroying the old one would lower the count.
    for (int i = 0; i < 5; ++i) blocks.emplace_back(*count);  // the growing list moves its blocks to new memory
    EXPECT_EQ(count->Count(), 5);
    blocks[1].Release();
    // The second release does nothing, so the count is 4 here and 3 once the first block is
    // erased.
    blocks[1].Release();
    blocks.erase(blocks.begin());
    EXPECT_EQ(count->Count(), 3);
    // Assigning over a block releases what it held before.
    blocks[3] = Block();
    EXPECT_EQ(count->Count(), 2);

    count->Reset();
    EXPECT_FALSE(blocks[1].Holds());
    // A new hold that does not belong to the old blocks: if they still released, clearing them
    // would take it away.
    count->Add();
    blocks.clear();
    EXPECT_EQ(count->Count(), 1) << "after a reset, the old blocks release nothing";

    // Outlives its counter, so it must learn of the counter's end and not reach into freed memory
    // later.
    Block survivor(*count);
    count.reset();
    EXPECT_FALSE(survivor.Holds());
}

TEST(Text, WritesValuesForPeople) {
    // Numbers are written without exponent or needless zeros, minus zero loses its sign, and an
    // int8_t is a number rather than a character.
    struct { std::string text; const char* expected; } cases[] = {
        {ToText("wave ", 3, '/', size_t(12)), "wave 3/12"},
        {ToText(2.0f, " ", 0.1f, " ", -0.0f, " ", 100000.0f, " ", 1e10), "2 0.1 0 100000 10000000000"},
        {ToText(0.1, " ", -1.5, " ", 1e-7f), "0.1 -1.5 0.0000001"},
        {ToText(true, std::string(" and "), std::string_view("no "), static_cast<const char*>(nullptr)), "true and no none"},
        {ToText(int8_t(-5), " ", uint64_t(-1)), "-5 18446744073709551615"}};
    for (auto& c : cases) EXPECT_EQ(c.text, c.expected);
    // Without an exponent this value has more than 300 zeros behind the point, so a short fixed
    // buffer would not do.
    EXPECT_GT(ToText(1e-320).size(), 300u);
}

TEST(Text, FormatFillsInPlaces) {
    // Zeros in a pattern are the least digits on either side of the point: 3.14159 with 00.000
    // gives 03.142. Halves go away from zero, so 2.5 becomes 3, unlike RoundHalfEven. A place
    // without a matching argument stays as written, and an unusable pattern falls back to the
    // plain value.
    struct { std::string text; const char* expected; } cases[] = {
        {Format("{1} of {0}, {1}", 5, "two"), "two of 5, two"},
        {Format("{0:00}:{1:00.000}", 7, 3.14159f), "07:03.142"},
        {Format("{0:D2} {1:D2} {2:F2}", 5, 123, 2.5f), "05 123 2.50"},
        {Format("{0:0} {1:0} {2:0} {3:0.0}", 0.5f, 2.5f, -1.5, -0.01f), "1 3 -2 0.0"},
        {Format("{0:00}", -3), "-03"},
        {Format("{{{0}}} {3} {x} {", 1), "{1} {3} {x} {"},
        {Format("{0:??} {0:0.0.0} {1:00}", 1, "text"), "1 1 text"},
        {Format("} {0", 1), "} {0"}};
    for (auto& c : cases) EXPECT_EQ(c.text, c.expected);
}

TEST(Log, TheNewestCaptureGetsTheLines) {
    LogCapture outer;
    LogInfo("start");
    {
        // Takes the lines while it lives; after its scope they go to the outer capture again,
        // which never sees the error.
        LogCapture inner;
        LogError("Could not find Bundle: ", "sky", ' ', 3);
        EXPECT_EQ(inner.Lines(), (std::vector<LogLine>{{LogLevel::Error, "Could not find Bundle: sky 3"}}));
    }
    std::vector<std::thread> threads;
    for (int i = 0; i < 4; ++i)
        threads.emplace_back([] { for (int line = 0; line < 100; ++line) LogWarning("line ", line); });
    // All threads must be done before counting: 4 times 100 lines, none lost.
    for (auto& thread : threads) thread.join();
    EXPECT_EQ(outer.Count(LogLevel::Warning), 400);
    // Part of a line is enough: "tar" is found in "start".
    EXPECT_TRUE(outer.Has(LogLevel::Info, "tar"));
    EXPECT_FALSE(outer.Has(LogLevel::Error, "sky"));
}

TEST(Static, ReturnsToItsFirstValue) {
    // Cannot be copied, so a reset has to build a new one instead of copying back a stored first
    // value.
    struct Listeners {
        Listeners() = default;
        Listeners(const Listeners&) = delete;
        int count = 0;
    };
    static Static<int> number = 3;
    static Static<std::optional<std::string>> name;
    static Static<Listeners> listeners;
    // The locals are static and set up only once, so the second round sees first values only if
    // the reset restored them.
    for (int run = 0; run < 2; ++run) {
        EXPECT_EQ(number, 3);
        EXPECT_FALSE((*name).has_value());
        EXPECT_EQ(listeners->count, 0);
        ++number;
        name = "Hydra";
        ++listeners->count;
        ResetStatics();
    }
}

TEST(Application, ReadsTheLocaleOfTheSystem) {
    // LC_ALL goes before LANG, but an empty value counts as not set. Whatever follows a dot or an
    // @ is cut off, and the C and POSIX locales become en_US.
    struct { const char *all, *lang, *expected; } cases[] = {
        
        {"", "de_DE.UTF-8", "de_DE"}, {"ja_JP.eucJP", "de_DE", "ja_JP"}, {"", "fr_FR@euro", "fr_FR"},
        {"C.UTF-8", "de_DE", "en_US"}, {"", "POSIX", "en_US"}};
    std::string before[] = {std::getenv("LC_ALL") ? std::getenv("LC_ALL") : "", std::getenv("LANG") ? std::getenv("LANG") : ""};
    // By the POSIX order it stands between the two others and would hide LANG.
    unsetenv("LC_MESSAGES");
    for (auto& c : cases) {
        setenv("LC_ALL", c.all, 1);
        setenv("LANG", c.lang, 1);
        EXPECT_EQ(Application::Locale(), c.expected) << c.all << " " << c.lang;
    }
    setenv("LC_ALL", before[0].c_str(), 1);
    setenv("LANG", before[1].c_str(), 1);
}

TEST(Application, OpensWebAddressesOnly) {
    ResetStatics();
    Application::SetHeadless(true);
    LogCapture log;
    EXPECT_TRUE(Application::OpenWebAddress("https://example.org/a?b=c&d"));
    EXPECT_TRUE(log.Has(LogLevel::Info, "https://example.org/a?b=c&d"));
    // Refused are other schemes, a missing scheme, something that reads like a command line
    // option, and addresses with blanks or line breaks.
    for (const char* bad : {"", "file:///etc/passwd", "example.org", "javascript:x", "--help", "https://a b", "http://a\nb"})
        EXPECT_FALSE(Application::OpenWebAddress(bad)) << bad;

    // The blank in the folder's name shows that the path is escaped: it appears as %20 in the log.
    SetContentFolder(JoinPath(testing::TempDir(), "own page"));
    EXPECT_FALSE(Application::OpenOwnPage("Nowhere.html"));
    WriteFileWhole(JoinPath(ContentFolder(), "Page.html"), "");
    EXPECT_TRUE(Application::OpenOwnPage("Page.html"));
    EXPECT_TRUE(log.Has(LogLevel::Info, "own%20page/Page.html"));
    ResetStatics();
}

TEST(Application, QuittingCallsEverybodyOnce) {
    ResetStatics();
    LogCapture log;
    std::string calls;
    // The exception must be caught and logged for each callback by itself, or the second one would
    // never run.
    Application::AddQuitCallback([&] { calls += "a"; throw std::runtime_error("disk full"); });
    Application::AddQuitCallback([&] { calls += "b"; });
    Application::Quit();
    EXPECT_TRUE(Application::QuitRequested());
    Application::RunQuitCallbacks();
    // Running them again must call nobody, otherwise the text would be longer than "ab".
    Application::RunQuitCallbacks();
    EXPECT_EQ(calls, "ab");
    EXPECT_TRUE(log.Has(LogLevel::Error, "disk full"));
    ResetStatics();
    EXPECT_FALSE(Application::QuitRequested());
}
