/*
 * Prepares the painted map for play and switches its lamps. OnCreate discards the effect control
 * system, plays the lamps' particle systems so that they can be frozen one frame later, spreads
 * the sprites in depth, builds the water mesh and lastly lets the colorizer set the first colours.
 * ShowLights can then hide the lamps or bring them back.
 */
#include "world/background/LevelBackgroundLayer.h"

#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"
#include "engine/particles/ParticleSystem.h"
#include "units/ground/GroundUnit.h"
#include "units/ground/GroundUnitSpawner.h"
#include "world/authoring/LevelEditorSettings.h"
#include "world/background/DestroyableBackgroundObject.h"
#include "world/background/LevelBackgroundColorizer.h"
#include "world/background/MeshGenerator.h"
#include "world/background/SpecialInterestObject.h"

#include <algorithm>

namespace Vask {

FIELDS(LevelBackgroundLayer, Component, testScaleFactor, specialShaderMaterial, specialShaderObjectMaterial,
       spriteDefaultSaturationMaterial, spriteDefaultMaterial, editorSettingsReference, fxControlSystem, levelInterestObjects,
       levelGroundUnits, levelDestroyables, levelCampaign, levelChapter, levelEpisode, levelCustomName, camTriggerMaxObjects,
       useNightLigths, nightLightRenderers, nightLightFxSystems, levelColorizer)

SceneObject& LevelBackgroundLayer::Map() const { return object->Parent() ? *object->Parent() : *object; }

// Looks for the component only while none is known, so a colorizer assigned earlier stays in use.
// Returns null if this object has none either.
LevelBackgroundColorizer* LevelBackgroundLayer::SetBackgroundColorizer() {
    if (!backgroundColorizer) backgroundColorizer = object->Get<LevelBackgroundColorizer>();
    return backgroundColorizer.Get();
}

void LevelBackgroundLayer::OnCreate() {
    // Searches by name only if the field is empty, and finds inactive objects too.
    if (const SceneObject* effects = fxControlSystem ? nullptr : Map().FindInChildren("FX_OBJECTS", engine::WithInactive))
        fxControlSystem = effects->Get<engine::ParticleSystem>();
    if (fxControlSystem) {
        fxControlSystem->material = nullptr;
        engine::Destroy(fxControlSystem.Get());
    }
    if (useNightLigths && !nightLightFxSystems.empty()) {
        for (const NightLightFxSystem& lights : nightLightFxSystems)
            if (lights.fxSystem) lights.fxSystem->Play();
        Start(PauseNightLightFx());
    }
    SortAllSpriteRenderers();
    if (auto* water = object->GetInChildren<MeshGenerator>(engine::ActiveOnly)) water->InitializeMesh();
    // Must come before SetBackgroundColorizer, which would otherwise take the component on this
    // object.
    if (levelColorizer) backgroundColorizer = levelColorizer;
    if (SetBackgroundColorizer()) backgroundColorizer->InitializeColors();
}

void LevelBackgroundLayer::SortAllSpriteRenderers() {
    constexpr float depthStep = 0.001f;
    std::vector<const engine::Texture*> textures;
    mapSpriteRenderer.clear();
    for (engine::SpriteRenderer* renderer : Map().GetAllInChildren<engine::SpriteRenderer>(engine::ActiveOnly)) {
        mapSpriteRenderer.push_back(renderer);
        const engine::Texture* texture = renderer->sprite ? renderer->sprite->texture.Get() : nullptr;
        // Sprites without a texture stay in `mapSpriteRenderer` but keep their depth.
        if (!texture) continue;
        // All textures with a margin count as one, because the engine packs them together into large textures.
        if (texture->hasMargin) texture = nullptr;
        // A null key can only mean the textures with a margin here, because sprites without a
        // texture have already been skipped. The result of insert replaces `found`, since a
        // growing vector invalidates the old iterator.
        auto found = std::ranges::find(textures, texture);
        if (found == textures.end()) found = textures.insert(found, texture);
        // Counting starts at 1, because a group of 0 would cancel the sorting order in the product
        // below.
        const int group = int(found - textures.begin()) + 1;
        SceneObject* sprite = renderer->object;
        // A sorting order of 5 gives 0.015 in group 1 and 0.03 in group 2. The offset is added to
        // the present z, so a second call shifts the sprites again.
        sprite->SetLocalPosition(sprite->LocalPosition() + Vec3(0, 0, float(group * (renderer->sortingOrder + 10)) * depthStep));
    }
}

// Shows the lamps as frozen particles, a frame after the particle systems have started.
Routine LevelBackgroundLayer::PauseNightLightFx() {
    co_await NextFrame();
    for (const NightLightFxSystem& lights : nightLightFxSystems) lights.Freeze(testScaleFactor);
}

void LevelBackgroundLayer::ShowLights(bool show) {
    for (const Ref<engine::Renderer>& light : nightLightRenderers)
        if (light) light->SetEnabled(show);
    if (show)       // emits the lamps anew, because disabled particle systems lose their particles
        for (const NightLightFxSystem& lights : nightLightFxSystems) lights.Freeze(testScaleFactor);
}

} // namespace Vask
