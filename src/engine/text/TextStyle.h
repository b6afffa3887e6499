#pragma once

#include "engine/object/Enum.h"

namespace engine {

class Font;

ENUM(TextAlignment, UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft, LowerCenter,
     LowerRight)

/// What happens to a line that is wider than the box.
ENUM(HorizontalOverflow, Wrap, Overflow)
/// What happens to lines below the box.
ENUM(VerticalOverflow, Truncate, Overflow)

/// How a text is set. Lengths are in the units of its canvas.
struct TextStyle {
    Font* font = nullptr;
    float size = 24;
    TextAlignment alignment = TextAlignment::UpperLeft;
    HorizontalOverflow horizontalOverflow = HorizontalOverflow::Wrap;
    VerticalOverflow verticalOverflow = VerticalOverflow::Truncate;
    float lineSpacing = 1;
    bool richText = true;
    // Takes the largest size from minSize to maxSize at which all of the text fits into the box, or one up to a quarter smaller,
    // if that keeps a single letter from standing alone on a last line.
    bool bestFit = false;
    float minSize = 10, maxSize = 40;
    float rim = 0; // width of the outline around the letters

    bool operator==(const TextStyle&) const = default;
};

} // namespace engine
