/*
 * Writes bundles and their manifest into a temporary folder and makes that folder the game's
 * content. OpenResources goes one step further and loads them, so a test can run on a handful of
 * resources of its own.
 */
#include "support/game/TestResources.h"

#include "content/AssetBundleManager.h"
#include "engine/base/Files.h"
#include "engine/content/BundleFile.h"

#include <gtest/gtest.h>

using engine::Data;

static Data WriteBundle(const std::string& folder, const TestBundle& bundle) {
    engine::BundleWriter writer;
    Data assets = Data::EmptyList(), guids = Data::EmptyList();
    for (const TestResource& resource : bundle.resources) {
        // "Menu.scene" becomes "Assets/Menu.scene", while "Planes/Dart" becomes
        // "Assets/Resource/Planes/Dart". The guid below is the path without this prefix.
        const std::string path = (resource.path.ends_with(".scene") ? "Assets/" : "Assets/Resource/") + resource.path;
        writer.Add(path, "", resource.type, resource.data, "");
        assets.Add(path);
        guids.Add(resource.path);
    }
    engine::CreateFolder(folder);
    engine::WriteFileWhole(engine::JoinPath(folder, bundle.name), writer.Finish());
    // The two lists run in parallel: the guid at an index belongs to the asset at the same index.
    return Data::Map{{"Assets", assets}, {"Guids", guids}};
}

void WriteContent(const std::vector<TestBundle>& bundles) {
    const std::string folder = testing::TempDir() + "core_test";
    const std::string bundleFolder = folder + "/AssetBundles";
    Data manifests = Data::Map{
        {"axiscampaign_assets_resources", WriteBundle(bundleFolder + "/AxisCampaign", {"axiscampaign_assets_resources", {}})}};
    // Bundles are filed under their names, so each needs a name of its own.
    for (const TestBundle& bundle : bundles) manifests.Set(bundle.name, WriteBundle(bundleFolder + "/BaseGame", bundle));
    engine::WriteFileWhole(bundleFolder + "/BundleContent.yaml", engine::ToYaml(Data::Map{{"manifests", manifests}}));
    // The folder is set last, when the bundles and the manifest are complete.
    engine::SetContentFolder(folder);
}

void OpenResources(const std::vector<TestResource>& resources) {
    WriteContent({{"basegame_assets_resources", resources}});
    engine::SceneObject::Make("Content")->Add<Vask::AssetBundleManager>()->LoadResourceBundles();
}
