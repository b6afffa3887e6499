#pragma once

#include "engine/draw/DrawList.h"

#include <map>
#include <unordered_map>

namespace engine {

/// Remembers where everything was a step ago, for displays that need pictures between two steps of the game.
class Between {
public:
    /// Remembers the picture of a new step. `Put` will not move things that are new in it or have jumped far.
    void Follow(const DrawList& list);
    /// Moves everything in the list last given to `Follow` to its place between the last two steps: 0 is the older, 1 the newer.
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
    // The clip rectangle of a batch, in the last two steps.
    struct Clip {
        std::uint32_t view, batch;
        Rect from, to;
    };
    static bool HaveOneShape(const Point* then, std::span<const Point> now);

    std::vector<Point> points, pointsBefore;                    // a point for each vertex, in the last step and in the one before
    std::unordered_map<std::uint64_t, DrawnPiece> pieces;       // of the last step, by `DrawnPiece::name`
    std::map<const Camera*, Eye> eyes;
    std::vector<Clip> clips;
};

} // namespace engine
