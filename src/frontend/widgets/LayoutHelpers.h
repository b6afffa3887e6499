#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/object/Enum.h"

#include <string>
#include <vector>

namespace engine {
class Canvas;
class RectTransform;
class Text;
}

namespace Vask {

/// Resizes a rectangle for its content, unless `contentRectsY` is empty. Its width is the sum of the widths of `contentRectsX`,
/// plus the x positions of those whose pivot is not in the middle. It reaches down to the end of the lowest of `contentRectsY`.
class StretchByContent : public Component {
public:
    Vec2 minSize, maxSize;                          // 0 is no limit
    Vec2 contentOffset;
    Ref<engine::RectTransform> myRectTransform;     // null: that of this object
    std::vector<Ref<engine::RectTransform>> contentRectsX, contentRectsY;

    void UpdateSizeByContent();
    /// Updates the size in the next frame, when new content has taken its own size.
    void UpdateSizeByContentWithDelay() { Start(UpdateLater()); }

    void OnActivated() override { UpdateSizeByContent(); }
    void OnFirstTick() override { UpdateSizeByContent(); }

private:
    Routine UpdateLater();
};

ENUM(ContentDirection, HORIZONTAL, VERTICAL, BOTH)

/// Resizes `rectTransform` so that the children of `contentRectTransform` fit in. Does so again when their number or the text of
/// `textComponent` changes.
class UsefulContentSizeFitter : public Component {
public:
    ContentDirection contentDirection = ContentDirection::HORIZONTAL;
    Ref<engine::RectTransform> rectTransform;               // null: that of this object
    Ref<engine::RectTransform> contentRectTransform;        // null: that of this object
    Ref<engine::Text> textComponent;
    Vec2 offset;
    bool useMinSizeX = false, useMinSizeY = false;
    Vec2 minSize{100};

    Vec2 currentContentSize;

    void UpdateSize();
    void ForcedUpdate() { UpdateSize(); }

    void OnActivated() override { UpdateSize(); }
    void Tick() override;

private:
    int childCount = 0;
    std::string textString;
};

namespace RectExtensions {
/// Whether all of `rect` lies inside `self`, or with `acceptPartly` any part of it. Points on the upper and right edges of `self`
/// count as outside.
bool Contains(const Rect& self, const Rect& rect, bool acceptPartly);
}

/// A help for designing screens: bands over the margin that a display may cut off.
class SafeFrameHelper : public Component {
public:
    std::vector<Ref<engine::RectTransform>> safeFrames;     // top, bottom, then the sides
    float offsetPercentage = 5;                             // size of two opposite bands together, in percent of the screen
    Ref<engine::Canvas> canvasScaler;
    bool isVisible = false;

    /// Shows the bands if they are hidden, and hides them if they are shown.
    void ShowSafeFrame();
    void OnCreate() override;
};

/// Fills its parent, except where the display has a notch on the left. On a small screen it scales down, so that its children
/// always have at least `leastSize` of room.
class MenuStage : public Component {
public:
    Vec2 leastSize{1920, 1080};

    void OnCreate() override { Tick(); }
    void Tick() override;
};

/// Scales its object, keeping the shape, so that it just covers its parent.
class CoverParent : public Component {
public:
    void OnCreate() override { Tick(); }
    void Tick() override;
};

} // namespace Vask
