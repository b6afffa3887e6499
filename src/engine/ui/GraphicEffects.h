#pragma once

#include "engine/base/Gradient.h"
#include "engine/object/Component.h"

#include <span>

namespace engine {

struct GraphicMesh;

/// Changes what the graphic on the same object draws. Several work in the order of components.
class GraphicEffect : public Component {
public:
    virtual void Change(GraphicMesh& mesh) = 0;

    void OnAttached();
};

/// Draws the graphic a second time behind itself, moved by effectDistance and in another colour.
class Shadow : public GraphicEffect {
public:
    Color effectColor{0, 0, 0, 0.5f};
    Vec2 effectDistance{1, -1};

    void Change(GraphicMesh& mesh) override;

protected:
    Color Below(const Color& original) const;
    /// Adds a copy of the mesh for each distance, moved by it and drawn behind the mesh.
    void AddCopies(GraphicMesh& mesh, std::span<const Vec2> distances) const;
};

/// Draws a rim around letters and pictures. It is as wide as x or y of effectDistance, whichever is larger.
class Outline : public Shadow {
public:
    Outline() { effectColor.a = 1; }
    float Width() const;
    void Change(GraphicMesh& mesh) override;
};

/// Colours a graphic from one side to the other.
class VertexGradient : public GraphicEffect {
public:
    Gradient gradient;
    bool isHorizontal = false;      // from left to right, else from the bottom up
    bool multiplies = true;         // multiplies the graphic's own colours, else replaces them; alpha is always multiplied

    void Change(GraphicMesh& mesh) override;
};

} // namespace engine
