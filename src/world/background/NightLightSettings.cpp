/*
 * Shows lamps as frozen particles, and converts the dictionary of lamps to and from the two
 * parallel lists in which it is stored.
 */
#include "world/background/NightLightSettings.h"

#include "engine/content/Template.h"
#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"
#include "engine/particles/ParticleSystem.h"

namespace Vask {

FIELDS(LightObject, void, lightIdentity, lightSpriteObject, lightPosition, lightColor, lightSize, lightColorTag)
FIELDS(NightLightFxSystem, void, fxSystem, lightObjects, lightColors)
FIELDS(NightLightInfo, void, objectReferenceName, objectType, pixelToUnits, lightObjects, newlyAddedLightObjects)
FIELDS(NightLightSettings, engine::Asset, lightFxTemplate, nightLightFxMaterials, nightLightDictionaryKeys, nightLightDictionaryValues)

void NightLightFxSystem::Freeze(float spread) const {
    // Emits first and pauses next, then overwrites the particles' values, so each one stands
    // exactly on its lamp.
    if (!fxSystem || !fxSystem->IsOn()) return;
    fxSystem->Restart();
    fxSystem->Emit(int(lightObjects.size()));
    fxSystem->Pause();
    const Vec3 scale = fxSystem->object->Scale();
    std::span<engine::Particle> particles = fxSystem->Particles();
    // Stops at the shorter list, as the system may hold fewer particles than there are lamps.
    for (std::size_t i = 0; i < std::min(particles.size(), lightObjects.size()); ++i) {
        const LightObject& light = lightObjects[i];
        particles[i].position = Vec2(light.lightPosition * scale) * spread;
        particles[i].startColor = i < lightColors.size() ? lightColors[i] : light.lightColor;
        // A mirrored object has a negative scale, which may flip positions but not sizes: a lamp
        // of size 2 at scale -3 gives 2 * 0.5 * 3 = 3.
        particles[i].startSize = light.lightSize.x * 0.5f * std::abs(scale.x);
    }
}

void NightLightSettings::SerializeDictionary() {
    nightLightDictionaryKeys.clear();
    nightLightDictionaryValues.clear();
    for (const auto& [key, lights] : nightLightDictionary) {
        nightLightDictionaryKeys.push_back(key);
        nightLightDictionaryValues.push_back(lights);
    }
}

// Drops entries without a partner in the other list. If a key occurs twice, the later value wins.
void NightLightSettings::DeserializeDictionary() {
    nightLightDictionary.Clear();
    for (std::size_t i = 0; i < std::min(nightLightDictionaryKeys.size(), nightLightDictionaryValues.size()); ++i)
        nightLightDictionary[nightLightDictionaryKeys[i]] = nightLightDictionaryValues[i];
}

void NightLightSettings::CleanUpNewlyAddedLights() {
    for (auto& [key, lights] : nightLightDictionary) lights.newlyAddedLightObjects.clear();
}

} // namespace Vask
