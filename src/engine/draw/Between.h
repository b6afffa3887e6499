#pragma once

#include "engine/draw/DrawList.h"

#include <map>
#include <unordered_map>

namespace engine {

/// Remembers where everything was a step ago, for displays that need pictures between two steps of the game.
class Between {
public:
    /// Takes the picture of a new step. What is new in it, or has jumped far, is not moved by `Put`.
    void Follow(const DrawList& list);
    /// Moves everything in that picture to its place between the last two steps: 0 is the older one, 1 the newer.
    void Put(DrawList& list, float part) const;

private:
    struct Point {
        Vec2 from, to;              // a step ago, and now
        Vec2 uv;

        Vec2 At(float part) const { return glm::mix(from, to, part); }
    };
    struct Eye {
        Point middle, right, up;
    };
    // The clip rectangle of a batch, which moves along with what it masks.
    struct Clip {
        std::uint32_t view, batch;
        Rect from, to;
    };
    static bool HaveOneShape(const Point* then, std::span<const Point> now);

    std::vector<Point> points, pointsBefore;                    // of all vertices
    std::unordered_map<std::uint64_t, DrawnPiece> pieces;       // by their names
    std::map<const Camera*, Eye> eyes;
    std::vector<Clip> clips;
};

} // namespace engine
