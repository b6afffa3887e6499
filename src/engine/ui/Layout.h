#pragma once

#include "engine/base/Math.h"
#include "engine/object/Component.h"
#include "engine/text/TextStyle.h"

#include <vector>

namespace engine {

class RectTransform;

/// Arranges or resizes widgets at the end of a frame if sizes, children or its own fields have changed. Inner layouts work first.
/// Until the next such change, other code may move the widgets.
class Layout : public Component {
public:
    /// Arranges the widgets at once, even if nothing has changed.
    void Rebuild();

    /// Runs all layouts for which something has changed.
    static void UpdateAll();

    /// Returns the room that its children would like.
    virtual Vec2 PreferredSize() const { return Vec2(0); }

protected:
    /// The first pass settles widths, the second one heights: texts wrap in between.
    virtual void LayOutHorizontally() = 0;
    virtual void LayOutVertically() = 0;
    /// Whether it depends on the sizes that texts and pictures would like.
    virtual bool UsesPreferredSizes() const { return false; }

    RectTransform& Rectangle() const;
    /// Returns the children with a RectTransform that are not switched off.
    std::vector<RectTransform*> Children() const;

private:
    /// Returns a hash of all that the layout depends on.
    std::uint64_t Inputs() const;
    void LayOut(bool isHorizontal);
    static void Run(const std::vector<Layout*>& innermostFirst);

    std::uint64_t lastInputs = 0;
};

/// Returns the size that the graphics and layouts on an object would like; 0 if there are none.
Vec2 PreferredSizeOf(const SceneObject& object);

/// What a row or column does to the sizes of its children.
ENUM(ChildSize,
     Own,           // leaves them
     Preferred,     // gives them the size that their text, picture or layout would like
     Fill)          // shares all the room between them

/// Children in a row, in order.
class HorizontalLayout : public Layout {
public:
    float spacing = 0;
    Vec4 padding{0};                                        // left, bottom, right, top
    TextAlignment alignment = TextAlignment::UpperLeft;     // of the whole row within the rectangle
    ChildSize childWidth = ChildSize::Own;
    ChildSize childHeight = ChildSize::Own;
    bool isReversed = false;                                // from the last child to the first

    Vec2 PreferredSize() const override { return PreferredSizeAlong(0); }

protected:
    void LayOutHorizontally() override { LayOutAlong(0); }
    void LayOutVertically() override { LayOutAcross(1); }
    bool UsesPreferredSizes() const override { return childWidth == ChildSize::Preferred || childHeight == ChildSize::Preferred; }
    // Axis 0 is x, 1 is y.
    void LayOutAlong(int axis);
    void LayOutAcross(int axis);
    Vec2 PreferredSizeAlong(int axis) const;

private:
    ChildSize SizeAlong(int axis) const;
    Vec2 PreferredSizeOf(const RectTransform& child) const;
};

/// Children in a column, the first on top.
class VerticalLayout : public HorizontalLayout {
public:
    Vec2 PreferredSize() const override { return PreferredSizeAlong(1); }

protected:
    void LayOutHorizontally() override { LayOutAcross(0); }
    void LayOutVertically() override { LayOutAlong(1); }
};

/// Children of one size, row by row.
class GridLayout : public Layout {
public:
    Vec2 cellSize{100};
    Vec2 spacing{0};
    Vec4 padding{0};                    // left, bottom, right, top
    int columns = 0;                    // 0: as many as fit
    TextAlignment alignment = TextAlignment::UpperLeft;

    Vec2 PreferredSize() const override;

protected:
    void LayOutHorizontally() override {}
    void LayOutVertically() override;

private:
    int ColumnsFor(int count) const;
};

/// Gives its rectangle the size that its text, picture or layout would like.
class ContentSizeFitter : public Layout {
public:
    bool fitsWidth = false;
    bool fitsHeight = true;

protected:
    void LayOutHorizontally() override;
    void LayOutVertically() override;
    bool UsesPreferredSizes() const override { return true; }
};

} // namespace engine
