#pragma once

#include <memory>
#include <string>

struct SDL_Window;

namespace engine {

/// A window that OpenGL ES can draw in.
class GraphicsContext {
public:
    struct Options {
        std::string title;
        int width = 1280;
        int height = 720;
        bool isHidden = false;      // draws without a display, for screenshots
        bool isFullScreen = false;
    };
    /// Null, and a line in the log, where that is impossible.
    static std::unique_ptr<GraphicsContext> Open(const Options& options);
    ~GraphicsContext();

    SDL_Window* Window() const { return window; }
    void GetSize(int& width, int& height) const;    // in pixels
    /// Shows what was drawn.
    void Present();

private:
    GraphicsContext(SDL_Window* window, void* context) : window(window), context(context) {}

    SDL_Window* window;
    void* context;
};

} // namespace engine
