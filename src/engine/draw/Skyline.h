#pragma once

#include <optional>
#include <vector>

#include <glm/vec2.hpp>

namespace engine {

/// Places rectangles on a square page from the top down: each where its lower edge comes to lie highest.
class Skyline {
public:
    explicit Skyline(int pageSize);

    /// The upper left corner, or none when the page has no room for this size.
    std::optional<glm::ivec2> Place(glm::ivec2 size);

private:
    struct Step {
        int x, y, width;    // free from y downwards
    };
    // Returns the upper edge of a rectangle that is put where this step begins; `pageSize` if it is too wide for that place.
    int TopFor(std::size_t step, int width) const;

    int pageSize;
    std::vector<Step> steps;
};

} // namespace engine
