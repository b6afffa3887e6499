#pragma once

#include "core/types/ContentTypes.h"
#include "engine/base/OrderedMap.h"

#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace Vask {

/// What a bundle contains, and which bundles it depends on.
struct BundleManifest {
    std::string ManifestPath;                   // the file, if LoadManifest has read the manifest; otherwise empty
    std::uint32_t CRC = 0;
    std::vector<std::string> Assets;            // their paths in the project
    std::vector<std::string> Guids;             // of the assets, in the same order
    std::vector<std::string> Dependencies;      // all bundles that this one needs open, directly or through others

    static std::optional<BundleManifest> LoadManifest(const std::string& path);
};

/// The index of all bundles except the built-in one, installed or not. It is read once. If it is missing or broken, that is
/// logged and the index is empty. The game does not start then, because FindDamagedEssential checks the index.
class BundleContent {
public:
    static const BundleContent& Instance();
    static std::string IndexFile();
    /// Returns nothing, and logs why, if the text is no valid index. `file` is named in the message.
    static std::optional<BundleContent> Read(std::string_view text, std::string_view file);

    // Returned pointers are null for what is not in the index.
    const std::vector<std::string>& GetAllBundles() const { return bundles; }
    const BundleManifest* GetManifest(std::string_view bundle) const { return manifests.Find(bundle); }
    const std::string* GuidToAssetPath(const std::string& guid) const;
    const std::string* GetBundleForAsset(const std::string& path) const;
    const std::vector<std::string>* GetBundlesForDLC(DLC dlc) const { return dlcToBundleMapping.Find(std::int32_t(dlc)); }
    /// Returns BASE_GAME for a bundle that is not in the index.
    DLC GetDLCForBundle(const std::string& bundle) const;

    // The index as it stands in the file.
    engine::OrderedMap<std::int32_t, std::vector<std::string>> dlcToBundleMapping;
    engine::OrderedMap<std::string, BundleManifest> manifests;

private:
    /// Fills the tables below from the index. Returns what is wrong with it, or an empty text.
    std::string Init();

    std::vector<std::string> bundles;
    std::unordered_map<std::string, std::string> guidToPathMapping;
    std::unordered_map<std::string, std::string> assetToBundleMapping;
    std::unordered_map<std::string, DLC> bundleToDlcMapping;
};

} // namespace Vask
