#pragma once

#include "engine/draw/Painter.h"

#include <vector>

namespace engine {

/// A band along a line, with soft edges. Gather the points, then draw it.
class Ribbon {
public:
    struct Point {
        Vec2 place;
        float width;
        float along;        // place along the texture, which ends at 1
        Color color;
    };
    std::vector<Point> points;
    int strips = 1;         // quads side by side; more of them keep the texture straight where the width changes fast

    void Draw(Painter& painter, bool isClosed = false) const;
};

} // namespace engine
