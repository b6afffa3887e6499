#pragma once

#include "engine/base/Gradient.h"
#include "engine/base/OrderedMap.h"
#include "engine/content/Data.h"
#include "engine/object/Enum.h"
#include "packer/maps/Field.h"

#include <optional>

// A kit is what the maps of one landscape are painted with: grounds, such as meadow or sea; ways, such as roads and rivers; and
// pieces, such as houses and trees. A map is a text in which each letter stands for a ground. Kits are read from files
// `name.kit.yaml`, maps from `Name.map.yaml`. All lengths and heights are in units of the game.
namespace packer {

using engine::Color;
using engine::Gradient;
using Names = std::vector<std::string>;

inline constexpr Color clear{0, 0, 0, 0};

ENUM(Grain, SAND, GROWTH, ROCK)
ENUM(Relief, HILLS, RIDGES, PEAKS, DUNES)

/// A light of a piece, which is on at night.
struct Lamp {
    Vec2 at{0};                     // from the middle of the piece
    float size = 1;
    bool isStreet = false;          // true: a round patch of light on the ground, as below a street lamp; false: a lit window
    std::optional<Color> color;     // of the patch of light; if none, one of the nightLightColors in BlankMap.prefab.yaml
};

/// Something that stands on the ground, such as a house, a tree or a boat. Its picture is the sprite of the same name.
struct Piece {
    float tall = 0;                 // its height, which decides how long its shadow is; 0: no shadow
    bool isRound = false;
    float room = 1;                 // the part of its size that other pieces keep out of
    int order = 20;                 // pieces with a higher number are drawn over those with a lower one
    bool sways = false;             // in the wind
    bool floats = false;            // it bobs on the water
    // By what part its brightness differs at random; beside a way, its size too. With 0, not even a mountain's shadow darkens it.
    float varies = 0.1f;
    std::string moving;             // a template on top of it, such as a windmill's sails or a lighthouse's beam
    std::string effect;             // a template with particles, such as smoke, on top of it too
    Vec2 top{0};                    // where `moving` and `effect` are, from the middle of the piece
    std::vector<Lamp> lamps;
    Vec2 cone{0};                   // radius and height of a volcano, in whose crater the sprite lies; 0: none

    std::string sprite;             // filled in from the drawings
    Vec2 size{0};
};

/// Pieces that are scattered over a ground.
struct Scatter {
    Names pieces;
    float density = 1;              // how often the builder tries to place a piece, for each square unit
    float cover = 1;                // the part of the ground that has pieces; below 1, they stand in clumps
    Vec2 scale{0.85f, 1.15f};       // the smallest and the largest factor on their size
    Vec2 shore{-100, 100};          // the least and the greatest distance from the shore; below 0 on the water
    float steepest = 0.9f;          // the steepest slope on which they stand
    float turn = 20;                // by how many degrees they are turned at random, at most
    float crosswise = 0.5f;         // the part of them that is turned by another 90 degrees
    Vec2 grid{0};                   // the distance between neighbours if they stand in straight rows; 0: they do not
};

/// Divides a ground into parcels: the fields of farmland, or the blocks of a town.
struct Parcels {
    Vec2 size{3, 3};
    float bend = 1;                 // how much the borders are bent; 0: all are straight
    float split = 0;                // the part of the parcels that is halved
    std::vector<Color> colors;      // each parcel gets one of them
    float furrows = 0;              // how clearly furrows show
    float border = 0.1f;            // the width of the borders
    Color borderColor;
    Names lining;                   // pieces in a row along the borders
    float inset = 0;                // how far inside the border the lining stands; with 0 it is on the border
    float lined = 1;                // the part of the borders that has a lining
};

/// A kind of ground, such as meadow, town or sea.
struct Ground {
    std::string letter;             // stands for this ground in the text of a map
    float height = 0.2f;            // below 0 it is water, at -1 so deep that no floor shows
    float slope = 1;                // units within which it rises to its height
    Relief relief = Relief::HILLS;
    Vec2 bumps{3, 0.3f};            // width and height of its hills
    float steps = 0;                // the height of a terrace; 0: no terraces
    Gradient colors;                // the ground has patches of all these colours
    float blend = 0.1f;             // how softly it blends with a neighbour, 0..1; the lower value of the two counts
    Grain grain = Grain::GROWTH;
    // For cracked ground: the size of its plates, the width of the gaps, and how many plates are broken, from 0 for none to 0.5
    // for all. Broken plates lack some of their pieces.
    Vec3 cracks{0};
    std::optional<Parcels> parcels;
    std::vector<Scatter> scatter;

    bool IsWater() const { return height < 0; }
    bool IsTown() const { return parcels && parcels->inset > 0; }
};

/// A road, river, railway or pipe.
struct Way {
    float width = 0.5f;
    float bend = 1;                 // units from a corner at which its rounding begins
    bool isWater = false;           // a river: it winds, and if its source is on the map, it is thin there
    std::optional<Color> color;     // if none, the ground is not painted
    Color core = clear;             // only for lava: the colour of its hot middle. Where a road crosses, the lava has a gap
    Color verge = clear;            // the colour of the strip on both sides of the way
    float ruts = 0;                 // how dark the tracks of wheels are
    std::string laid;               // a piece that is repeated along the whole way, such as rails
    std::string bridge;             // a piece that is repeated where the way leads over water
    Names fronts;                   // houses that stand wall to wall on both sides where the way leads through a town
    Names beside;                   // pieces on both sides
    float apart = 2;                // the distance from one of the pieces in `beside` to the next
};

struct LandKit {
    Color deep, shine;              // colours of the moving water, and of its waves
    Gradient shallows;              // the water's colours, from the shore to the deep
    float shelf = 1.5f;             // how far from the shore the floor of the water shows
    float surf = 0.7f;              // how strong the surf is
    float glow = 0;                 // for lava, which has no surf: how much it glows at night, 0..1
    Gradient beach{clear, clear};              // painted over all grounds, from the water inland
    float beachWidth = 0.5f;
    float bank = 0.8f;              // the width of the stretch in which the land rises from the water
    float ragged = 1;               // how irregular coasts and other outlines are; 0: straight, as in a harbour
    Gradient cliffs{clear, clear};             // layers of rock on steep slopes: upwards in this order, then reversed, and so on
    float cliffsFrom = 0.9f;        // the slope at which cliffs begin
    Color snow = clear;
    float snowFrom = 2;             // the height at which snow begins
    Color shade{0.52f, 0.58f, 0.7f};        // the colour of shadows: ground that the sun does not reach is multiplied by it
    engine::OrderedMap<std::string, Ground> grounds;
    engine::OrderedMap<std::string, Way> ways;      // later ones are painted over earlier ones
    engine::OrderedMap<std::string, Piece> pieces;

    void Read(const engine::Data& data, engine::Problems& problems);
};

/// A map as its author has written it, in a file `Name.map.yaml`.
struct MapText {
    static constexpr int rowHeight = 2;         // units; each letter of a row is one unit wide
    static constexpr int tileHeight = 4;        // units; the painted map is cut into sprites of this height

    struct Route {
        const Way* way;
        std::vector<Vec2> through;
    };
    struct Thing {
        const Piece* piece;
        Vec2 at;
        float angle = 0, scale = 1;
    };

    std::vector<std::string> rows;              // of letters, the lowest row first
    std::vector<Route> routes;
    std::vector<Thing> things;
    int seed = 0;

    float Height() const { return float(rows.size() * rowHeight); }
    void Read(const engine::Data& data, const LandKit& kit, engine::Problems& problems);

private:
    void ReadRows(const engine::Data& data, const LandKit& kit, engine::Problems& problems);
    void ReadRoutes(const engine::Data& data, const LandKit& kit, engine::Problems& problems);
    Vec2 ReadPlace(const engine::Data& data, engine::Problems& problems) const;
};

} // namespace packer
