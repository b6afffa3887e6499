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

/// Makes its rectangle wide enough for contentRectsX side by side, and high enough for the lowest of contentRectsY.
class StretchByContent : public Component {
public:
    Vec2 minSize, maxSize;                          // 0 is no limit
    Vec2 contentOffset;
    Ref<engine::RectTransform> myRectTransform;     // null: that of this object
    std::vector<Ref<engine::RectTransform>> contentRectsX, contentRectsY;

    void UpdateSizeByContent();
    /// Waits a frame, until new content has been laid out.
    void UpdateSizeByContentWithDelay() { Start(UpdateLater()); }

    void OnActivated() override { UpdateSizeByContent(); }
    void OnFirstTick() override { UpdateSizeByContent(); }

private:
    Routine UpdateLater();
};

ENUM(ContentDirection, HORIZONTAL, VERTICAL, BOTH)

/// Makes a rectangle as large as the children of another. Updates when their number or the text changes.
class UsefulContentSizeFitter : public Component {
public:
    ContentDirection contentDirection = ContentDirection::HORIZONTAL;
    Ref<engine::RectTransform> rectTransform;       // null: that of this object, also for contentRectTransform
    Ref<engine::RectTransform> contentRectTransform;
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
/// Whether `rect` lies in `self`, as a whole or at least partly. The upper and right edges of `self` lie outside.
bool Contains(const Rect& self, const Rect& rect, bool acceptPartly);
}

/// A help for designing screens: bands over the margin that a display may cut off.
class SafeFrameHelper : public Component {
public:
    std::vector<Ref<engine::RectTransform>> safeFrames;     // top, bottom, then the sides
    float offsetPercentage = 5;                             // of the screen, both sides together
    Ref<engine::Canvas> canvasScaler;
    bool isVisible = false;

    /// Switches the bands on or off.
    void ShowSafeFrame();
    void OnCreate() override;
};

/// Fills its parent except for a notch. On a small screen it scales down, so that its children always have at least `leastSize`
/// of room.
class MenuStage : public Component {
public:
    Vec2 leastSize{1920, 1080};

    void OnCreate() override { Tick(); }
    void Tick() override;
};

/// Grows, keeping its shape, until it covers its parent.
class CoverParent : public Component {
public:
    void OnCreate() override { Tick(); }
    void Tick() override;
};

} // namespace Vask
