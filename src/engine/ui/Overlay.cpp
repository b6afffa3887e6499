/*
 * Gathers shapes and labels during a frame for a canvas that lies over the others by its high
 * sorting order. Lines, boxes and circles all end up as four-cornered shapes, which Build copies
 * to the mesh, while words go to a pool of Text objects. Tick empties both, so whatever should
 * stay visible has to be drawn again after it.
 */
#include "engine/ui/Overlay.h"

#include "engine/base/Static.h"
#include "engine/object/Fields.h"
#include "engine/object/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"

#include <numbers>

namespace engine {

FIELDS(Overlay, Graphic)

Overlay& Overlay::Get() {
    static Static<Ref<Overlay>> only;
    if (!*only) {
        SceneObject* top = SceneObject::Make("Overlay");
        KeepAcrossScenes(top);
        top->Add<engine::Canvas>()->sortingOrder = 30000;
        SceneObject* sheet = SceneObject::Make("Sheet", top);
        RectTransform& rectangle = RectTransform::Of(*sheet);
        rectangle.SetAnchors(Anchors::Everywhere);
        rectangle.SetSizeDelta({0, 0});
        // Puts the sheet's origin in its lower left corner, from which callers measure, so Build
        // can pass positions on unchanged.
        rectangle.SetPivot({0, 0});
        *only = sheet->Add<Overlay>();
        (*only)->isRayTarget = false;
    }
    return *(*only).Get();
}

void Overlay::Tick() {
    shapes.clear();
    // Labels are emptied but kept, and Label hands them out again from the first.
    for (; usedLabels > 0; --usedLabels) labels[usedLabels - 1]->text.clear();
}

void Overlay::Line(Vec2 from, Vec2 to, Color lineColor) {
    constexpr float width = 1.5f;
    const float length = glm::distance(from, to);
    // Written this way round, the test also rejects NaN, besides the zero length that would be
    // divided by below.
    if (!(length > 0)) return;
    // At right angles to the line and half its width long: from (0, 0) to (10, 0) it is (0, 10) *
    // 0.075 = (0, 0.75).
    const Vec2 side = Vec2(from.y - to.y, to.x - from.x) * (width / 2 / length);
    shapes.push_back({{from - side, to - side, to + side, from + side}, lineColor});
}

static std::array<Vec2, 4> CornersOf(const Rect& box) {
    return {Vec2(box.x, box.y), Vec2(box.x + box.width, box.y), Vec2(box.x + box.width, box.y + box.height), Vec2(box.x, box.y + box.height)};
}

void Overlay::Box(const Rect& box, Color lineColor) {
    const auto corners = CornersOf(box);
    // The remainder closes the outline: the last line runs from corner 3 to corner 0.
    for (std::size_t i = 0; i < 4; ++i) Line(corners[i], corners[(i + 1) % 4], lineColor);
}

void Overlay::Fill(const Rect& box, Color fillColor) {
    const auto corners = CornersOf(box);
    shapes.push_back({{corners[0], corners[1], corners[2], corners[3]}, fillColor});
}

void Overlay::Circle(Vec2 middle, float radius, Color lineColor) {
    const int sides = radius < 12 ? 10 : 32;
    const auto corner = [&](int i) {
        const float angle = 2 * std::numbers::pi_v<float> * float(i) / float(sides);
        return middle + radius * Vec2(std::cos(angle), std::sin(angle));
    };
    // The last side ends at corner(sides), a full turn, which is where the first one began.
    for (int i = 0; i < sides; ++i) Line(corner(i), corner(i + 1), lineColor);
}

void Overlay::Label(const Rect& box, std::string_view text, const OverlayStyle& style) {
    if (style.isBoxed) Fill(box, {0, 0, 0, 0.65f});
    if (usedLabels == labels.size()) labels.push_back(SceneObject::Make("Label", object)->Add<Text>());
    Text& label = *labels[usedLabels++].Get();
    label.text = text;
    // Every style property is set on each use, because a reused label still has those of its last
    // text.
    label.font = style.isBold ? "Open Sans:bold" : "Open Sans:semibold";
    label.fontSize = style.fontSize;
    label.color = style.color;
    label.alignment = style.alignment;
    label.isRayTarget = false;
    RectTransform& rectangle = RectTransform::Of(*label.object);
    rectangle.SetAnchors(Anchors::LowerLeft);
    rectangle.SetAnchoredPosition(box.Center());
    rectangle.SetSizeDelta({box.width, box.height});
}

std::vector<std::string> Overlay::Words() const {
    std::vector<std::string> words;
    for (std::size_t i = 0; i < usedLabels; ++i) words.push_back(labels[i]->text);
    return words;
}

// The tint is ignored: shapes keep the colors they were drawn with, and the null texture leaves
// them plain.
void Overlay::Build(GraphicMesh& mesh, const engine::Canvas&, Color) const {
    for (const Shape& shape : shapes) {
        PaintVertex* vertices = mesh.Add(nullptr);
        for (int i = 0; i < 4; ++i) vertices[i] = {shape.corners[i], {0, 0}, shape.color};
    }
}

} // namespace engine
