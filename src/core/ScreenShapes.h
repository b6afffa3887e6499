#pragma once

#include "engine/app/Display.h"
#include "engine/draw/Screen.h"

namespace Vask {

/// The shapes of screens that the layouts support: from tablets to the longest phones.
inline constexpr engine::Display::Shapes screenShapes{.least = {480, 360}, .narrowest = 4.0f / 3, .widest = 2.4f};

/// Tells whether a picture is about 4:3. That shape has its own scenes, camera and battle area.
inline bool IsTabletScreen(engine::Display::Size picture = {engine::Screen::width, engine::Screen::height}) {
    const float ratio = float(picture.width) / float(picture.height);
    return ratio > 1.29f && ratio < 1.37f;
}

} // namespace Vask
