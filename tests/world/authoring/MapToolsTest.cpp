/*
 * Drives the level editing tools and checks the scene objects, materials and curves they leave
 * behind. A shared fixture puts one background layer and one colorizer on the same object below a
 * map, so a test can paint, move or light things and read the result from the renderers. Sprites
 * are made on demand by name, which lets a test compare them as short text or as pointers. Several
 * tests are sequences in which a call works on the state left by the one before, so their steps
 * cannot be reordered.
 */
#include "engine/animation/AnimationClip.h"
#include "engine/content/Template.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/particles/ParticleSystem.h"
#include "support/SceneTest.h"
#include "world/authoring/CloudTemplateGenerator.h"
#include "world/authoring/LevelBackgroundNightLights.h"
#include "world/authoring/LevelEditorSettings.h"
#include "world/authoring/LevelTileTypeSelector.h"
#include "world/authoring/PathToAnimationConverter.h"
#include "world/background/LevelBackgroundColorizer.h"
#include "world/background/LevelBackgroundLayer.h"
#include "world/background/SpecialInterestObject.h"
#include "world/weather/CloudInstance.h"
#include "world/weather/CloudSpace.h"

#include <deque>
#include <map>

using namespace Vask;
using engine::SpriteRenderer;
using Tool = LevelBackgroundLayer::LevelEditorType;

namespace {

class MapToolsTest : public SceneTest {
protected:
    // Layer and colorizer share lit and wind, so a check that compares material addresses gets the
    // same answer whichever of the two assigned the material. Only the layer is given plain.
    void SetUp() override {
        layer->editorSettingsReference = &settings;
        layer->spriteDefaultSaturationMaterial = colorizer->spriteSaturationMaterial = &lit;
        layer->specialShaderObjectMaterial = colorizer->specialObjectMaterial = &wind;
        layer->spriteDefaultMaterial = &plain;
    }
    // Asking twice for a name gives the same pointer, so sprites can be compared by address. The
    // search relies on Name() returning the path set here.
    engine::Sprite* Picture(const char* name) {
        for (engine::Sprite& known : sprites)
            if (known.Name() == name) return &known;
        sprites.emplace_back().path = name;
        sprites.back().rect = {0, 0, 100, 100};
        return &sprites.back();
    }
    // The green tint is the original color that later checks expect back after highlighting has
    // turned an object red.
    SceneObject* Deco(const char* name, Vec2 place, int order = 0, bool sways = false) {
        return layer->SetDecoObject(place, Picture(name), "Backgrounds", order, 1, {0, 1, 0, 1}, sways);
    }
    // Returns the sprites on the map; those that are switched off in brackets.
    std::string Shown() const {
        std::string text;
        // Inactive objects are included because an undone or erased tile stays in the scene,
        // switched off, until RemoveUndoObjects.
        for (const SpriteRenderer* each : map->GetAllInChildren<SpriteRenderer>(engine::WithInactive))
            text += each->object->IsActive() ? each->sprite->Name() : "(" + each->sprite->Name() + ")";
        return text;
    }

    // A deque, since growing it at the back keeps the addresses of earlier sprites valid. A vector
    // could move them while renderers still point at them.
    std::deque<engine::Sprite> sprites;
    engine::Material lit, wind, plain;
    LevelEditorSettings settings;
    // Members are initialized in declaration order, so the map must come before the layer placed
    // under it, and the layer before the colorizer that joins its object.
    SceneObject* map = Make("Map");
    LevelBackgroundLayer* layer = Make("LAYERS_2D", map)->Add<LevelBackgroundLayer>();
    LevelBackgroundColorizer* colorizer = layer->object->Add<LevelBackgroundColorizer>();
};

TEST_F(MapToolsTest, PaintingErasingAndTheirHistory) {
    const auto paint = [&](const char* name, float x, int order = 0) {
        layer->tileSortingOrder = order;
        layer->SetTile({x, 0, 0}, Picture(name), false, false);
    };
    // A null sprite erases only in eraserMode, so the first erase(0) in the table changes nothing.
    // The reach ends between 0.9 and 1: erase(1) misses b at 0, erase(0.9f) hits it.
    const auto erase = [&](float x) { layer->SetTile({x, 0, 0}, nullptr, false, false); };
    // Painting the same sprite twice in one place leaves one tile. Once c is undone, painting d
    // discards it, so the redo right after brings nothing back. Of a and b, both at 0, b has the
    // higher sorting order and is erased first; with eraseFromTopToBottom off, a goes instead.
    const struct {
        std::function<void()> act;
        const char* shown;
    } steps[] = {
        {[&] { paint("a", 0), paint("a", 0); }, "a"},
        {[&] { paint("b", 0, 1), paint("c", 4); }, "abc"},
        {[&] { layer->UndoLastObjects(); }, "ab(c)"},
        {[&] { paint("d", 6), layer->RedoLastObjects(); }, "abd"},
        {[&] { erase(0); }, "abd"},
        {[&] { layer->eraserMode = true, erase(1); }, "abd"},
        {[&] { erase(0.9f); }, "a(b)d"},
        {[&] { layer->UndoLastObjects(), erase(0); }, "a(b)d"},     // b is back, and erased again: only switched off, for Undo
        {[&] { layer->UndoLastObjects(), layer->eraseFromTopToBottom = false, erase(0); }, "(a)bd"},
        {[&] { layer->CreateTile({6, 0, 0}, false, layer->FindNearestSpriteRenderer({6, 0}, 1, false)->object)->sprite = Picture("e"); }, "(a)b(d)e"},
        {[&] { for (int i = 0; i < 9; ++i) layer->UndoLastObjects(); }, "(a)(b)(d)(e)"},
        {[&] { for (int i = 0; i < 9; ++i) layer->RedoLastObjects(); }, "(a)b(d)e"},
        {[&] { layer->RemoveUndoObjects(), layer->UndoLastObjects(); }, "be"},
        // EraseObject takes the picture on top, x, and not the nearest one, y.
        {[&] { Deco("x", {10, 0}, 5), Deco("y", {11, 0}, 1), layer->EraseObject({11, 0}); }, "be(x)y"},
    };
    // The nine undos and nine redos are more than the history holds, and the surplus calls must
    // change nothing.
    for (const auto& step : steps) {
        step.act();
        // Stops at the first mismatch, because the following steps build on this scene and would
        // fail as a consequence.
        ASSERT_EQ(Shown(), step.shown) << "step " << &step - steps;
    }
}

TEST_F(MapToolsTest, WhatIsChosenCanBeChangedAndLooksAsBeforeAfterwards) {
    SceneObject *house = Deco("house", {0, 0}), *palm = Deco("palm", {3, 0}, 0, true), *far = Deco("far", {9, 9});
    const auto* look = house->Get<SpriteRenderer>();
    // At x 1 the house at 0 is nearer than the palm at 3, so the house is the one that turns red.
    EXPECT_EQ(layer->HighlightMapObject({1, 0}).objectType, "DECO OBJECT");
    EXPECT_EQ(look->color, (Color{1, 0, 0, 1}));
    layer->ModifySortingLayer(5, std::vector<std::string>{"Backgrounds", "MapObjects"});
    layer->PickObject({1, 0});
    EXPECT_FALSE(layer->HighlightMapObject({3, 0}).highlightGameObject) << "not while one is dragged";
    // The grab point keeps its offset: picked at (1, 0) and dragged to (2, 1), the house moves
    // from the origin by (1, 1) instead of jumping to the pointer.
    layer->MovePickedObject({2, 1});
    layer->ReleaseDecoObject();
    EXPECT_EQ(house->Position(), Vec3(1, 1, 0));
    EXPECT_EQ(look->color, (Color{0, 1, 0, 1}));
    EXPECT_EQ(look->SortingLayerName(), "MapObjects");

    // The palm starts out swaying, so the first swap gives it the lit material and the second
    // returns it to wind. The folder has to change together with the material.
    for (const auto& [folder, material] : {std::pair{"LAYERS_DECO", &lit}, {"ShaderObjects", &wind}}) {
        layer->HighlightMapObject({3, 0});
        layer->SwapShader();
        layer->ResetHighlightObject();
        EXPECT_EQ(palm->Parent()->name, folder);
        EXPECT_EQ(palm->Get<SpriteRenderer>()->material.Get(), material);
    }

    // The rectangle is drawn from top right to bottom left, so its end point is smaller than its
    // start on both axes. It spans -1 to 5 and holds the house at (1, 1) and the palm at (3, 0),
    // but not the object at (9, 9).
    layer->StartMultiSelection({5, 5, 0});
    layer->selectionRectEndPoint = {-1, -1, 0};
    EXPECT_EQ(layer->DrawOverlay().size(), 23u + 50 + 2 + 1);
    layer->SetMultiSelection();
    layer->MoveSelectionObjects({4, 4});
    // Between the two calls the pointer goes 0.7 right and 1.2 down, yet the chosen objects end up
    // shifted by whole units, (1, -2): the house from (1, 1) to (2, -1), the palm from (3, 0) to
    // (4, -2).
    layer->MoveSelectionObjects({4.7f, 2.8f});
    layer->EndMultiSelection();
    EXPECT_THAT((std::array{house->Position(), palm->Position(), far->Position()}), testing::ElementsAre(Vec3(2, -1, 0), Vec3(4, -2, 0), Vec3(9, 9, 0)));
    EXPECT_EQ(look->color, (Color{0, 1, 0, 1}));
}

TEST_F(MapToolsTest, WholeObjectsGoIntoTheirFoldersAndGetRoles) {
    SceneObject *mill = Make("Mill(Clone)"), *sails = Make("Sails");
    mill->Add<SpriteRenderer>()->sortingOrder = 2;
    sails->Add<SpriteRenderer>()->sortingOrder = 4;
    // The order of calls matters: the child is added to, and the move applied to, the object made
    // current here, and SetSpecialObject then puts it on the map.
    layer->CreateSpecialObject(mill, "MapObjects", 10);
    layer->AddChildToCurrentSpecialObject(sails, {0, 1, 0}, 30, LevelBackgroundLayer::ChildSortingOrder::AT_BOTTOM);
    layer->MoveSpecialObject({2, 3});
    SceneObject* placed = layer->SetSpecialObject(Tool::ANIM_OBJECT_EDITOR, false, false);
    // The tool type decides the folder, and the "(Clone)" suffix is dropped from the name.
    ASSERT_EQ(map->Find("ANIM_OBJECTS/Mill"), placed);
    // The child keeps its offset (0, 1) from the mill at (2, 3). Its sorting order is one above
    // the 10 passed for the mill, not the 30 passed with the child.
    EXPECT_EQ(placed->Child(0)->Position(), Vec3(2, 4, 0));
    EXPECT_EQ(placed->Child(0)->Get<SpriteRenderer>()->sortingOrder, 11);

    // Runs the colorizer before reading, so the answer reflects the role the object has at that
    // moment.
    const auto material = [&] {
        colorizer->UpdateFoundRenderers(true, true);
        return placed->Get<SpriteRenderer>()->material.Get();
    };
    layer->contextGameObject = placed;
    layer->SetSpecialInterestAttribute(SpecialInterestType::MISSION);
    EXPECT_EQ(material(), &plain) << "targets stay bright at night";
    EXPECT_EQ(layer->levelInterestObjects.size(), 1u);
    layer->RemoveSpecialInterest();
    // Lets a frame pass so that the removal is complete before the material and the list are
    // checked.
    Step();
    EXPECT_EQ(material(), &lit);
    EXPECT_TRUE(layer->levelInterestObjects.empty());

    layer->SetSpecialObject(Tool::FX_OBJECT_EDITOR, false, true);
    ASSERT_TRUE(map->Find("FX_OBJECTS")->Get<engine::ParticleSystem>());
    // The copy plays the part of the level in a running game. It loses its particle system during
    // the following step, so the check has to come after that.
    const SceneObject* played = engine::Instantiate(map);
    Step();
    EXPECT_FALSE(played->Find("FX_OBJECTS")->Get<engine::ParticleSystem>()) << "the preview is not for the game";
}

TEST_F(MapToolsTest, LampsAreSetOnceAndComeBackWhereTheyWere) {
    engine::Template particles;
    engine::Material glow[12];
    NightLightSettings lights;
    lights.lightFxTemplate = &particles;
    // The number in a sprite's name, less one, is the index of its material: "glow_7" and "glow07"
    // both use glow[6], "glow12" uses glow[11].
    for (engine::Material& each : glow) lights.nightLightFxMaterials.push_back(&each);
    const auto lamp = [&](const char* identity, const char* sprite, float x, LightColorTag tag = LightColorTag::DEFAULT) {
        return LightObject{identity, Picture(sprite), {x, 0, 0}, {0, 0, 1, 1}, Vec3(1), tag};
    };
    lights.nightLightDictionary["house"].lightObjects = {lamp("c", "glow_7", 3), lamp("b", "glow12", 2), lamp("a", "glow07", 1),
                                                         lamp("post", "light_street", 4, LightColorTag::NO_COLORIZATION)};
    lights.nightLightDictionary["square"].lightObjects = {lamp("corner", "light_street", 0)};
    lights.SerializeDictionary();
    // With the dictionary emptied after serializing, the setup can find its lamps only in the
    // serialized form.
    lights.nightLightDictionary.Clear();
    settings.nightLightSettingsReference = &lights;
    colorizer->nightLightColors = {{1, 0.5f, 0, 1}};
    SceneObject* house = Deco("house", {0, 0}, 20);
    layer->SetTile({8, 0, 0}, Picture("square"), false, false);

    auto* electrician = layer->object->Add<LevelBackgroundNightLights>();
    electrician->SetupNightLights();
    // A second run must add nothing. The house keeps three children: the post, one particle system
    // shared by the two lamps numbered 7, and one for number 12.
    electrician->SetupNightLights();
    EXPECT_EQ(house->ChildCount(), 3);
    EXPECT_EQ(layer->nightLightRenderers.size(), 4u);
    // NO_COLORIZATION keeps the blue stored with the lamp, while the corner lamp has the default
    // tag and takes the single entry of nightLightColors.
    EXPECT_EQ(house->Find("LIGHT_post")->Get<SpriteRenderer>()->color, (Color{0, 0, 1, 1}));
    EXPECT_EQ(map->FindInChildren("LIGHT_corner", engine::ActiveOnly)->Get<SpriteRenderer>()->color, (Color{1, 0.5f, 0, 1}));
    ASSERT_EQ(layer->nightLightFxSystems.size(), 2u);
    EXPECT_EQ(layer->nightLightFxSystems[1].fxSystem->material.Get(), &glow[11]);
    engine::ParticleSystem* windows = layer->nightLightFxSystems[0].fxSystem.Get();
    EXPECT_EQ(windows->material.Get(), &glow[6]);
    // One above the house's own 20, so the glow is drawn in front of it.
    EXPECT_EQ(windows->sortingOrder, 21);

    layer->ShowLights(false);
    Step();
    layer->ShowLights(true);
    Step(120);
    ASSERT_EQ(windows->Particles().size(), 2u);
    // Switching off and on must give two particles again, not four. The second is lamp c at x 3,
    // although c is listed first: lamp a goes ahead of it.
    EXPECT_EQ(windows->Particles()[1].position, Vec2(3, 0));
    EXPECT_EQ(windows->Particles()[1].startColor, (Color{1, 0.5f, 0, 1}));
}

TEST_F(MapToolsTest, ATileTypeLosesItsEmptySprites) {
    engine::Texture sheet(engine::Picture{2, 1, {{255, 255, 255, 0}, {0, 0, 0, 0}}});
    auto* type = Make<LevelTileTypeSelector>();
    type->tileSprites = {Picture("c"), Picture("B"), Picture("a")};
    // Gives each sprite one pixel of the sheet: B the {255, 255, 255, 0} one, c the {0, 0, 0, 0}
    // one. Only B counts as empty below.
    for (const auto& [name, x] : {std::pair{"B", 0.0f}, {"c", 1.0f}}) {
        Picture(name)->texture = &sheet;
        Picture(name)->rect = {x, 0, 1, 1};
    }
    type->UpdateSortedSprites();
    type->CheckListForEmptySprites();
    // The sorting ignores case, or B would stand before a. Its entry becomes null in place, so the
    // others keep their positions.
    EXPECT_EQ(type->sortedSprites, (std::vector<Ref<engine::Sprite>>{Picture("a"), nullptr, Picture("c")}));
    // A list that is too short is filled up to the three sprites at once, but one that is too long
    // loses a single entry in the call, from 6 to 5.
    for (const auto& [before, after] : {std::pair{1u, 3u}, {6u, 5u}}) {
        type->tileSpritesSpecialShader.resize(before);
        type->CheckBoolList();
        EXPECT_EQ(type->tileSpritesSpecialShader.size(), after);
    }
}

TEST_F(MapToolsTest, APathBecomesTracksThatTurnWithoutAJump) {
    std::vector<FlightPoint> circle(2);
    circle[0].nextPathPointIndex = 1;
    // Samples lie two degrees apart on a circle of radius 1 and end at 498 degrees, past a full
    // turn, so an angle that wraps would show.
    for (int i = 0; i < 250; ++i) circle[0].toNextPathPoint.emplace_back(std::cos(float(i) * 2 * engine::RadiansPerDegree), std::sin(float(i) * 2 * engine::RadiansPerDegree));
    engine::AnimationClip clip;
    PathToAnimationConverter::AppendToAnimation("Plane", clip, {FlightPoint()}, ALTITUDE::HIGH, 4, 0);
    EXPECT_TRUE(clip.tracks.list.empty()) << "a path that leads nowhere";

    PathToAnimationConverter::AppendToAnimation("Plane", clip, circle, ALTITUDE::HIGH, 4, 3);
    ASSERT_EQ(clip.tracks.list.size(), 2u);
    const std::vector<engine::CurveKey>&turn = clip.tracks.list[1].channels[0].curve.Keys(), &tilt = clip.tracks.list[1].channels[1].curve.Keys();
    ASSERT_EQ(turn.size(), 3u);
    // The angle runs on to 400 degrees instead of wrapping at 360; a wrapped key would make the
    // interpolation turn backwards.
    EXPECT_NEAR(turn[2].value - turn[0].value, 400, 0.5f);
    EXPECT_NEAR(turn[1].time, 3, 0.05f);
    // 200 degrees on radius 1 is an arc of about 3.49 units, which at the speed of 4 passed above
    // takes about 0.87.
    EXPECT_NEAR(turn[2].time - turn[1].time, 200 * engine::RadiansPerDegree / 4, 0.01f);
    // The top of the circle, 90 degrees, is sample 45, so 55 samples later is sample 100, at 200
    // degrees.
    EXPECT_NEAR(tilt[1].value, -25, 1.1f) << "a degree for each of the 55 samples since the top of the circle";
}

TEST_F(MapToolsTest, ACloudPreviewHasItsMixAndDensity) {
    auto* preview = Make<CloudSpace>()->object->Add<CloudTemplateGenerator>();
    preview->MakeAnchorVisible();
    EXPECT_EQ(preview->object->ChildCount(), 0);
    preview->m_CloudBig = Picture("b"), preview->m_CloudMed = Picture("m"), preview->m_CloudSmall = Picture("s"), preview->m_CloudTiny = Picture("t");
    preview->m_PercentageBig = 20, preview->m_PercentageMed = preview->m_PercentageSmall = 30;
    // For 125 anchors, 30 percent is 37.5 and is cut to 37, and the cloud left over goes to the
    // big ones, 26 instead of 25. In the last case the shares add up to 170, so tiny gets only the
    // 20 percent the others leave. A density of 50 shows 62 of 125, 0 shows none, and -1 shows
    // all.
    const struct {
        int anchors;
        float tiny, density;
        std::map<std::string, int> clouds;
    } cases[] = {{250, 20, 0, {{"b", 50}, {"m", 75}, {"s", 75}, {"t", 50}, {"seen", 0}}},
                 {125, 20, 50, {{"b", 26}, {"m", 37}, {"s", 37}, {"t", 25}, {"seen", 62}}},
                 {10, 90, -1, {{"b", 2}, {"m", 3}, {"s", 3}, {"t", 2}, {"seen", 10}}}};
    for (const auto& each : cases) {
        preview->m_AnchorCount = each.anchors;
        preview->m_PercentageTiny = each.tiny;
        // Totals shrink from 250 to 125 to 10, so clouds of an earlier round must not stay active.
        preview->GenerateGrid();
        preview->MakeAnchorVisible();
        preview->SetDensity(each.density);
        std::map<std::string, int> clouds;
        for (const SpriteRenderer* cloud : preview->object->GetAllInChildren<SpriteRenderer>(engine::ActiveOnly)) {
            ++clouds[cloud->sprite->Name()];
            // Adds 0 or 1, and creates the entry even when no cloud is visible, which the expected
            // maps rely on.
            clouds["seen"] += cloud->color.a > 0;
        }
        EXPECT_EQ(clouds, each.clouds);
    }
}

} // namespace
