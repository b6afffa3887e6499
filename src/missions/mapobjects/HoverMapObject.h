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
    /// Adds the time of one frame to the progress. Returns whether the bar is full.
    bool Gather();
    /// Hides the bar, and takes the time of one frame off the progress.
    void CheckReset();
    void HideProgressBar() const;
    /// Removes arrows, sensor and bar, because the place waits for nobody any more.
    void Retire();

private:
    void ResetProgressBar();
};

} // namespace Vask
