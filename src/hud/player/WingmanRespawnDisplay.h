#pragma once

#include "core/types/ComponentTypes.h"

namespace engine {
class Image;
}

namespace Vask {

class BitmapFontLabel;
class HUDManager;

/// Brings lost computer pilots back, one at a time, each after a countdown.
class WingmanRespawnDisplay : public Component {
public:
    Ref<BitmapFontLabel> timeLabel;
    Ref<engine::Image> face;            // of the pilot who comes next

    /// Called once a level, after WingmanManager has created the computer pilots.
    void Initialize();
    /// Whether a computer pilot waits to come back. Pilots who have fled for fear of heights do not.
    static bool CheckForDeadWingmen();

    void Tick() override;

private:
    /// Seconds of a whole countdown.
    static float FullTime();
    void OnWingmanDeath();
    void OnWingmanRespawn();
    void Stop();
    void Show(bool isNeeded);
    void CountDown();
    void ShowTime();
    void ShowFace();

    Ref<HUDManager> hud;                // null before Initialize
    bool isCurrentlyActive = false;     // a countdown runs
    float currentTimer = 0;             // seconds left
    float currentTimerRounded = 0;
    bool firstChange = true;            // true until the hint that explains this display has been requested
};

} // namespace Vask
