#pragma once

#include "core/types/ComponentTypes.h"

#include <string_view>
#include <vector>

namespace engine {
class Renderer;
}

/// Names and functions that the tools for maps share. A folder is a scene object that only holds others, such as all decoration.
namespace Vask::MapParts {

inline constexpr std::string_view shaderFolder = "ShaderObjects";
// Tags of scene objects. The first marks an object whose material must not be exchanged for one that follows the level's light.
// The next two tell how to colour a lamp.
inline constexpr std::string_view keepMaterial = "KeepMaterial";
inline constexpr std::string_view yellowLight = "NightLightYellow";
inline constexpr std::string_view uncoloredLight = "NightLightNoColor";
inline constexpr float effectPreviewTime = 1;       // seconds into an effect at which editors show it

bool NameHas(const SceneObject& object, std::string_view part);
inline bool IsLight(const SceneObject& object) { return NameHas(object, "LIGHT_"); }
/// Makes an object that the map's cameras see.
SceneObject& Make(std::string_view name, SceneObject& parent);
/// Returns the parent's child of this name. Makes it if there is none.
SceneObject& Folder(SceneObject& parent, std::string_view name);
/// Returns the children of a folder and, in place of its folder of shader objects, the children of that.
std::vector<SceneObject*> ObjectsIn(const SceneObject& folder);

/// Returns the colour of a sprite, or the start colour of particles. Other renderers count as white.
Color ColorOf(const engine::Renderer& renderer);
void SetColor(engine::Renderer& renderer, Color color);

} // namespace Vask::MapParts
