/*
 * Draws small scenes into a hidden window and compares single pixels of the screenshots with
 * colours worked out by hand. A test places sprites, lines, trails, meshes or cameras, lets the
 * fixture's Draw update, draw and copy the screen, and then reads the copy by world position
 * through At or directly by pixel. The screen is 200 x 100 pixels and shows 20 x 10 units around
 * the origin, so a unit is 10 pixels wide. Tests of movement call Keep and DrawBetween themselves,
 * because they need two states to mix. The PNG test needs no window and stands outside the
 * fixture.
 */
#include "engine/draw/DrawTest.h"

#include "engine/content/Bundle.h"
#include "engine/content/BundleFile.h"
#include "engine/content/Holdings.h"
#include "engine/draw/CameraEffects.h"
#include "engine/draw/LineRenderer.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/Painter.h"
#include "engine/draw/TextureStore.h"
#include "engine/object/Fields.h"
#include "support/HiddenScreen.h"

using namespace engine;

namespace {

/// Draws for real, into a window that nobody sees.
class PictureTest : public DrawTest {
protected:
    void SetUp() override {
        // A skip in SetUp also skips the body of the test, so a machine without a usable screen
        // reports skipped tests and not failed ones.
        if (!OpenHiddenScreen()) GTEST_SKIP() << "no OpenGL ES here";
        // Blue is what the tests expect wherever nothing is drawn.
        camera->background = {0, 0, 1, 1};
    }

    // The result is a copy of the screen at this moment, so a test has to call this again after
    // each change to the scene.
    static Picture Draw() {
        Drawing::Update();
        Drawing::Draw();
        return Drawing::Screenshot();
    }
    /// Returns the picture's colour at a point of the world.
    Pixel At(const Picture& picture, Vec2 point) {
        // WorldToScreen counts y upwards from the lower edge, while row 0 of a picture is its top.
        // The origin is at (100, 50) on the screen and so in row 100 - 1 - 50 = 49.
        const Vec3 pixel = camera->WorldToScreen(Vec3(point, 0));
        return picture.At(int(pixel.x), picture.height - 1 - int(pixel.y));
    }
    static void ExpectNear(Pixel actual, Pixel expected, const char* what = "") {
        // The subtraction is done in int, so a channel that is too low gives a negative number and
        // does not wrap round. The channel that is furthest off decides.
        const int worst = std::max({std::abs(actual.r - expected.r), std::abs(actual.g - expected.g),
                                    std::abs(actual.b - expected.b), std::abs(actual.a - expected.a)});
        // The unary plus turns the bytes into ints, which are printed as numbers and not as
        // characters.
        EXPECT_LE(worst, 2) << what << ": " << +actual.r << " " << +actual.g << " " << +actual.b << " " << +actual.a;
    }
};

TEST_F(PictureTest, MaterialsLookAsTheyAreCalled) {
    Texture orange(Picture{4, 4, std::vector<Pixel>(16, {200, 100, 0, 255})});
    // With 4 pixels to a unit, the 4 x 4 texture is one unit wide and high.
    std::unique_ptr<Sprite> sprite = Sprite::Of(orange, 4);
    struct Case {
        const char* shader;
        Color color;
        const char* parameter;
        Vec4 value;
        Pixel expected;     // on blue
    };
    // On blue, half alpha gives 200 / 2, 100 / 2 and 255 / 2, while adding keeps the blue and
    // yields (200, 100, 255). With both alphas at 0.5, their product would leave only (50, 25,
    // 191). Grey is a weighted sum, since the plain mean would be 100 and not 119. _RGBValue
    // counts double: 0.25 halves the red and 0.5 leaves the green as it is. A parameter that the
    // shader does not know changes nothing.
    const Case cases[] = {
        {"Sprite", {}, "", {}, {200, 100, 0, 255}},
        {"Sprite", {0.5f, 1, 1, 1}, "", {}, {100, 100, 0, 255}},
        {"Sprite", {1, 1, 1, 0.5f}, "", {}, {100, 50, 127, 255}},
        {"Sprite", {1, 1, 1, 0.5f}, "_AlphaFactor", {0.5f, 0, 0, 0}, {100, 50, 127, 255}},  // the smaller alpha, not the product
        {"Sprite", {}, "_AlphaFactor", {0, 0, 0, 0}, {0, 0, 255, 255}},
        {"Sprite", {}, "_Color", {0.5f, 0.5f, 0, 1}, {100, 50, 0, 255}},
        {"Sprite", {}, "_Unheard", {0.5f, 0, 0, 1}, {200, 100, 0, 255}},
        {"Additive", {}, "", {}, {200, 100, 255, 255}},
        {"Silhouette", {0, 1, 0, 1}, "", {}, {0, 255, 0, 255}},
        {"Greyscale", {}, "", {}, {119, 119, 119, 255}},
        {"Background", {}, "_RGBValue", {0.25f, 0.5f, 0.5f, 0}, {100, 100, 0, 255}},
        {"Background", {}, "_Saturation", {0, 0, 0, 0}, {119, 119, 119, 255}},
        {"Dissolve", {}, "_Threshold", {0, 0, 0, 0}, {200, 100, 0, 255}},
        {"Dissolve", {}, "_Threshold", {1, 0, 0, 0}, {0, 0, 255, 255}},
    };
    SpriteRenderer* renderer = Put({3, 2, 0});
    renderer->sprite = sprite.get();
    for (const Case& row : cases) {
        Material material;
        material.shader = row.shader;
        renderer->material = &material;
        renderer->color = row.color;
        // One renderer serves all rows, so a value left over from one row would change the look of
        // the next.
        renderer->parameters.Clear();
        if (*row.parameter) renderer->parameters.Set(ParameterId(row.parameter), row.value);
        ExpectNear(At(Draw(), {3, 2}), row.expected, ToText(row.shader, " ", row.parameter).c_str());
    }
    // The unknown parameter must not be logged as an error either.
    EXPECT_EQ(log.Count(LogLevel::Error), 0);
}

// The shader of a batch has only those properties that at least one of its sprites needs.
TEST_F(PictureTest, WhatIsDrawnAtOnceLooksAsItDoesAlone) {
    Texture orange(Picture{4, 4, std::vector<Pixel>(16, {200, 100, 0, 255})}), green(Picture{8, 8, std::vector<Pixel>(64, {0, 200, 0, 255})});
    std::unique_ptr<Sprite> sprites[] = {Sprite::Of(orange, 4), Sprite::Of(green, 8)};
    Material gone;
    gone.shader = "Dissolve";
    gone.parameters.Set(ParameterId("_Threshold"), 1.0f);
    // Two textures alternate, and only the second sprite dissolves. The fourth shows the same
    // green sprite without that material, so it would vanish too if the threshold of 1 reached the
    // whole batch.
    for (int i = 0; i < 4; i++) {
        SpriteRenderer* renderer = Put({3.0f * float(i), 0, 0});
        renderer->sprite = sprites[i % 2].get();
        // Rising orders fix the sequence, so the single draw call expected below cannot come from
        // sorting equal sprites together.
        renderer->sortingOrder = i;
        if (i == 1) renderer->material = &gone;
    }
    const Picture picture = Draw();
    EXPECT_EQ(Drawing::LastCounts().drawCalls, 1);
    const Pixel expected[] = {{200, 100, 0, 255}, {0, 0, 255, 255}, {200, 100, 0, 255}, {0, 200, 0, 255}};
    for (int i = 0; i < 4; i++) ExpectNear(At(picture, {3.0f * float(i), 0}), expected[i], ToText(i).c_str());
}

TEST_F(PictureTest, WhatMovesIsOnItsWayBetweenTwoSteps) {
    SpriteRenderer *flying = Put({0, 0, 0}), *turning = Put({-4, 0, 0}), *leaping = Put({-8, 0, 0}), *shrinking = Put({0, -3, 0});
    Drawing::Update();
    // Keep follows each Update, so that DrawBetween has two states to mix: this one and the one
    // after the moves.
    Drawing::Keep();
    Put({0, 3, 1});     // drawn first, so all other sprites move one place back in the drawing order
    flying->object->SetPosition({1, 0, 0});
    turning->object->SetPosition({-3, 0, 0});
    // Halfway between a width of 1 and a mirrored width of -1 lies 0, yet the sprite has to stay a
    // full unit wide at -3.5.
    turning->flipX = true;
    // A jump of 16 units is not treated as a flight: the sprite appears at its new place and not
    // at 0, the middle of the way.
    leaping->object->SetPosition({8, 0, 0});
    // The size is not mixed. Halfway between 1 and 0.3 the sprite would reach 0.325 to each side
    // and cover the sample at 0.25, but at its new size it reaches only 0.15.
    shrinking->object->SetLocalScale(0.3f);
    Drawing::Update();
    Drawing::Keep();
    Drawing::DrawBetween(0.5f);

    const Picture picture = Drawing::Screenshot();
    // A sprite one unit wide reaches 0.5 to each side, so 0.4 lies on it and 0.7 beside it.
    // Looking at both sides checks its place as well as its width.
    const auto expectAt = [&](Vec2 middle, const char* what) {
        for (const float side : {-1.0f, 1.0f}) {
            ExpectNear(At(picture, middle + Vec2(side * 0.4f, 0)), {255, 255, 255, 255}, what);
            ExpectNear(At(picture, middle + Vec2(side * 0.7f, 0)), {0, 0, 255, 255}, what);
        }
    };
    // The new sprite has no earlier state to start from and is shown where it stands.
    expectAt({0, 3}, "new");
    expectAt({0.5f, 0}, "flying");
    expectAt({-3.5f, 0}, "turned round");
    expectAt({8, 0}, "leapt");
    ExpectNear(At(picture, {0, -3}), {255, 255, 255, 255}, "shrunk");
    ExpectNear(At(picture, {0.25f, -3}), {0, 0, 255, 255}, "shrunk");
}

TEST_F(PictureTest, WhatHasJustLeftStillShowsBetweenTwoSteps) {
    // The view ends at y = -5. The sprite first reaches up to -4.9 and then only to -5.05, so it
    // is out of sight in the second state alone. A tenth of the way its top is at -4.915 and still
    // covers the sample at -4.95. It would vanish too early if DrawBetween went by the latest
    // visibility.
    SpriteRenderer* leaving = Put({0, -5.4f, 0});
    Drawing::Update();
    Drawing::Keep();
    leaving->object->SetPosition({0, -5.55f, 0});
    Drawing::Update();
    Drawing::Keep();
    EXPECT_FALSE(leaving->IsVisible());
    Drawing::DrawBetween(0.1f);
    ExpectNear(At(Drawing::Screenshot(), {0, -4.95f}), {255, 255, 255, 255});
}

TEST_F(PictureTest, UprightWithItsPivotInPlace) {
    Picture quarters{2, 2, {{255, 0, 0, 255}, {0, 255, 0, 255}, {255, 255, 0, 255}, {255, 255, 255, 255}}};
    Texture texture(quarters);
    // Without smoothing, neighbouring quarters do not blend into each other.
    texture.isSmooth = false;
    std::unique_ptr<Sprite> sprite = Sprite::Of(texture, 1);
    // With the pivot in the lower left corner, the sprite spans 1 to 3 on both axes. A centred
    // pivot would make it span 0 to 2 and cover the point that must stay blue.
    sprite->pivot = {0, 0};
    Put({1, 1, 0})->sprite = sprite.get();
    const Picture picture = Draw();
    ExpectNear(At(picture, {1.5f, 2.5f}), quarters.At(0, 0), "upper left");
    ExpectNear(At(picture, {2.5f, 2.5f}), quarters.At(1, 0), "upper right");
    ExpectNear(At(picture, {1.5f, 1.5f}), quarters.At(0, 1), "lower left");
    ExpectNear(At(picture, {0.5f, 0.5f}), {0, 0, 255, 255}, "beside it");
}

TEST_F(PictureTest, PagesAreAddedAndRewrittenWhileOthersStay) {
    std::vector<std::unique_ptr<Texture>> pages;
    std::vector<std::unique_ptr<Sprite>> sprites;
    // Writes a patch of 4 x 4 pixels into the upper left corner of a page.
    auto fill = [&](Texture& page, Pixel color) { page.WritePixels(Picture{4, 4, std::vector<Pixel>(16, color)}); };
    for (int i = 0; i < 5; i++) {
        pages.push_back(std::make_unique<Texture>(2048, 2048));
        fill(*pages.back(), {std::uint8_t(40 * i), 200, 0, 255});
        sprites.push_back(Sprite::Of(*pages.back(), 4));
        // A sprite's rectangle counts from the bottom of its texture, so the top four of 2048 rows
        // begin at 2048 - 4 = 2044.
        sprites.back()->rect = {0, 2044, 4, 4};
        Put({float(i), 0, 0})->sprite = sprites.back().get();
        // Drawing after each new page and looking at all pages so far shows that a new page leaves
        // the earlier ones intact. Page k has a red of 40 * k, so no page can pass for another.
        const Picture picture = Draw();
        for (int k = 0; k <= i; k++)
            ExpectNear(At(picture, {float(k), 0}), {std::uint8_t(40 * k), 200, 0, 255}, "page");
    }
    fill(*pages[1], {255, 255, 255, 255});
    ExpectNear(At(Draw(), {1, 0}), {255, 255, 255, 255}, "rewritten");
    // The sprite outlives its texture here. It then draws nothing, and the other pages keep their
    // contents.
    pages[2] = nullptr;
    ExpectNear(At(Draw(), {2, 0}), {0, 0, 255, 255}, "gone");
    ExpectNear(At(Draw(), {4, 0}), {160, 200, 0, 255}, "still there");
}

TEST_F(PictureTest, CamerasShareTheScreenAndFillTextures) {
    RenderTexture target(32, 32);
    Camera* inner = MakeCamera();
    // The lower order lets this camera draw before the main one, which shows the finished texture
    // in the same frame.
    inner->order = -1;
    inner->target = &target;
    inner->background = {0, 0, 0, 0};
    inner->layers = {Layer(1)};
    inner->size = 1;
    // The sprite spans y from 0 to 1 and so fills only the upper half of the target; the lower
    // half stays clear.
    SpriteRenderer* seenInside = Put({0, 0.5f, 0}, {1, 0, 0, 0.5f});
    seenInside->object->SetLayer(1);

    // The main camera does not see layer 1, so the red sprite reaches the screen only through the
    // mirror.
    camera->layers = {Layer(0)};
    std::unique_ptr<Sprite> mirror = Sprite::Of(target, 16);        // two units
    Put({0, 0, 0})->sprite = mirror.get();

    Camera* right = MakeCamera();
    right->order = 1;
    right->layers = {Layer(2)};
    // A viewport is given in fractions from the lower left corner. Here it covers columns 150 to
    // 199 and rows 50 to 99, so row 49 still belongs to the main camera.
    right->viewport = {0.75f, 0, 0.25f, 0.5f};
    right->background = {0, 1, 0, 1};

    const Picture picture = Draw();
    ExpectNear(At(picture, {0, 0.5f}), {127, 0, 127, 255}, "half clear over blue");
    ExpectNear(At(picture, {0, -0.5f}), {0, 0, 255, 255}, "clear");
    ExpectNear(picture.At(199, 99), {0, 255, 0, 255}, "lower right");
    ExpectNear(picture.At(199, 49), {0, 0, 255, 255}, "above it");
    // Read back, the red is 255 beside an alpha of 127, so the colour is not multiplied by its
    // alpha.
    ExpectNear(target.ReadPixels().At(16, 8), {255, 0, 0, 127}, "the texture itself");
}

/// Letters that are cut off at the edges of a rectangle.
class Letters : public Renderer {
public:
    Ref<Texture> texture;

    Bounds GetBounds() const override { return Bounds({100, 50, 0}, {200, 100, 0}); }
    void Paint(Painter& painter) const override {
        // The rectangle covers x from 20 to 49 and y from 10 to 29, counted from the lower left.
        // The quad of 100 x 100 pixels reaches past it on every side, so each edge that shows is
        // made by the clipping.
        const Rect clip{20, 10, 30, 20};
        painter.SetClip(&clip);
        const Color red{1, 0, 0, 1};
        const PaintVertex corners[] = {
            {{0, 0}, {0, 0}, red}, {{100, 0}, {1, 0}, red}, {{100, 100}, {1, 1}, red}, {{0, 100}, {0, 1}, red}};
        painter.DrawQuads(texture.Get(), corners, 1);
    }
    // As an overlay, the quad is placed in pixels of the screen and not in units of the world.
    bool IsOverlay() const override { return true; }
};
FIELDS(Letters, Renderer, texture)

TEST_F(PictureTest, OverlaysAreClippedAndMeasuredInPixels) {
    Texture glyphs(8, 8, Texture::Content::Coverage, 2);
    // Such a texture holds one byte of coverage for each pixel and takes its colour from the
    // corners of the quad. 128 of 255 is about half, so red over blue gives (128, 0, 127).
    glyphs.WritePixels(0, 0, 8, 8, std::vector<std::uint8_t>(64, 128), 1);
    Make<Letters>()->texture = &glyphs;
    const Picture picture = Draw();
    // Rows count from the top: y = 10 is row 99 - 10 = 89, and y = 29 is row 70. The samples
    // outside lie one pixel from those inside, so a clip that is off by one is noticed.
    ExpectNear(picture.At(20, 89), {128, 0, 127, 255}, "lower left corner");
    ExpectNear(picture.At(49, 70), {128, 0, 127, 255}, "upper right corner");
    ExpectNear(picture.At(19, 89), {0, 0, 255, 255}, "left of it");
    ExpectNear(picture.At(49, 69), {0, 0, 255, 255}, "above it");
}

TEST_F(PictureTest, EffectsChangeOnlyWhatTheirCameraShows) {
    camera->viewport = {0, 0, 0.5f, 1};
    Camera* other = MakeCamera();
    other->viewport = {0.5f, 0, 0.5f, 1};
    other->background = {1, 0, 0, 1};
    GreyscaleEffect* grey = camera->object->Add<GreyscaleEffect>();
    camera->object->Add<ColorOverlayEffect>()->color = {1, 1, 1, 0.5f};
    // Blurring a flat colour leaves it as it is, so the blur could show only by drawing in red
    // from the other camera. Column 99 is the last one before the border and would show that
    // first.
    camera->object->Add<BlurEffect>()->blurSize = 20;
    Picture picture = Draw();
    // Blue turns into a dark grey of about 29, and half white over it gives (29 + 255) / 2 = 142.
    ExpectNear(picture.At(50, 50), {142, 142, 142, 255}, "grey, then half white");
    ExpectNear(picture.At(99, 50), {142, 142, 142, 255}, "nothing flows over the edge");
    ExpectNear(picture.At(150, 50), {255, 0, 0, 255}, "the other one");
    grey->SetEnabled(false);
    ExpectNear(Draw().At(50, 50), {127, 127, 255, 255}, "without grey");
}

TEST_F(PictureTest, TrailsAndLinesFollow) {
    LineRenderer* line = Make<LineRenderer>();
    line->points = {{0, 0, 0}, {0, 0, 0}};
    line->SetPoint(1, {4, 0, 0});
    // The line was given points 0 and 1, so this call names one past its end.
    line->SetPoint(2, {9, 9, 9});
    line->SetWidth(0.6f);
    // Points are relative to the object: the line runs from (-8, 2) to (-4, 2), with its middle at
    // (-6, 2).
    line->object->SetPosition({-8, 2, 0});
    TrailRenderer* trail = Make<TrailRenderer>();
    trail->width = Curve::Constant(0.6f);
    trail->time = 0.5f;
    // The trail passes x = 2 at i = 10, ten steps before the picture is taken, and still shows
    // there. After 40 more steps that point is older than the trail's time, and it is gone
    // although the object has stood still.
    for (int i = 0; i <= 20; i++) {
        trail->object->SetPosition({float(i) * 0.2f, 0, 0});
        Step();
    }
    Picture picture = Draw();
    ExpectNear(At(picture, {-6, 2}), {255, 255, 255, 255}, "line");
    ExpectNear(At(picture, {2, 0}), {255, 255, 255, 255}, "trail");
    Step(40);
    ExpectNear(At(Draw(), {2, 0}), {0, 0, 255, 255}, "the trail has gone");
    // Two units wide, the line covers y from 1 to 3, and (-7.8, 2.8) lies just inside its corner.
    line->SetWidth(2);
    ExpectNear(At(Draw(), {-7.8f, 2.8f}), {255, 255, 255, 255}, "cut straight");
    // Round ends are cut out of the line's own length and not added to it, so the same corner
    // point turns blue.
    line->roundness = 0.5f;
    picture = Draw();
    ExpectNear(At(picture, {-7.8f, 2.8f}), {0, 0, 255, 255}, "round");
    ExpectNear(At(picture, {-6, 2.8f}), {255, 255, 255, 255}, "as wide as before between the ends");
    line->SetWidth(0);
    ExpectNear(At(Draw(), {-6, 2}), {0, 0, 255, 255}, "no width");
}

TEST_F(PictureTest, ALineRunsThroughItsTexture) {
    Texture redThenGreen(Picture{2, 1, {{255, 0, 0, 255}, {0, 255, 0, 255}}});
    redThenGreen.isSmooth = false;
    // The line is 8 units long and the texture takes 4, so it is passed through twice. Some of the
    // starts below also lie outside the range from 0 to 1.
    redThenGreen.repeats = true;
    Material material;
    material.texture = &redThenGreen;
    LineRenderer* line = Make<LineRenderer>();
    line->material = &material;
    line->points = {{-4, 0, 0}, {4, 0, 0}};
    line->SetWidth(1);
    line->textureLength = 4;
    // A colour is 2 units long. As `start` falls, the colours move on along the line.
    const struct {
        // This counts in whole textures. 0.25 skips a quarter, which is 1 unit, and leaves one red
        // unit before the green. -0.25 begins with the last green unit, and 1 looks the same as 0.
        float start;
        std::string colours;        // at -3.5, -2.5 and so on
    } cases[] = {{0, "rrggrrgg"}, {0.25f, "rggrrggr"}, {-0.25f, "grrggrrg"}, {1, "rrggrrgg"}};
    for (const auto& [start, colours] : cases) {
        line->textureStart = start;
        const Picture picture = Draw();
        std::string seen;
        for (float x = -3.5f; x < 4; x++) seen += At(picture, {x, 0}).r > 128 ? 'r' : 'g';
        EXPECT_EQ(seen, colours) << start;
    }
}

TEST_F(PictureTest, ATextureIsSmoothWhereItsMeshIsNarrow) {
    Picture stripes{64, 64, std::vector<Pixel>(64 * 64, {255, 255, 255, 255})};
    // Even rows become black and odd rows stay white.
    for (int y = 0; y < 64; y += 2) std::fill_n(&stripes.pixels[std::size_t(y) * 64], 64, Pixel{0, 0, 0, 255});
    Texture texture(stripes);
    texture.hasMargin = true;
    Material material;
    material.texture = &texture;
    MeshRenderer* renderer = Make<MeshRenderer>();
    renderer->material = &material;
    // The first quad squeezes the texture to less than a quarter of its height, the second shows it as it is.
    for (const auto& [left, reach] : {std::pair(-8.0f, 0.7f), std::pair(0.0f, 3.2f)}) {
        // Both quads share one list of vertices, so the corner numbers of the second quad start at
        // 4.
        const int first = int(renderer->mesh.vertices.size());
        for (const Vec2& corner : {Vec2(0, 0), Vec2(1, 0), Vec2(1, 1), Vec2(0, 1)}) {
            renderer->mesh.vertices.emplace_back(left + 6.4f * corner.x, reach * (corner.y * 2 - 1), 0);
            renderer->mesh.uv.push_back(corner);
        }
        for (const int corner : {0, 1, 2, 0, 2, 3}) renderer->mesh.triangles.push_back(first + corner);
    }
    const Picture picture = Draw();
    // These rows cross the middle of both quads. The narrow one fits 64 rows into 14 pixels, more
    // than 4 to a pixel, and they must average to grey; picking single rows would give black or
    // white. The other has one pixel for each row. Its upper left corner is at column 100 and row
    // 18, so pixel (130, y) shows (30, y - 18).
    for (int y = 46; y < 54; y++) {
        ExpectNear(picture.At(50, y), {128, 128, 128, 255}, "narrow");
        ExpectNear(picture.At(130, y), stripes.At(30, y - 18), "as it is");
    }
}

TEST(PictureFileTest, ReadsWhatItWroteAndRefusesTheRest) {
    LogCapture log;
    // Even the colour of the pixel with alpha 0 has to come back unchanged.
    const Picture picture{
        3, 2, {{1, 2, 3, 255}, {4, 5, 6, 0}, {7, 8, 9, 128}, {255, 0, 0, 255}, {0, 255, 0, 1}, {0, 0, 255, 77}}};
    const std::string png = picture.ToPng();
    EXPECT_EQ(Picture::Decode(png, "own").pixels, picture.pixels);
    EXPECT_EQ(log.Count(LogLevel::Error), 0);

    std::string altered = png, huge = png;
    altered[altered.size() / 2] ^= 0x55;
    // In a PNG the width starts at byte 16 and the height at byte 20, highest byte first, so each
    // now claims to be more than two billion.
    huge[16] = huge[20] = 0x7f;
    const std::string half = png.substr(0, png.size() / 2);
    const std::string broken[] = {"", "GIF89a", png.substr(0, 20), half, altered, huge, "\xff\xd8\xff\xe0 no picture"};
    for (const std::string& bytes : broken) {
        // The log is emptied each time, so the error found below belongs to these bytes and not to
        // earlier ones.
        log.Clear();
        EXPECT_EQ(Texture::Decode(bytes, "broken.png"), nullptr);
        EXPECT_TRUE(log.Has(LogLevel::Error, "broken.png"));
    }
}

TEST_F(PictureTest, TheDeviceHoldsOnlyThePicturesThatTheScenesName) {
    // Inside this test the name Drawing means this struct, so the engine's class of that name is
    // reached through the fixture's Draw.
    struct Drawing { const char* name; Pixel color; int height; };
    const Drawing drawings[] = {{"red", {255, 0, 0, 255}, 1024}, {"green", {0, 255, 0, 255}, 1024}, {"white", {255, 255, 255, 255}, 1024},
                                {"large", {255, 255, 0, 255}, 2048}};
    BundleWriter writer;
    for (const auto& [name, color, height] : drawings) {
        writer.Add(ToText(name, ".png"), "", "Texture", Data::Map{{"hasMargin", true}},
                   Picture{2048, height, std::vector(std::size_t(2048 * height), color)}.ToPng());
        writer.Add(name, "", "Sprite", Data::Map{{"texture", ToText(name, ".png")}, {"rect", Data::List{100, 500, 200, 200}}}, "");
    }
    Bundle* bundle = Bundle::OpenBytes(writer.Finish(), "pictures");
    const std::size_t before = TextureStore::Bytes();
    // A layer of 2048 x 2048 pixels with 4 bytes each takes 16 MiB, and a full chain of half-sized
    // levels brings it to about 21.3 MiB. The division rounds down, so three layers give 64 / 21 =
    // 3.
    auto layersHeld = [&] { return (TextureStore::Bytes() - before) / (21 << 20); };
    SpriteRenderer *left = Put({-3, 0, 0}), *middle = Put({0, 0, 0}), *right = Put({3, 0, 0});
    middle->object->SetActive(false);
    left->sprite = bundle->Load<Sprite>("red");
    right->sprite = bundle->Load<Sprite>("green");
    auto expect = [&](Pixel atLeft, Pixel atRight, const char* what) {
        const Picture picture = Draw();
        ExpectNear(At(picture, {-3, 0}), atLeft, what);
        ExpectNear(At(picture, {3, 0}), atRight, what);
    };

    right->object->SetActive(false);
    // The right sprite is switched off but still named by the scene, so room is made for its
    // picture too.
    Holdings::FitToScenes();
    EXPECT_EQ(layersHeld(), 2u) << "the two pictures share a layer, and one is kept free for later ones";
    right->object->SetActive(true);
    expect(drawings[0].color, drawings[1].color, "side by side");

    // This picture fills a layer by itself and goes into the free one, so the count stays at 2.
    right->sprite = bundle->Load<Sprite>("large");
    expect(drawings[0].color, drawings[3].color, "what was not foreseen");
    EXPECT_EQ(layersHeld(), 2u);
    // Now no layer is free, and the pictures already shown have to survive the growth to a third.
    middle->sprite = bundle->Load<Sprite>("white");
    middle->object->SetActive(true);
    expect(drawings[0].color, drawings[3].color, "they have moved to a larger array");
    EXPECT_EQ(layersHeld(), 3u);

    right->sprite = nullptr;
    middle->object->SetActive(false);
    // Only red and white are still named. Each is 1024 rows high, so they fit into one layer, and
    // the other is free again.
    Holdings::FitToScenes();
    EXPECT_EQ(layersHeld(), 2u) << "what is switched off is ready too";
    expect(drawings[0].color, {0, 0, 255, 255}, "laid out anew");
    // White alone fills half a layer, and no further one is held beside it.
    left->sprite = nullptr;
    Holdings::FitToScenes();
    EXPECT_EQ(layersHeld(), 1u);
    middle->sprite = nullptr;
    Holdings::FitToScenes();
    EXPECT_EQ(layersHeld(), 0u);
}

TEST_F(PictureTest, PicturesSideBySideDoNotRunIntoEachOther) {
    constexpr int count = 80;
    std::vector<std::unique_ptr<Texture>> textures;
    std::vector<std::unique_ptr<Sprite>> sprites;
    // The blue channel switches between 0 and 255 from one picture to the next, so colour that
    // leaks in from a neighbour is easy to see.
    auto colorOf = [](int i) { return Pixel{std::uint8_t(i * 3), std::uint8_t(255 - i * 3), std::uint8_t(i % 2 * 255), 255}; };
    auto placeOf = [](int i) { return Vec2(i % 10 - 4.5f, i / 10 - 3.5f); };
    for (int i = 0; i < count; i++) {
        // Widths run from 12 to 248 and heights from 12 to 288 in mixed order. Picture 1, for
        // example, is 12 + 37 * 4 = 160 wide and 12 + 53 * 4 = 224 high.
        const int width = 12 + i * 37 % 60 * 4, height = 12 + i * 53 % 70 * 4;
        textures.push_back(std::make_unique<Texture>(Picture{width, height, std::vector(std::size_t(width * height), colorOf(i))}));
        textures.back()->hasMargin = true;
        sprites.push_back(Sprite::Of(*textures.back()));
        // The sprite leaves out 4 pixels on each side as the margin of its texture.
        sprites.back()->rect = {4, 4, float(width - 8), float(height - 8)};
        SpriteRenderer* renderer = Put(Vec3(placeOf(i), 0));
        renderer->sprite = sprites.back().get();
        renderer->object->SetLocalScale(Vec3(100.0f / float(width - 8), 100.0f / float(height - 8), 1));    // a unit wide and high
    }
    const Picture picture = Draw();
    // Each picture is a unit wide, so a sample at 0.45 is only 0.05 from its edge, where a
    // neighbour's colour would come in first.
    for (int i = 0; i < count; i++)
        for (const Vec2& part : {Vec2(0), Vec2(-0.45f), Vec2(0.45f), Vec2(-0.45f, 0.45f)})
            ExpectNear(At(picture, placeOf(i) + part), colorOf(i), ToText("picture ", i).c_str());
}

} // namespace
