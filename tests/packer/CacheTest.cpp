/*
 * Checks that results of costly work are kept in a cache folder, shared between checkouts, made
 * anew only when their sources change, and trimmed by age. Build() packs a checkout and tells how
 * many entries the cache gained, which is how the tests see what was made again. One test uses the
 * cache directly from several threads, and another follows built sounds through loading and
 * release.
 */
#include "packer/Cache.h"

#include "packer/Builder.h"

#include "engine/base/Files.h"
#include "engine/content/Assets.h"
#include "engine/content/Bundle.h"
#include "engine/content/Holdings.h"
#include "engine/draw/Sprite.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioSource.h"
#include "support/SceneTest.h"

#include <map>
#include <thread>

namespace {

namespace fs = std::filesystem;

class CacheTest : public SceneTest {
protected:
    // Clears what an interrupted run may have left, as old entries would spoil the counts.
    CacheTest() { fs::remove_all(folder); }
    ~CacheTest() override { fs::remove_all(folder); }

    void Put(const std::string& name, const std::string& text) { engine::WriteFileWhole((folder / name).string(), text); }
    static std::string Svg(const std::string& shapes) {
        return "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 20 20'>" + shapes + "</svg>";
    }
    // A gradient with a single stop is one even color, so the place where a pixel is read does not
    // matter.
    static std::string Paint(const std::string& color) {
        return Svg("<linearGradient id='p'><stop stop-color='" + color + "'/></linearGradient>");
    }
    // The ship uses the hull, and the hull uses the paint, each from another file. A change of the
    // paint must therefore be noticed through two steps.
    void PutAssets(const std::string& checkout) {
        const std::map<std::string, std::string> files = {
            {"bundles.yaml", "packages: [{name: Base, folder: base, path: Assets}]\nbundles: {\"*\": all}"},
            {"art/parts/paint.svg", Paint("#f00")},
            {"art/parts/hull.svg", Svg("<rect id='hull' width='20' height='20' fill='url(paint.svg#p)'/>")},
            {"art/boss/art.yaml", ""},
            {"art/boss/ship.svg", Svg("<use href='../parts/hull.svg#hull'/>")},
            {"art/land/art.yaml", ""},
            {"art/land/grass.svg", Svg("<rect width='20' height='20' fill='#0f0'/>")},
            {"sounds/tick.yaml", "layers: [{noise: white, decay: 0.01}]"},
            {"sounds/tock.yaml", "layers: [{noise: white, decay: 0.02}]"},
        };
        for (const auto& [name, text] : files) Put(checkout + "/" + name, text);
    }
    /// Builds this checkout, and returns how many results had to be made.
    std::ptrdiff_t Build(const std::string& checkout) {
        // Only new entries count, so the difference is the number of results that were not yet in
        // the cache.
        const std::ptrdiff_t before = Kept();
        packer::Build build(folder / checkout, folder / "out", folder / "cache");
        build.Run();
        for (const std::string& problem : build.problems.Lines()) ADD_FAILURE() << problem;
        // All checkouts build into the same out folder, so the bundle of the build before is
        // closed before the new one is opened.
        if (bundle) bundle->Close(true);
        bundle = engine::Bundle::Open((folder / "out/AssetBundles/Base/base_all").string());
        return Kept() - before;
    }
    std::ptrdiff_t Kept() {
        // Before the first build there is no cache folder. With the error code the iterator is
        // then at its end and the count is 0, where it would otherwise throw.
        std::error_code absent;
        return std::distance(fs::directory_iterator(folder / "cache", absent), {});
    }
    engine::Pixel ColorOf(const std::string& name) {
        const auto* sprite = bundle->Load<engine::Sprite>("Assets/Art/" + name + ".sprite");
        // Sprites can share a texture, so the pixel is taken relative to the sprite's own
        // rectangle.
        return sprite->texture->ReadPixels(int(sprite->rect.x) + 10, int(sprite->rect.y) + 10, 1, 1).At(0, 0);
    }

    fs::path folder = fs::path(engine::DataFolder()) / "cache_test";
    engine::Bundle* bundle = nullptr;
};

TEST_F(CacheTest, CheckoutsShareWhatWasMadeAndAChangeMakesOnlyItsOwnFolderAgain) {
    PutAssets("one");
    PutAssets("two");
    // The six are ship and grass, the folders boss and land, and the sounds tick and tock.
    EXPECT_EQ(Build("one"), 6) << "two each of drawings, folders of them and sounds";
    // The same content under another path must find the same entries, so paths may not count.
    EXPECT_EQ(Build("two"), 0);
    EXPECT_EQ(ColorOf("boss/ship"), (engine::Pixel{255, 0, 0, 255}));

    Put("two/art/parts/paint.svg", Paint("#00f"));
    EXPECT_EQ(Build("two"), 2) << "the ship, whose hull uses the paint, and the ship's folder";
    EXPECT_EQ(ColorOf("boss/ship"), (engine::Pixel{0, 0, 255, 255}));
    EXPECT_EQ(ColorOf("land/grass"), (engine::Pixel{0, 255, 0, 255}));

    // The pivot concerns the folder and not the drawing, so only the folder's result is made
    // again.
    Put("two/art/land/art.yaml", "pivot: [0, 0]");
    EXPECT_EQ(Build("two"), 1) << "nothing is drawn again";
    EXPECT_EQ(bundle->Load<engine::Sprite>("Assets/Art/land/grass.sprite")->pivot, engine::Vec2(0, 0));
}

// Each thread has a Cache object of its own, so they can agree only through the folder.
TEST_F(CacheTest, BuildersSideBySideMakeAThingOnceAndTheOldestGoFirst) {
    const auto digest = [](const char* name) { return packer::Digest().Add(name).Text(); };
    std::atomic<int> made = 0;
    std::vector<std::jthread> builders;
    for (int i = 0; i < 4; ++i)
        builders.emplace_back([&] {
            const auto make = [&](bool&) { return ++made, std::string(1 << 20, 'x'); };
            EXPECT_EQ(packer::Cache(folder).GetOrMake(digest("old"), make).size(), 1u << 20);
        });
    // Destroying the threads joins them, so the count is final when it is read.
    builders.clear();
    EXPECT_EQ(made, 1);

    packer::Cache cache(folder);
    // A result marked as not good is handed to the caller but not kept.
    cache.GetOrMake(digest("faulty"), [](bool& isGood) { return isGood = false, "half"; });
    EXPECT_FALSE(cache.Get(digest("faulty")));

    cache.Put(digest("used"), std::string(1 << 20, 'y'));
    Put("notes.txt", "not the cache's");
    // Makes all files equally old, so that only the Get() below sets one apart.
    for (const fs::directory_entry& entry : fs::directory_iterator(folder))
        fs::last_write_time(entry, fs::file_time_type::clock::now() - std::chrono::hours(1));
    // Reading an entry makes it young again, which saves it from Trim().
    cache.Get(digest("used"));
    // Leaves room for one entry of a mebibyte and a little more, but not for two.
    cache.Trim((1 << 20) + 40);
    EXPECT_FALSE(cache.Get(digest("old")));
    EXPECT_TRUE(cache.Get(digest("used")));
    EXPECT_TRUE(fs::exists(folder / "notes.txt"));
}

// A source in the scene wants tick, and nothing wants tock.
TEST_F(CacheTest, BuiltSoundsAreHeldOnlyWhileSomebodyWantsThem) {
    using State = engine::AudioClip::LoadState;
    PutAssets("one");
    Build("one");
    auto* named = bundle->Load<engine::AudioClip>("Assets/Sounds/tick.wav");
    auto* other = bundle->Load<engine::AudioClip>("Assets/Sounds/tock.wav");
    Make<engine::AudioSource>()->clip = named;
    for (engine::AudioClip* clip : {named, other}) clip->LoadData();
    Step();
    // The first call spares what was asked for since the last one; only the second lets tock go.
    engine::Holdings::FitToScenes();
    EXPECT_EQ(other->State(), State::Loaded) << "it was asked for in this load";

    engine::Holdings::FitToScenes();
    EXPECT_EQ(named->State(), State::Loaded);
    EXPECT_EQ(other->State(), State::Unloaded);
    EXPECT_GT(other->Length(), 0);
    // The length and the packed sound must stay within reach after the data is released and the
    // bundle closed.
    bundle->Close(false);
    EXPECT_TRUE(other->Packed()) << "it is read again";
}

} // namespace
