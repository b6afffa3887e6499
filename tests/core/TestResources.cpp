/*
 * Writes a small content folder below the test framework's temp directory and loads it. Both
 * bundles are written while the manifest map is being built, the manifests then go into one YAML
 * file, and the content folder is switched after that, so the AssetBundleManager finds finished
 * files when it loads.
 */
#include "core/TestResources.h"

#include "content/AssetBundleManager.h"
#include "engine/base/Files.h"
#include "engine/content/BundleFile.h"

#include <gtest/gtest.h>

using engine::Data;

static Data WriteBundle(const std::string& folder, const std::string& name, const std::vector<TestResource>& resources) {
    engine::BundleWriter writer;
    Data assets = Data::EmptyList(), guids = Data::EmptyList();
    for (const TestResource& resource : resources) {
        const std::string path = "Assets/Resource/" + resource.path;
        writer.Add(path, "", resource.type, resource.data, "");
        assets.Add(path);
        // The guid is the path without the prefix: "a/b" becomes asset "Assets/Resource/a/b" with
        // guid "a/b". Both lists grow in step, so their entries match by index.
        guids.Add(resource.path);
    }
    engine::CreateFolder(folder);
    engine::WriteFileWhole(engine::JoinPath(folder, name), writer.Finish());
    return Data::Map{{"Assets", assets}, {"Guids", guids}};
}

void OpenResources(const std::vector<TestResource>& resources) {
    const std::string folder = testing::TempDir() + "core_test";
    const std::string bundles = folder + "/AssetBundles";
    const Data manifests = Data::Map{
        {"basegame_assets_resources", WriteBundle(bundles + "/BaseGame", "basegame_assets_resources", resources)},
        {"axiscampaign_assets_resources", WriteBundle(bundles + "/AxisCampaign", "axiscampaign_assets_resources", {})}};
    engine::WriteFileWhole(bundles + "/BundleContent.yaml", engine::ToYaml(Data::Map{{"manifests", manifests}}));
    engine::SetContentFolder(folder);
    engine::SceneObject::Make("Content")->Add<Vask::AssetBundleManager>()->LoadResourceBundles();
}
