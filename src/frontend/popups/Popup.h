#pragma once

#include "core/types/ComponentTypes.h"

namespace engine { class CanvasGroup; }

namespace Vask {

ENUM(PopupShowType,
     SCALE_CENTER, SCALE_BOTTOM, FADE, ROTATE, ROTATE_BOTTOM, MOVE_IN_TOP, MOVE_IN_BOTTOM, MOVE_IN_LEFT, MOVE_IN_RIGHT, STAMP)

/// A panel over a level. It opens and closes within the seconds that it is given, and takes no clicks meanwhile.
class Popup : public Component {
public:
    using ShowType = PopupShowType;

    bool popupIsActive = false;         // open, or on the way
    bool transitionActive = false;

    /// Closed, until somebody opens it.
    virtual void Initalize();
    void ShowPopup(ShowType showType, float transitionDuration);
    void HidePopup(ShowType showType, float transitionDuration);

    void Tick() override;

protected:
    virtual void InitializeSpecificPopup() {}
    virtual void OnBeginOpen() {}
    virtual void OnFullyOpened() {}
    virtual void OnFullyClosed() {}

private:
    void StartTransition(float duration, bool opening);
    void Show(float alpha, bool isReady);

    bool isOpening = false;
    float transitionTimer = 0;
    float globalDelay = 0;              // seconds of the transition
};

} // namespace Vask
