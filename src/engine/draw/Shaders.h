#pragma once

#include "engine/base/Math.h"

#include <span>
#include <string_view>

namespace engine {

class Material;
class Parameters;
class Texture;
struct ShaderLook;

/// Looks up a shader's parameters. The renderer's own override the material's, and those override the global ones.
struct ShaderValues {
    const Parameters* own;
    const Material* material;

    const Vec4* Find(int id) const;
    float GetFloat(int id, float otherwise) const;
    Vec4 GetVector(int id, Vec4 otherwise) const;
};

/// A way to draw, which materials choose by its name. Sprites whose shaders share a program fit into one draw call.
struct Shader {
    std::string_view name;
    const char* program;            // the body that turns a texel into a colour
    void (*prepare)(const ShaderValues& values, ShaderLook& look);
};

/// What the vertices of a renderer need to know of its material.
struct ShaderLook {
    const Shader* shader;
    Color color;                    // multiplied with the vertex's own colour
    float highestAlpha = 1;         // the parameter _AlphaFactor, which limits the alpha of all vertices
    Vec4 values{1, 0, 0, 0};        // see the shader's program
    bool wantsRect = false;         // `values` will be replaced by the sprite's rectangle in its texture
    bool colorIsRect = false;       // the renderer's colour must be set to that rectangle: left, bottom, right, top, each 0..1
    bool whitens = false;           // the less alpha, the whiter
    bool dissolves = false;         // `values` are how much is gone, and the colour of the edge
    float rim = 0;                  // pixels that a sprite grows by on each side
    const Texture* texture = nullptr;
    Vec2 textureScale{1, 1};
    Vec2 textureOffset{0, 0};
};

/// Returns the plain shader for an unknown name, and logs the name once.
const Shader& FindShader(std::string_view name);
ShaderLook LookOf(const Material* material, const Parameters* own);

/// GLSL code that all shaders share. `Shader::program` is put after `fragmentStart`. GraphicsDevice adds constants before both,
/// which switch off what a draw call does not need.
extern const char* const vertexProgram;
extern const char* const fragmentStart;

/// A shader for the whole picture; see CameraEffect.
struct ScreenShader {
    std::string_view name;
    const char* program;
};
std::span<const ScreenShader> ScreenShaders();
extern const char* const screenVertexProgram;
extern const char* const screenFragmentStart;

} // namespace engine
