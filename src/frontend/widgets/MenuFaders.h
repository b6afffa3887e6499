#pragma once

#include "frontend/widgets/MenuMotions.h"

namespace engine {
class CanvasGroup;
class ScrollRect;
}

namespace Vask {

/// Fades the canvas group of its object in and out for ever.
class MenuAlphaFader : public Component {
public:
    float m_FadingSpeed = 1;

    void OnCreate() override;
    void Tick() override;

private:
    Ref<engine::CanvasGroup> m_CanvasGroup;
    Pulse pulse;
};

/// Scrolls by itself, rests at the end and begins again. Stops for a while after a call of Scroll, but not when a
/// player drags the content.
class MenuAutoScrollBox : public Component {
public:
    Ref<engine::ScrollRect> m_Scrollrect;
    float m_ScrollSpeed = 1;                // how far it scrolls in a second; 1 is from end to end
    float m_ReturnToAutoScrollTime = 2;     // seconds of rest, at the end and after a call of Scroll

    void Scroll(float value);
    void Tick() override;

private:
    bool m_Autoscroll = true;
    float m_Timer = 0;                      // seconds since the last call of Scroll
    float m_DelayTimer = 0;                 // seconds since the end was reached
};

} // namespace Vask
