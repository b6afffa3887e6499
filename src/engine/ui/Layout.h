#pragma once

#include "engine/base/Math.h"
#include "engine/object/Component.h"
#include "engine/text/TextStyle.h"

#include <vector>

namespace engine {

class RectTransform;

/// Arranges or resizes widgets. It does so at the end of a frame in which sizes, children or its own fields have changed. The
/// layouts of children run first. Widgets that other code moves stay where they are until the next such change.
class Layout : public Component {
public:
    /// Arranges the widgets at once, even if nothing has changed.
    void Rebuild();

    /// Runs all layouts for which something has changed.
    static void UpdateAll();

    /// Returns the size into which all children fit, with spacing and padding. 0 for layouts that do not arrange children.
    virtual Vec2 PreferredSize() const { return Vec2(0); }

protected:
    /// All layouts run horizontally before any runs vertically, because the height of a text depends on where its lines wrap.
    virtual void LayOutHorizontally() = 0;
    virtual void LayOutVertically() = 0;
    /// Whether it has to run again when the preferred size of an object changes, see PreferredSizeOf.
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

/// Returns the preferred size of an object, at which its text, picture or layout is shown whole and unscaled. 0 if it has none.
Vec2 PreferredSizeOf(const SceneObject& object);

/// What a row or column does to the sizes of its children.
ENUM(ChildSize,
     Own,           // does not change them
     Preferred,     // gives each child its preferred size, see PreferredSizeOf
     Fill)          // makes them fill the parent. Along the row or column, all get equal parts of it

/// Places the children in a row, from left to right.
class HorizontalLayout : public Layout {
public:
    float spacing = 0;
    Vec4 padding{0};                                        // left, bottom, right, top
    TextAlignment alignment = TextAlignment::UpperLeft;     // of the whole row within the rectangle
    ChildSize childWidth = ChildSize::Own;
    ChildSize childHeight = ChildSize::Own;
    bool isReversed = false;                                // begins with the last child

    Vec2 PreferredSize() const override { return PreferredSizeAlong(0); }

protected:
    void LayOutHorizontally() override { LayOutAlong(0); }
    void LayOutVertically() override { LayOutAcross(1); }
    bool UsesPreferredSizes() const override { return childWidth == ChildSize::Preferred || childHeight == ChildSize::Preferred; }
    // Axis 0 is x, 1 is y. LayOutAlong is for the direction of the row or column, LayOutAcross for the other direction.
    void LayOutAlong(int axis);
    void LayOutAcross(int axis);
    Vec2 PreferredSizeAlong(int axis) const;

private:
    ChildSize SizeAlong(int axis) const;
    Vec2 PreferredSizeOf(const RectTransform& child) const;
};

/// Places the children in a column, from top to bottom.
class VerticalLayout : public HorizontalLayout {
public:
    Vec2 PreferredSize() const override { return PreferredSizeAlong(1); }

protected:
    void LayOutHorizontally() override { LayOutAcross(0); }
    void LayOutVertically() override { LayOutAlong(1); }
};

/// Gives all children one size, and places them in a grid, row by row.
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

/// Gives the object that it is on the preferred size, see PreferredSizeOf.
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
