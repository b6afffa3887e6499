/*
 * Writes small drawings, stylesheets and photographs into a folder, has them built into sprites
 * and checks the result pixel by pixel. Pictures go through BuildArt, which returns the sprites
 * together with the problems it met and the number of pictures it drew, so a bad file shows up in
 * a list instead of stopping the others. Most expected colours and places follow from the shapes
 * in the drawing by simple arithmetic. ReadPictures, which lists the pictures of a folder and
 * their settings, and ValueAt, which works out one moment of an animation, are tested apart from
 * the drawing.
 */
#include "packer/art/Art.h"

#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include "packer/Cache.h"
#include "packer/art/SvgAnimation.h"

#include <gtest/gtest.h>

#include <gdk-pixbuf/gdk-pixbuf.h>

#include <map>

using namespace packer;
using engine::ToText;
namespace fs = std::filesystem;

namespace {

/// A folder of pictures that is gone after the test.
class ArtTest : public testing::Test {
protected:
    // Removed beforehand too, so that nothing left behind can end up in a test.
    ArtTest() { fs::remove_all(folder); }
    ~ArtTest() override { fs::remove_all(folder); }

    Picture Write(const std::string& name, const std::string& content) const {
        engine::WriteFileWhole((folder / name).string(), content);
        Picture picture;
        // The name drops folder and extension: "parts/paint.svg" becomes "paint". Callers that
        // write a stylesheet use only the file of the result.
        picture.name = fs::path(name).stem();
        picture.file = folder / name;
        return picture;
    }
    Picture WriteSvg(const std::string& name, int width, int height, const std::string& shapes) const {
        return Write(name, ToText("<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 ", width, " ", height, "'>",
                                  shapes, "</svg>"));
    }

    fs::path folder = engine::DataFolder();  // of this run alone
};

Art Build(const std::vector<Picture>& pictures, int mostPixels) {
    ArtOptions options;
    options.mostPixels = mostPixels;
    return BuildArt(pictures, options);
}

// Reads a pixel counted from the corner of the sprite's trimmed part. Negative positions and those
// beyond the extent are meant too: they reach the margin around the sprite in its bitmap.
Pixel At(const Sprite& sprite, glm::ivec2 position) {
    const glm::ivec2 inBitmap = sprite.corner + position;
    return sprite.bitmap.At(inBitmap.x, inBitmap.y);
}

}  // namespace

TEST_F(ArtTest, PicturesGoOnBeyondTheirEdges) {
    // Red on the left and blue on the right. Filtering reads pixels beside the picture, also in its two smaller mipmap levels.
    Picture flag = WriteSvg("flag.svg", 21, 14, "<rect width='10' height='14' fill='#f00'/><rect x='10' width='11' height='14' fill='#00f'/>");
    for (const bool isTile : {false, true}) {
        flag.tile = isTile;
        const Art art = Build({flag}, 64);
        const Sprite& sprite = art.sprites.at(0);
        // The sum is zero only if both sides are multiples of four.
        EXPECT_EQ(sprite.bitmap.width % 4 + sprite.bitmap.height % 4, 0);
        // Four pixels on every side become one at a quarter of the size, the smaller of the two
        // levels, so filtering there still finds a neighbour.
        for (int y = -4; y < 14 + 4; ++y) {
            // A tile goes on with its opposite side, so blue lies left of the red edge and red
            // lies right of the blue one. Other pictures repeat the edge itself.
            EXPECT_EQ(At(sprite, {-4, y}).r, isTile ? 0 : 255) << y;
            EXPECT_EQ(At(sprite, {21 + 3, y}).r, isTile ? 255 : 0) << y;
        }
    }
}

TEST_F(ArtTest, TrimmedPicturesAndShadowsStayInPlace) {
    // A square whose centre lies 0.3 units to the right of the pivot and 0.2 above it.
    Picture picture = WriteSvg("square.svg", 200, 100, "<rect x='120' y='20' width='20' height='20' fill='#fff'/>");
    // Two units for 200 steps of the viewBox make 100 steps a unit. The square's centre at (130,
    // 30) is 30 right of the middle (100, 50) and 20 above it.
    picture.width = 2;
    picture.pivot = {0.5f, 0.5f};
    picture.shadow = 0.08f;
    for (const float pixelsPerUnit : {50.0f, 100.0f, 130.0f}) {
        picture.pixelsPerUnit = pixelsPerUnit;
        const Art art = Build({picture}, 512);
        ASSERT_EQ(art.sprites.size(), 2u);
        EXPECT_EQ(art.sprites[1].name, "square_shadow");
        // The square is 0.2 units wide, the whole drawing 2, so this holds only for a trimmed
        // sprite.
        EXPECT_LT(art.sprites[0].extent.x, 0.25f * pixelsPerUnit);
        for (const Sprite& sprite : art.sprites) {
            glm::vec2 sum(0, 0);
            float weight = 0;
            for (int y = 0; y < sprite.extent.y; ++y) {
                for (int x = 0; x < sprite.extent.x; ++x) {
                    const float alpha = At(sprite, {x, y}).a;
                    // Each pixel counts by its alpha, which finds the centre of a blurred shadow
                    // as well as that of a sharp square. The offset leads from the trimmed part
                    // back to the whole picture, and the half leads to the middle of the pixel.
                    sum += alpha * (glm::vec2(sprite.offset) + glm::vec2(x, y) + 0.5f);
                    weight += alpha;
                }
            }
            const glm::vec2 pivot = sprite.pivot * glm::vec2(sprite.size);
            const glm::vec2 centre = sum / weight;
            EXPECT_NEAR((centre.x - pivot.x) / sprite.pixelsPerUnit, 0.3f, 0.01f) << sprite.name;
            // Rows count downwards but the pivot is measured from the bottom, so y is turned over.
            // At 100 pixels a unit: 100 - 30 - 50 = 20 pixels, which is 0.2 units.
            EXPECT_NEAR((float(sprite.size.y) - centre.y - pivot.y) / sprite.pixelsPerUnit, 0.2f, 0.01f) << sprite.name;
        }
    }
}

TEST_F(ArtTest, TransparentPixelsCarryTheColourBesideThem) {
    const Art art = Build({WriteSvg("disc.svg", 40, 40, "<circle cx='20' cy='20' r='15' fill='#ff8000'/>")}, 64);
    ASSERT_EQ(art.sprites.size(), 1u);
    const Sprite& sprite = art.sprites[0];
    EXPECT_EQ(At(sprite, {0, 0}).a, 0);
    // One pixel further than the sprite on each side. Filtering mixes in the colour of transparent
    // pixels, so black ones would draw a dark line around the disc.
    for (int y = -1; y <= sprite.extent.y; ++y) {
        for (int x = -1; x <= sprite.extent.x; ++x) {
            EXPECT_GE(At(sprite, {x, y}).r, 250);
            EXPECT_NEAR(At(sprite, {x, y}).g, 128, 16);
        }
    }
}

TEST_F(ArtTest, RimsGoAroundWhatIsSolidEvenAtTheEdgeOfTheDrawing) {
    Picture picture = WriteSvg("unit.svg", 100, 20, "<rect width='20.5' height='20' fill='#080'/>"
                                                    "<rect x='60' width='40' height='20' fill='#080' opacity='.4'/>");
    picture.rim = Rim::Light;
    const Art art = Build({picture}, 256);
    const Sprite& sprite = art.sprites.at(0);
    // Takes x in the drawing's own steps, on its middle row. The sprite is larger than the drawing
    // by an equal margin on both sides for the rim, so half the difference leads to the drawing's
    // corner, and taking off the offset leads on to the trimmed part.
    const auto drawnAt = [&](int x) {
        return At(sprite, (sprite.size - glm::ivec2(100, 20)) / 2 - sprite.offset + glm::ivec2(x, 10));
    };
    // Both places lie beside the solid block, which ends at 20.5; -2 is even outside the drawing.
    // The smaller of red and alpha has to be high, so a pixel that is bright but transparent does
    // not pass.
    for (const int beside : {-2, 21}) EXPECT_GT(std::min(drawnAt(beside).r, drawnAt(beside).a), 200) << beside;
    EXPECT_EQ(drawnAt(10).r, 0);
    EXPECT_NEAR(drawnAt(20).r, 125, 25);  // half covered: the rim lies below the drawing's own soft edge
    EXPECT_EQ(drawnAt(58).a, 0);          // smoke has no rim
}

TEST_F(ArtTest, BadFilesAreOneLineEachAndHarmNoOthers) {
    const std::string start = "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 9 9'>",
                      rect = "<rect width='9' height='9'/>";
    std::string deep = rect, laughs = "<rect id='g9' width='9' height='9'/>";
    // Five thousand groups within each other, which a reader that calls itself for every level
    // must refuse before its stack runs out.
    for (int i = 0; i < 5000; ++i) deep = "<g>" + deep + "</g>";
    // Each of the groups g0 to g8 uses the next one ten times, and g9 is a single rectangle.
    // Drawing g0 would therefore mean ten to the ninth rectangles from a file of a few lines.
    for (int i = 0; i < 9; ++i) {
        laughs += ToText("<g id='g", i, "'>");
        for (int k = 0; k < 10; ++k) laughs += ToText("<use href='#g", i + 1, "'/>");
        laughs += "</g>";
    }
    const std::vector<std::array<std::string, 3>> cases{
        // file, content, what the message says
        {"cut.svg", "<svg>\n<g>\n<rect", ":3: "},
        {"text.svg", "hello", "No document element"},
        {"other.svg", "<html/>", "is no SVG"},
        {"boxless.svg", "<svg xmlns='http://www.w3.org/2000/svg'/>", "viewBox"},
        {"huge.svg", "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 1e9 1e9'/>", "more than the 256"},
        {"empty.svg", start + "</svg>", "shows nothing"},
        {"dangling.svg", start + "<use href='gone.svg#a'/></svg>", "'gone.svg#a'"},
        {"lost.svg", start + rect + "<use href='#part'/></svg>", "'#part'"},
        {"nosy.svg", start + "<image href='/etc/hostname' width='9' height='9'/></svg>", "/etc/hostname"},
        {"still.svg", start + "<rect><animate attributeName='x'/></rect></svg>", "animation"},
        {"deep.svg", start + deep + "</svg>", "depth"},
        {"laughs.svg", start + laughs + "<use href='#g0'/></svg>", "referenced elements"},
        {"text.png", "hello", "no picture"},
    };
    std::vector<Picture> pictures;
    for (const auto& [name, content, message] : cases) pictures.push_back(Write(name, content));
    // Only this picture is sound. The three others added below each bring one problem: a part that
    // the drawing lacks, a file that is not there, and a stylesheet that refers to a missing part.
    pictures.push_back(WriteSvg("good.svg", 9, 9, rect));
    // push_back may be given an element of its own vector, even when it has to grow.
    pictures.push_back(pictures.back());
    pictures.back().part = "propeller";
    pictures.emplace_back().file = folder / "missing.svg";
    pictures.push_back(WriteSvg("painted.svg", 9, 9, rect));
    pictures.back().styles = {Write("paint.css", "rect { fill: url(good.svg#gold) }").file};

    const Art art = Build(pictures, 256);
    ASSERT_EQ(art.sprites.size(), 1u);
    EXPECT_EQ(art.sprites[0].name, "good");
    ASSERT_EQ(art.problems.size(), cases.size() + 3);
    // The message names the stylesheet, where the wrong reference stands, and not the drawing that
    // uses it.
    EXPECT_EQ(art.problems.back(), (folder / "paint.css").string() + ": refers to 'good.svg#gold', and there is no such part");
    // Problems come in the order of the pictures, so the index of a case is also that of its
    // message.
    for (size_t i = 0; i < cases.size(); ++i) {
        const auto& [name, content, message] = cases[i];
        EXPECT_TRUE(art.problems[i].starts_with((folder / name).string())) << art.problems[i];
        EXPECT_NE(art.problems[i].find(message), std::string::npos) << art.problems[i];
        EXPECT_EQ(art.problems[i].find('\n'), std::string::npos) << art.problems[i];
    }
}

TEST_F(ArtTest, PhotographsAreUsedAsTheyAre) {
    fs::create_directories(folder);
    GdkPixbuf* picture = gdk_pixbuf_new(GDK_COLORSPACE_RGB, false, 8, 48, 32);
    gdk_pixbuf_fill(picture, 0x306090ff);
    // Each word serves twice, as the extension of the file and as the name of the format for
    // gdk-pixbuf.
    for (const std::string type : {"png", "jpeg"}) {
        // The empty file only provides the Picture and its path; the save below fills it.
        Picture photograph = Write("photograph." + type, "");
        ASSERT_TRUE(gdk_pixbuf_save(picture, photograph.file.c_str(), type.c_str(), nullptr, nullptr));
        const Art art = Build({photograph}, 64);
        ASSERT_EQ(art.sprites.size(), 1u) << type;
        EXPECT_EQ(art.sprites[0].extent, glm::ivec2(48, 32));
        // The last pixel, at the lower right, shows that the picture was read to its end. The
        // tolerance of 4 is for JPEG, which does not keep colours exactly.
        const Pixel pixel = At(art.sprites[0], {47, 31});
        EXPECT_NEAR(pixel.r, 0x30, 4);
        EXPECT_NEAR(pixel.g, 0x60, 4);
        EXPECT_NEAR(pixel.b, 0x90, 4);

        const std::string content = *engine::ReadFile(photograph.file.string());
        // Twenty bytes are more than the closing chunk of a PNG, which has 12, and than the
        // two-byte end marker of a JPEG. The photograph above still names this file, so the result
        // of Write is not needed.
        Write("photograph." + type, content.substr(0, content.size() - 20));
        const Art cut = Build({photograph}, 64);
        ASSERT_EQ(cut.problems.size(), 1u);
        EXPECT_EQ(cut.problems[0], photograph.file.string() + ": is cut off");
    }
    g_object_unref(picture);
}

TEST_F(ArtTest, DrawsAgainOnlyWhatChanged) {
    ArtOptions options;
    Cache cache(folder / "cache");
    options.cache = &cache;
    options.mostPixels = 256;
    Write("parts/paint.svg",
          "<svg xmlns='http://www.w3.org/2000/svg'><linearGradient id='p'><stop "
          "stop-color='#f00'/></linearGradient></svg>");
    Write("blue.css", "rect { fill: #00f }");
    const Picture painted =
        WriteSvg("painted.svg", 20, 20, "<rect width='20' height='20' fill='url(parts/paint.svg#p)'/>");
    const Picture plain = WriteSvg("plain.svg", 20, 20, "<rect width='20' height='20' fill='#0f0'/>");
    // Shares its file with plain and differs only by the stylesheet, so the cache must tell
    // pictures apart by their styles as well.
    Picture blue = plain;
    blue.styles = {folder / "blue.css"};
    const std::vector<Picture> pictures{painted, plain, blue};

    const auto build = [&] { return BuildArt(pictures, options); };
    const auto colour = [&](const Art& art, int index) {
        const Pixel pixel = At(art.sprites.at(index), {10, 10});
        return std::array{int(pixel.r), int(pixel.g), int(pixel.b)};
    };
    using Colour = std::array<int, 3>;
    // Nothing is in the cache yet, so all three are drawn. The second build takes each from the
    // cache, and the colours show that none was mixed up.
    EXPECT_EQ(build().drawn, 3);
    const Art again = build();
    EXPECT_EQ(again.drawn, 0);
    // The brackets around Colour keep the macro from splitting its arguments at the commas.
    EXPECT_EQ(colour(again, 0), (Colour{255, 0, 0}));
    EXPECT_EQ(colour(again, 1), (Colour{0, 255, 0}));
    EXPECT_EQ(colour(again, 2), (Colour{0, 0, 255}));

    Write("parts/paint.svg",
          "<svg xmlns='http://www.w3.org/2000/svg'><linearGradient id='p'><stop "
          "stop-color='#ff0'/></linearGradient></svg>");
    const Art repainted = build();
    // The file of painted has not changed, only the one it refers to. That must be enough to draw
    // it again, while the other two still come from the cache.
    EXPECT_EQ(repainted.drawn, 1);
    EXPECT_EQ(colour(repainted, 0), (Colour{255, 255, 0}));

    // Flips one bit in the middle of every cached file. The lengths stay the same, so the damage
    // can be noticed only from the contents.
    for (const auto& entry : fs::directory_iterator(folder / "cache")) {
        std::string content = *engine::ReadFile(entry.path().string());
        content[content.size() / 2] ^= 1;
        engine::WriteFileWhole(entry.path().string(), content);
    }
    const Art mended = build();
    EXPECT_EQ(mended.drawn, 3);
    EXPECT_EQ(colour(mended, 1), (Colour{0, 255, 0}));
}

TEST_F(ArtTest, AnimationsBecomeFrames) {
    struct Case {
        const char *values, *keyTimes;
        bool isDiscrete;
        float moment;
        const char* result;
    };
    // Numbers are blended between the two values around the moment. With key times 0, .2 and 1,
    // the moment 0.6 is halfway from the second to the third, so 10 and 0 give 5. Paths and
    // colours blend number by number: a fifth of the way from red to blue leaves 204 of the red.
    // The last moment gives the last value as it is written. Values with unequal counts of
    // numbers, such as "1 2" and "3", cannot be blended, and the first one stays.
    const std::vector<Case> cases{
        {"0;10", "", false, 0.25f, "2.500"},
        {"0;10;0", "0;.2;1", false, 0.6f, "5.000"},
        {"0;10", "", false, 1, "10"},
        {" M0 0L10 -4 ; M4 0L20 4 ", "", false, 0.5f, "M2.000 0.000L15.000 0.000"},
        {"#ff0000;#0000ff", "", false, 0.2f, "rgb(204.000, 0.000, 51.000)"},
        {"a;b;c;d", "", true, 0.5f, "c"},
        {"1 2;3", "", false, 0.5f, "1 2"},
        {"", "", false, 0.5f, ""},
    };
    for (const Case& c : cases) EXPECT_EQ(ValueAt(c.moment, c.values, c.keyTimes, c.isDiscrete), c.result) << c.values;

    Picture picture = WriteSvg(
        "growing.svg", 40, 40,
        "<g><rect width='10' height='10'/><animateTransform attributeName='transform' type='scale' values='1;5'/></g>");
    picture.frames = 4;
    const Art art = Build({picture}, 256);
    ASSERT_EQ(art.sprites.size(), 4u);
    EXPECT_EQ(art.sprites[3].name, "growing_3");
    // Frame i shows the moment i / 4, so the scale is 1, 2, 3 and 4 and the widths are 10 to 40.
    // The final scale of 5 belongs to the end of the animation, which is no frame of its own.
    for (int i = 0; i < 4; ++i) EXPECT_NEAR(art.sprites[i].extent.x, 10 * (i + 1), 1);
}

TEST_F(ArtTest, FoldersDescribeTheirPictures) {
    WriteSvg("units/plane.svg", 9, 9, "");
    WriteSvg("units/tank.svg", 9, 9, "");
    WriteSvg("parts/wing.svg", 9, 9, "");
    Write("units/art.yaml",
          "pixelsPerUnit: 128\n"
          "pictures:\n"
          "  plane: {width: 2, border: [1, 2, 3, 4]}\n"
          "  propeller: {file: plane.svg, part: propeller, pixelsPerUnit: 64}\n"
          "  plane: {width: 3}\n"
          "  boat: {}\n"
          "  wreck: {file: wreck.svg}\n"
          "  jet: {file: plane.svg, width: wide, frames: 0, colour: red}\n"
          "  tank: width 2\n");
    std::vector<std::string> problems;
    std::map<std::string, Picture> pictures;
    for (const Picture& picture : ReadPictures(folder, problems)) pictures[picture.name] = picture;

    // Counted before the lookups below, because operator[] of a map adds what it does not find.
    EXPECT_EQ(pictures.size(), 4u);
    // The first entry for plane stays in force; the second, with a width of 3, is only reported.
    EXPECT_EQ(pictures["units/plane"].width, 2);
    EXPECT_EQ(pictures["units/plane"].border.bottom, 4);
    // The entry for tank cannot be used, but the picture remains and takes the setting of its
    // folder. The propeller below overrides that setting with its own.
    EXPECT_EQ(pictures["units/tank"].pixelsPerUnit, 128);
    EXPECT_EQ(pictures["units/propeller"].pixelsPerUnit, 64);
    EXPECT_EQ(pictures["units/propeller"].file, pictures["units/plane"].file);

    const std::vector<std::string> expected{":5: 'plane' is listed twice",
                                            ":6: there is no picture",
                                            ":7: 'file' names",
                                            ":8: 'width' has a value of the wrong kind",
                                            ":8: 'frames' takes",
                                            ":8: 'colour' is no setting",
                                            ":9: settings are expected"};
    // Stops here if the counts differ, since the loop would read past the end of a shorter list.
    ASSERT_EQ(problems.size(), expected.size());
    for (size_t i = 0; i < expected.size(); ++i)
        EXPECT_NE(problems[i].find(expected[i]), std::string::npos) << problems[i];
}
