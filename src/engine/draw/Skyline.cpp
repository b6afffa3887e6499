/*
 * Finds room for rectangles by keeping the lower outline of what is already placed as steps, which
 * run from left to right and together span the page. Gaps left above a rectangle are not filled
 * again.
 */
#include "engine/draw/Skyline.h"

#include <algorithm>

namespace engine {

Skyline::Skyline(int pageSize) : pageSize(pageSize), steps{{0, 0, pageSize}} {}

int Skyline::TopFor(std::size_t step, int width) const {
    if (steps[step].x + width > pageSize) return pageSize;
    int top = 0;
    for (; width > 0; width -= steps[step++].width) top = std::max(top, steps[step].y);
    return top;
}

std::optional<glm::ivec2> Skyline::Place(glm::ivec2 size) {
    std::size_t best = 0;
    int bestTop = pageSize;
    for (std::size_t i = 0; i < steps.size(); ++i) {
        const int top = TopFor(i, size.x);
        if (top >= bestTop) continue;
        best = i;
        bestTop = top;
    }
    if (bestTop + size.y > pageSize) return {};

    const glm::ivec2 corner(steps[best].x, bestTop);
    const int right = corner.x + size.x;
    auto covered = steps.begin() + std::ptrdiff_t(best);
    while (covered != steps.end() && covered->x + covered->width <= right) covered = steps.erase(covered);
    // The first step that reaches past the right edge loses only its covered part: under a
    // rectangle 100 wide, a step 2048 wide at 0 then begins at 100 and is 1948 wide.
    if (covered != steps.end() && covered->x < right) {
        covered->width -= right - covered->x;
        covered->x = right;
    }
    steps.insert(covered, {corner.x, corner.y + size.y, size.x});
    return corner;
}

} // namespace engine
