#pragma once

#include "engine/draw/Painter.h"
#include "engine/draw/Parameters.h"
#include "engine/object/Component.h"

#include <vector>

namespace engine {

class Canvas;
class Material;
class RectTransform;
class Texture;

/// Rectangles, four vertices each.
struct GraphicQuads {
    struct Part {
        const Texture* texture;
        int layer;
        int vertexCount;
        // The number of a thing that moves within the graphic, such as a particle; 0: none. It is the same in all frames, so that
        // the thing can be drawn on its way from one frame to the next: see Painter::SetThing.
        std::uint32_t thing;
    };
    std::vector<PaintVertex> vertices;
    std::vector<Part> parts;        // each uses the next `vertexCount` vertices

    void Clear();
    /// Adds a rectangle, and returns its four vertices to be filled in.
    PaintVertex* Add(const Texture* texture, int layer = 0, std::uint32_t thing = 0);
    void Add(const Texture* texture, const Rect& place, const Rect& uv, Color color, int layer = 0);
    /// Adds other rectangles, to be drawn on top.
    void Append(const GraphicQuads& others);
};

/// What a widget draws, in its own coordinates. Effects can change it before it is painted.
struct GraphicMesh : GraphicQuads {
    // What the effect `Outline` draws behind the mesh: letters that are larger by a rim. If empty, it draws copies of the mesh.
    GraphicQuads rim;

    /// Adds other rectangles, to be drawn behind the mesh.
    void PutBelow(const GraphicQuads& others);
};

/// Fades from one colour to another.
class ColorFade {
public:
    Color Now() const;
    void Start(Color target, float seconds, bool ignoresTimeScale);

private:
    Color from, to;
    double start = 0;
    float duration = 0;
    bool isReal = false;
};

/// A widget that can be seen. Its fields may be changed at any time and show in the next picture.
class Graphic : public Component {
public:
    Color color;
    bool isRayTarget = true;        // pointers stop at it
    Ref<Material> material;         // null: the shader "Sprite"
    Parameters parameters;          // override the material's, for this graphic alone

    RectTransform& Rectangle() const;

    /// Fade a tint that is multiplied with `color`, which stays as it is.
    void CrossFadeAlpha(float target, float seconds, bool ignoresTimeScale);
    void CrossFadeColor(Color target, float seconds, bool ignoresTimeScale);
    /// Returns the present tint, from both fades together.
    Color Tint() const;

    /// Returns the size that its picture or text would take by itself, in canvas units.
    virtual Vec2 PreferredSize() const { return Vec2(0); }

    /// Draws itself with its effects, unless it lies outside of `view`, a part of the world.
    void Paint(Painter& painter, const Canvas& canvas, float alpha, const Rect& view) const;

    void OnAttached();

protected:
    /// Adds the graphic's rectangles to the mesh. `tint` is the graphic's colour with all fades.
    virtual void Build(GraphicMesh& mesh, const Canvas& canvas, Color tint) const = 0;
    /// How far it may stand out of its rectangle, in canvas units.
    virtual float Margin() const { return 0; }

private:
    ColorFade alphaFade, colorFade;
};

} // namespace engine
