#pragma once

#include "engine/app/Display.h"
#include "engine/draw/Screen.h"

namespace Vask {

/// What the layouts are made for: from a tablet to the longest phones.
inline constexpr engine::Display::Shapes screenShapes{.least = {480, 360}, .narrowest = 4.0f / 3, .widest = 2.4f};

/// The shape of older screens, 4:3, has scenes, camera and battle area of its own.
inline bool IsTabletScreen(engine::Display::Size picture = {engine::Screen::width, engine::Screen::height}) {
    const float ratio = float(picture.width) / float(picture.height);
    return ratio > 1.29f && ratio < 1.37f;
}

} // namespace Vask
