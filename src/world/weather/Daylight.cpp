/*
 * Sets the colours of a level for its time of day. The sun glow is set on every call, while the
 * background's colorizer stays untouched if saturation and rgb equal those of a default SkyLight.
 */
#include "world/weather/Daylight.h"

#include "database/levels/SkyData.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"
#include "world/background/LevelBackgroundColorizer.h"
#include "world/background/LevelBackgroundLayer.h"
#include "world/background/LevelBackgroundManager.h"

namespace Vask {

FIELDS(Daylight, Component, sunGlow)

void Daylight::Shine(const SkyLight& light, LevelBackgroundManager& background) const {
    sunGlow->color = light.sunGlow;
    sunGlow->SetEnabled(light.sunGlow.a > 0);
    // Lights are only switched on here, so a later call without nightLights leaves them on.
    if (light.nightLights) background.ShowBackgroundLights(true);

    const SkyLight plain;
    const auto colorizer = background.mapBackgroundLayer ? background.mapBackgroundLayer->backgroundColorizer : nullptr;
    if (!colorizer || (light.saturation == plain.saturation && light.rgb == plain.rgb)) return;
    colorizer->useColorizer = true;
    colorizer->globalLightValue = light.saturation;
    colorizer->globalRgbValue = light.rgb;
    colorizer->RestoreBackgroundColor(0);
}

} // namespace Vask
