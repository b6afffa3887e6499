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

/// Rectangles of a widget before it is drawn, four vertices each, in its own coordinates.
struct GraphicMesh {
    struct Part {
        const Texture* texture;
        int layer;
        int vertexCount;
    };
    std::vector<PaintVertex> vertices;
    std::vector<Part> parts;        // in order; each takes the vertices that follow the part before
    bool hasOutline = false;        // it brings a better one than vertices can give

    void Clear();
    /// Room for one more.
    PaintVertex* AddQuad(const Texture* texture, int layer = 0);
    void AddQuad(const Texture* texture, const Rect& place, const Rect& uv, Color color);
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

    void OnAttached();

protected:
    friend class CanvasWalk;
    /// Adds what is to be seen, in `tint` times its colour.
    virtual void Build(GraphicMesh& mesh, const Canvas& canvas, Color tint) const = 0;
    /// How far it may stand out of its rectangle.
    virtual float Margin() const { return 0; }

private:
    ColorFade alphaFade, colorFade;
};

} // namespace engine
