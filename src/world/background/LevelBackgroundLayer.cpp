#include "world/background/LevelBackgroundLayer.h"

#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"
#include "engine/particles/ParticleSystem.h"
#include "units/ground/GroundUnit.h"
#include "world/background/DestroyableBackgroundObject.h"
#include "world/background/LevelBackgroundColorizer.h"
#include "world/background/MeshGenerator.h"
#include "world/background/SpecialInterestObject.h"

#include <algorithm>

namespace Vask {

FIELDS(LightObject, void, lightPosition, lightColor, lightSize)
FIELDS(NightLightFxSystem, void, fxSystem, lightObjects, lightColors)
FIELDS(LevelBackgroundLayer, Component, levelInterestObjects, levelGroundUnits, levelDestroyables, camTriggerMaxObjects, useNightLigths,
       nightLightRenderers, nightLightFxSystems, levelColorizer)

void LevelBackgroundLayer::OnCreate() {
    if (useNightLigths && !nightLightFxSystems.empty()) {
        for (const NightLightFxSystem& lights : nightLightFxSystems)
            if (lights.fxSystem) lights.fxSystem->Play();
        Start(PauseNightLightFx());
    }
    SortAllSpriteRenderers();
    if (auto* water = object->GetInChildren<MeshGenerator>(engine::ActiveOnly)) water->InitializeMesh();
    backgroundColorizer = levelColorizer ? levelColorizer.Get() : object->Get<LevelBackgroundColorizer>();
    if (backgroundColorizer) backgroundColorizer->InitializeColors();
}

void LevelBackgroundLayer::SortAllSpriteRenderers() {
    constexpr float depthStep = 0.001f;
    const SceneObject& map = object->Parent() ? *object->Parent() : *object;
    std::vector<const engine::Texture*> textures;
    mapSpriteRenderer.clear();
    for (engine::SpriteRenderer* renderer : map.GetAllInChildren<engine::SpriteRenderer>(engine::ActiveOnly)) {
        mapSpriteRenderer.push_back(renderer);
        const engine::Texture* texture = renderer->sprite ? renderer->sprite->texture.Get() : nullptr;
        if (!texture) continue;
        auto found = std::ranges::find(textures, texture);
        if (found == textures.end()) found = textures.insert(found, texture);
        const int group = int(found - textures.begin()) + 1;
        SceneObject* sprite = renderer->object;
        sprite->SetLocalPosition(sprite->LocalPosition() + Vec3(0, 0, float(group * (renderer->sortingOrder + 10)) * depthStep));
    }
}

// A frame later there are particles, which become the lamps.
Routine LevelBackgroundLayer::PauseNightLightFx() {
    co_await NextFrame();
    for (const NightLightFxSystem& lights : nightLightFxSystems) {
        if (!lights.fxSystem) continue;
        const Vec3 scale = lights.fxSystem->object->Scale();
        std::span<engine::Particle> particles = lights.fxSystem->Particles();
        for (std::size_t i = 0; i < std::min(particles.size(), lights.lightObjects.size()); ++i) {
            const LightObject& light = lights.lightObjects[i];
            particles[i].position = Vec2(light.lightPosition * scale);
            particles[i].startColor = i < lights.lightColors.size() ? lights.lightColors[i] : light.lightColor;
            particles[i].startSize = light.lightSize.x * 0.5f * std::abs(scale.x);
        }
        lights.fxSystem->Pause();
    }
}

void LevelBackgroundLayer::ShowLights(bool show) {
    for (const Ref<engine::Renderer>& light : nightLightRenderers)
        if (light) light->SetEnabled(show);
}

} // namespace Vask
