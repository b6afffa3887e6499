/*
 * Builds a map's template by driving the level editor's own objects from code. PaintMap checks
 * that the settings lead to a blank template with the components it needs, copies it into a scene
 * opened for the map and hands the copy to a MapPainter. The painter lays tiles, pours water, puts
 * down scenery and lights lamps, and then lets the editor finish. These steps pass on no results
 * but change the same layer and object tree, so their order matters. At the end the tree is
 * written out as data.
 */
#include "packer/maps/MapPainter.h"

#include "packer/maps/TemplateWriter.h"

#include "engine/base/Text.h"
#include "engine/content/Bundle.h"
#include "engine/content/Template.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Scene.h"
#include "engine/base/Random.h"
#include "world/authoring/LevelBackgroundNightLights.h"
#include "world/authoring/LevelEditorSettings.h"
#include "world/background/LevelBackgroundColorizer.h"
#include "world/background/LevelBackgroundLayer.h"
#include "world/background/LevelPrefabDetails.h"
#include "world/background/MeshGenerator.h"

namespace packer {

using engine::SceneObject;
using Tool = Vask::LevelBackgroundLayer::LevelEditorType;

namespace {

// Holds references only, so the map, its kit, the bundle, the settings and the object tree must
// outlive it. It is meant for one call of Paint: a second would add the water's outline and the
// scenery again.
class MapPainter {
public:
    MapPainter(const Maps::Map& map, engine::Bundle& assets, Vask::LevelEditorSettings& settings, SceneObject& top)
        : map(map), kit(map.kit->land), assets(assets), settings(settings), top(top),
          layer(*top.GetInChildren<Vask::LevelBackgroundLayer>(engine::ActiveOnly)), colorizer(*layer.SetBackgroundColorizer()) {}

    void Paint() {
        layer.editorSettingsReference = &settings;
        layer.levelCustomName = map.name;
        layer.InitializeUndoManager();
        layer.InitializeBackgroundLayer();
        LayTiles();
        PourWater();
        for (const engine::Data& placed : map.layout) Put(placed.Items());
        LightLamps();
        colorizer.UpdateFoundRenderers(true, true);
        layer.InitializeBackgroundLayer();      // removes the piece that the editor's brush still holds
        layer.RemoveUndoObjects();
        layer.UpdateSpecialInterestObjects();
        top.GetOrAdd<Vask::LevelPrefabDetails>()->RecalculateLevelBounds();
    }

private:
    void LayTiles() {
        layer.tileSetName = map.kitName;
        // The ground's material is the layer's default only while the tiles are set. The last line
        // of this method switches to the settings' material, so that scenery put down later does
        // not get the ground's.
        layer.spriteDefaultSaturationMaterial = colorizer.specialTileMaterial = assets.Load<engine::Material>(map.path + ".mat");
        // Tiles are placed by their centre, so number 2 stands at 2.5 tile heights. The numbers
        // must match those that Maps::AddAssets gives to the sprites.
        for (int number = 0; number < int(map.text.Height()) / MapText::tileHeight; ++number)
            layer.SetTile({0, (float(number) + 0.5f) * MapText::tileHeight, 0}, assets.Load<engine::Sprite>(map.TilePath(number)), false, false);
        layer.spriteDefaultSaturationMaterial = settings.spriteSaturationMaterial;
    }

    void PourWater() {
        auto* water = top.GetInChildren<Vask::MeshGenerator>(engine::ActiveOnly);
        if (!water) return;
        for (const engine::Data& corner : map.water) water->outline.emplace_back(corner.Items()[0].Float(), corner.Items()[1].Float());
        // The number of times that the texture fits into the map's height. It is a multiple of four, because the shader's
        // pattern of waves repeats only after four textures. Otherwise there would be a seam where the map repeats.
        water->backgroundScale = 4 * std::ceil(map.text.Height() / 40);
        colorizer.waterColorObject.waterColorBaseNew = kit.deep;
        colorizer.waterColorObject.waterColorHighlightNew = kit.shine;
        colorizer.UpdateWaterColors(Vask::LevelBackgroundColorizer::ColorizingType::NEWCOLOR, false);
    }

    // A piece that reaches over the top or the bottom, or whose light does, is put at both ends, because the map repeats.
    void Put(const engine::Data::List& placed) {
        // Pack took the name from this same kit, and the kit's digest is part of the key under
        // which the layout is cached, so the lookup finds a piece.
        const Piece& piece = *kit.pieces.Find(placed[0].Text());
        const float scale = placed[4].Float(), height = map.text.Height();
        // Half the diagonal holds at any angle. A piece of 6 by 8 reaches 5 units, but a lamp of
        // size 4 whose centre is 4 units away extends that to 4 + 2 = 6.
        float reach = glm::length(piece.size) / 2;
        for (const Lamp& lamp : piece.lamps) reach = std::max(reach, glm::length(lamp.at) + lamp.size / 2);
        const auto rounded = [&](std::size_t index) { return std::round(placed[index].Float() * 255) / 255; };
        // With a height of 100 and a scaled reach of 5, a piece at y = 98 is tried at 98, -2 and
        // 198, and the first two pass. At y = 50, just the unshifted one does.
        for (float shift : {0.0f, -height, height})
            if (const float y = placed[2].Float() + shift; y > -reach * scale && y < height + reach * scale)
                Put(piece, {placed[1].Float(), y}, placed[3].Float(), scale, {rounded(5), rounded(6), rounded(7), 1});
    }

    // All drawings are lit from the upper left, where the sun is. So that this still fits once they are turned, angles outside
    // -45 to 135 degrees get half a turn more. If the angle is then above 45 degrees, the piece is also mirrored left to right.
    void Put(const Piece& piece, Vec2 place, float angle, float scale, Color light) {
        // For example, 200 becomes 245, then 65, then 20, and is not mirrored. An angle of 90
        // stays 90 and is mirrored.
        angle = engine::Repeat(angle + 45, 180) - 45;
        const bool isCrosswise = angle > 45;
        SceneObject* deco = layer.SetDecoObject(place, assets.Load<engine::Sprite>(piece.sprite), settings.defaultDecoSortingLayer, piece.order,
                                                scale, light, piece.sways);
        deco->SetLocalAngles({0, 0, angle});
        deco->Get<engine::SpriteRenderer>()->flipX = isCrosswise;
        if (piece.floats) deco->tag = "WaterIdle";
        // flipX mirrors the drawing but not the object's coordinates, so x is negated by hand.
        // This has to follow SetLocalAngles, or the point would be where the top was before the
        // turn.
        const Vec2 above = deco->ToWorld({isCrosswise ? -piece.top.x : piece.top.x, piece.top.y, 0});
        PutTemplate(piece.moving, Tool::ANIM_OBJECT_EDITOR, above, piece.order, scale);
        PutTemplate(piece.effect, Tool::FX_OBJECT_EDITOR, above, piece.order, scale);
    }

    void PutTemplate(const std::string& path, Tool tool, Vec2 place, int order, float scale) {
        if (path.empty()) return;
        layer.CreateSpecialObject(assets.Load<engine::Template>(path)->Root(), settings.defaultDecoSortingLayer, order + 2);
        layer.MoveSpecialObject(place);
        SceneObject* placed = layer.SetSpecialObject(tool, false, true);
        // Multiplied onto the template's own scale: 1.5 in the template and 2 for the piece give
        // 3.
        placed->SetLocalScale(placed->LocalScale() * scale);
    }

    // Gives the pieces their lamps, which are copies of two in the level editor's settings: one for windows, one for streets.
    void LightLamps() {
        Vask::NightLightSettings* lights = settings.nightLightSettingsReference.Get();
        auto* electrician = layer.object->Get<Vask::LevelBackgroundNightLights>();
        if (!lights || !electrician) return;
        lights->DeserializeDictionary();
        const Vask::NightLightInfo window = lights->nightLightDictionary["window"], street = lights->nightLightDictionary["street"];
        for (const auto& [name, piece] : kit.pieces) {
            for (const Lamp& lamp : piece.lamps) {
                std::vector<Vask::LightObject>& own = lights->nightLightDictionary[name].lightObjects;
                for (Vask::LightObject light : (lamp.isStreet ? street : window).lightObjects) {
                    // The identity is the light's index in the piece's list: if that starts empty,
                    // two lamps with one light each get 0 and 1.
                    light.lightIdentity = engine::ToText(own.size());
                    light.lightPosition = Vec3(lamp.at, 0);
                    light.lightSize *= lamp.size;
                    if (lamp.isStreet && lamp.color) {
                        light.lightColor = *lamp.color;
                        light.lightColorTag = Vask::LightColorTag::NO_COLORIZATION;
                    }
                    own.push_back(light);
                }
            }
        }
        // Seeded right before the lights are set up, so that what they draw from this generator
        // depends on the map's seed and not on the maps painted earlier.
        engine::Random::Looks().Seed(std::uint64_t(map.text.seed));
        electrician->SetupNightLights();
        layer.useNightLigths = !layer.nightLightFxSystems.empty();
    }

    const Maps::Map& map;
    const LandKit& kit;
    engine::Bundle& assets;
    Vask::LevelEditorSettings& settings;
    SceneObject& top;
    Vask::LevelBackgroundLayer& layer;
    Vask::LevelBackgroundColorizer& colorizer;
};

} // namespace

engine::Data PaintMap(const Maps::Map& map, engine::Bundle& assets, const std::string& settingsPath, engine::Problems& problems) {
    auto* settings = assets.Load<Vask::LevelEditorSettings>(settingsPath);
    const SceneObject* blank = settings && settings->levelTemplateObject ? settings->levelTemplateObject->Root() : nullptr;
    const auto* layer = blank ? blank->GetInChildren<Vask::LevelBackgroundLayer>(engine::WithInactive) : nullptr;
    if (!layer || !layer->object->Get<Vask::LevelBackgroundColorizer>()) {
        problems.AddAt(settingsPath, "its levelTemplateObject needs an object with a LevelBackgroundLayer and a LevelBackgroundColorizer");
        return engine::Data::EmptyMap();
    }
    engine::Scene& easel = engine::Scene::Open(map.path);
    // Made active so that the copy is created in this scene. It must be written out before Unload,
    // which takes the scene's objects with it.
    engine::Scene::SetActive(easel);
    SceneObject* top = engine::Instantiate(blank);
    top->name = map.name;
    MapPainter(map, assets, *settings, *top).Paint();
    engine::Data painted = WriteTemplate(*top);
    easel.Unload();
    return painted;
}

} // namespace packer
