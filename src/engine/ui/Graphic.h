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
        std::uint32_t thing;        // see Painter::SetThing
    };
    std::vector<PaintVertex> vertices;
    std::vector<Part> parts;        // in order; each takes the vertices that follow the part before

    void Clear();
    /// Room for one more.
    PaintVertex* Add(const Texture* texture, int layer = 0, std::uint32_t thing = 0);
    void Add(const Texture* texture, const Rect& place, const Rect& uv, Color color, int layer = 0);
    /// On top of what is there.
    void Append(const GraphicQuads& others);
};

/// What a widget draws, in its own coordinates, on its way through the effects.
struct GraphicMesh : GraphicQuads {
    GraphicQuads rim;               // what an outline puts below it; empty where it has to make one itself

    void PutBelow(const GraphicQuads& others);
};

/// A colour on its way to another one.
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
    Ref<Material> material;         // none draws plainly
    Parameters parameters;          // for this one alone

    RectTransform& Rectangle() const;

    /// On top of its colour's own alpha, which stays as it is.
    void CrossFadeAlpha(float target, float seconds, bool ignoresTimeScale);
    void CrossFadeColor(Color target, float seconds, bool ignoresTimeScale);
    /// What both have reached.
    Color Tint() const;

    /// The size at which it shows as it was made, in canvas units.
    virtual Vec2 PreferredSize() const { return Vec2(0); }

    /// Draws itself with its effects, unless it lies outside of `view`, a part of the world.
    void Paint(Painter& painter, const Canvas& canvas, float alpha, const Rect& view) const;

    void OnAttached();

protected:
    /// Adds what is to be seen, in `tint` times its colour.
    virtual void Build(GraphicMesh& mesh, const Canvas& canvas, Color tint) const = 0;
    /// How far it may stand out of its rectangle, in canvas units.
    virtual float Margin() const { return 0; }

private:
    ColorFade alphaFade, colorFade;
};

} // namespace engine
