#pragma once

#include "core/types/ComponentTypes.h"

namespace engine {
class Image;
}

namespace Vask {

class VaskTimeInformation;

/// Makes the filled picture on the same object a bar that fills or empties within some seconds. It stands still while
/// players may not shoot.
class HUD_BarHandler : public Component {
public:
    HUD_BarHandler();

    Color startColor{1, 0.92156863f, 0.015686275f, 1};
    Color endColor{0, 1, 0, 1};         // of the full bar
    float maxFillAmountMod = 15;        // the fill that counts as full; above 1 the bar looks full for longer
    bool hideBarWhenFull = true;        // hidden while it does not run

    float fillDuration = 1;             // seconds
    float fillTimer = 0;
    float fillTimerSpeed = 1;
    bool startFilling = false;          // it runs
    bool reverseFill = false;           // from full to empty
    bool blockFilling = false;          // whoever it belongs to holds it
    VaskTimeInformation* timeRef;       // the clock that it follows, never null

    void TriggerBarFill(float duration, bool reverse);
    /// Full again when it empties, else empty. A running bar starts anew, with another duration unless `newTimer` is -1.
    void ResetBarFill(bool reverse, float newTimer);
    /// The seconds that are left.
    void UpdateTimer(float newTimer);
    /// The seconds that are left stay.
    void UpdateDuration(float newDuration) { fillTimer += newDuration - std::exchange(fillDuration, newDuration); }
    void Stop();
    void SetTimeRef(VaskTimeInformation& channel) { timeRef = &channel; }
    void SetFillTimerSpeed(float speed) { fillTimerSpeed = speed; }

    /// The bar itself.
    engine::Image* BarImage() const;

    void OnCreate() override;
    void LateTick() override;

private:
    void Run(engine::Image& bar);

    bool updateTimer = false;           // the timer was set in this frame
    bool wasUsed = false;               // before it was created
};

} // namespace Vask
