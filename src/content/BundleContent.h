#pragma once

#include "core/types/ContentTypes.h"
#include "engine/base/OrderedMap.h"

#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace Vask {

/// What is in a bundle, and what must be open before it.
struct BundleManifest {
    std::string ManifestPath;                   // of one that was read alone
    std::uint32_t CRC = 0;
    std::vector<std::string> Assets;            // their paths in the project
    std::vector<std::string> Guids;             // of the assets, in the same order
    std::vector<std::string> Dependencies;      // those of dependencies included

    static std::optional<BundleManifest> LoadManifest(const std::string& path);
};

/// The index of all bundles that were built, installed or not. It is read once. A missing or broken one is reported, and
/// the game goes on as if there were no bundles.
class BundleContent {
public:
    static const BundleContent& Instance();
    static std::string IndexFile();
    /// None, with a message, when the text is no index.
    static std::optional<BundleContent> Read(std::string_view text, std::string_view file);

    // What is not in the index gives null.
    const std::vector<std::string>& GetAllBundles() const { return bundles; }
    const BundleManifest* GetManifest(std::string_view bundle) const { return manifests.Find(bundle); }
    const std::string* GuidToAssetPath(const std::string& guid) const;
    const std::string* GetBundleForAsset(const std::string& path) const;
    const std::vector<std::string>* GetBundlesForDLC(DLC dlc) const { return dlcToBundleMapping.Find(std::int32_t(dlc)); }
    /// The base game for a bundle that is not in the index.
    DLC GetDLCForBundle(const std::string& bundle) const;

    // As they stand in the file.
    engine::OrderedMap<std::int32_t, std::vector<std::string>> dlcToBundleMapping;
    engine::OrderedMap<std::string, BundleManifest> manifests;

private:
    /// Empty, or what is wrong.
    std::string Init();

    std::vector<std::string> bundles;
    std::unordered_map<std::string, std::string> guidToPathMapping;
    std::unordered_map<std::string, std::string> assetToBundleMapping;
    std::unordered_map<std::string, DLC> bundleToDlcMapping;
};

} // namespace Vask
