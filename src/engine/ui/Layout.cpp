/*
 * Keeps widgets arranged by rerunning only the layouts whose inputs have changed. UpdateAll
 * compares a hash of each layout's inputs with the one stored by its last pass, sorts the changed
 * layouts by depth, and runs their horizontal and then their vertical passes. The passes set sizes
 * and positions through Resize and Place, which can change the inputs of other layouts and so
 * cause another round. What is still unsettled after the last round is found again by the next
 * call.
 */
#include "engine/ui/Layout.h"

#include "engine/object/Callback.h"
#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/RectTransform.h"

namespace engine {

FIELDS(Layout, Component)
FIELDS(HorizontalLayout, Layout, spacing, padding, alignment, childWidth, childHeight, isReversed)
FIELDS(VerticalLayout, HorizontalLayout)
FIELDS(GridLayout, Layout, cellSize, spacing, padding, columns, alignment)
FIELDS(ContentSizeFitter, Layout, fitsWidth, fitsHeight)

namespace {

int DepthOf(const SceneObject& object) {
    int depth = 0;
    for (const SceneObject* at = object.Parent(); at; at = at->Parent()) depth++;
    return depth;
}

// Returns how the room that the children leave free is divided: x is the part to the left of them, y the part below them, each 0,
// 0.5 or 1. TextAlignment lists the three upper alignments first, then the middle ones, then the lower ones.
Vec2 ShareOf(TextAlignment alignment) { return {float(int(alignment) % 3) / 2, 1 - float(int(alignment) / 3) / 2}; }

// Moves a child along one axis, so that its left or lower edge is at this distance from the parent's left or lower edge.
void Place(RectTransform& child, int axis, float distance) {
    // The local position is that of the child's pivot, so the pivot's share of the size is added.
    // If the parent's area begins at -100, a child 40 wide with pivot 0.5 at distance 10 gets -100
    // + 10 + 20 = -70.
    const RectTransform* parent = child.Parent();
    Vec3 position = child.LocalPosition();
    position[axis] = parent->Area().Min()[axis] + distance + child.Pivot()[axis] * child.Size()[axis];
    if (position != child.LocalPosition()) child.object->SetLocalPosition(position);
}

// Ignores differences below 0.001, so that rounding does not alter a size, and with it the hashes
// of the layouts that read it.
void Resize(RectTransform& child, int axis, float length) {
    Vec2 size = child.Size();
    if (std::abs(size[axis] - length) < 0.001f) return;
    size[axis] = length;
    child.SetSize(size);
}

void Mix(std::uint64_t& hash, const void* bytes, std::size_t count) {
    for (std::size_t i = 0; i < count; i++) hash = (hash ^ static_cast<const unsigned char*>(bytes)[i]) * 0x100000001b3u;
}

} // namespace

// Takes the maximum of each axis separately, so the width may come from a graphic and the height
// from a layout on the same object.
Vec2 PreferredSizeOf(const SceneObject& object) {
    Vec2 size;
    for (const Graphic* graphic : object.GetAll<Graphic>()) size = glm::max(size, graphic->PreferredSize());
    for (const Layout* layout : object.GetAll<Layout>()) size = glm::max(size, layout->PreferredSize());
    return size;
}

// ---- when layouts run

RectTransform& Layout::Rectangle() const { return RectTransform::Of(*object); }

std::vector<RectTransform*> Layout::Children() const {
    std::vector<RectTransform*> children;
    for (SceneObject& child : object->Children())
        if (RectTransform* rectangle = RectTransform::Find(child); rectangle && child.IsActiveSelf()) children.push_back(rectangle);
    return children;
}

// Child positions are left out, so moving a child does not cause a run. Child addresses are mixed
// in order, so adding, removing or reordering children does.
std::uint64_t Layout::Inputs() const {
    std::uint64_t hash = 0xcbf29ce484222325u;
    // Field offsets count from the start of the whole object, so this steps back from its Living
    // part to there.
    const char* self = reinterpret_cast<const char*>(static_cast<const Living*>(this)) - Class().livingOffset;
    Class().EachField([&](const Field& field, std::ptrdiff_t offset) {
        if (field.type->isPlain) Mix(hash, self + offset, field.type->size);
    });
    const auto mix = [&](Vec2 size) { Mix(hash, &size, sizeof size); };
    mix(Rectangle().Size());
    const bool wants = UsesPreferredSizes();
    if (wants) mix(PreferredSizeOf(*object));
    for (const RectTransform* child : Children()) {
        Mix(hash, &child, sizeof child);
        mix(child->Size());
        if (wants) mix(PreferredSizeOf(*child->object));
    }
    return hash;
}

void Layout::LayOut(bool isHorizontal) {
    // If other layouts have changed this one's children or size since its horizontal pass, `lastInputs` becomes 0, so that
    // UpdateAll runs it again.
    const bool isSettled = isHorizontal || Inputs() == lastInputs;
    try {
        isHorizontal ? LayOutHorizontally() : LayOutVertically();
    } catch (...) {
        // `lastInputs` is still updated after an exception, so a layout is not run again merely
        // because it failed.
        LogCaught(this, "layout");
    }
    // Hashing after the pass takes in the sizes that the layout itself has just set, which would
    // otherwise look like a new change.
    lastInputs = isSettled ? Inputs() : 0;
}

void Layout::Run(const std::vector<Layout*>& innermostFirst) {
    for (Layout* layout : innermostFirst) layout->LayOut(true);
    for (Layout* layout : innermostFirst) layout->LayOut(false);
}

void Layout::UpdateAll() {
    // Several rounds, because a layout may change sizes on which the layouts around it depend.
    for (int round = 0; round < 4; round++) {
        std::vector<std::pair<int, Layout*>> changed;
        for (const ClassInfo* type : ClassInfo::Of<Layout>().Family())
            for (Component* component : type->instances)
                if (auto* layout = static_cast<Layout*>(component); layout->IsOn() && layout->Inputs() != layout->lastInputs)
                    changed.emplace_back(-DepthOf(*layout->object), layout);
        if (changed.empty()) return;
        // Depths are negated, so a layout at depth 3 (-3) runs before one at depth 1 (-1), and
        // parents see the finished sizes of their children.
        std::stable_sort(changed.begin(), changed.end(), [](const auto& a, const auto& b) { return a.first < b.first; });
        std::vector<Layout*> layouts;
        for (const auto& [depth, layout] : changed) layouts.push_back(layout);
        Run(layouts);
    }
}

// Runs this layout alone. Others that depend on its results follow in the next UpdateAll.
void Layout::Rebuild() { Run({this}); }

// ---- rows and columns

ChildSize HorizontalLayout::SizeAlong(int axis) const { return axis == 0 ? childWidth : childHeight; }

// A child that is set to Fill counts with its preferred size, because its present size is itself a
// result of this layout.
Vec2 HorizontalLayout::PreferredSizeOf(const RectTransform& child) const {
    const Vec2 own = child.Size(), wanted = engine::PreferredSizeOf(*child.object);
    return {childWidth == ChildSize::Own ? own.x : wanted.x, childHeight == ChildSize::Own ? own.y : wanted.y};
}

// Adds up the children along the axis and takes the largest across it. Three children 50 wide with
// spacing 10 and padding 5 on both sides need 150 + 20 + 10 = 180.
Vec2 HorizontalLayout::PreferredSizeAlong(int axis) const {
    Vec2 size;
    const std::vector<RectTransform*> children = Children();
    for (const RectTransform* child : children) {
        const Vec2 wanted = PreferredSizeOf(*child);
        size[axis] += wanted[axis];
        size[1 - axis] = std::max(size[1 - axis], wanted[1 - axis]);
    }
    if (!children.empty()) size[axis] += spacing * float(children.size() - 1);
    return size + Vec2(padding.x + padding.z, padding.y + padding.w);
}

void HorizontalLayout::LayOutAlong(int axis) {
    std::vector<RectTransform*> children = Children();
    // Without this, the unsigned `children.size() - 1` below would wrap around to a huge number.
    if (children.empty()) return;
    // Children are placed from left to right or from bottom to top. The first child of a
    // column is at the top, so the last one is placed first.
    if (isReversed != (axis == 1)) std::reverse(children.begin(), children.end());
    // What is left for the children themselves: at width 400 with padding 10 on both sides,
    // spacing 5 and four children, 400 - 20 - 15 = 365, so Fill makes each 91.25 wide.
    const float room = Rectangle().Size()[axis] - padding[axis] - padding[axis + 2] - spacing * float(children.size() - 1);
    float total = 0;
    for (RectTransform* child : children) {
        if (SizeAlong(axis) == ChildSize::Preferred) Resize(*child, axis, PreferredSizeOf(*child)[axis]);
        if (SizeAlong(axis) == ChildSize::Fill) Resize(*child, axis, std::max(room / float(children.size()), 0.0f));
        total += child->Size()[axis];
    }
    // If the children are too large, the free part is negative: a centered row then sticks out
    // equally at both ends, a right-aligned one at the left.
    float at = padding[axis] + (room - total) * ShareOf(alignment)[axis];
    for (RectTransform* child : children) {
        Place(*child, axis, at);
        at += child->Size()[axis] + spacing;
    }
}

// Each child is aligned on its own here, so neither their order nor `isReversed` matters.
void HorizontalLayout::LayOutAcross(int axis) {
    const float room = Rectangle().Size()[axis] - padding[axis] - padding[axis + 2];
    for (RectTransform* child : Children()) {
        if (SizeAlong(axis) == ChildSize::Preferred) Resize(*child, axis, PreferredSizeOf(*child)[axis]);
        if (SizeAlong(axis) == ChildSize::Fill) Resize(*child, axis, std::max(room, 0.0f));
        Place(*child, axis, padding[axis] + (room - child->Size()[axis]) * ShareOf(alignment)[axis]);
    }
}

// ---- grids

int GridLayout::ColumnsFor(int count) const {
    if (columns > 0) return columns;
    // n columns need n cells but only n - 1 gaps, so one gap is added to the room: with width 320,
    // cells of 100 and spacing 10, 330 / 110 gives 3. The 0.001 keeps rounding from losing a
    // column that just fits. The result is at least 1, because callers divide by it.
    const float room = Rectangle().Width() - padding.x - padding.z + spacing.x, step = cellSize.x + spacing.x;
    return std::clamp(step > 0 ? int(room / step + 0.001f) : 1, 1, std::max(count, 1));
}

Vec2 GridLayout::PreferredSize() const {
    // Rounds the number of rows up: 7 children in 3 columns give (7 + 2) / 3 = 3. Without
    // children, both counts are 0 and only the padding remains.
    const int count = int(Children().size()), across = ColumnsFor(count), down = (count + across - 1) / across;
    const Vec2 cells(std::min(count, across), down);
    return cells * cellSize + glm::max(cells - 1.0f, Vec2(0)) * spacing + Vec2(padding.x + padding.z, padding.y + padding.w);
}

void GridLayout::LayOutVertically() {
    const std::vector<RectTransform*> children = Children();
    const int across = ColumnsFor(int(children.size()));
    const Vec2 size = Rectangle().Size(), free = size - PreferredSize(), share = ShareOf(alignment);
    // Rows are counted down from the top, so the free height above them is the part that `share.y`
    // does not put below: none for upper alignments, all of it for lower ones.
    const float left = padding.x + free.x * share.x, top = size.y - padding.w - free.y * (1 - share.y);
    for (int i = 0; i < int(children.size()); i++) {
        children[std::size_t(i)]->SetSize(cellSize);
        Place(*children[std::size_t(i)], 0, left + float(i % across) * (cellSize.x + spacing.x));
        Place(*children[std::size_t(i)], 1, top - float(i / across) * (cellSize.y + spacing.y) - cellSize.y);
    }
}

// ---- fitters

void ContentSizeFitter::LayOutHorizontally() {
    // PreferredSizeOf also asks this fitter, but its own answer is the default 0, so it cannot
    // keep the object large.
    if (fitsWidth) Resize(Rectangle(), 0, PreferredSizeOf(*object).x);
}
void ContentSizeFitter::LayOutVertically() {
    if (fitsHeight) Resize(Rectangle(), 1, PreferredSizeOf(*object).y);
}

} // namespace engine
