#pragma once

#include "core/types/ComponentTypes.h"
#include "world/background/NightLightSettings.h"

namespace engine {
class SpriteRenderer;
}

namespace Vask {

class LevelBackgroundLayer;
class LevelEditorSettings;

/// Adds the lamps that `nightLightSettings` lists to a map's tiles and decoration, and enters them in `thisBackgroundLayer`.
/// Lamps that are templates, or sprites with "light_street" in their name, become objects. All others become particles.
class LevelBackgroundNightLights : public Component {
public:
    Ref<LevelBackgroundLayer> thisBackgroundLayer;
    Ref<LevelEditorSettings> editorSettings;
    Ref<NightLightSettings> nightLightSettings;

    void InitializeNightLightController();
    /// Replaces all lamps on the map.
    void SetupNightLights();
    /// Removes the lamps from all tiles or decoration that this object holds. Null means the whole map.
    void RemoveNightLights(SceneObject* parentTransform = nullptr);
    static void SetNightLightTag(SceneObject& lightGameObject, LightColorTag colorTag);

private:
    std::vector<SceneObject*> Folders() const;
    void AddParticles(SceneObject& thing, const engine::SpriteRenderer* look, std::vector<LightObject> lights);
    void AddObject(SceneObject& thing, const engine::SpriteRenderer* look, const LightObject& light);
};

} // namespace Vask
