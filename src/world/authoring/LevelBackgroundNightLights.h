#pragma once

#include "core/types/ComponentTypes.h"
#include "world/background/NightLightSettings.h"

namespace engine {
class SpriteRenderer;
}

namespace Vask {

class LevelBackgroundLayer;
class LevelEditorSettings;

/// Puts lamps on the things of a map, as the settings list them, and tells the layer on the same object about them.
/// Lamps that are templates, or sprites with "light_street" in their name, become objects. All others become particles.
class LevelBackgroundNightLights : public Component {
public:
    Ref<LevelBackgroundLayer> thisBackgroundLayer;
    Ref<LevelEditorSettings> editorSettings;
    Ref<NightLightSettings> nightLightSettings;

    void InitializeNightLightController();
    /// Replaces all lamps on the map.
    void SetupNightLights();
    /// Removes the lamps in one folder, or for null in all folders.
    void RemoveNightLights(SceneObject* parentTransform = nullptr);
    static void SetNightLightTag(SceneObject& lightGameObject, LightColorTag colorTag);

private:
    std::vector<SceneObject*> Folders() const;
    void AddParticles(SceneObject& thing, const engine::SpriteRenderer* look, std::vector<LightObject> lights);
    void AddObject(SceneObject& thing, const engine::SpriteRenderer* look, const LightObject& light);
};

} // namespace Vask
