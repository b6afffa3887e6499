/*
 * Opens the window and its OpenGL ES context through SDL, and shows the finished picture in it.
 * `Open` undoes its steps if one fails; otherwise the object owns window, context and video
 * subsystem until it is destroyed. The graphics device lives exactly as long, and `Current` tells
 * the rest of the program whether there is anything to draw on.
 */
#include "engine/draw/GraphicsContext.h"

#include "engine/base/Log.h"
#include "engine/draw/GraphicsDevice.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Texture.h"

#include <SDL.h>

namespace engine {

namespace {

GraphicsContext* current = nullptr;

bool StartVideo(const GraphicsContext::Options& options) {
    // SDL chooses its driver during initialization, so the hints have to come first.
    if (options.isHidden) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_APP_NAME, options.title.c_str());      // desktops show it as the program that keeps the display awake
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    return SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
}

} // namespace

std::unique_ptr<GraphicsContext> GraphicsContext::Open(const Options& options) {
    if (!StartVideo(options)) {
        LogWarning("No display: ", SDL_GetError());
        return nullptr;
    }
    // These attributes count only for windows and contexts created afterwards.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_ALLOW_HIGHDPI;
    flags |= options.isHidden ? SDL_WINDOW_HIDDEN : SDL_WINDOW_RESIZABLE;
    if (options.isFullScreen) flags |= SDL_WINDOW_FULLSCREEN_DESKTOP;
    SDL_Window* window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                          options.width, options.height, flags);
    void* context = window ? SDL_GL_CreateContext(window) : nullptr;
    if (!context) {
        // Reached if either the window or the context failed. The message is read before the
        // cleanup, whose calls could replace it.
        LogWarning("No OpenGL ES 3.0: ", SDL_GetError());
        if (window) SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        return nullptr;
    }
    SDL_GL_SetSwapInterval(options.isHidden ? 0 : 1);
    return std::unique_ptr<GraphicsContext>(new GraphicsContext(window, context, options.isHidden));
}

GraphicsContext::GraphicsContext(SDL_Window* window, void* context, bool isHidden)
    : window(window), context(context), isHidden(isHidden) {
    // Needs the context to be current, which `SDL_GL_CreateContext` has seen to.
    GraphicsDevice::Open();
    current = this;
}

GraphicsContext::~GraphicsContext() {
    current = nullptr;
    // The device deletes its GL objects, so it must close while the context still exists.
    GraphicsDevice::Close();
    SDL_GL_DeleteContext(context);
    SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

GraphicsContext* GraphicsContext::Current() { return current; }

void GraphicsContext::GetSize(int& width, int& height) const { SDL_GL_GetDrawableSize(window, &width, &height); }

void GraphicsContext::SetIcon(const Picture& icon) {
    auto* pixels = const_cast<Pixel*>(icon.pixels.data());      // which SDL only reads
    // The surface borrows the pixels, and freeing it leaves them to `icon`.
    SDL_Surface* surface =
        SDL_CreateRGBSurfaceWithFormatFrom(pixels, icon.width, icon.height, 32, 4 * icon.width, SDL_PIXELFORMAT_RGBA32);
    if (!surface) return;
    SDL_SetWindowIcon(window, surface);
    SDL_FreeSurface(surface);
}

Rect GraphicsContext::PictureIn(int width, int height) {
    const Vec2 window(width, height), picture(Screen::width, Screen::height);
    // A 1280x720 picture in a 1920x1200 window is scaled by min(1.5, 1.67) to 1920x1080, with its
    // corner at (0, 60).
    const Vec2 size = glm::max(glm::round(picture * std::min(window.x / picture.x, window.y / picture.y)), Vec2(1));
    const Vec2 corner = glm::floor((window - size) / 2.0f);
    return {corner.x, corner.y, size.x, size.y};
}

void GraphicsContext::Show() {
    // The picture stays in the device's own texture, where screenshots read it.
    if (isHidden) return;
    int width, height;
    GetSize(width, height);
    const Rect area = PictureIn(width, height);
    GraphicsDevice::Show(int(area.x), int(area.y), int(area.width), int(area.height));
    SDL_GL_SwapWindow(window);
}

} // namespace engine
