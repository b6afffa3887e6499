/*
 * Keeps the level's light in two global shader parameters and the water's colours in the water's
 * material. InitializeColors sets both at the start; ChangeBackgroundColor then either shows a
 * light at once or stores a start, a target and a duration, which Tick blends step by step. The
 * light on display is read back from the global parameters, so a fade that interrupts another goes
 * on from the shade reached so far.
 */
#include "world/background/LevelBackgroundColorizer.h"

#include "core/VaskMath.h"
#include "core/time/VaskTime.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(LevelBackgroundColorizer::WaterObject, void, layerTransform, currentColorBase, currentColorHighlight)
FIELDS(LevelBackgroundColorizer, Component, useColorizer, globalLightValue, globalRgbValue, defaultLightValue, defaultRgbValue,
       waterColorObject, spriteSaturationMaterial, specialTileMaterial, specialObjectMaterial, nightLightColors)

static const int saturationID = engine::ParameterId("_Saturation");
static const int rgbID = engine::ParameterId("_RGBValue");

LevelBackgroundColorizer::Light LevelBackgroundColorizer::CurrentLight() {
    const engine::Parameters& all = engine::GlobalParameters();
    return {all.GetFloat(saturationID, 1), Vec3(all.GetVector(rgbID, Vec4(0.5f)))};
}

void LevelBackgroundColorizer::Show(const Light& light) {
    engine::GlobalParameters().Set(saturationID, light.saturation);
    engine::GlobalParameters().Set(rgbID, Vec4(light.rgb, 0));
}

void LevelBackgroundColorizer::InitializeColors() {
    constexpr Color none{0, 0, 0, 0};
    Color& base = waterColorObject.currentColorBase;
    Color& highlight = waterColorObject.currentColorHighlight;
    // All zeros, alpha included, means that no colour was set. The default is written through the
    // reference into `waterColorObject`, so the field then holds what the water shows.
    if (base == none) base = defaultWaterBase;
    if (highlight == none) highlight = defaultWaterHighlight;
    ColorWater(base, highlight);
    Show(useColorizer ? Light{globalLightValue, globalRgbValue} : Light{defaultLightValue, defaultRgbValue});
}

void LevelBackgroundColorizer::ChangeBackgroundColor(float saturationValue, Vec3 rgbValue, float time) {
    const Light now = CurrentLight(), target{saturationValue, rgbValue};
    if (VaskMath::Approximately(now.saturation, target.saturation) && VaskMath::Compare(now.rgb, target.rgb)) return;
    if (time == 0) {
        Show(target);
        return;
    }
    startLight = now;
    targetLight = target;
    colorizeTimer = 0;
    colorizeDuration = time;
    startColorizing = true;
}

void LevelBackgroundColorizer::Tick() {
    if (!startColorizing) return;
    // Tested before the timer advances, so that the last step uses exactly 1 and lands on the
    // target. With a duration of 1 and frames of 0.4 seconds, the progress shown is 0, 0.4, 0.8
    // and 1, where the plain quotient would end at 1.2.
    startColorizing = colorizeTimer < colorizeDuration;
    const float progress = startColorizing ? colorizeTimer / colorizeDuration : 1;
    Show({engine::Lerp(startLight.saturation, targetLight.saturation, progress), engine::Lerp(startLight.rgb, targetLight.rgb, progress)});
    colorizeTimer += VaskTime::gameplayAndFX.deltaTime;
}

// Restores the shared light and the water's material, because they outlive the level.
void LevelBackgroundColorizer::OnTeardown() {
    Show({defaultLightValue, defaultRgbValue});
    ColorWater(defaultWaterBase, defaultWaterHighlight);
}

void LevelBackgroundColorizer::ColorWater(const Color& base, const Color& highlight) const {
    static const int baseID = engine::ParameterId("_ColorA"), highlightID = engine::ParameterId("_ColorB");
    const SceneObject* water = waterColorObject.layerTransform.Get();
    const auto* renderer = water ? water->Get<engine::MeshRenderer>() : nullptr;
    // A level may have no water, so a missing object, renderer or material ends the call without
    // effect.
    if (!renderer || !renderer->material) return;
    renderer->material->parameters.Set(baseID, base);
    renderer->material->parameters.Set(highlightID, highlight);
}

} // namespace Vask
