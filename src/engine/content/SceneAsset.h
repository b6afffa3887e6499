#pragma once

#include "engine/content/Data.h"
#include "engine/object/Asset.h"

namespace engine {

struct AssetSource;

/// The description of a scene: `objects`, as ObjectBuilder reads them.
class SceneAsset final : public Asset {
public:
    static constexpr std::string_view ending = ".scene";
    Data data;

    bool Read(AssetSource& source);

    /// Returns whether `pathOrName` means the scene at `path`: the whole path, the end of it, or the name, with or without
    /// ".scene".
    static bool IsMeant(std::string_view path, std::string_view pathOrName);
};

} // namespace engine
