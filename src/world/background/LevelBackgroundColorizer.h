#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// Gives a level its light. Whatever on the map has the material for it follows two values that all shaders share; they
/// can change while the level runs.
class LevelBackgroundColorizer : public Component {
public:
    struct WaterObject {
        Ref<SceneObject> layerTransform;            // with the water's mesh
        Color currentColorBase = defaultWaterBase;
        Color currentColorHighlight = defaultWaterHighlight;
    };
    static constexpr Color defaultWaterBase{51 / 255.0f, 114 / 255.0f, 176 / 255.0f, 1};
    static constexpr Color defaultWaterHighlight{120 / 255.0f, 172 / 255.0f, 193 / 255.0f, 1};

    bool useColorizer = false;                      // else the level has the default light
    float globalLightValue = 1;                     // saturation
    Vec3 globalRgbValue{0.5f};
    float defaultLightValue = 1;
    Vec3 defaultRgbValue{0.5f};
    WaterObject waterColorObject;

    /// With the level.
    void InitializeColors();
    /// Within `time` seconds.
    void ChangeBackgroundColor(float saturationValue, Vec3 rgbValue, float time);
    /// To the light with which the level began.
    void RestoreBackgroundColor(float time) { ChangeBackgroundColor(globalLightValue, globalRgbValue, time); }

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

    Light startLight;
    Light targetLight;
    float colorizeTimer = 0;
    float colorizeDuration = 0;
    bool startColorizing = false;
};

} // namespace Vask
