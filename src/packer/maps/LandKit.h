#pragma once

#include "engine/base/Gradient.h"
#include "engine/base/OrderedMap.h"
#include "engine/content/Data.h"
#include "engine/object/Enum.h"
#include "packer/maps/Field.h"

#include <optional>

/// What a file `name.kit.yaml` says; see assets/maps/README.md. Lengths and heights are units of the map.
namespace packer {

using engine::Color;
using engine::Gradient;
using Names = std::vector<std::string>;

inline constexpr Color clear{0, 0, 0, 0};

ENUM(Grain, SAND, GROWTH, ROCK)
ENUM(Relief, HILLS, RIDGES, PEAKS, DUNES)

struct Lamp {
    Vec2 at{0};
    float size = 1;
    bool isStreet = false;          // a pool of light, not a window
    std::optional<Color> color;     // of a pool; if none, one of the map's colours
};

/// Something that is put on the ground: a sprite of the kit's drawings, called like the piece.
struct Piece {
    float tall = 0;                 // its height, for the shadow
    bool isRound = false;
    float room = 1;                 // the part of its size that other pieces keep out of
    int order = 20;                 // of drawing; higher ones lie on top
    bool sways = false;             // in the wind
    bool floats = false;            // it bobs on the water
    float varies = 0.1f;            // in brightness; beside a way, in size too
    std::string moving;             // a template on top of it: sails, a beam
    std::string effect;             // a template with particles, on top of it too
    Vec2 top{0};                    // where `moving` and `effect` are
    std::vector<Lamp> lamps;
    Vec2 cone{0};                   // radius and height of a mountain with a crater, in which the sprite lies

    std::string sprite;             // filled in from the drawings
    Vec2 size{0};
};

/// Pieces that are scattered over a ground.
struct Scatter {
    Names pieces;
    float density = 1;              // how often it tries to place a piece, for each square unit
    float cover = 1;                // below 1 they stand in clumps, on this part of the ground
    Vec2 scale{0.85f, 1.15f};
    Vec2 shore{-100, 100};          // how far inland, at least and at most
    float steepest = 0.9f;
    float turn = 20;                // degrees to both sides
    float crosswise = 0.5f;         // the part of them that lies north to south
    Vec2 grid{0};                   // if they stand in ranks: the distance from one to the next
};

/// Fields, or the blocks of a town.
struct Parcels {
    Vec2 size{3, 3};
    float bend = 1;                 // 0: all borders are straight
    float split = 0;                // the part of the parcels that is halved
    std::vector<Color> colors;
    float furrows = 0;              // how strong
    float border = 0.1f;            // its width
    Color borderColor;
    Names lining;                   // pieces in a row along the borders
    float inset = 0;                // how far inside the border the lining stands; with 0 it is on the border
    float lined = 1;                // the part of the borders that has a lining
};

/// What a letter of a map stands for.
struct Ground {
    std::string letter;
    float height = 0.2f;            // below 0 it is water, at -1 so deep that no floor shows
    float slope = 1;                // units within which it rises to its height
    Relief relief = Relief::HILLS;
    Vec2 bumps{3, 0.3f};            // their size and height
    float steps = 0;                // the height of a terrace; 0: no terraces
    Gradient colors;                // in patches
    float blend = 0.1f;             // how softly it blends with its neighbours, 0..1
    Grain grain = Grain::GROWTH;
    Vec3 cracks{0};                 // size of the plates, width of the gaps, and the part of the plates that is missing
    std::optional<Parcels> parcels;
    std::vector<Scatter> scatter;

    bool IsWater() const { return height < 0; }
    bool IsTown() const { return parcels && parcels->inset > 0; }
};

/// A road, river, railway or pipe.
struct Way {
    float width = 0.5f;
    float bend = 1;                 // units from a corner at which its rounding begins
    bool isWater = false;           // it winds, and where it begins inside the map it is thin
    std::optional<Color> color;     // none leaves the ground as it is
    Color core = clear;             // of the middle of lava, which cools and narrows where a road leads over it
    Color verge = clear;            // of the strip beside the way
    float ruts = 0;                 // how dark the tracks of wheels are
    std::string laid;               // a piece, end to end
    std::string bridge;             // a piece, end to end where there is water on both sides
    Names fronts;                   // houses, wall to wall, where it leads through a town
    Names beside;                   // pieces on both sides
    float apart = 2;                // from one of the pieces beside it to the next
};

struct LandKit {
    Color deep, shine;              // colours of the moving water, and of its waves
    Gradient shallows;              // from the shore to the deep
    float shelf = 1.5f;             // how far out the floor shows
    float surf = 0.7f;
    float glow = 0;                 // in place of surf, for lava: how much of its own light it keeps at night
    Gradient beach{clear, clear};              // from the water inland, over all grounds
    float beachWidth = 0.5f;
    float bank = 0.8f;              // the width of the stretch in which the land rises from the water
    float ragged = 1;               // 0: outlines follow the text as with a ruler
    Gradient cliffs{clear, clear};             // over what is steep; layers of rock, from below
    float cliffsFrom = 0.9f;        // the slope at which cliffs begin
    Color snow = clear;
    float snowFrom = 2;             // the height at which snow begins
    Color shade{0.52f, 0.58f, 0.7f};        // tints what the sun does not reach
    engine::OrderedMap<std::string, Ground> grounds;
    engine::OrderedMap<std::string, Way> ways;      // later ones lie above
    engine::OrderedMap<std::string, Piece> pieces;

    void Read(const engine::Data& data, engine::Problems& problems);
};

/// What a file `Name.map.yaml` says.
struct MapText {
    static constexpr int rowHeight = 2;         // units; a letter is one wide
    static constexpr int tileHeight = 4;

    struct Route {
        const Way* way;
        std::vector<Vec2> through;
    };
    struct Thing {
        const Piece* piece;
        Vec2 at;
        float angle = 0, scale = 1;
    };

    std::vector<std::string> rows;              // from the bottom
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
