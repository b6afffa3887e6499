#pragma once

#include "engine/draw/Texture.h"

namespace engine {

class DrawList;
class RenderTexture;

/// Draws the game's pictures through OpenGL ES 3.0, and shows them in the window. While closed, it draws and shows nothing.
class GraphicsDevice {
public:
    /// Starts to draw with the current OpenGL context.
    static void Open();
    /// Stops drawing. Call it before that context is deleted.
    static void Close();
    static bool IsOpen();

    /// Draws a whole picture. `Show` and `ReadTarget` can use it until the next one is drawn.
    static void Render(const DrawList& list);
    /// Puts the last picture into this part of the window; the rest is black.
    static void Show(int x, int y, int width, int height);

    /// Returns the pixels of a camera's target, or of the last picture if `target` is null. Empty while the device is closed.
    static Picture ReadTarget(const RenderTexture* target);
    /// Lets the OpenGL calls that read or copy pixels take them from this layer of a texture. The device must be open.
    static void ReadFrom(unsigned texture, int layer, int level = 0);

private:
    struct State;
    static std::unique_ptr<State> state;
};

} // namespace engine
