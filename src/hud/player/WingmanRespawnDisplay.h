#pragma once

#include "core/types/ComponentTypes.h"

namespace engine {
class Image;
}

namespace Vask {

class BitmapFontLabel;
class HUDManager;

/// Counts down to the return of a lost computer pilot, and brings them back, one at a time.
class WingmanRespawnDisplay : public Component {
public:
    Ref<BitmapFontLabel> timeLabel;
    Ref<engine::Image> face;            // of who comes next

    /// Once a level, when the computer pilots are there.
    void Initialize();
    /// Whether anybody waits to come back; who has fled from the height does not.
    static bool CheckForDeadWingmen();

    void Tick() override;

private:
    /// Seconds.
    static float FullTime();
    void OnWingmanDeath();
    void OnWingmanRespawn();
    void Stop();
    void Show(bool isNeeded);
    void CountDown();
    void ShowTime();
    void ShowFace();

    Ref<HUDManager> hud;                // none before the set-up
    bool isCurrentlyActive = false;     // a countdown runs
    float currentTimer = 0;             // seconds left
    float currentTimerRounded = 0;
    bool firstChange = true;            // the display is yet to be explained
};

} // namespace Vask
