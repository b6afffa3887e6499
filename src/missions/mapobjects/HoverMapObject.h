#pragma once

#include "missions/mapobjects/InteractiveMapObject.h"

namespace Vask {

/// A place whose bar fills while a player hovers over it, and drains as fast while nobody does.
class HoverMapObject : public InteractiveMapObject {
public:
    float currentProgress = 0;                  // seconds of hovering
    float finishedProgressValue = 0;            // seconds of hovering that fill the bar

    /// Rumbles the pads of all players, because something has been picked up or dropped.
    static void RumbleForSuccess();

protected:
    void SetupHovering(ProgressBarController* bar, PointingArrowsController* pointingArrows, float seconds);
    /// Fills the bar for a frame of contact. Returns whether it is full.
    bool Gather();
    /// Hides the bar, and drains it for a frame without contact.
    void CheckReset();
    void HideProgressBar() const;
    /// Removes arrows, sensor and bar, because the place waits for nobody any more.
    void Retire();

private:
    void ResetProgressBar();
};

} // namespace Vask
