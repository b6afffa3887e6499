#include "world/background/LevelMap.h"

#include "engine/content/Template.h"
#include "engine/draw/Layers.h"
#include "engine/object/Fields.h"
#include "units/ground/GroundUnit.h"
#include "world/authoring/LevelBackgroundNightLights.h"
#include "world/background/LevelBackgroundColorizer.h"
#include "world/background/LevelBackgroundLayer.h"
#include "world/background/LevelPrefabDetails.h"

namespace Vask {

FIELDS(LevelMap, Component, map, light)

static void Illuminate(LevelBackgroundLayer& layer, MapLight light) {
    static const struct {
        float saturation;
        Vec3 rgb;                           // 0.5 leaves a colour as it is painted
        bool hasLamps;
    } lights[] = {
        {0.88f, {0.56f, 0.48f, 0.48f}, false},      // dawn
        {1, {0.5f, 0.5f, 0.5f}, false},             // day
        {1.06f, {0.56f, 0.55f, 0.51f}, false},      // noon
        {0.72f, {0.5f, 0.37f, 0.36f}, true},        // dusk
        {0.45f, {0.19f, 0.24f, 0.35f}, true},       // night
        {0.68f, {0.41f, 0.44f, 0.47f}, false},      // overcast
    };
    const auto& chosen = lights[std::min(std::size_t(light), std::size(lights) - 1)];
    if (LevelBackgroundColorizer* colorizer = layer.SetBackgroundColorizer()) {
        colorizer->useColorizer = true;
        colorizer->globalLightValue = chosen.saturation;
        colorizer->globalRgbValue = chosen.rgb;
        colorizer->InitializeColors();
    }
    if (auto* lamps = chosen.hasLamps ? nullptr : layer.object->Get<LevelBackgroundNightLights>()) {
        lamps->InitializeNightLightController();
        lamps->RemoveNightLights();
    }
}

void LevelMap::OnCreate() {
    if (!map) return;
    SceneObject* painted = engine::Instantiate(map->Root(), object);
    auto* layer = painted->GetInChildren<LevelBackgroundLayer>(engine::WithInactive);
    if (const auto* details = painted->Get<LevelPrefabDetails>()) object->GetOrAdd<LevelPrefabDetails>()->LevelBounds = details->LevelBounds;
    if (!layer) return;
    for (SceneObject& own : object->Children()) {
        if (&own == painted) continue;
        own.SetParent(painted, engine::KeepLocal);
        if (own.Layer() == 0) own.SetLayerOfAll(engine::LayerNames::Find("Background"));
    }
    layer->UpdateSpecialInterestObjects();
    const std::vector<GroundUnitSpawner*> spawners = painted->GetAllInChildren<GroundUnitSpawner>(engine::WithInactive);
    layer->levelGroundUnits.assign(spawners.begin(), spawners.end());
    Illuminate(*layer, light);
}

} // namespace Vask
