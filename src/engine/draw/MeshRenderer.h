#pragma once

#include "engine/draw/Renderer.h"

namespace engine {

/// Triangles, made by code or listed in content, in the object's own coordinates. Both sides show.
struct Mesh {
    std::vector<Vec3> vertices;
    std::vector<Vec2> uv;           // as many as vertices, or none
    std::vector<Color> colors;      // as many as vertices, or none for white
    std::vector<int> triangles;     // three indices each

    Bounds GetBounds() const;
};

/// Draws a mesh with its material's texture. No other renderer shares the mesh, which may be rewritten every frame.
class MeshRenderer final : public Renderer {
public:
    Mesh mesh;
    Color color;

    Bounds GetBounds() const override;

protected:
    void Paint(Painter& painter) const override;
    bool HasPicture() const override { return !mesh.triangles.empty(); }
};

} // namespace engine
