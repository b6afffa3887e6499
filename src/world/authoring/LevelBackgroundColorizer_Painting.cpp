#include "world/background/LevelBackgroundColorizer.h"

#include "engine/draw/MeshRenderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/particles/ParticleSystem.h"
#include "units/ground/GroundUnitSpawner.h"
#include "world/authoring/MapParts.h"
#include "world/background/LevelBackgroundLayer.h"
#include "world/background/SpecialInterestObject.h"

#include <algorithm>

namespace Vask {

LevelBackgroundLayer* LevelBackgroundColorizer::GetBackgroundLayer() const { return object->Get<LevelBackgroundLayer>(); }

void LevelBackgroundColorizer::MarkChanged() const {
    if (LevelBackgroundLayer* layer = GetBackgroundLayer()) layer->hasBeenChanged = true;
}

void LevelBackgroundColorizer::UpdateFoundRenderers(bool updateMaterials, bool checkOutRenderers) {
    LevelBackgroundLayer* layer = GetBackgroundLayer();
    if (!layer) return;
    if (checkOutRenderers) {
        const auto all = layer->Map().GetAllInChildren<engine::SpriteRenderer>(engine::WithInactive);
        backgroundSpriteRenderers.assign(all.begin(), all.end());
    }
    if (!updateMaterials) return;
    for (const Ref<engine::SpriteRenderer>& sprite : backgroundSpriteRenderers) {
        if (!sprite || sprite->object->GetInParents<GroundUnitSpawner>(engine::WithInactive)) continue;
        const engine::Material* material = sprite->material.Get();
        if (const auto* interest = sprite->object->GetInParents<SpecialInterestObject>(engine::WithInactive); interest && interest->isMissionObject) {
            if (material != layer->spriteDefaultMaterial.Get()) MarkChanged();
            sprite->material = layer->spriteDefaultMaterial;
            continue;
        }
        const bool isSpecial = material && (material == specialTileMaterial.Get() || material == specialObjectMaterial.Get());
        const bool isLamp = std::ranges::count(layer->nightLightRenderers, sprite.Get(), &Ref<engine::Renderer>::Get);
        if (!isSpecial && !isLamp && sprite->object->tag != MapParts::keepMaterial) sprite->material = spriteSaturationMaterial;
    }
}

void LevelBackgroundColorizer::UpdateWaterColors(ColorizingType colorizingType, bool initialUpdate) {
    WaterObject& water = waterColorObject;
    if (!water.layerTransform) water.layerTransform = object->Find("WATER");
    if (!water.layerTransform || !water.layerTransform->Get<engine::MeshRenderer>()) return;
    const auto choose = [&](Color base, Color highlight) {
        water.currentColorBase = base;
        water.currentColorHighlight = highlight;
    };
    if (colorizingType == ColorizingType::OLDCOLOR) choose(water.waterColorBaseOld, water.waterColorHighlightOld);
    else if (colorizingType == ColorizingType::NEWCOLOR) choose(water.waterColorBaseNew, water.waterColorHighlightNew);
    else if (colorizingType != ColorizingType::CURRENT) choose(defaultWaterBase, defaultWaterHighlight);
    ColorWater(water.currentColorBase, water.currentColorHighlight);
    if (!initialUpdate) MarkChanged();
}

void LevelBackgroundColorizer::SetupNightLightColors() {
    nightLightColorObjects.clear();
    const LevelBackgroundLayer* layer = GetBackgroundLayer();
    if (!layer) return;
    for (const Ref<engine::Renderer>& lamp : layer->nightLightRenderers) {
        if (lamp) nightLightColorObjects.push_back({lamp, MapParts::ColorOf(*lamp), {}});
        else MarkChanged();
    }
}

NightLightFxSystem* LevelBackgroundColorizer::CheckForNightLightFxSystem(const engine::Renderer* renderer) const {
    if (LevelBackgroundLayer* layer = GetBackgroundLayer())
        for (NightLightFxSystem& lamps : layer->nightLightFxSystems)
            if (lamps.fxSystem.Get() == renderer) return &lamps;
    return nullptr;
}

void LevelBackgroundColorizer::UpdateNightLightColors() {
    std::erase_if(nightLightColorObjects, [](const NightLightColorObject& lamp) { return !lamp.nightLightRenderer; });
    if (nightLightColorObjects.empty()) SetupNightLightColors();
    if (nightLightColors.empty()) return;
    engine::Random& random = engine::Random::Looks();
    const auto colorFor = [&](LightColorTag tag, Color original) {
        constexpr float palest = 180;
        if (tag == LightColorTag::NO_COLORIZATION) return original;
        if (tag == LightColorTag::YELLOW_COLORIZATION) return Color{1, 1, random.Float(palest / float(nightLightColors.size()), palest) / 255, 1};
        return nightLightColors[std::size_t(random.Int(0, int(nightLightColors.size())))];
    };
    for (NightLightColorObject& lamp : nightLightColorObjects) {
        const engine::Name tag = lamp.nightLightRenderer->object->tag;
        lamp.newColor = colorFor(tag == MapParts::uncoloredLight ? LightColorTag::NO_COLORIZATION
                                 : tag == MapParts::yellowLight  ? LightColorTag::YELLOW_COLORIZATION
                                                                 : LightColorTag::DEFAULT, lamp.originalColor);
        if (NightLightFxSystem* system = CheckForNightLightFxSystem(lamp.nightLightRenderer.Get())) {
            system->lightColors.clear();
            for (const LightObject& light : system->lightObjects) system->lightColors.push_back(colorFor(light.lightColorTag, lamp.originalColor));
        } else {
            MapParts::SetColor(*lamp.nightLightRenderer, lamp.newColor);
        }
    }
    MarkChanged();
}

void LevelBackgroundColorizer::RestoreOriginalNightLightColors() {
    for (const NightLightColorObject& lamp : nightLightColorObjects)
        if (lamp.nightLightRenderer) MapParts::SetColor(*lamp.nightLightRenderer, lamp.originalColor);
    MarkChanged();
}

} // namespace Vask
