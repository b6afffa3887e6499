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

/// As wide as some rectangles side by side, and as high as the lowest of some others reaches.
class StretchByContent : public Component {
public:
    Vec2 minSize, maxSize;                          // 0 is no limit
    Vec2 contentOffset;
    Ref<engine::RectTransform> myRectTransform;     // none: its own
    std::vector<Ref<engine::RectTransform>> contentRectsX, contentRectsY;

    void UpdateSizeByContent();
    /// In the next frame, when what was just filled in has been laid out.
    void UpdateSizeByContentWithDelay() { Start(UpdateLater()); }

    void OnActivated() override { UpdateSizeByContent(); }
    void OnFirstTick() override { UpdateSizeByContent(); }

private:
    Routine UpdateLater();
};

ENUM(ContentDirection, HORIZONTAL, VERTICAL, BOTH)

/// As large as some children reach. It follows their number, and a text.
class UsefulContentSizeFitter : public Component {
public:
    ContentDirection contentDirection = ContentDirection::HORIZONTAL;
    Ref<engine::RectTransform> rectTransform;       // none: its own, as for the next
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
/// The upper and right edges of `self` lie outside of it.
bool Contains(const Rect& self, const Rect& rect, bool acceptPartly);
}

/// For those who lay screens out: bands over the margin that a display may cut off.
class SafeFrameHelper : public Component {
public:
    std::vector<Ref<engine::RectTransform>> safeFrames;     // top, bottom, then the sides
    float offsetPercentage = 5;                             // of both sides together
    Ref<engine::Canvas> canvasScaler;
    bool isVisible = false;

    /// On, and off again.
    void ShowSafeFrame();
    void OnCreate() override;
};

/// Fills its parent but for a notch, and shrinks until a whole design has room in it: whatever the screen's shape, what
/// lies below it has at least this size.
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
