#pragma once

#include "core/types/EngineTypes.h"
#include "engine/object/Enum.h"

#include <optional>

namespace engine { class SpriteRenderer; }

namespace Vask {

/// The first covers the battle, the second only the ground.
ENUM(FxColorOverlayID, EVENT_FX, ADDITIONAL_FX)

/// A sprite over the whole screen. Its colour fades to another, for good or there and back, or it flickers. Times are seconds.
class FxColorOverlay {
public:
    FxColorOverlayID fxColorID = FxColorOverlayID::EVENT_FX;
    Ref<engine::SpriteRenderer> screenFxRenderer;

    Color GetColor() const;
    bool IsRunning() const { return isRunning; }

    void Fade(Color from, Color to, float lerpTime, bool fadeInAndOut);
    /// Shows series of flashes with pauses. Both ranges are of whole numbers (flashes, seconds), without their upper end.
    void Flicker(Color to, float duration, float fadingTime, Vec2 flashesMinMax, Vec2 pauseMinMax);
    /// Ends the fade or flicker with the next update.
    void End() { timer = duration; }
    void Update(float step);

private:
    struct Flickering {
        enum State : std::uint8_t { RISE, FALL, PAUSE };

        float fadingTime = 0;
        Vec2 flashesMinMax, pauseMinMax;
        State state = RISE;
        float timer = 0;            // in this state
        int flashesLeft = 0;
        float pause = 0;

        /// Returns 0 for the colour before the flicker, 1 for that of a flash.
        float Advance(float step);
    };

    bool isRunning = false;
    Color startColor, targetColor;
    float timer = 0;
    float duration = 1;
    bool comesBack = false;
    std::optional<Flickering> flickering;
};

} // namespace Vask
