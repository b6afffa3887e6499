#pragma once

#include "core/types/ComponentTypes.h"

#include <string_view>
#include <vector>

namespace engine {
class Renderer;
}

/// What all tools know about the objects of a map.
namespace Vask::MapParts {

inline constexpr std::string_view shaderFolder = "ShaderObjects";
inline constexpr std::string_view keepMaterial = "KeepMaterial";            // tags
inline constexpr std::string_view yellowLight = "NightLightYellow";
inline constexpr std::string_view uncoloredLight = "NightLightNoColor";
inline constexpr float effectPreviewTime = 1;                               // seconds

bool NameHas(const SceneObject& object, std::string_view part);
inline bool IsLight(const SceneObject& object) { return NameHas(object, "LIGHT_"); }
/// A new object that the map's cameras see.
SceneObject& Make(std::string_view name, SceneObject& parent);
/// The child of this name, made if absent.
SceneObject& Folder(SceneObject& parent, std::string_view name);
/// Returns the children of a folder, and those of its folder of shader objects.
std::vector<SceneObject*> ObjectsIn(const SceneObject& folder);

/// Returns the colour of a sprite, or the start colour of particles. Other renderers count as white.
Color ColorOf(const engine::Renderer& renderer);
void SetColor(engine::Renderer& renderer, Color color);

} // namespace Vask::MapParts
