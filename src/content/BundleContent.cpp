/*
 * Reads the index of asset bundles once and answers lookups from it: from GUID to asset path, from
 * asset path to bundle, and from bundle to DLC. The index holds the manifests and the bundle names
 * of each DLC; Init turns these into the lookup maps and rejects an index that contradicts itself.
 * A missing or broken index is logged and replaced by an empty one, in which nothing is found.
 */
#include "content/BundleContent.h"

#include "content/DLCUtil.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Static.h"
#include "engine/content/FieldData.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(BundleManifest, void, ManifestPath, CRC, Assets, Guids, Dependencies)
FIELDS(BundleContent, void, dlcToBundleMapping, manifests)

namespace {

engine::Static<std::optional<BundleContent>> instance;

template<class Map>
const typename Map::mapped_type* Find(const Map& map, const std::string& key) {
    auto found = map.find(key);
    return found == map.end() ? nullptr : &found->second;
}

/// Returns nothing, and logs why, if the text is no YAML.
std::optional<engine::Data> ReadYaml(std::string_view text, std::string_view file) {
    engine::Problems problems;
    std::optional<engine::Data> data = engine::ParseYaml(text, file, problems);
    if (!data) problems.Log();
    return data;
}

} // namespace

std::optional<BundleManifest> BundleManifest::LoadManifest(const std::string& path) {
    std::optional<std::string> text = engine::ReadFile(path);
    std::optional<engine::Data> data = text ? ReadYaml(*text, path) : std::nullopt;
    if (!data) return std::nullopt;
    BundleManifest manifest;
    engine::ReadFields(*data, manifest);
    // Has to follow ReadFields, which can fill this field from the file.
    manifest.ManifestPath = path;
    return manifest;
}

std::string BundleContent::IndexFile() { return DLCUtil::StreamingAssetsPath() + "/AssetBundles/BundleContent.yaml"; }

const BundleContent& BundleContent::Instance() {
    std::optional<BundleContent>& content = instance;
    if (content) return *content;
    const std::string file = IndexFile();
    std::optional<std::string> text = engine::ReadFile(file);
    if (text) content = Read(*text, file);
    else engine::LogError("There is no index of bundles at ", file);
    // Keeps an empty index after a failure, so later calls neither read the file again nor repeat
    // the error. AssetBundleManager holds pointers to manifests in this object, so it must not be
    // replaced later.
    return content ? *content : content.emplace();
}

std::optional<BundleContent> BundleContent::Read(std::string_view text, std::string_view file) {
    std::optional<engine::Data> data = ReadYaml(text, file);
    if (!data) return std::nullopt;
    BundleContent content;
    engine::ReadFields(*data, content);
    const std::string problem = data->IsMap() ? content.Init() : "it is no map";
    if (problem.empty()) return content;
    engine::LogError("The index of bundles ", file, " is broken: ", problem);
    return std::nullopt;
}

// Returns the first problem, or an empty text if there is none. After a problem the maps are only
// partly filled, but Read then drops the whole content.
std::string BundleContent::Init() {
    for (const auto& [dlc, names] : dlcToBundleMapping)
        for (const std::string& name : names)
            if (!bundleToDlcMapping.emplace(name, DLC(dlc)).second) return "bundle " + name + " belongs to two DLCs";
    for (const auto& [name, manifest] : manifests) {
        bundles.push_back(name);
        // Guids[i] belongs to Assets[i]. With 3 assets and 2 GUIDs, the loop below would read past
        // the end; surplus GUIDs are ignored.
        if (manifest.Guids.size() < manifest.Assets.size()) return "bundle " + name + " has assets without a GUID";
        for (std::size_t i = 0; i < manifest.Assets.size(); ++i) {
            if (!guidToPathMapping.emplace(manifest.Guids[i], manifest.Assets[i]).second)
                return "two assets have GUID " + manifest.Guids[i];
            if (!assetToBundleMapping.emplace(manifest.Assets[i], name).second)
                return "asset " + manifest.Assets[i] + " is there twice";
        }
    }
    return {};
}

const std::string* BundleContent::GuidToAssetPath(const std::string& guid) const { return Find(guidToPathMapping, guid); }
const std::string* BundleContent::GetBundleForAsset(const std::string& path) const {
    return Find(assetToBundleMapping, path);
}

DLC BundleContent::GetDLCForBundle(const std::string& bundle) const {
    const DLC* dlc = Find(bundleToDlcMapping, bundle);
    // An unknown bundle counts as part of the base game, so callers cannot tell the two cases
    // apart.
    return dlc ? *dlc : DLC::BASE_GAME;
}

} // namespace Vask
