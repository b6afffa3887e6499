#pragma once

#include "core/types/ComponentTypes.h"

namespace engine { class CanvasGroup; }

namespace Vask {

/// The black cover over the whole screen, on the global controller's object. "In" is black, "out" is clear. FadeIn is over when
/// IsFadedIn(false) returns true. FadeOut is over when IsFadedIn(true) returns false.
class GlobalFadeOverlay : public Component {
public:
    Ref<engine::CanvasGroup> canvasGroup;

    static constexpr float FADE_TIME = 0.5f;            // seconds; what a duration of -1 means
    static constexpr float FADE_PAUSE = 0.1f;           // how long FadeInAndOut stays black, in seconds

    // A duration of 0 takes effect at once. Any other fade starts from all clear or all black, whatever was shown before.
    void FadeIn(float duration);
    void FadeOut(float duration);
    /// Fades to black and back, each with the duration of the last fade.
    void FadeInAndOut();

    /// With true, returns whether the cover can be seen, even faintly. With false, returns whether it has become all black, which
    /// stays true until a FadeOut is over.
    bool IsFadedIn(bool totallyInvisible) const;

    void Tick() override;

private:
    enum class FadingState : std::int32_t { Idle, First, Pause, Second };

    void SetTo(float opacity);
    void Fade(float from, float to, float duration);
    void Advance();
    /// Sets the cover's opacity. Returns whether the fade is over.
    bool FadeStep(float from, float to);

    FadingState fadingState = FadingState::Idle;
    float fadingTimer = 0;                              // seconds in this state
    float initialValue = 0;
    float targetValue = 1;
    bool fadeInAndOut = false;
    float fadeDuration = FADE_TIME;
    bool isFadedIn = false;
};

} // namespace Vask
