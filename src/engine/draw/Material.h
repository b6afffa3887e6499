#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/draw/Parameters.h"
#include "engine/object/Asset.h"
#include "engine/object/Ref.h"

namespace engine {

class Texture;
struct AssetSource;

/// How renderers look: a shader by name (see Shaders.cpp), and values for it. A change shows on all renderers that share it.
class Material final : public Asset {
public:
    std::string shader = "Sprite";
    Ref<Texture> texture;                   // for meshes, lines and trails; sprites bring their own
    Vec2 textureScale{1, 1};
    Vec2 textureOffset{0, 0};
    OrderedMap<std::string, float> numbers; // as the material's file sets them; the game changes `parameters` instead
    OrderedMap<std::string, Color> colors;

    Parameters parameters;

    /// Copies `numbers` and `colors`, which have been read already, into `parameters`. Always returns true.
    bool Read(AssetSource& source);
};

} // namespace engine
