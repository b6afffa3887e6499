#pragma once

#include "missions/mapobjects/InteractiveMapObject.h"

namespace Vask {

/// A place whose bar fills while a player hovers over it, and drains as fast while nobody does.
class HoverMapObject : public InteractiveMapObject {
public:
    float currentProgress = 0;                  // seconds
    float finishedProgressValue = 0;

    /// The pads of all players tell that something has been picked up or dropped.
    static void RumbleForSuccess();

protected:
    void SetupHovering(ProgressBarController* bar, PointingArrowsController* pointingArrows, float seconds);
    /// For a frame. Whether the bar is full.
    bool Gather();
    /// For a frame without contact.
    void CheckReset();
    void HideProgressBar() const;
    /// It waits for nobody any more.
    void Retire();

private:
    void ResetProgressBar();
};

} // namespace Vask
