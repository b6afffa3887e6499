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

/// A content folder of its own, with bundles as the builder writes them. All three contents are there: the aircraft pack
/// counts as installed while its folder has something in it.
class ContentTest : public SceneTest {
protected:
    ContentTest();
    ~ContentTest() override;

    struct File {
        std::vector<std::string> assets;        // ".asset" gives a Note with its bundle as text, ".loud.asset" a LoudNote
        std::vector<std::string> dependencies = {};
    };
    /// Writes these bundles and their index. The first word of a bundle's name tells its content.
    void WriteBundles(const std::map<std::string, File>& bundles);
    std::string FolderOf(const std::string& bundle) const;

    /// Runs a routine on an object of its own.
    engine::RoutineHandle Run(engine::Routine routine);

    Vask::AssetBundleManager& Manager();
    /// Returns how many bundles the engine has open.
    static int CountOpen();

    const std::filesystem::path folder;
};
