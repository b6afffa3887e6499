/*
 * Sets the window's size and mode through SDL and derives from them the size of the picture, which
 * it writes to `Screen::width` and `Screen::height`. `Set` asks for a size, `FollowWindow` later
 * takes over the one that the window really has, and `FitWindow` shrinks a window too large for
 * the desktop. The limits given to `SetShapes` apply from the next computation of the picture, so
 * they should be set first. Without a window, `Set` changes just the picture and the stored mode.
 */
#include "engine/app/Display.h"

#include "engine/base/Log.h"
#include "engine/base/Static.h"
#include "engine/draw/GraphicsContext.h"
#include "engine/draw/Screen.h"

#include <SDL.h>

#include <tuple>

namespace engine {

namespace {

Static<WindowMode> windowMode = WindowMode::WINDOWED;
Static<Display::Shapes> shapes;
Static<float> notch = 0.0f;
Static<bool> maySleep = true;
Static<bool> hasNewSize = true;         // true until `FitWindow` has checked whether the desktop has room for the window

// Null while there is no graphics context, so callers must check it.
SDL_Window* Window() {
    const GraphicsContext* context = GraphicsContext::Current();
    return context ? context->Window() : nullptr;
}

// The zeros leave pixel format and refresh rate to SDL. The display mode is chosen before the
// window enters full screen, and the first step that fails ends the chain.
bool SetFullScreen(SDL_Window* window, Display::Size size) {
    const SDL_DisplayMode wanted{0, size.width, size.height, 0, nullptr};
    SDL_DisplayMode closest;
    return SDL_GetClosestDisplayMode(std::max(0, SDL_GetWindowDisplayIndex(window)), &wanted, &closest) &&
           SDL_SetWindowDisplayMode(window, &closest) == 0 && SDL_SetWindowFullscreen(window, SDL_WINDOW_FULLSCREEN) == 0;
}

bool SetWindowed(SDL_Window* window, Display::Size size) {
    // Full screen must end first, because the sizes measured and set below are those of a normal
    // window.
    if (SDL_SetWindowFullscreen(window, 0) != 0) return false;
    // Windows are measured in units that may be several pixels wide.
    int units, pixels, any;
    SDL_GetWindowSize(window, &units, &any);
    SDL_GL_GetDrawableSize(window, &pixels, &any);
    // A window of 800 units and 1600 pixels has 2 pixels per unit, so a wanted 1280x720 becomes
    // 640x360 units.
    const int pixelsPerUnit = std::max(1, pixels / std::max(1, units));
    SDL_SetWindowSize(window, size.width / pixelsPerUnit, size.height / pixelsPerUnit);
    hasNewSize = true;
    return true;
}

bool SetWindow(SDL_Window* window, Display::Size size, WindowMode mode) {
    switch (mode) {
    case WindowMode::FULLSCREEN: return SetFullScreen(window, size);
    // The size is not used here: the window takes that of the desktop, and `Set` gives the wanted
    // one to the picture.
    case WindowMode::BORDERLESS: return SDL_SetWindowFullscreen(window, SDL_WINDOW_FULLSCREEN_DESKTOP) == 0;
    case WindowMode::WINDOWED: return SetWindowed(window, size);
    }
    return false;
}

void SetPicture(Display::Size window) {
    const Display::Size picture = Display::PictureFor(window);
    Screen::width = picture.width;
    Screen::height = picture.height;
}

} // namespace

void Display::SetShapes(const Shapes& newShapes) { shapes = newShapes; }

Display::Size Display::PictureFor(Size window) {
    // With shapes from 4:3 to 16:9, a window of 2000x900 gets a picture of 1600x900, and one of
    // 900x900 gets 900x675. A window below `least` counts as that large.
    const int width = std::max(window.width, shapes->least.width), height = std::max(window.height, shapes->least.height);
    return {std::min(width, int(std::lround(float(height) * shapes->widest))),
            std::min(height, int(std::lround(float(width) / shapes->narrowest)))};
}

void Display::LimitWindow() {
    if (SDL_Window* window = Window()) SDL_SetWindowMinimumSize(window, shapes->least.width, shapes->least.height);
}

std::vector<Display::Size> Display::Sizes() {
    std::vector<Size> sizes;
    if (SDL_Window* window = Window()) {
        const int display = std::max(0, SDL_GetWindowDisplayIndex(window));
        SDL_DisplayMode mode;
        for (int i = 0; i < SDL_GetNumDisplayModes(display); ++i)
            if (SDL_GetDisplayMode(display, i, &mode) == 0) sizes.push_back({mode.w, mode.h});
    }
    if (sizes.empty()) sizes.push_back({Screen::width, Screen::height});
    // A display lists a size once for each refresh rate. `unique` removes only equal neighbours,
    // so the sizes must be sorted before.
    std::sort(sizes.begin(), sizes.end(), [](Size a, Size b) {
        return std::tie(a.width, a.height) < std::tie(b.width, b.height);
    });
    sizes.erase(std::unique(sizes.begin(), sizes.end()), sizes.end());
    return sizes;
}

void Display::Set(Size size, WindowMode mode) {
    size = {std::clamp(size.width, 16, 8192), std::clamp(size.height, 16, 8192)};
    // On failure, the mode and the picture stay as they were.
    if (SDL_Window* window = Window(); window && !SetWindow(window, size, mode))
        return LogWarning("The display does not support this size or window mode: ", SDL_GetError());
    windowMode = mode;
    SetPicture(size);
}

WindowMode Display::Mode() { return windowMode; }

void Display::FollowWindow() {
    const GraphicsContext* context = GraphicsContext::Current();
    // In BORDERLESS mode the picture has the size given to `Set`, which the window's size must not
    // replace.
    if (!context || windowMode == WindowMode::BORDERLESS) return;
    int width, height;
    context->GetSize(width, height);
    if (width <= 0 || height <= 0) return;                  // minimised
    SetPicture({width, height});
}

void Display::FitWindow() {
    SDL_Window* window = Window();
    // The flag is tested last, so it is used up only by a window in WINDOWED mode and otherwise
    // waits for a later call.
    if (!window || windowMode != WindowMode::WINDOWED || !std::exchange(*hasNewSize, false)) return;
    SDL_Rect desktop;
    int width, height, top = 0, left = 0, bottom = 0, right = 0;
    if (SDL_GetDisplayUsableBounds(std::max(0, SDL_GetWindowDisplayIndex(window)), &desktop) != 0) return;
    SDL_GetWindowBordersSize(window, &top, &left, &bottom, &right);
    SDL_GetWindowSize(window, &width, &height);
    // The tighter direction decides. For a window of 1600x900 with a title bar of 40 on a desktop
    // of 1280x1000, the parts are 0.8 and 960 / 900, so it becomes 1280x720.
    const double part = std::min(double(desktop.w - left - right) / width, double(desktop.h - top - bottom) / height);
    if (part >= 1) return;
    const int fitting = int(height * part);         // the new height; the width is computed from it, to keep their ratio
    SDL_SetWindowSize(window, int(std::lround(double(fitting) * width / height)), fitting);
    // SDL places the inside of the window, so the frame and title bar are added to keep them on
    // the desktop.
    SDL_SetWindowPosition(window, desktop.x + left, desktop.y + top);
}

int Display::Rate() {
    SDL_Window* window = Window();
    SDL_DisplayMode mode;
    // `mode` is filled only if both conditions hold, and is not read otherwise.
    const bool isKnown = window && SDL_GetCurrentDisplayMode(std::max(0, SDL_GetWindowDisplayIndex(window)), &mode) == 0;
    return isKnown ? mode.refresh_rate : 0;
}

Rect Display::SafeArea() {
    // Rounded to whole pixels: 0.05 of a width of 1280 covers 64 and leaves 1216.
    const float covered = std::round(notch * float(Screen::width));
    return {covered, 0, float(Screen::width) - covered, float(Screen::height)};
}
void Display::SetNotch(float partOfWidth) { notch = partOfWidth; }

void Display::SetMaySleep(bool may) {
    // Stored even without a window, so that `MaySleep` returns the last wish.
    maySleep = may;
    if (!Window()) return;
    if (may) SDL_EnableScreenSaver();
    else SDL_DisableScreenSaver();
}
bool Display::MaySleep() { return maySleep; }

} // namespace engine
