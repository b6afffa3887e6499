#pragma once

#include "content/AssetBundleManager.h"
#include "engine/object/Asset.h"
#include "support/SceneTest.h"

#include <filesystem>
#include <map>

/// A record for tests.
struct Note : engine::Asset {
    std::string text;
};
struct LoudNote : Note {};

/// A content folder for one test, with bundles as the content builder writes them. The base game and the axis campaign always
/// count as installed, the aircraft pack only while its folder has something in it.
class ContentTest : public SceneTest {
protected:
    ContentTest();
    ~ContentTest() override;

    struct File {
        std::vector<std::string> assets;        // ".asset" gives a Note with the bundle's name as text, ".loud.asset" a LoudNote
        std::vector<std::string> dependencies = {};
    };
    /// Writes these bundles and their index. A bundle's name begins with the content that it belongs to: "basegame_",
    /// "axiscampaign_" or "aircraftpack01_".
    void WriteBundles(const std::map<std::string, File>& bundles);
    std::string FolderOf(const std::string& bundle) const;

    /// Runs a routine on an object of its own.
    engine::RoutineHandle Run(engine::Routine routine);

    Vask::AssetBundleManager& Manager();
    /// Returns how many bundles the engine has open.
    static int CountOpen();

    const std::filesystem::path folder;
};
