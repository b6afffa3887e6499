/*
 * Writes a test's assets below a temporary folder and runs the content builder on them, from its
 * assets folder into its out folder. The folder is removed before and after a test, so that no
 * files are left over.
 */
#pragma once

#include "engine/base/Files.h"
#include "engine/base/Static.h"
#include "packer/Builder.h"
#include "support/SceneTest.h"

#include <map>

#include <unistd.h>

/// Builds content from a test's own assets.
class AssetsTest : public SceneTest {
protected:
    AssetsTest() { engine::RemovePath(folder); }
    ~AssetsTest() override {
        engine::ResetStatics();
        engine::RemovePath(folder);
    }

    void Put(const std::string& name, const std::string& text) const { engine::WriteFileWhole(folder + "/assets/" + name, text); }
    void Put(const std::map<std::string, std::string>& assets) const {
        for (const auto& [name, text] : assets) Put(name, text);
    }
    packer::Build Run() const {
        packer::Build build(folder + "/assets", folder + "/out");
        build.Run();
        return build;
    }

    // The process number keeps test programs that run side by side apart.
    const std::string folder = testing::TempDir() + "/assets_" + std::to_string(getpid());
};
