/*
 * Checks how resources are found by short paths across the bundles of the base game and two
 * add-ons, and how queued loads are spread over frames. The fixture writes the bundles first, then
 * starts the Framework and loads them. A loaded note carries the name of its bundle as text, which
 * tells the tests which content supplied it. The last test covers TimeLimiter on its own, the kind
 * of limit that keeps work within a share of a frame.
 */
#include "content/ContentTest.h"

#include "content/DLCUtil.h"
#include "content/ResourceUtil.h"
#include "content/TimeLimiter.h"
#include "content/platform/Framework.h"
#include "engine/content/Loading.h"
#include "engine/draw/Material.h"
#include "engine/object/ClassInfo.h"

#include <thread>

using namespace Vask;

namespace {

class ResourceTest : public ContentTest {
protected:
    ResourceTest() {
        const std::string base = "Assets/Resource/", axis = "Assets/DLC/AxisCampaign/Resource/";
        // "Notes/One" and "Both" lie in two contents to show which is preferred, and "NotesOld"
        // begins like "Notes". A file with ".loud" in its name is loaded as a LoudNote.
        WriteBundles({
            {"basegame_assets_resources",
             {{base + "Notes/One.asset", base + "Notes/Two.loud.asset", base + "NotesOld/Three.asset",
               base + "Both.asset"}}},
            {"axiscampaign_assets_resources",
             {{axis + "Notes/Four.asset", axis + "Both.prefab", axis + "Notes/One.asset"}}},
            {"aircraftpack01_assets_resources", {{"Assets/DLC/AircraftPack01/Resource/Notes/Five.asset"}}},
        });
        Framework::Init();
        Manager().LoadResourceBundles();
    }
};

} // namespace

TEST_F(ResourceTest, AreFoundByShortPathInAllContents) {
    using namespace ResourceUtil;
    // Both the base game and the Axis campaign have this path. The base game comes first unless a
    // content is named.
    EXPECT_EQ(LoadResource<Note>("Notes/One")->text, "basegame_assets_resources");
    EXPECT_EQ(LoadResourceAsset<Note>("Notes/One", DLC::AXIS_DLC)->text, "axiscampaign_assets_resources");
    EXPECT_EQ(LoadResource<Note>("Notes/Four")->text, "axiscampaign_assets_resources");
    EXPECT_FALSE(LoadResource<Note>("Notes/Four", {}, DLC::BASE_GAME));
    EXPECT_FALSE(LoadResource<LoudNote>("Notes/One"));
    EXPECT_FALSE(LoadResourceMaterial("Notes/One"));

    EXPECT_EQ(LoadResource<engine::Asset>("Both")->path, "Assets/DLC/AxisCampaign/Resource/Both.prefab")
        << "templates come first";
    EXPECT_TRUE(LoadResourcePrefab("Both"));
    EXPECT_FALSE(LoadResourcePrefab<engine::Component>("Both"));
    // Unlike LoadResource, this passes over the template in the campaign and finds the asset of
    // the base game.
    EXPECT_EQ(LoadResourceAsset<engine::Asset>("Both")->path, "Assets/Resource/Both.asset");
    // A resource that is absent or of another type gives null and is not logged as an error.
    EXPECT_EQ(log.Count(engine::LogLevel::Error), 0);
}

TEST_F(ResourceTest, BelowAPathComeInTheOrderOfContents) {
    auto names = [](const std::vector<Note*>& notes) {
        std::string all;
        for (const Note* note : notes) all += note->Name() + " ";
        return all;
    };
    using namespace ResourceUtil;
    // The path is compared as the beginning of a text, not as a folder, so "NotesOld/Three" is
    // included. Contents follow one another, and each keeps the order of its bundle; "One" comes
    // twice because two contents have it.
    EXPECT_EQ(names(LoadAllResources<Note>("Notes")), "One Two Three Four One Five ");
    EXPECT_EQ(names(LoadAllResources<Note>("Notes/", nullptr, DLC::AXIS_DLC)), "Four One ");
    EXPECT_EQ(names(LoadAllResources<Note>("Notes", &engine::ClassInfo::Of<LoudNote>())), "Two ");
}

TEST_F(ResourceTest, TheAircraftPackCountsWhileItsFolderIsThere) {
    EXPECT_TRUE(DLCUtil::IsDLCInstalled(DLC::AIRCRAFTPACK01));
    // The bundle was loaded already, yet its resources are no longer handed out once the folder is
    // gone. Moving it back is enough to have them again, without another LoadResourceBundles().
    std::filesystem::rename(FolderOf("aircraftpack01"), folder / "elsewhere");
    Step();
    EXPECT_FALSE(DLCUtil::IsDLCInstalled(DLC::AIRCRAFTPACK01));
    EXPECT_FALSE(ResourceUtil::LoadResource<Note>("Notes/Five"));
    std::filesystem::rename(folder / "elsewhere", FolderOf("aircraftpack01"));
    Step();
    EXPECT_TRUE(ResourceUtil::LoadResource<Note>("Notes/Five"));
}

TEST_F(ResourceTest, QueuedLoadsKeepToTheirShareOfAFrame) {
    // Three loads with a limit of 2: the first frame completes two of them and leaves the third in
    // the queue. The absent resource uses up a piece as well and ends with a null result.
    ResourceUtil::AsyncLoadTimeLimit = 2;
    const auto note = ResourceUtil::LoadResourceAsync<Note>("Notes/One");
    const auto absent = ResourceUtil::LoadResourceAsync<Note>("Notes/None");
    const auto loud = ResourceUtil::LoadResourceAsync<LoudNote>("Notes/Two.loud");
    EXPECT_FALSE(note->IsDone());
    Step();
    EXPECT_TRUE(note->IsDone() && absent->IsDone());
    EXPECT_FALSE(loud->IsDone());
    EXPECT_EQ(note->Result->Name(), "One");
    EXPECT_FALSE(absent->Result);

    const engine::RoutineHandle waiting = Run(loud->Coroutine());
    Step(2);
    EXPECT_FALSE(waiting);
    EXPECT_TRUE(loud->Result);
}

TEST_F(SceneTest, ALimiterEndsItsIntervalByTheClockOrByPieces) {
    TimeLimiter limiter(3);
    // A limiter that was not started reports its limit as reached, so a loop that asks it first
    // does no work.
    EXPECT_TRUE(limiter.LimitReached());
    EXPECT_FALSE(limiter.IsRunning());
    // Counts how often work may go on before the limit. With a limit of 3 that is three times.
    auto pieces = [&] {
        int count = 0;
        while (!limiter.LimitReached()) ++count;
        return count;
    };
    limiter.StartTimer();
    EXPECT_TRUE(limiter.IsRunning());
    EXPECT_EQ(pieces(), 3);
    limiter.StartTimer(0.5f);
    EXPECT_EQ(pieces(), 1) << "however short the interval, one piece of work is done";
    limiter.StartTimer(5);
    limiter.Reset();
    EXPECT_TRUE(limiter.LimitReached());

    // From here on the clock decides instead of the number of pieces. The interval is in
    // milliseconds, so sleeping for one is enough to end it.
    engine::Loading::SetSpread(true);
    limiter.StartTimer(1);
    EXPECT_FALSE(limiter.LimitReached());
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    EXPECT_TRUE(limiter.LimitReached());

    // Disposing is final: StartTimer() does not revive the limiter. It now reports no limit, the
    // opposite of one that is merely idle.
    limiter.Dispose();
    limiter.StartTimer();
    EXPECT_TRUE(limiter.IsDisposed());
    EXPECT_FALSE(limiter.LimitReached());
}
