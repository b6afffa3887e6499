/*
 * Checks which picture size a window gets, how wide the bars around it are and whether the shape
 * counts as a tablet's.
 */
#include "core/ScreenShapes.h"
#include "engine/draw/GraphicsContext.h"
#include "support/SceneTest.h"

using engine::Display;

namespace {

using ScreenShapesTest = SceneTest;

TEST_F(ScreenShapesTest, OddWindowsGetBarsAroundAShapeThatTheGameKnows) {
    // Bars are half of what the picture leaves free: (1280 - 540) / 2 = 370. The tiny window keeps
    // a picture of 480 by 360, shown as 16 by 12 with bars of 2.
    const struct {
        Display::Size window, picture;
        engine::Vec2 bars;
        bool isTablet;
    } rows[] = {
        {{1280, 720}, {1280, 720}, {0, 0}, false},   {{1560, 720}, {1560, 720}, {0, 0}, false},
        {{1024, 768}, {1024, 768}, {0, 0}, true},    {{720, 1280}, {720, 540}, {0, 370}, true},
        {{1500, 400}, {960, 400}, {270, 0}, false},  {{16, 16}, {480, 360}, {0, 2}, true},
    };
    // Must come before Display::Set, which picks from these shapes.
    Display::SetShapes(Vask::screenShapes);
    for (const auto& row : rows) {
        SCOPED_TRACE(testing::Message() << row.window.width << "x" << row.window.height);
        Display::Set(row.window, engine::WindowMode::WINDOWED);
        EXPECT_EQ((Display::Size{engine::Screen::width, engine::Screen::height}), row.picture);
        const engine::Rect area = engine::GraphicsContext::PictureIn(row.window.width, row.window.height);
        EXPECT_EQ(engine::Vec2(area.x, area.y), row.bars);
        EXPECT_EQ(Vask::IsTabletScreen(), row.isTablet);
    }
}

} // namespace
