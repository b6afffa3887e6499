#pragma once

#include "engine/base/Math.h"
#include "engine/object/Enum.h"

#include <vector>

namespace engine {

ENUM(WindowMode, FULLSCREEN, BORDERLESS, WINDOWED = 3)

/// The screen of the device and the game's window on it. `Screen` tells the size of the picture that the game draws.
class Display {
public:
    struct Size {
        int width = 0;
        int height = 0;
        bool operator==(const Size&) const = default;
    };

    /// The windows that a game's layout fits. A window of another shape shows the picture between bars.
    struct Shapes {
        Size least = {16, 16};
        float narrowest = 0.001f;       // width / height
        float widest = 1000;
    };
    static void SetShapes(const Shapes& shapes);
    /// Returns the size of the picture in a window of this size.
    static Size PictureFor(Size window);
    /// Keeps players from making the window smaller than `Shapes::least`.
    static void LimitWindow();

    /// Returns all sizes that the display can show, the smallest first. Without a window, returns only the size of the picture.
    static std::vector<Size> Sizes();
    /// Changes the window's size and mode. The system may need a few frames, and may choose another size. With BORDERLESS, the
    /// window fills the display, and a picture of this size is scaled to fit it.
    static void Set(Size size, WindowMode mode);
    static WindowMode Mode();
    /// Gives the picture the size that the window has now, unless the mode is BORDERLESS.
    static void FollowWindow();
    /// Shrinks the window, keeping its shape, if the desktop has no room for it. Checks this only once after the start and after
    /// each `Set`. Call it when the system has put the frame and title bar around the window, because they need room too.
    static void FitWindow();

    /// How many pictures the display shows in a second; 0 if unknown.
    static int Rate();

    /// The part of the picture, in its pixels, that no notch covers.
    static Rect SafeArea();
    /// Sets which part (0..1) of the width the notch covers, on the left.
    static void SetNotch(float partOfWidth);

    /// Whether the device may go dark while nobody touches it. By default it may.
    static void SetMaySleep(bool maySleep);
    static bool MaySleep();
};

} // namespace engine
