/*
 * Builds the night lamps of a map from a dictionary that is keyed by tile sprite or object name.
 * SetupNightLights removes the old lamps, looks up each tile and decoration object, and hands its
 * lights to AddParticles and AddObject, which split them by IsParticleLamp so that none is made
 * twice. Both enter their renderers in the background layer's `nightLightRenderers`, and the
 * colorizer is updated last, when that list is complete. The "LIGHT_" in the names of new lamps is
 * what lets a later run find and remove them.
 */
#include "world/authoring/LevelBackgroundNightLights.h"

#include "core/VaskUtil.h"
#include "engine/content/Template.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"
#include "engine/particles/ParticleSystem.h"
#include "world/authoring/LevelEditorSettings.h"
#include "world/authoring/MapParts.h"
#include "world/background/LevelBackgroundColorizer.h"
#include "world/background/LevelBackgroundLayer.h"

#include <algorithm>

namespace Vask {

using engine::SpriteRenderer;
using engine::WithInactive;

FIELDS(LevelBackgroundNightLights, Component, thisBackgroundLayer, editorSettings, nightLightSettings)

static bool IsParticleLamp(const LightObject& light) {
    // A template or a null reference fails the cast, so neither counts as a particle lamp.
    return dynamic_cast<engine::Sprite*>(light.lightSpriteObject.Get()) && light.lightSpriteObject->Name().find("light_street") == std::string::npos;
}

// Returns the lamp's place in `nightLightFxMaterials`: the number at the end of its sprite's name, less 1, such as 2 for "…_3".
// The number must be below 20, and a single digit must follow an underscore.
static int LampGroup(const LightObject& light) {
    const std::string name = light.lightSpriteObject->Name();
    // A name that ends in "_12" leaves "12", which gives 2 + 10 - 1 = 11. One that ends in "_07"
    // leaves "07", where the zero adds no ten, so the result is 6. The first digit only decides
    // whether 10 is added, hence the limit of 20.
    std::string end = name.substr(name.size() - std::min<std::size_t>(name.size(), 2));
    std::erase(end, '_');
    const int ones = !end.empty() && end.back() >= '0' && end.back() <= '9' ? end.back() - '0' : 0;
    return ones + (end.size() == 2 && end.front() != '0' ? 10 : 0) - 1;
}

static void PutAbove(engine::Renderer& lamp, const SpriteRenderer* look) {
    lamp.sortingLayer = look ? look->sortingLayer : engine::SortingLayer::Default;
    // The lamp's own order counts as an offset: with a sprite at order 5, a lamp at 0 goes to 6
    // and one at 2 goes to 8. Because this adds to the old value, call it only once for each lamp.
    lamp.sortingOrder += (look ? look->sortingOrder : 0) + 1;
}

void LevelBackgroundNightLights::InitializeNightLightController() {
    // References that are already set for the layer and the night light settings are kept. The
    // editor settings are taken from the layer again on each call.
    if (!thisBackgroundLayer) thisBackgroundLayer = object->Get<LevelBackgroundLayer>();
    if (thisBackgroundLayer) editorSettings = thisBackgroundLayer->editorSettingsReference;
    if (!nightLightSettings && editorSettings) nightLightSettings = editorSettings->nightLightSettingsReference;
}

// Returns the scene object that holds the map's decoration, then those that hold the tiles.
std::vector<SceneObject*> LevelBackgroundNightLights::Folders() const {
    const LevelEditorSettings& names = LevelEditorSettings::OrDefaults(editorSettings.Get());
    // MapParts::Folder makes a folder that is not there yet, so even this const method can add
    // objects to the map. The layer must not be null here.
    SceneObject& map = thisBackgroundLayer->Map();
    std::vector<SceneObject*> folders{&MapParts::Folder(map, names.objectLayerName)};
    for (SceneObject& tiles : MapParts::Folder(map, names.tileLayerName).Children()) folders.push_back(&tiles);
    return folders;
}

// Looks only at the direct children of each object, which is where AddParticles and AddObject put
// their lamps. A decoration object that is itself named as a light stays. The lamps have to go at
// once, because SetupNightLights searches the same objects right afterwards and would still find
// any that waited for the end of the frame.
void LevelBackgroundNightLights::RemoveNightLights(SceneObject* parentTransform) {
    if (!thisBackgroundLayer) return;
    thisBackgroundLayer->nightLightFxSystems.clear();
    for (const SceneObject* folder : parentTransform ? std::vector{parentTransform} : Folders())
        for (const SceneObject* thing : MapParts::ObjectsIn(*folder))
            for (SceneObject& child : thing->Children())
                if (MapParts::IsLight(child)) engine::DestroyNow(&child);
}

void LevelBackgroundNightLights::SetupNightLights() {
    InitializeNightLightController();
    if (!thisBackgroundLayer || !nightLightSettings) return;
    if (nightLightSettings->nightLightDictionary.Empty()) nightLightSettings->DeserializeDictionary();
    RemoveNightLights();
    std::vector<Ref<engine::Renderer>>& lamps = thisBackgroundLayer->nightLightRenderers;
    lamps.clear();
    for (const SceneObject* folder : Folders()) {
        for (SceneObject* thing : MapParts::ObjectsIn(*folder)) {
            // The old lamps are gone by now, so this cannot pick up one of their sprites as the
            // look of the object.
            const auto* look = thing->GetInChildren<SpriteRenderer>(WithInactive);
            const bool isTile = MapParts::NameHas(*thing, "TILES_") && look && look->sprite;
            // Tiles are looked up by the sprite they show, and all other objects by their own
            // name. Without an entry the object gets no lamps.
            const NightLightInfo* info = nightLightSettings->nightLightDictionary.Find(isTile ? look->sprite->Name() : thing->name.Text());
            if (!info) continue;
            // This has to be a copy, since mirroring below would otherwise change the shared
            // settings. For a flipped sprite, a lamp at x = 1.5 moves to -1.5.
            std::vector<LightObject> lights = info->lightObjects;
            if (look && look->flipX) for (LightObject& light : lights) light.lightPosition.x *= -1;
            AddParticles(*thing, look, lights);
            for (const LightObject& light : lights) AddObject(*thing, look, light);
        }
    }
    // Also enters sprites named as lights that were not made above, such as lamps placed as
    // decoration. The count keeps those from AddObject from being entered twice.
    for (SpriteRenderer* sprite : thisBackgroundLayer->Map().GetAllInChildren<SpriteRenderer>(WithInactive))
        if (MapParts::IsLight(*sprite->object) && !std::ranges::count(lamps, sprite, &Ref<engine::Renderer>::Get)) lamps.push_back(sprite);
    thisBackgroundLayer->hasBeenChanged = true;
    if (LevelBackgroundColorizer* colorizer = thisBackgroundLayer->SetBackgroundColorizer()) colorizer->UpdateNightLightColors();
}

void LevelBackgroundNightLights::AddParticles(SceneObject& thing, const SpriteRenderer* look, std::vector<LightObject> lights) {
    if (!nightLightSettings->lightFxTemplate) return;
    std::erase_if(lights, std::not_fn(IsParticleLamp));
    // The first lamp of a group supplies the sprite for the whole group, so sorting makes that
    // choice depend on the identity and not on the order in the settings. Lamps of equal identity
    // keep their order.
    std::ranges::stable_sort(lights, {}, &LightObject::lightIdentity);
    engine::OrderedMap<int, std::vector<LightObject>> groups;
    for (const LightObject& light : lights) groups[LampGroup(light)].push_back(light);

    const std::vector<Ref<engine::Material>>& materials = nightLightSettings->nightLightFxMaterials;
    for (const auto& [group, members] : groups) {
        SceneObject* holder = engine::Instantiate(nightLightSettings->lightFxTemplate->Root(), &thing);
        holder->name = "LIGHT_FX";
        holder->ResetLocalPose();
        holder->SetLayerOfAll(thing.Layer());
        auto* system = holder->GetOrAdd<engine::ParticleSystem>();
        // A group of -1, from a name without a usable number, turns into a huge index and fails
        // this test like any other number past the end. The system then keeps the material it has.
        if (std::size_t(group) < materials.size()) system->material = materials[std::size_t(group)];
        system->sprites = {dynamic_cast<engine::Sprite*>(members.front().lightSpriteObject.Get())};
        // PutAbove adds to the order, so an order that came with the template has to be cleared
        // first.
        system->sortingOrder = 0;
        PutAbove(*system, look);
        // The area is the sprite's size plus 1 in each direction, so 4 by 2 becomes 5 by 3.
        system->shape.size = look ? Vec2(look->GetBounds().Size()) + 1.0f : Vec2(10);
        // A single burst emits one particle for each lamp of the group.
        system->emission.bursts = {{.count = float(members.size())}};
        thisBackgroundLayer->nightLightRenderers.push_back(system);
        thisBackgroundLayer->nightLightFxSystems.push_back({system, members, {}});
        thisBackgroundLayer->nightLightFxSystems.back().Freeze();
    }
}

void LevelBackgroundNightLights::AddObject(SceneObject& thing, const SpriteRenderer* look, const LightObject& light) {
    SceneObject* lamp = nullptr;
    if (const auto* pattern = dynamic_cast<engine::Template*>(light.lightSpriteObject.Get())) {
        lamp = engine::Instantiate(pattern->Root(), &thing);
    } else if (auto* sprite = dynamic_cast<engine::Sprite*>(light.lightSpriteObject.Get()); sprite && !IsParticleLamp(light)) {
        lamp = SceneObject::Make({}, &thing);
        lamp->Add<SpriteRenderer>()->sprite = sprite;
    }
    // Particle lamps and empty references end here, as AddParticles deals with the former.
    if (!lamp) return;
    lamp->name = "LIGHT_" + light.lightIdentity;
    lamp->SetLocalPosition(light.lightPosition);
    lamp->SetLocalScale(light.lightSize);
    lamp->SetLayerOfAll(thing.Layer());
    SetNightLightTag(*lamp, light.lightColorTag);
    // A template can hold several sprites. Each gets the same colour and is raised from its own
    // order, so their stacking among themselves is kept.
    for (SpriteRenderer* sprite : lamp->GetAllInChildren<SpriteRenderer>(WithInactive)) {
        sprite->color = light.lightColor;
        PutAbove(*sprite, look);
        thisBackgroundLayer->nightLightRenderers.push_back(sprite);
    }
}

void LevelBackgroundNightLights::SetNightLightTag(SceneObject& lightGameObject, LightColorTag colorTag) {
    // The default leaves the tags that a template brought along. Any other value overwrites the
    // tags of the lamp and everything below it.
    if (colorTag == LightColorTag::DEFAULT) return;
    lightGameObject.tag = colorTag == LightColorTag::YELLOW_COLORIZATION ? MapParts::yellowLight : MapParts::uncoloredLight;
    for (SceneObject& child : lightGameObject.Children()) SetNightLightTag(child, colorTag);
}

} // namespace Vask
