/*
 * Damages one file at a time in a copy of the built content and checks that the search names it
 * only if the game cannot start without it.
 */
#include "content/EssentialContent.h"

#include "engine/base/Files.h"
#include "engine/base/Static.h"
#include "support/SceneTest.h"

#include <filesystem>

namespace {

using EssentialContentTest = SceneTest;

TEST_F(EssentialContentTest, NamesWhatTheGameCannotDoWithout) {
    namespace fs = std::filesystem;
    // The link names the running program on Linux, and the built content lies beside it.
    const fs::path built = fs::read_symlink("/proc/self/exe").parent_path() / "content", copy = testing::TempDir() + "essential";
    const struct {
        const char* file;
        bool isEssential;
    } rows[] = {{"builtin", true},
                {"AssetBundles/BundleContent.yaml", true},
                {"AssetBundles/BaseGame/basegame_assets_scenes", true},
                {"AssetBundles/BaseGame/basegame_assets_resources", true},
                {"AssetBundles/BaseGame/basegame_snippets_intros", false},
                {"AssetBundles/AxisCampaign/axiscampaign_assets_resources", false}};
    for (const auto& row : rows) {
        // Each file is tried twice, first absent and then cut short.
        for (const bool isMissing : {true, false}) {
            // The copy is built anew each time, so only one file is damaged at once.
            fs::remove_all(copy);
            for (const fs::directory_entry& entry : fs::recursive_directory_iterator(built)) {
                const fs::path link = copy / entry.path().lexically_relative(built);
                fs::create_directories(link.parent_path());
                if (entry.is_regular_file()) fs::create_symlink(entry, link);
            }
            const std::string path = copy / row.file;
            std::string bytes = engine::ReadFile(path).value();
            // This removes only the link. Writing without it would go through the link and damage
            // the built content itself.
            fs::remove(path);
            // Of 800 bytes, the first 100 remain.
            bytes.resize(bytes.size() / 8);
            if (!isMissing) engine::WriteFileWhole(path, bytes);
            // Forgets what the former round has loaded, so that the search reads the new copy.
            engine::ResetStatics();
            engine::SetContentFolder(copy.string());
            EXPECT_EQ(engine::PathName(Vask::FindDamagedEssential()), row.isEssential ? engine::PathName(path) : "") << row.file;
        }
    }
    fs::remove_all(copy);
}

} // namespace
