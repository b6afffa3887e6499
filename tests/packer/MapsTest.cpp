/*
 * Checks maps written as rows of letters, from the parsing of their text to the finished ground
 * picture. Land reads a kit of grounds, ways and pieces and then a map that uses it; Terrain
 * answers where land and water are, LayOut scatters pieces and GroundPicture paints the result.
 * The tests cover the wording and line of mistakes, the match between letters and land, the seam
 * where the map's top meets its bottom, and the outline of the water.
 */
#include "packer/maps/GroundPicture.h"

#include "engine/base/Text.h"

using namespace packer;
using engine::ToText;

namespace {

const std::string kitText = R"(grounds:
  sea: {letter: "~", height: -1}
  grass: {letter: g, colors: ["#305030", "#507050"], scatter: [{pieces: [hut], density: 2}]}
  dunes: {letter: d, relief: DUNES, bumps: [5, 0.8], colors: "#806040"}
  peaks: {letter: "^", relief: PEAKS, bumps: [5, 2], colors: "#606060"}
  fields: {letter: f, parcels: {colors: ["#707030", "#405030"], furrows: 0.1}}
  floes: {letter: k, colors: "#8090A0", cracks: [2, 0.2, 0.3]}
ways:
  road: {width: 0.6, color: "#808080"}
pieces:
  hut: {tall: 0.2}
)";
// 44 letters, each one unit wide, from x = -22 to 22. The ten of sea end at -12, where the grass
// begins. A letter's x is -22 plus its index, so the third stands at -20.
const std::string row = "~~~~~~~~~~gggggggggggggdddddd^^^^^fffffkkkkk";

/// Returns the text of a map 24 units high. The row for y = 22 stands in line 2 of the text, that for y = 0 in line 13.
std::string MapWith(const std::string& rest) {
    std::string text = "rows:\n";
    for (int y = 22; y >= 0; y -= 2) text += ToText("  ", y, ": \"", row, "\"\n");
    return text + rest;
}

// Changes the first occurrence only. The old text must be present, because replace throws
// std::out_of_range when find returns npos.
std::string Replaced(std::string text, const std::string& old, const std::string& with) { return text.replace(text.find(old), old.size(), with); }

// The map is read against the kit, so the kit comes first, and a mistake in it ends the reading: a
// faulty kit is not followed by complaints about the map. The hut gets its size by hand, as the
// kit's text gives just its height.
struct Land {
    explicit Land(const std::string& mapText, const std::string& ownKit = kitText) {
        kit.Read(*engine::ParseYaml(ownKit, "kit", problems), problems);
        if (!problems.IsEmpty()) return;
        kit.pieces["hut"].size = {0.6f, 0.4f};
        map.Read(*engine::ParseYaml(mapText, "map", problems), kit, problems);
    }
    engine::Problems problems;
    LandKit kit;
    MapText map;
};

TEST(Maps, MistakesAreToldWithTheirLineAndWhatWouldBeRight) {
    const std::string good = MapWith("");
    const struct {
        std::string map, place, told, kit = kitText;
    } cases[] = {
        {MapWith("things:\n  - {piece: hutt, at: [0, 3]}"), "map:15", "no piece \"hutt\".*hut"},
        {Replaced(good, "20: \"~~~", "20: \"~~X"), "map:3", "no ground \"X\" .x = -20.*~ sea, g grass"},
        {Replaced(good, "20: \"~~~", "20: \"~ ~"), "map:3", "hole at x = -21.*~ sea"},
        {Replaced(good, "20: \"~~~", "20: \"~"), "map:3", "hole.*42 letters and needs 44"},
        {Replaced(good, "  18: \"" + row + "\"\n", ""), "map:3", "hole.*row 18 is missing"},
        {MapWith("  500: \"" + row + "\""), "map:14", "must end below 500"},
        {MapWith("  24: \"" + row + "\""), "map:", "even number of rows"},
        {MapWith("things:\n  - {piece: hut, at: [0, 500]}"), "map:15", "y from 0 to 24"},
        {MapWith("ways:\n  - {way: road, through: [[1, 5], [2, 24]]}"), "map:15", "must end at .2, 0."},
        {MapWith("ways:\n  - {way: road, through: [[1, 5], [1, 5]]}"), "map:15", "two places"},
        {MapWith("thing: []"), "map:14", "things"},
        {good, "kit:3", "no piece \"tree\"", Replaced(kitText, "[hut]", "[tree]")},
        {good, "kit:4", "one letter", Replaced(kitText, "letter: d", "letter: g")},
    };
    for (const auto& each : cases)
        EXPECT_THAT(Land(each.map, each.kit).problems.Lines(), testing::ElementsAre(testing::ContainsRegex("^" + each.place + ".*" + each.told)));
}

TEST(Maps, TheLandIsWhereItsTextSaysAndHasNoSeam) {
    const Land land(MapWith("ways:\n  - {way: road, through: [[-5, 0], [-5, 24]]}\n  - {way: road, through: [[-24, 9], [-5, 9]]}"));
    ASSERT_THAT(land.problems.Lines(), testing::IsEmpty());
    const Terrain terrain(land.kit, land.map);
    // The samples lie one unit to either side of the lettered shore at -12. The road over the
    // water is 0.6 wide, so in steps of 0.25 the samples at 8.75, 9 and 9.25 are land, and those
    // at 8.5 and 9.5 are water.
    for (float y = 0; y < 24; y += 0.25f) {
        EXPECT_GT(terrain.shore({-11, y}), 0) << y;
        EXPECT_EQ(terrain.shore({-13, y}) > 0, std::abs(y - 9) < 0.4f) << "only the road leads over the water, at " << y;
    }

    std::vector<Placed> huts = LayOut(terrain);
    EXPECT_GT(huts.size(), 100u);
    for (const Placed& hut : huts) {
        EXPECT_GT(terrain.shore(hut.at), 0.1f);
        // Half the road's width is 0.3, so a hut's center keeps at least 0.15 more than that from
        // its edge.
        EXPECT_GT(std::abs(hut.at.x + 5), 0.45f) << "the road stays free";
    }

    // On each kind of ground, the top row differs no more from the bottom row than neighbouring rows do from each other.
    const engine::Picture page = GroundPicture(terrain, huts).pages.at(0);
    const int rows = 24 * GroundPicture::pixelsPerUnit, strip = 4 * GroundPicture::pixelsPerUnit;
    for (int left = 0; left < page.width; left += strip) {
        // Adds up how much one pixel row differs from the next within a strip four units wide.
        // Wrap makes row 0 follow the last row, so step(rows - 1) measures the seam itself.
        const auto step = [&](int upper) {
            int sum = 0;
            for (int x = left; x < left + strip; ++x) {
                const engine::Pixel above = page.At(x, GroundPicture::rim + upper), below = page.At(x, GroundPicture::rim + Wrap(upper + 1, rows));
                sum += std::abs(above.g - below.g) + std::abs(above.a - below.a);
            }
            return sum;
        };
        int largest = 0;
        for (int upper : {0, 1, 2, rows - 4, rows - 3, rows - 2}) largest = std::max(largest, step(upper));
        // The seam may exceed the largest ordinary step by half, plus 10 so that a plain strip
        // with hardly any steps does not fail: a largest step of 200 allows 310.
        EXPECT_LE(step(rows - 1), largest * 3 / 2 + 10) << "from x = " << left / GroundPicture::pixelsPerUnit - 22;
    }
}

TEST(Maps, WaterIsDrawnOnlyWhereItIsSeen) {
    std::string text = MapWith("");
    std::ranges::replace(text, 'k', 'g');       // no floes, because water shows between them
    const Land land(text);
    const Terrain terrain(land.kit, land.map);
    std::vector<float> sides;           // where the outline crosses the middle of each row
    const std::vector<engine::Vec2> outline = terrain.WaterOutline();
    for (std::size_t i = 0; i < outline.size(); i++) {
        const engine::Vec2 from = outline[i], to = outline[(i + 1) % outline.size()];
        EXPECT_TRUE(from.x == to.x || from.y == to.y);
        // Rows are two units high, so their middles are the odd numbers from 5 to 19, eight in
        // all. A horizontal edge has equal ends and never matches, which leaves upright edges,
        // whose x is the same at both ends.
        for (float y = 5; y < 20; y += 2)
            if (std::min(from.y, to.y) < y && y < std::max(from.y, to.y)) sides.push_back(from.x);
    }
    // Two sides in eight rows make 16. Once sorted, the first eight are the left side and the rest
    // the right, so indices 7, 8 and 15 bound the two groups.
    ASSERT_EQ(sides.size(), 16u);
    std::ranges::sort(sides);
    EXPECT_EQ(sides[7], -22);
    // The letters put the shore at -12, and it strays by up to a unit. The outline rounds that up to an even number: -12 or -10.
    EXPECT_GE(sides[8], -12);
    EXPECT_LE(sides[15], -10);
}

} // namespace
