#pragma once

#include "engine/object/Enum.h"

#include <cstdint>
#include <string_view>
#include <vector>

namespace engine {

/// What an object belongs to for the cameras: each sees some layers. The game names them; content writes the names.
/// As a number it is SceneObject::Layer().
enum class Layer : std::int32_t { Default = 0 };

/// A step in the order of drawing, from the back to the front. The game gives them their numbers and names.
enum class SortingLayer : std::int32_t { Default = 0 };

const EnumInfo& EnumInfoOf(Layer);
const EnumInfo& EnumInfoOf(SortingLayer);

/// The game's list, numbered from 0 to 63. Set it before content is read, at best as a static object, so that the
/// packer knows it too: `static const LayerNames layers({{"Gameplay", 8}, {"Background", 9}});`
class LayerNames {
public:
    explicit LayerNames(const std::vector<EnumInfo::Value>& layers);

    /// -1 when there is no such layer.
    static int Find(std::string_view name);
};

/// In the order of drawing, the hindmost first. "Default" (0) comes before all others unless it is listed.
class SortingLayerNames {
public:
    explicit SortingLayerNames(const std::vector<EnumInfo::Value>& layers);

    /// Where the layer stands in the order; unknown ones stand where Default does.
    static int Rank(SortingLayer layer);
};

} // namespace engine
