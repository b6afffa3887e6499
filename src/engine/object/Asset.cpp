/*
 * Registers the two asset classes and gets an asset's short name from its path.
 */
#include "engine/object/Asset.h"

#include "engine/object/Fields.h"

namespace engine {

FIELDS(Asset, void)
FIELDS(TextAsset, Asset)

std::string Asset::Name() const {
    std::size_t slash = path.rfind('/');
    std::size_t start = slash == std::string::npos ? 0 : slash + 1;
    // Cuts at the first dot after the last slash: "Art.old/Gun.big.prefab" gives "Gun".
    std::size_t dot = path.find('.', start);
    return path.substr(start, dot == std::string::npos ? dot : dot - start);
}

std::string Asset::Describe() const { return Name() + " (" + Living::Describe() + ")"; }

} // namespace engine
