#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/draw/Parameters.h"
#include "engine/object/Asset.h"
#include "engine/object/Ref.h"

namespace engine {

class Texture;
struct AssetSource;

/// How renderers look: a shader by name (see Shaders.cpp), and values for it. Who changes it changes it for all.
class Material final : public Asset {
public:
    std::string shader = "Sprite";
    Ref<Texture> texture;                   // for meshes, lines and trails; sprites bring their own
    Vec2 textureScale{1, 1};
    Vec2 textureOffset{0, 0};
    OrderedMap<std::string, float> numbers; // what content gives; play changes `parameters`
    OrderedMap<std::string, Color> colors;

    Parameters parameters;

    /// Takes over what content gave.
    bool Read(AssetSource& source);
};

} // namespace engine
