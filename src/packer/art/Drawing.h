#pragma once

#include "packer/art/Art.h"

namespace packer {

/// Says what to draw, and how. Equal orders give equal drawings, so the order is also the key of the drawing in the cache.
struct DrawingOrder {
    std::string text;  // a self-contained SVG
    std::string part;
    glm::vec2 extent{0, 0};  // pixels that the view box fills
    int margin = 0;          // pixels around the drawing
    float shadow = 0;        // above 0: a shadow of this softness in pixels, instead of the drawing itself
    bool isWhole = false;    // keeps transparent edges
    Rim rim = Rim::None;
    float rimWidth = 0;  // pixels

    glm::ivec2 Size() const;  // of the whole picture in pixels
};

struct Drawing {
    Bitmap bitmap;            // without its transparent edges
    glm::ivec2 offset{0, 0};  // of the bitmap in the whole picture
    bool isEmpty = false;
};

/// Throws std::runtime_error with the reason.
Drawing Draw(const DrawingOrder& order);

}  // namespace packer
