#pragma once

#include "core/types/ComponentTypes.h"

namespace engine {
class Image;
}

namespace Vask {

class VaskTimeInformation;

/// Turns the Image on the same object into a bar that fills or empties within some seconds. It stands still while the squad
/// may not shoot.
class HUD_BarHandler : public Component {
public:
    HUD_BarHandler();

    Color startColor{1, 0.92156863f, 0.015686275f, 1};
    Color endColor{0, 1, 0, 1};         // of the full bar
    float maxFillAmountMod = 15;        // the Image's fillAmount for a full bar; above 1 the bar looks full for longer
    bool hideBarWhenFull = true;        // hidden while it neither fills nor empties

    float fillDuration = 1;             // seconds
    float fillTimer = 0;
    float fillTimerSpeed = 1;
    bool startFilling = false;          // the bar is filling or emptying
    bool reverseFill = false;           // from full to empty
    bool blockFilling = false;          // its owner has stopped it for a while
    VaskTimeInformation* timeRef;       // the clock that it follows, never null

    void TriggerBarFill(float duration, bool reverse);
    /// Makes the bar full if `reverse`, else empty, and sets its time back to the start. `newTimer` is the new duration, or -1
    /// for the old. A bar that stands still does not start to run: only TriggerBarFill does that.
    void ResetBarFill(bool reverse, float newTimer);
    /// Sets the seconds that are left.
    void UpdateTimer(float newTimer);
    /// Changes the duration, but not the seconds that are left.
    void UpdateDuration(float newDuration) { fillTimer += newDuration - std::exchange(fillDuration, newDuration); }
    void Stop();
    void SetTimeRef(VaskTimeInformation& channel) { timeRef = &channel; }
    void SetFillTimerSpeed(float speed) { fillTimerSpeed = speed; }

    /// The Image that is the bar. Null if the object has none.
    engine::Image* BarImage() const;

    void OnCreate() override;
    void LateTick() override;

private:
    void Run(engine::Image& bar);

    bool updateTimer = false;           // UpdateTimer has set the time, so the next step does not add to it
    bool wasUsed = false;               // somebody has set the bar up, so OnCreate leaves it alone
};

} // namespace Vask
