/*
 * Checks how a camera maps the world to pixels, which renderers count as visible and how a sprite
 * is measured. The numbers rest on the fixture from DrawTest: a screen of 200 x 100 pixels, a
 * camera at z -10 and a square of one unit. Visibility is worked out by Drawing::Update, so a test
 * has to run it after a change before it asks.
 */
#include "engine/draw/DrawTest.h"

using namespace engine;

namespace {

class CameraTest : public DrawTest {
protected:
    static void ExpectNear(Vec3 actual, Vec3 expected) {
        for (int i = 0; i < 3; i++) EXPECT_NEAR(actual[i], expected[i], 0.0005f) << "part " << i;
    }
    static bool Sees(SpriteRenderer* renderer) {
        Drawing::Update();
        return renderer->IsVisible();
    }
};

TEST_F(CameraTest, PointsMapToPixelsAndBack) {
    RenderTexture target(64, 32);
    struct Case {
        const char* name;
        Vec3 place, angles;
        float size;
        Rect viewport;
        bool hasTarget;
        Vec3 world, screen;
    };
    // size is half the height of the view in units. With 5, 10 units fill 100 pixels, which makes
    // 10 pixels per unit around the centre (100, 50). The right half keeps that scale and moves
    // the centre to x 150. The target has 32 pixels for 8 units, so 4 per unit, and (8, 4) lands
    // on its corner (64, 32). The third number is the distance from the camera.
    const Case cases[] = {
        {"middle", {0, 0, -10}, {}, 5, {0, 0, 1, 1}, false, {0, 0, 0}, {100, 50, 10}},
        {"corner", {0, 0, -10}, {}, 5, {0, 0, 1, 1}, false, {-10, -5, 3}, {0, 0, 13}},
        {"moved", {100, 2000, -10}, {}, 5, {0, 0, 1, 1}, false, {101, 2002, 0}, {110, 70, 10}},
        {"near", {0, 0, -10}, {}, 2.5f, {0, 0, 1, 1}, false, {1, 1, 0}, {120, 70, 10}},
        {"turned", {0, 0, -10}, {0, 0, 90}, 5, {0, 0, 1, 1}, false, {0, 2, 0}, {120, 50, 10}},
        {"right half", {0, 0, -10}, {}, 5, {0.5f, 0, 0.5f, 1}, false, {1, 1, 0}, {160, 60, 10}},
        {"target", {0, 0, -10}, {}, 4, {0, 0, 1, 1}, true, {8, 4, 0}, {64, 32, 10}},
    };
    for (const Case& row : cases) {
        SCOPED_TRACE(row.name);
        camera->object->SetPosition(row.place);
        camera->object->SetAngles(row.angles);
        camera->size = row.size;
        camera->viewport = row.viewport;
        camera->target = row.hasTarget ? &target : nullptr;
        ExpectNear(camera->WorldToScreen(row.world), row.screen);
        ExpectNear(camera->ScreenToWorld(row.screen), row.world);
    }
}

TEST_F(CameraTest, ViewIsWhatTheScreenShows) {
    camera->object->SetPosition({3, 4, -10});
    const Bounds view = camera->View();
    // The view reaches 10 units to each side and 5 up and down from (3, 4).
    EXPECT_EQ(Vec2(view.Min()), Vec2(-7, -1));
    EXPECT_EQ(Vec2(view.Max()), Vec2(13, 9));
    ExpectNear(camera->ViewportToWorld({1, 1, 10}), {13, 9, 0});

    Camera* other = MakeCamera();
    EXPECT_EQ(Camera::Main(), camera);
    // Without the tag the first camera stays the main one. A tagged camera goes before it, but
    // only while it is enabled.
    other->object->tag = "MainCamera";
    EXPECT_EQ(Camera::Main(), other);
    other->SetEnabled(false);
    EXPECT_EQ(Camera::Main(), camera);
}

TEST_F(CameraTest, VisibleIsWhatSomeCameraSaw) {
    struct Case {
        const char* name;
        Vec3 place;
        bool isVisible;
    };
    // The view ends at x 10 and y 5, and the square reaches half a unit from its centre. At 10.4
    // its edge is at 9.9 and still inside, at 10.6 it is at 10.1 and outside.
    const Case cases[] = {
        {"middle", {0, 0, 0}, true},
        {"half in", {10.4f, 0, 0}, true},
        {"just out", {10.6f, 0, 0}, false},
        {"above", {0, 5.6f, 0}, false},
        {"parked behind", {0, 0, 666}, false},
        {"parked in front", {0, 0, -666}, false},
        {"parked far", {6666, 6666, 0}, false},
    };
    SpriteRenderer* renderer = Put({0, 0, 0});
    EXPECT_FALSE(renderer->IsVisible()) << "no camera has looked yet";
    for (const Case& row : cases) {
        renderer->object->SetPosition(row.place);
        EXPECT_EQ(Sees(renderer), row.isVisible) << row.name;
    }

    renderer->object->SetPosition({0, 0, 0});
    ASSERT_TRUE(Sees(renderer));
    renderer->SetEnabled(false);
    // Disabling takes effect at once, without another update.
    EXPECT_FALSE(renderer->IsVisible());
    renderer->SetEnabled(true);
    ASSERT_TRUE(Sees(renderer));
    camera->layers = {Layer(9)};
    EXPECT_FALSE(Sees(renderer));
    renderer->object->SetLayer(9);
    EXPECT_TRUE(Sees(renderer));
    renderer->sprite = nullptr;
    EXPECT_FALSE(Sees(renderer));
}

// The atlas leaves out a picture's empty rim, but the rim still counts for the sprite's size. So a unit keeps its size when an
// artist draws a shadow into the rim.
TEST_F(CameraTest, SpritesMeasureTheWholePicture) {
    Sprite sprite;
    sprite.texture = &white;
    sprite.rect = {1, 1, 2, 2};
    sprite.size = {8, 4};
    sprite.offset = {4, 1};
    sprite.pivot = {0.25f, 0};
    sprite.pixelsPerUnit = 2;
    // The whole picture of 8 x 4 pixels is 4 x 2 units. The pivot lies 1 unit from its left edge,
    // so it spans x -1 to 3 and its centre is (1, 1). The drawn part starts 4 pixels, or 2 units,
    // from that edge, hence at x 1.
    EXPECT_EQ(sprite.GetBounds(), Bounds({1, 1, 0}, {4, 2, 0}));
    EXPECT_EQ(sprite.DrawnRect(), (Rect{1, 0.5f, 1, 1}));
    EXPECT_EQ(sprite.TextureRect(), (Rect{0.25f, 0.25f, 0.5f, 0.5f}));

    SpriteRenderer* renderer = Put({10, 0, 0});
    renderer->sprite = &sprite;
    renderer->flipX = true;
    renderer->object->SetLocalScale(2);
    renderer->object->SetAngles({0, 0, 90});
    // The centre (1, 1) is flipped to (-1, 1), scaled to (-2, 2), turned to (-2, -2) and then
    // moved by 10. The turn also swaps width and height.
    ExpectNear(renderer->GetBounds().center, {8, -2, 0});
    ExpectNear(renderer->GetBounds().Size(), {4, 8, 0});
}

} // namespace
