/*
 * Writes a bundle with one template, and a manifest that names it, into a folder of their own
 * under the data folder. Then it makes this folder the content folder and lets an asset manager
 * load the bundles. Both files must be written before the manager starts.
 */
#include "GameContent.h"

#include "content/AssetBundleManager.h"
#include "engine/base/Files.h"
#include "engine/base/Static.h"
#include "engine/content/BundleFile.h"

using engine::Data;

void OpenTemplate(const std::string& path, const Data& data) {
    engine::ResetStatics();     // another measurement may have opened other content
    const std::string folder = engine::JoinPath(engine::DataFolder(), "measured_content");
    const std::string bundle = "basegame_assets_resources", asset = "Assets/Resource/" + path + ".prefab";
    engine::BundleWriter writer;
    writer.Add(asset, "", "Template", data, "");
    engine::CreateFolder(folder + "/AssetBundles/BaseGame");
    engine::WriteFileWhole(folder + "/AssetBundles/BaseGame/" + bundle, writer.Finish());
    // The manifest pairs the asset's full name with the short path, which serves as its guid.
    const Data manifest = Data::Map{{"Assets", Data::List{asset}}, {"Guids", Data::List{path}}};
    engine::WriteFileWhole(folder + "/AssetBundles/BundleContent.yaml",
                           engine::ToYaml(Data::Map{{"manifests", Data::Map{{bundle, manifest}}}}));
    engine::SetContentFolder(folder);
    engine::SceneObject::Make("Content")->Add<Vask::AssetBundleManager>()->LoadResourceBundles();
}
