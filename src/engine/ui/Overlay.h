#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/Text.h"

namespace engine {

struct OverlayStyle {
    float fontSize = 14;
    Color color{1, 1, 1, 1};
    TextAlignment alignment = TextAlignment::UpperLeft;
    bool isBold = false;
    bool isBoxed = false;           // on a dark background
};

/// Plain lines, boxes and words over the finished picture, for developers. Draw them anew in each LateTick, because the next
/// Tick clears them. Positions are in pixels from the lower left corner of the screen.
class Overlay final : public Graphic {
public:
    /// Returns the only overlay, which the first call makes.
    static Overlay& Get();

    void Line(Vec2 from, Vec2 to, Color lineColor);
    void Box(const Rect& box, Color lineColor);
    void Fill(const Rect& box, Color fillColor);
    void Circle(Vec2 middle, float radius, Color lineColor);
    void Label(const Rect& box, std::string_view text, const OverlayStyle& style = {});

    /// These tell what was drawn in this frame.
    int ShapeCount() const { return int(shapes.size()); }
    std::vector<std::string> Words() const;

    void Tick() override;

protected:
    void Build(GraphicMesh& mesh, const Canvas& canvas, Color tint) const override;

private:
    struct Shape {
        Vec2 corners[4];
        Color color;
    };

    std::vector<Shape> shapes;
    std::vector<Ref<Text>> labels;
    std::size_t usedLabels = 0;
};

} // namespace engine
