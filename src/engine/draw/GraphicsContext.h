#pragma once

#include "engine/base/Math.h"

#include <memory>
#include <string>

struct SDL_Window;

namespace engine {

struct Picture;

/// A window that OpenGL ES draws in. While it exists, the game is drawn there.
class GraphicsContext {
public:
    struct Options {
        std::string title = "";
        int width = 1280;
        int height = 720;
        bool isHidden = false;      // draws without a display, for screenshots
        bool isFullScreen = false;
    };
    /// Returns null and logs why if there is no display or no OpenGL ES 3.0.
    static std::unique_ptr<GraphicsContext> Open(const Options& options);
    ~GraphicsContext();

    /// Null if the game runs without drawing.
    static GraphicsContext* Current();

    SDL_Window* Window() const { return window; }
    void GetSize(int& width, int& height) const;    // in pixels
    void SetIcon(const Picture& icon);              // of the window
    /// Returns the part of a window of this size in which the game is shown: in the middle, as large as fits.
    static Rect PictureIn(int width, int height);
    /// Shows the last drawn frame in the window.
    void Show();

private:
    GraphicsContext(SDL_Window* window, void* context, bool isHidden);

    SDL_Window* window;
    void* context;
    bool isHidden;
};

} // namespace engine
