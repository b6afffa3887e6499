/*
 * Checks how a map that repeats endlessly is scrolled, shown and searched, along with the outline,
 * water and light helpers of the background. The fixture wires up managers and cameras, builds a
 * small map and hands it to the background manager. Tests then set a scroll position through the
 * looper, which places the main view and, near the map's end, a second camera on its beginning.
 * Row switching and the search for the next object follow from that position, so the scroll has to
 * be set first.
 */
#include "engine/animation/Animator.h"
#include "engine/draw/Camera.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/Screen.h"
#include "engine/draw/SpriteRenderer.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "support/SceneTest.h"
#include "world/background/LevelBackgroundColorizer.h"
#include "world/background/LevelBackgroundLayer.h"
#include "world/background/LevelBackgroundLooper.h"
#include "world/background/LevelBackgroundManager.h"
#include "world/background/LevelPrefabDetails.h"
#include "world/background/MapRendererManager.h"
#include "world/background/MeshGenerator.h"
#include "world/background/SpecialInterestObject.h"
#include "world/background/TriangulationHelper.h"
#include "world/camera/CameraSystem.h"

using namespace Vask;

namespace {

/// A map 100 units high, with a house in every row.
class LevelBackgroundTest : public SceneTest {
protected:
    void SetUp() override {
        global->startFromMainMenu = true;
        SceneObject* object = Make("GameController");
        // Inactive while it is being wired, so that the controller becomes active with its
        // background manager already in place.
        object->SetActive(false);
        game = object->Add<GameController>();
        game->levelBackgroundManager = manager;
        object->SetActive(true);
        looper->backgroundCamera = view = Make<engine::Camera>();
        looper->auxCamera = start = Make<engine::Camera>();
        camera->gameCamera = Make<engine::Camera>();
        camera->gameCamera->size = 8;

        SceneObject* map = Make("Map");
        // The uneven edges become whole numbers: -22.5 turns into -22, 0.5 into 0 and the top of
        // 99.7 into 100, the height at which the map repeats.
        map->Add<LevelPrefabDetails>()->LevelBounds = engine::Bounds::FromMinMax({-22.5f, 0.5f, 0}, {22.1f, 99.7f, 0});
        SceneObject* ground = Make("Ground", map);
        for (int row = 0; row < 100; ++row) {
            SceneObject* house = Make("House", ground);
            house->SetPosition({0, float(row) + 0.5f, 0});
            houses.push_back(house->Add<engine::SpriteRenderer>());
        }
        // Row 5 is the exception to row switching: a house with an animator stays enabled, and
        // Rows() leaves it out.
        houses[5]->object->Add<engine::Animator>();
        auto* layer = ground->Add<LevelBackgroundLayer>();
        // The heights are out of order, so a search cannot rely on the order of the list.
        for (int height : {50, 20, 80}) {
            auto* post = Make("post", ground)->Add<SpecialInterestObject>();
            post->object->SetPosition({0, float(height), 0});
            layer->levelInterestObjects.push_back(post);
        }
        manager->Initialize(map);
    }
    // The rows that are switched on, as "12-40 97-99".
    std::string Rows() const {
        std::string text;
        for (int row = 0; row < 100; ++row) {
            if (row == 5 || !houses[std::size_t(row)]->IsEnabled()) continue;
            // Row 5 is skipped, so row 6 looks back to row 4 and a range can run across the gap.
            const int before = row == 6 ? 4 : row - 1;
            const bool goesOn = before >= 0 && houses[std::size_t(before)]->IsEnabled();
            // Extends the last range by replacing its end: "0-4" is cut to "0-" and becomes "0-6".
            // A row on its own reads "7-7".
            if (goesOn) text.resize(text.rfind('-') + 1);
            else text += (text.empty() ? "" : " ") + std::to_string(row) + "-";
            text += std::to_string(row);
        }
        return text;
    }
    struct Listener : engine::Living {
        int loops = 0;
        void Loop() { ++loops; }
    } listener;

    GlobalController* global = Make<GlobalController>();
    LevelBackgroundManager* manager = Make<LevelBackgroundManager>();
    LevelBackgroundLooper* looper = Make<LevelBackgroundLooper>();
    MapRendererManager* rows = Make<MapRendererManager>();
    CameraSystem* camera = Make<CameraSystem>();
    GameController* game;
    engine::Camera* view;
    engine::Camera* start;
    std::vector<engine::SpriteRenderer*> houses;
};

TEST_F(LevelBackgroundTest, TheMapBeginsAgainAboveItsEnd) {
    EXPECT_EQ(manager->levelBounds.Min(), Vec3(-22, 0, 0));
    EXPECT_EQ(looper->levelTop, 100);
    looper->onBackgroundLoop.Add(&listener, &Listener::Loop);
    // The view stands 11 above the scroll value, which wraps at 100: 300 counts as 0, 101 as 1 and
    // -1 as 99, giving 11, 12 and 110.
    const struct {
        float scroll, height;
        bool showsStart;
    } steps[] = {{0, 11, false}, {300, 11, false}, {50, 61, false}, {80, 91, false}, {97, 108, true}, {-1, 110, true}, {101, 12, false}};
    for (const auto& step : steps) {
        looper->SetBackgroundCam({1, step.scroll, 0});
        EXPECT_NEAR(view->object->Position().y, step.height, 0.001f) << step.scroll;
        EXPECT_EQ(start->IsEnabled(), step.showsStart) << step.scroll;
        // The same point one map height lower is visible only through the second camera. At height
        // 108 that point is 16, near the start of the map.
        EXPECT_EQ(looper->IsVisibleInBackground({1, step.height - 100 + 8}), step.showsStart) << step.scroll;
        EXPECT_TRUE(looper->IsVisibleInBackground({1, step.height + 8}));
    }
    // The height drops just once in the whole sequence, from 110 to 12 in the last step, and that
    // is the one loop reported.
    EXPECT_EQ(listener.loops, 1);
    EXPECT_FALSE(looper->IsVisibleInBackground({1, 99}));
}

TEST_F(LevelBackgroundTest, NoShapeOfScreenSeesTheMapsSides) {
    camera->gameCamera->size = 11;          // zoomed out
    // The height of the screen stays as it is, so each width gives another aspect ratio. The small
    // tolerance allows for float rounding.
    for (const int width : {960, 1280, 1560, 1728}) {
        engine::Screen::width = width;
        looper->SetBackgroundCam({});
        EXPECT_LE(view->size * view->Aspect(), LevelBackgroundLayer::LEVEL_WIDTH + 0.01f) << width;
    }
}

TEST_F(LevelBackgroundTest, OnlyRowsNearTheViewAreOn) {
    // At scroll 97 the view's center is at 108, so the first rows count as lying above the end:
    // row 19, at 19.5, acts as 119.5.
    const struct {
        float scroll;
        const char* rows;
    } steps[] = {{0, "0-22"}, {39.5f, "39-62"}, {97, "0-19 97-99"}};
    for (const auto& step : steps) {
        looper->SetBackgroundCam({0, step.scroll, 0});
        // Rows are switched here and not by the looper, so this must follow the camera move.
        rows->UpdateMap();
        EXPECT_EQ(Rows(), step.rows);
        EXPECT_TRUE(houses[5]->IsEnabled()) << "it has an animator";
    }
}

TEST_F(LevelBackgroundTest, FindsWhatComesNext) {
    const auto heights = [&](int count) {
        std::string text;
        for (const SpecialInterestObject* post : manager->GetNextSpecificMapObject("post", count))
            text += engine::ToText(post->object->Position().y, " ");
        return text;
    };
    // Scroll 45 puts the view's center at 56, so the post at 50 is already behind and comes last,
    // after the search has wrapped around. Asking for 9 still returns each of the three posts
    // once.
    looper->SetBackgroundCam({0, 45, 0});
    EXPECT_EQ(heights(2), "80 20 ");
    EXPECT_EQ(heights(9), "80 20 50 ");
    EXPECT_EQ(heights(0), "");
    looper->SetBackgroundCam({0, 80, 0});
    EXPECT_EQ(heights(1), "20 ") << "from the beginning when none is ahead";
    EXPECT_EQ(manager->GetNextSpecificMapObject("tower"), nullptr);
}

TEST(Triangulation, CutsAnyOutlineIntoTriangles) {
    // The same square in both winding directions, then an outline with a notch at (4, 2), where a
    // careless cut would run outside the shape.
    const std::vector<Vec2> outlines[] = {
        {{0, 0}, {4, 0}, {4, 4}, {0, 4}},
        {{0, 4}, {4, 4}, {4, 0}, {0, 0}},
        {{0, 0}, {6, 0}, {6, 6}, {4, 2}, {2, 6}, {0, 6}},
    };
    for (const std::vector<Vec2>& outline : outlines) {
        const TriangulationHelper helper(outline);
        const std::vector<int> triangles = helper.Triangulate();
        // A simple outline of n corners gives n - 2 triangles with three indices each: 6 for a
        // square, 12 for the notched shape.
        ASSERT_EQ(triangles.size(), (outline.size() - 2) * 3);
        float area = 0;
        for (std::size_t i = 0; i < triangles.size(); i += 3)
            area += std::abs(TriangulationHelper({outline[std::size_t(triangles[i])], outline[std::size_t(triangles[i + 1])],
                                                  outline[std::size_t(triangles[i + 2])]}).Area());
        // The count alone would allow overlaps or triangles across the notch; the areas must also
        // add up, to 28 for the notched outline. Area() is signed by winding, hence the absolute
        // values.
        EXPECT_NEAR(area, std::abs(helper.Area()), 0.001f);
    }
    EXPECT_TRUE(TriangulationHelper({{0, 0}, {1, 1}}).Triangulate().empty());
}

TEST_F(LevelBackgroundTest, WaterRepeatsAWholeNumberOfTimes) {
    // The outline is 4 wide, so a height of 6 is 1.5 widths and becomes 2 repeats, while a height
    // of 2 still gets 1. Top times scale is 8 in each row, so the scale makes up for the extra
    // repeat.
    const struct { float height, top, scale; } rows[] = {{4, 1, 8}, {6, 2, 4}, {2, 1, 8}};
    for (const auto& row : rows) {
        SCOPED_TRACE(row.height);
        engine::Material material;
        auto* water = Make<engine::MeshRenderer>();
        water->material = &material;
        auto* generator = water->object->Add<MeshGenerator>();
        generator->outline = {{0, 0}, {4, 0}, {4, row.height}, {0, row.height}};
        generator->InitializeMesh();
        ASSERT_EQ(water->mesh.triangles.size(), 6);
        EXPECT_NEAR(water->mesh.uv[2].y, row.top, 0.001f);
        EXPECT_EQ(material.textureScale, Vec2(row.scale));
    }
}

TEST_F(LevelBackgroundTest, TheLightOfTheLandChanges) {
    auto* light = Make<LevelBackgroundColorizer>();
    light->useColorizer = true;
    light->globalLightValue = 0.8f;
    light->InitializeColors();
    // Reads the value from the global shader parameters, which outlive the colorizer.
    const auto saturation = [] { return engine::GlobalParameters().GetFloat(engine::ParameterId("_Saturation")); };
    EXPECT_EQ(saturation(), 0.8f);
    light->ChangeBackgroundColor(0, Vec3(0.9f, 0.1f, 0.1f), 1);
    // The change fades in: 31 steps bring 0.8 about halfway to 0, and 66 steps run past the end,
    // where the value must stop at exactly 0.
    Step(31);
    EXPECT_NEAR(saturation(), 0.4f, 0.02f);
    Step(35);
    EXPECT_EQ(saturation(), 0);
    // Restoring takes effect at once, with no step in between.
    light->RestoreBackgroundColor(0);
    EXPECT_EQ(saturation(), 0.8f);
    // The parameter is global, so a destroyed colorizer must leave it at 1 rather than at its own
    // 0.8.
    engine::DestroyNow(light->object);
    EXPECT_EQ(saturation(), 1);
}

} // namespace
