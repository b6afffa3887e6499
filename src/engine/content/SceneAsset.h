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

    /// Whether a scene is meant by this: its whole path, the end of it, or its name; without "Assets" and the ending.
    static bool IsMeant(std::string_view path, std::string_view pathOrName);
};

} // namespace engine
