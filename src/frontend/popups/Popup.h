#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/object/Event.h"

#include <optional>

namespace engine {
class CanvasGroup;
class RectTransform;
}

namespace Vask {

ENUM(PopupShowType,
     SCALE_CENTER, SCALE_BOTTOM, FADE, ROTATE, ROTATE_BOTTOM, MOVE_IN_TOP, MOVE_IN_BOTTOM, MOVE_IN_LEFT, MOVE_IN_RIGHT, STAMP)

/// A panel over a level or over the skill screen, which also opens and closes in a paused game. Transitions fade the whole popup,
/// but move, scale and turn only its child "PopupRoot". Without such a child, they move, scale and turn the whole popup.
class Popup : public Component {
public:
    using ShowType = PopupShowType;

    bool popupIsActive = false;         // open, opening or closing
    bool transitionActive = false;
    bool PreventClosedown = false;      // while true, HidePopup does nothing
    engine::Event<bool> OnPopupAnimationFinished;       // tells whether the popup is open now

    /// Sets the popup up, closed. Only the first call counts.
    virtual void Initalize();
    void ShowPopup(ShowType showType, float transitionDuration);
    void HidePopup(ShowType showType, float transitionDuration);
    /// Opens the popup if `direction` is 1, and closes it if -1. If another transition is running, the new one skips as
    /// many seconds as that one has run.
    void StartTransition(ShowType showType, float duration, int direction);

    bool GetPopupIsActive() const { return popupIsActive; }
    bool IsInTransition() const { return transitionActive; }
    bool IsFullyOpen() const { return popupIsActive && !transitionActive; }

    void Tick() override;

protected:
    virtual void InitializeSpecificPopup() {}
    virtual void OnBeginOpen() {}
    virtual void OnFullyOpened() {}
    virtual void OnBeginClose() {}
    virtual void OnFullyClosed();

    bool initialized = false;
    Ref<engine::RectTransform> thisRectTransform;
    Ref<engine::CanvasGroup> canvasGroup;
    float globalDelay = 0;              // seconds that the transition takes

private:
    /// How the closed popup differs from the open one.
    struct Way {
        std::optional<Vec2> side = {};      // where the closed popup's middle is: 0 for the canvas's middle, -1 and 1 for its edges
        std::optional<float> scale = {};
        bool stamps = false;                // on the way, the popup shrinks a little below its open size
        bool turns = false;
        bool fades = false;
    };

    static Way WayOf(ShowType showType);
    Vec2 PlaceAt(Vec2 side) const;
    float ScaleAt(float part) const;
    void Pose(float part) const;
    void Conceal() const;

    Way way;
    bool isOpening = false;
    float transitionTimer = 0;
};

} // namespace Vask
