#pragma once

#include "engine/draw/DrawList.h"

#include <map>
#include <unordered_map>

namespace engine {

/// Where everything in a picture was in the step before, for displays that show pictures between two steps.
class Between {
public:
    /// Once a step. What was not there before, or has leapt, has always been where it is.
    void Follow(const DrawList& list);
    /// Puts everything in that picture so far on its way: 0 is where it was, 1 where it is.
    void Put(DrawList& list, float part) const;

private:
    struct Point {
        Vec2 from, to;
        Vec2 uv;

        Vec2 At(float part) const { return glm::mix(from, to, part); }
    };
    struct Eye {
        Point middle, right, up;
    };
    // A mask moves along with what it covers.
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
