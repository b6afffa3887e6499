/*
 * Finds, makes and colours the objects of a map by name, for the tools that build it. Colours go
 * through one pair of functions, so callers need not know whether a lamp is a sprite or a particle
 * system.
 */
#include "world/authoring/MapParts.h"

#include "core/VaskUtil.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/particles/ParticleSystem.h"

namespace Vask::MapParts {

// The part may stand anywhere in the name, and case counts.
bool NameHas(const SceneObject& object, std::string_view part) { return object.name.Text().find(part) != std::string::npos; }

SceneObject& Make(std::string_view name, SceneObject& parent) {
    SceneObject* made = SceneObject::Make(name, &parent);
    VaskUtil::SetLayerRecursively(made, "Background");
    return *made;
}

SceneObject& Folder(SceneObject& parent, std::string_view name) {
    SceneObject* found = parent.Find(name);
    return found ? *found : Make(name, parent);
}

std::vector<SceneObject*> ObjectsIn(const SceneObject& folder) {
    std::vector<SceneObject*> objects;
    for (SceneObject& child : folder.Children()) {
        // Only one level is opened: the shaded objects take the place of their folder in the
        // order, and their own children are not listed.
        if (child.name != shaderFolder) objects.push_back(&child);
        else for (SceneObject& shaded : child.Children()) objects.push_back(&shaded);
    }
    return objects;
}

Color ColorOf(const engine::Renderer& renderer) {
    if (const auto* sprite = dynamic_cast<const engine::SpriteRenderer*>(&renderer)) return sprite->color;
    const auto* particles = dynamic_cast<const engine::ParticleSystem*>(&renderer);
    // Reads the same field that SetColor writes, so a colour set there comes back unchanged.
    return particles ? particles->startColor.max : Color();
}

// Sets only the constant colour. Particles with a colour from a gradient keep that colour.
void SetColor(engine::Renderer& renderer, Color color) {
    if (auto* sprite = dynamic_cast<engine::SpriteRenderer*>(&renderer)) sprite->color = color;
    else if (auto* particles = dynamic_cast<engine::ParticleSystem*>(&renderer)) particles->startColor.max = color;
}

} // namespace Vask::MapParts
