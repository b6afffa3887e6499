#pragma once

#include "core/types/ComponentTypes.h"

#include <vector>

namespace engine {
class Material;
class Renderer;
class SpriteRenderer;
}

namespace Vask {

class LevelBackgroundLayer;
struct NightLightFxSystem;

/// Gives a level its light: a saturation and a colour, which all shaders share and which can change while the level runs.
/// Sprites with `spriteSaturationMaterial` follow this light.
class LevelBackgroundColorizer : public Component {
public:
    /// The level's water, which shows the current colours. The content builder sets the new ones when it makes the map, and calls
    /// UpdateWaterColors to make them the current ones. Nothing sets the old ones, so they are the default.
    struct WaterObject {
        Ref<SceneObject> layerTransform;            // with the water's mesh
        Color currentColorBase = defaultWaterBase;
        Color currentColorHighlight = defaultWaterHighlight;
        Color waterColorBaseOld = defaultWaterBase, waterColorHighlightOld = defaultWaterHighlight;
        Color waterColorBaseNew = defaultWaterBase, waterColorHighlightNew = defaultWaterHighlight;
    };
    enum class ColorizingType { DEFAULT, OLDCOLOR, NEWCOLOR, CURRENT };
    struct NightLightColorObject {
        Ref<engine::Renderer> nightLightRenderer;
        Color originalColor, newColor;
    };
    static constexpr Color defaultWaterBase{51 / 255.0f, 114 / 255.0f, 176 / 255.0f, 1};
    static constexpr Color defaultWaterHighlight{120 / 255.0f, 172 / 255.0f, 193 / 255.0f, 1};

    bool useColorizer = false;                      // false: the level begins in the default light
    float globalLightValue = 1;                     // saturation
    Vec3 globalRgbValue{0.5f};
    float defaultLightValue = 1;
    Vec3 defaultRgbValue{0.5f};
    WaterObject waterColorObject;
    Ref<engine::Material> spriteSaturationMaterial; // of sprites that follow the light
    // Sprites with one of these two materials keep it when UpdateFoundRenderers gives the others `spriteSaturationMaterial`.
    Ref<engine::Material> specialTileMaterial, specialObjectMaterial;
    std::vector<Color> nightLightColors;            // lamps get one at random

    /// Called when the level's map is created.
    void InitializeColors();
    /// Fades to another light within `time` seconds.
    void ChangeBackgroundColor(float saturationValue, Vec3 rgbValue, float time);
    /// Fades to the level's own light: `globalLightValue` and `globalRgbValue`.
    void RestoreBackgroundColor(float time) { ChangeBackgroundColor(globalLightValue, globalRgbValue, time); }
    /// Shows the level's own light at once.
    void SetSaturation() { Show({globalLightValue, globalRgbValue}); }

    // ---- for the content builder, which makes the maps
    float newGlobalLightValue = 1;                  // nothing reads this, nor the next one
    Vec3 newRgbValue{0.5f};
    std::vector<NightLightColorObject> nightLightColorObjects;

    LevelBackgroundLayer* GetBackgroundLayer() const;
    /// With `checkOutRenderers` collects the map's sprites; with `updateMaterials` lets them follow the light.
    void UpdateFoundRenderers(bool updateMaterials, bool checkOutRenderers);
    const std::vector<Ref<engine::SpriteRenderer>>& GetRenderers() const { return backgroundSpriteRenderers; }
    void ClearBackgroundRenderers() { backgroundSpriteRenderers.clear(); }
    void UpdateWaterColors(ColorizingType colorizingType, bool initialUpdate);
    /// Remembers the colours that the lamps have now.
    void SetupNightLightColors();
    void UpdateNightLightColors();
    void RestoreOriginalNightLightColors();
    NightLightFxSystem* CheckForNightLightFxSystem(const engine::Renderer* renderer) const;

    void Tick() override;
    void OnTeardown() override;

private:
    struct Light {
        float saturation = 1;
        Vec3 rgb{0.5f};
    };
    static Light CurrentLight();
    static void Show(const Light& light);
    void ColorWater(const Color& base, const Color& highlight) const;
    void MarkChanged() const;

    std::vector<Ref<engine::SpriteRenderer>> backgroundSpriteRenderers;
    Light startLight;
    Light targetLight;
    float colorizeTimer = 0;
    float colorizeDuration = 0;
    bool startColorizing = false;
};

} // namespace Vask
