/*
 * Moves two widgets a little each frame. The fader copies a Pulse into the alpha of its canvas
 * group, while the scroll box lowers the vertical position from 1 to 0, waits and jumps back to 1.
 */
#include "frontend/widgets/MenuFaders.h"

#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/ScrollRect.h"

namespace Vask {

FIELDS(MenuAlphaFader, Component, m_FadingSpeed)
FIELDS(MenuAutoScrollBox, Component, m_Scrollrect, m_ScrollSpeed, m_ReturnToAutoScrollTime)

void MenuAlphaFader::OnCreate() { m_CanvasGroup = object->GetOrAdd<engine::CanvasGroup>(); }

void MenuAlphaFader::Tick() { m_CanvasGroup->alpha = pulse.Step(m_FadingSpeed); }

void MenuAutoScrollBox::Scroll(float value) {
    m_Autoscroll = false;
    m_Timer = 0;
    m_Scrollrect->SetVerticalPosition(m_Scrollrect->VerticalPosition() + m_ScrollSpeed * value);
}

void MenuAutoScrollBox::Tick() {
    const float step = engine::Time::deltaTime;
    if (!m_Autoscroll) {
        // A further call of Scroll sets m_Timer back to 0, so the rest is counted from the last
        // one.
        m_Autoscroll = (m_Timer += step) >= m_ReturnToAutoScrollTime;
        if (m_Autoscroll) m_Timer = m_DelayTimer = 0;
    } else if (const float position = m_Scrollrect->VerticalPosition(); position > 1e-5f) {
        // At a speed of 0.1 the whole way takes ten seconds.
        m_Scrollrect->SetVerticalPosition(position - step * m_ScrollSpeed);
    } else if ((m_DelayTimer += step) >= m_ReturnToAutoScrollTime) {
        m_Scrollrect->SetVerticalPosition(1);
        m_DelayTimer = 0;
    }
}

} // namespace Vask
