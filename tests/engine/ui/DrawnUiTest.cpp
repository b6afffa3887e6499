/*
 * Builds small scenes of widgets, draws them on a hidden screen and checks single pixels of the
 * screenshot. Most tests go through Draw, which updates the canvases, then the drawing, then draws
 * and takes the picture. The test between two steps records two states instead and draws the one
 * halfway. Places are counted from the middle of the screen with y upwards, and a blue ground lies
 * at the back, so a sample without red and green means that nothing covers it.
 */
#include "engine/ui/UiTest.h"

#include "engine/draw/Drawing.h"
#include "engine/draw/Screen.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/GraphicEffects.h"
#include "engine/ui/Mask.h"
#include "engine/ui/ParticleImage.h"
#include "engine/ui/Text.h"
#include "support/HiddenScreen.h"

using namespace engine;

namespace {

/// Draws for real, 200 x 100 pixels that nobody sees.
class DrawnUiTest : public UiTest {
protected:
    void SetUp() override {
        // GTEST_SKIP returns from SetUp, and GoogleTest then leaves out the test body as well.
        if (!OpenHiddenScreen()) GTEST_SKIP() << "no OpenGL ES here";
        Screen::width = 200;
        Screen::height = 100;
        // As the first child of the canvas it lies below the widgets that the tests add later.
        PutImage("ground", nullptr, {0, 0}, {200, 100})->color = {0, 0, 1, 1};
    }

    static Picture Draw() {
        Canvas::UpdateAll();
        Drawing::Update();
        Drawing::Draw();
        return Drawing::Screenshot();
    }
    /// Returns the colour at a place that is counted from the middle of the screen.
    static Pixel At(Picture& picture, Vec2 place) { return picture.At(100 + int(place.x), 50 - int(place.y)); }
};

TEST_F(DrawnUiTest, ImagesInAllTheirForms) {
    // Four pixels a side, the rim red and the inside green.
    Picture picture{4, 4, std::vector<Pixel>(16, {255, 0, 0, 255})};
    for (int i = 0; i < 4; i++) picture.At(1 + i % 2, 1 + i / 2) = {0, 255, 0, 255};
    Texture texture(picture);
    // Smooth filtering would mix about a fifth of the red rim into the sample at -15, and its
    // green would fall below the limit of 200.
    texture.isSmooth = false;
    std::unique_ptr<Sprite> sprite = Sprite::Of(texture);

    struct Case {
        const char* what;
        void (*change)(Image& image, Sprite& sprite);
        const char* expected;       // colours at -35, -15, 15 and 35 along x, then the same along y; . is the background
    };
    // Stretched over 80 pixels, a texel is 20 wide and each sample hits its own. Tiles stay 4
    // pixels wide and count from the lower left: along x all samples read the red bottom row of a
    // tile, while along y the places 15 and 35 lie 54 and 74 pixels up, and both leave 2 when
    // divided by 4, a green row. Turned by 120 degrees, the image is scaled by cos 120 = -0.5
    // along x, so only -15 and 15 are covered, and they show the mirrored rim.
    const Case cases[] = {
        {"stretched", [](Image&, Sprite&) {}, "rggr rggr"},
        {"with borders", [](Image&, Sprite& sprite) { sprite.border = Vec4(1); }, "gggg gggg"},
        {"tiled", [](Image& image, Sprite&) { image.type = ImageType::Tiled; }, "rrrr rrgg"},
        {"half", [](Image& image, Sprite&) { image.type = ImageType::Filled; image.fillAmount = 0.5f; }, "rg.. ...."},
        {"too much", [](Image& image, Sprite&) { image.type = ImageType::Filled; image.fillAmount = 15; }, "rggr rggr"},
        {"from the top", [](Image& image, Sprite&) {
             // 0.3 of 80 pixels is 24, so the filled part reaches from 40 down to 16 and just
             // misses the sample at 15.
             image.type = ImageType::Filled;
             image.fillMethod = FillMethod::Vertical;
             image.fillsBackwards = true;
             image.fillAmount = 0.3f;
         }, ".... ...r"},
        {"three quarters of a clock", [](Image& image, Sprite&) {
             // 0.70 of a turn is 252 degrees. The gap of 108 degrees lies on the left and empties
             // the samples at -35 and -15 along x.
             image.type = ImageType::Filled;
             image.fillMethod = FillMethod::Radial;
             image.fillAmount = 0.70f;
         }, "..gr rggr"},
        {"seen from behind, half as wide", [](Image& image, Sprite&) { image.object->SetLocalAngles({0, 120, 0}); }, ".rr. rggr"},
        {"below a clear group", [](Image& image, Sprite&) { image.object->Add<CanvasGroup>()->alpha = 0; }, ".... ...."},
    };
    for (const Case& row : cases) {
        Image* image = PutImage("image", nullptr, {0, 0}, {80, 80});
        image->sprite = sprite.get();
        row.change(*image, *sprite);
        Picture drawn = Draw();
        std::string seen;
        for (int i = 0; i < 8; i++) {
            const float along[] = {-35, -15, 15, 35};
            // Both lines run one pixel beside the centre. In the case "half" the fill ends at x =
            // 0, so the samples along y, at x = 1, are all background.
            const Pixel pixel = At(drawn, i < 4 ? Vec2(along[i], 1) : Vec2(1, along[i - 4]));
            seen += ToText(i == 4 ? " " : "", pixel.r > 200 ? "r" : pixel.g > 200 ? "g" : ".");
        }
        EXPECT_EQ(seen, row.expected) << row.what;
        // The sprite serves all cases, so its border is taken back, and the image goes at once to
        // stay out of the next picture.
        sprite->border = Vec4(0);
        DestroyNow(image->object);
    }
}

TEST_F(DrawnUiTest, OrderMasksAndAlpha) {
    SceneObject* window = Put("window", nullptr, {0, 0}, {40, 40}).object;
    window->Add<Mask>();
    window->Add<CanvasGroup>()->alpha = 0.5f;
    Image* red = PutImage("red", window, {0, 0}, {80, 80});
    red->color = {1, 0, 0, 1};
    Image* green = PutImage("green", red->object, {10, 0}, {20, 80});
    green->color = {0, 1, 0, 1};
    Picture picture = Draw();
    // Half of 255 is 127, for red above the ground and again for green where it covers red.
    EXPECT_NEAR(At(picture, {-10, 0}).r, 127, 2);
    EXPECT_NEAR(At(picture, {10, 0}).g, 127, 2) << "children lie above";
    EXPECT_EQ(At(picture, {-30, 0}).r, 0) << "cut off";
    green->object->SetParent(window, KeepWorld);
    // Green is now drawn first, and red at half alpha lies over it, which halves its 127 to 63.
    green->object->SetAsFirstSibling();
    picture = Draw();
    EXPECT_NEAR(At(picture, {10, 0}).g, 63, 2);
}

TEST_F(DrawnUiTest, ParticlesAmongWidgets) {
    Texture white{Picture{4, 4, std::vector<Pixel>(16, {255, 255, 255, 255})}};
    const std::unique_ptr<Sprite> sprite = Sprite::Of(white);
    SceneObject* spot = Put("spot", nullptr, {30, 0}, {0, 0}).object;
    // The quarter turn takes the particle from {20, 0} to {0, 20}, so it appears at {30, 20} and
    // covers y from 15 to 25. The cover spans 22 to 26 and hides only its upper part.
    spot->SetLocalAngles({0, 0, 90});
    auto* system = spot->Add<ParticleSystem>();
    system->sprites = {sprite.get()};
    system->startSize = 10;
    system->startColor = Color{1, 0, 0, 1};
    // With no emission of its own, the system holds just the one particle emitted below.
    system->emission.rate = 0;
    spot->Add<ParticleImage>();
    system->Emit(1);
    system->Particles().front().position = {20, 0};
    PutImage("cover", nullptr, {30, 24}, {20, 4})->color = {0, 1, 0, 1};
    Picture picture = Draw();
    EXPECT_EQ(At(picture, {30, 18}).r, 255) << "it turns with its object";
    EXPECT_EQ(At(picture, {30, 24}).g, 255) << "and lies below what comes later";
    EXPECT_EQ(At(picture, {30, 0}).r + At(picture, {40, 18}).r, 0);
}

TEST_F(DrawnUiTest, BetweenTwoStepsWidgetsShowWhatTheyShowNow) {
    Texture white{Picture{8, 4, std::vector<Pixel>(32, {255, 255, 255, 255})}};
    // Both digits are halves of one texture, so only their rects tell them apart.
    const std::unique_ptr<Sprite> whole = Sprite::Of(white), digits[] = {Sprite::Of(white), Sprite::Of(white)};
    digits[0]->rect = {0, 0, 4, 4};
    digits[1]->rect = {4, 0, 4, 4};
    Image* digit = PutImage("digit", nullptr, {-60, 0}, {20, 20});
    digit->sprite = digits[0].get();
    // It spans -122 to -102, just outside the left edge of the screen at -100.
    Image* coming = PutImage("coming", nullptr, {-112, 30}, {20, 20});
    RectTransform& window = Put("window", nullptr, {40, -30}, {20, 20});
    window.object->Add<Mask>();
    PutImage("covered", window.object, {0, 0}, {40, 40});

    SceneObject* spot = Put("spot", nullptr, {0, 0}, {0, 0}).object;
    auto* system = spot->Add<ParticleSystem>();
    system->sprites = {whole.get()};
    system->startSize = 4;
    system->startSpeed = 0;
    system->emission.rate = 0;
    spot->Add<ParticleImage>();
    system->Emit(2);
    const std::span<Particle> particles = system->Particles();
    particles[0].position = {-10, 0};
    particles[1].position = {10, 0};
    const auto keep = [] {
        Canvas::UpdateAll();
        Drawing::Update();
        Drawing::Keep();
    };
    keep();
    // The particles trade places in the list but not on the screen. If they were paired by index,
    // both would be in the middle at half time.
    std::swap(particles[0], particles[1]);
    digit->sprite = digits[1].get();
    // The place is blended to -55, but the width is 32 at once. The sample 14 pixels from the
    // centre tells the difference: it is inside a half width of 16 and outside the 13 of a blended
    // width.
    digit->Rectangle().SetSizeDelta({32, 20});
    digit->Rectangle().SetAnchoredPosition({-50, 0});
    coming->Rectangle().SetAnchoredPosition({-92, 30});
    window.SetAnchoredPosition({60, -30});
    keep();
    Drawing::DrawBetween(0.5f);
    Picture picture = Drawing::Screenshot();
    EXPECT_EQ(At(picture, {0, 0}).r, 0) << "no particle takes another's place";
    EXPECT_EQ(At(picture, {-10, 0}).r, 255);
    for (const float side : {-1.0f, 1.0f}) {
        EXPECT_EQ(At(picture, {-55 + side * 14, 0}).r, 255) << "a digit has its own width and moves along";
        EXPECT_EQ(At(picture, {-55 + side * 18, 0}).r, 0);
    }
    // Halfway between -112 and -92 is -102, so the image reaches to -92: it covers -95 and not yet
    // -87.
    EXPECT_EQ(At(picture, {-95, 30}).r, 255);
    EXPECT_EQ(At(picture, {-87, 30}).r, 0) << "what was outside comes in from there";
    for (const float side : {-1.0f, 1.0f}) {
        // The window stands at 50 and reaches 10 to each side. The image in it is twice as wide,
        // so what ends before 12 is cut by the mask.
        EXPECT_EQ(At(picture, {50 + side * 8, -30}).r, 255) << "a mask moves along";
        EXPECT_EQ(At(picture, {50 + side * 12, -30}).r, 0);
    }
}

TEST_F(DrawnUiTest, TextsWithRimAndShadow) {
    Text* text = Put("text", nullptr, {0, 0}, {200, 100}).object->Add<Text>();
    text->text = "<color=#FF0000>I</color>";
    text->fontSize = 90;
    text->alignment = TextAlignment::MiddleCenter;
    Outline* outline = text->object->Add<Outline>();
    outline->effectColor = {0, 1, 0, 1};
    outline->effectDistance = {8, 0};
    auto colors = [&] {
        Picture picture = Draw();
        std::string seen;
        for (int x = -40; x < 40; x++) {
            const Pixel pixel = At(picture, {x, 0});
            // Edge pixels that mix two colours may exceed 200 in no channel. They give 0 and are
            // skipped, and repeats collapse, so only the order of the bands is left.
            const char now = pixel.r > 200 ? 'r' : pixel.g > 200 ? 'g' : pixel.b > 200 ? 'b' : 0;
            if (now && (seen.empty() || seen.back() != now)) seen += now;
        }
        return seen;
    };
    EXPECT_EQ(colors(), "bgrgb");
    // Switched off rather than removed, and it must stay off below, or its green on the left would
    // hide that a shadow falls to one side only.
    outline->SetEnabled(false);
    EXPECT_EQ(colors(), "brb");
    Shadow* shadow = text->object->Add<Shadow>();
    shadow->effectColor = {0, 1, 0, 1};
    shadow->effectDistance = {6, 0};
    EXPECT_EQ(colors(), "brgb");
    // Ground, shadow and letter share two draw calls at most, so they cannot take one each.
    EXPECT_LE(Drawing::LastCounts().drawCalls, 2);
}

} // namespace
