#pragma once

#include "core/types/EngineTypes.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"

namespace Vask {

/// A text on the screen. The game's content can set `defaultFontID`, but nothing reads it.
class NorviText : public engine::Text {
public:
    int defaultFontID = -1;
};

/// Lays its children out side by side around its middle, and becomes as wide as all of them.
class NorviCenterElements : public engine::Layout {
public:
    bool autoReadOutChildRects = true;              // takes all children, in their order, in place of childRects
    float extraSpace = 0;                           // canvas units, divided into equal gaps, one to the right of each child
    bool includeSelf = false;                       // also places this object itself, as if it were the last in the row
    std::vector<Ref<engine::RectTransform>> childRects;

    /// Lays the children out at once. Otherwise this happens at the end of a frame in which they have changed.
    void UpdateElements() { LayOutHorizontally(); }

protected:
    void LayOutHorizontally() override;
    void LayOutVertically() override {}
};

/// Gives a rectangle the width of its text.
class NorviContentSizeFitter : public engine::Layout {
public:
    Ref<engine::RectTransform> contentRect;         // null: that of this object
    Vec2 rectMinSize{0}, rectMaxSize{0};            // 0: no limit

    void UpdateSize();

protected:
    void LayOutHorizontally() override { UpdateSize(); }
    void LayOutVertically() override { UpdateSize(); }
    bool UsesPreferredSizes() const override { return true; }
};

} // namespace Vask
