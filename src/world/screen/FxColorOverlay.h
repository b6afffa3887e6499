#pragma once

#include "core/types/EngineTypes.h"
#include "engine/object/Enum.h"

#include <optional>

namespace engine { class SpriteRenderer; }

namespace Vask {

/// EVENT_FX covers the battle, ADDITIONAL_FX only the ground.
ENUM(FxColorOverlayID, EVENT_FX, ADDITIONAL_FX)

/// A sprite over the whole screen. Its colour fades to another, for good or there and back, or it flickers. Times are seconds.
class FxColorOverlay {
public:
    FxColorOverlayID fxColorID = FxColorOverlayID::EVENT_FX;
    Ref<engine::SpriteRenderer> screenFxRenderer;

    Color GetColor() const;
    bool IsRunning() const { return isRunning; }

    void Fade(Color from, Color to, float lerpTime, bool fadeInAndOut);
    /// Shows series of flashes with pauses between them. The number of flashes in a series and the seconds of a pause are random
    /// whole numbers from their ranges, and always below the upper end.
    void Flicker(Color to, float duration, float fadingTime, Vec2 flashesMinMax, Vec2 pauseMinMax);
    /// Ends the fade or flicker with the next update. If the colour has yet to fade back, it still does.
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
