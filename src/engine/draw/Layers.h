#pragma once

#include "engine/object/Enum.h"

#include <cstdint>
#include <string_view>
#include <vector>

namespace engine {

/// A group of objects that a camera shows or leaves out. Content uses its name, `SceneObject::Layer` its number.
enum class Layer : std::int32_t { Default = 0 };

/// A place in the order of drawing. The game gives these layers their numbers and names.
enum class SortingLayer : std::int32_t { Default = 0 };

const EnumInfo& EnumInfoOf(Layer);
const EnumInfo& EnumInfoOf(SortingLayer);

/// Gives the game's layers their names and numbers, 0 to 63. Make it a static object, so that the names are there before the game
/// or the packer, the program that packs content, reads any of them:
/// `static const LayerNames layers({{"Gameplay", 8}, {"Background", 9}});`
class LayerNames {
public:
    explicit LayerNames(const std::vector<EnumInfo::Value>& layers);

    /// -1 when there is no such layer.
    static int Find(std::string_view name);
};

/// Gives the sorting layers their names and numbers. They are listed in the order of drawing, the hindmost first. "Default" (0)
/// is drawn behind all others unless it is listed.
class SortingLayerNames {
public:
    explicit SortingLayerNames(const std::vector<EnumInfo::Value>& layers);

    /// Where the layer stands in the order; unknown ones stand where Default does.
    static int Rank(SortingLayer layer);
};

} // namespace engine
