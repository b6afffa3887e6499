#pragma once

#include "core/types/EngineTypes.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"

namespace Vask {

/// The game's text; it says which font it had before the language chose one.
class NorviText : public engine::Text {
public:
    int defaultFontID = -1;
};

/// Its children side by side around its middle, and as wide as all of them.
class NorviCenterElements : public engine::Layout {
public:
    bool autoReadOutChildRects = true;              // all children, in their order
    float extraSpace = 0;                           // shared out behind the children
    bool includeSelf = false;                       // it moves to the end of its own row
    std::vector<Ref<engine::RectTransform>> childRects;

    /// After a change of the children.
    void UpdateElements() { LayOutHorizontally(); }

protected:
    void LayOutHorizontally() override;
    void LayOutVertically() override {}
};

/// Gives a rectangle the width of its text.
class NorviContentSizeFitter : public engine::Layout {
public:
    Ref<engine::RectTransform> contentRect;         // none: its own
    Vec2 rectMinSize{0}, rectMaxSize{0};            // 0: no limit

    void UpdateSize();

protected:
    void LayOutHorizontally() override { UpdateSize(); }
    void LayOutVertically() override { UpdateSize(); }
    bool UsesPreferredSizes() const override { return true; }
};

} // namespace Vask
