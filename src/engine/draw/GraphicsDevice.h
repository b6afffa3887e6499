#pragma once

#include "engine/draw/Texture.h"

namespace engine {

class DrawList;
class RenderTexture;

/// Puts pictures on the screen through OpenGL ES 3.0. Without a context nothing here does anything.
class GraphicsDevice {
public:
    /// Starts to draw with the current OpenGL context.
    static void Open();
    /// Stops drawing. Call it before that context is deleted.
    static void Close();
    static bool IsOpen();

    /// Draws the picture; it stays readable until the next one.
    static void Render(const DrawList& list);
    /// Puts the last picture into this part of the window; the rest is black.
    static void Show(int x, int y, int width, int height);

    /// Returns the pixels of a camera's target, or of the last picture if `target` is null. Empty without a context.
    static Picture ReadTarget(const RenderTexture* target);
    /// Lets the OpenGL calls that read or copy pixels take them from this layer of a texture.
    static void ReadFrom(unsigned texture, int layer, int level = 0);

private:
    struct State;
    static std::unique_ptr<State> state;
};

} // namespace engine
