/*
 * Packs a few assets into a bundle, opens it again and checks what can be loaded, both through the
 * bundle itself and through the global Assets. A healthy bundle is tried first, then one file
 * opened twice, then bytes that were cut or altered. The tests share the bytes from UnitBundle, so
 * a changed entry there also changes the counts they expect.
 */
#include "engine/content/Bundle.h"

#include "engine/base/Files.h"
#include "engine/base/Static.h"
#include "engine/content/AssetKind.h"
#include "engine/content/Assets.h"
#include "engine/content/BundleFile.h"
#include "engine/object/Fields.h"
#include "support/SceneTest.h"

using namespace engine;

namespace {

struct Unit : Asset {
    int health = 1;
    Ref<Unit> rival;
};
struct Boss : Unit {};
FIELDS(Unit, Asset, health, rival)
FIELDS(Boss, Unit)

struct Recording : Asset {
    float volume = 1;
    std::string samples;
    bool Read(AssetSource& source) {
        // The bytes are moved out of the source, so the checks below must look at samples instead.
        samples = std::move(source.bytes);
        if (samples == "noise") LogError(source.path, " is noise");
        return samples != "noise";
    }
};
FIELDS(Recording, Asset, volume)
ASSET_KIND(Recording, &Recording::Read, ".rec")

std::string UnitBundle() {
    BundleWriter writer;
    // Crow and Owl name each other as rivals, so loading has to cope with a circle. Unit has no
    // field "added later", and that must pass without a log line.
    writer.Add("Units/Crow.asset", "g1", "Unit", Data::Map{{"health", 5}, {"rival", "Units/Owl.asset"}, {"added later", 1}}, "");
    writer.Add("Units/Owl.asset", "g2", "Boss", Data::Map{{"rival", "Units/Crow.asset"}}, "");
    writer.Add("Sounds/Caw.rec", "", "Recording", Data::Map{{"volume", 0.5f}}, "caw");
    writer.Add("Sounds/Noise.rec", "", "Recording", {}, "noise");
    writer.Add("Other.asset", "", "Unknown", {}, "");
    return writer.Finish();
}

class BundleTest : public SceneTest {
protected:
    ~BundleTest() override { ResetStatics(); }
};

} // namespace

TEST_F(BundleTest, GivesAssetsByTypeAndPath) {
    Bundle* bundle = Bundle::OpenBytes(UnitBundle(), "units");
    ASSERT_TRUE(bundle);
    EXPECT_TRUE(bundle->Contains("Units/Crow.asset"));
    Unit* crow = bundle->Load<Unit>("Units/Crow.asset");
    ASSERT_TRUE(crow);
    EXPECT_EQ(crow->health, 5);
    EXPECT_EQ(crow->guid, "g1");
    EXPECT_EQ(crow->rival->rival.Get(), crow);
    EXPECT_EQ(Assets::Load<Unit>("Units/Crow.asset"), crow);
    EXPECT_EQ(bundle->Load<Recording>("Sounds/Caw.rec")->samples, "caw");
    EXPECT_EQ(bundle->Load<Recording>("Sounds/Caw.rec")->volume, 0.5f);
    // Owl is a Boss and thus also a Unit, so it is counted in both lists.
    EXPECT_EQ(bundle->LoadAll<Unit>("Units/").size(), 2u);
    EXPECT_EQ(bundle->LoadAll<Boss>("Units/").size(), 1u);
    EXPECT_EQ(log.Lines().size(), 0u);

    EXPECT_FALSE(bundle->Load<Boss>("Units/Crow.asset"));
    EXPECT_FALSE(Assets::Load<Unit>("Units/crow.asset"));
    EXPECT_FALSE(bundle->Load<Recording>("Sounds/Noise.rec"));
    EXPECT_FALSE(bundle->Load<Recording>("Sounds/Noise.rec"));
    EXPECT_FALSE(bundle->Load<Asset>("Other.asset"));
    EXPECT_EQ(log.Count(LogLevel::Error), 2);       // each fault is told once
}

TEST_F(BundleTest, TheSameFileTwiceGivesOwnAssetsAndClosingDecidesTheirFate) {
    std::string file = testing::TempDir() + "/units";
    ASSERT_TRUE(WriteFileWhole(file, UnitBundle()));
    Bundle* first = Bundle::Open(file);
    Bundle* second = Bundle::Open(file);
    ASSERT_TRUE(first && second);
    // Held as Ref, because the checks after closing ask whether the assets still exist.
    Ref<Unit> crow = first->Load<Unit>("Units/Crow.asset");
    Ref<Unit> other = second->Load<Unit>("Units/Crow.asset");
    EXPECT_NE(crow, other);
    // Closing with false leaves loaded assets alive, with true it destroys them. Either way their
    // paths can no longer be found.
    first->Close(false);
    second->Close(true);
    EXPECT_TRUE(crow);
    EXPECT_FALSE(other);
    EXPECT_FALSE(Assets::Load<Unit>("Units/Crow.asset"));
}

TEST_F(BundleTest, CutAlteredAndForeignFilesGiveNone) {
    const std::string whole = UnitBundle();
    EXPECT_FALSE(Bundle::Open("/nowhere/units"));
    for (std::size_t size = 0; size < whole.size(); ++size) EXPECT_FALSE(Bundle::OpenBytes(whole.substr(0, size), "cut"));
    for (std::size_t at = 0; at < whole.size(); ++at) {
        std::string changed = whole;
        changed[at] ^= 0x55;
        Bundle* bundle = Bundle::OpenBytes(changed, "altered");
        // Some damage makes the whole bundle unreadable, which is allowed. Otherwise Crow, Owl and
        // Caw are the loadable ones, so losing one of them leaves at least 2.
        if (!bundle) continue;
        // Only one asset was damaged. The others can still be loaded.
        EXPECT_GE(bundle->LoadAll<Unit>().size() + bundle->LoadAll<Recording>().size(), 2u) << at;
        bundle->Close(true);
    }
    EXPECT_GT(log.Count(LogLevel::Error), 0);
}
