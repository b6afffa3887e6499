#pragma once

#include "frontend/options/OptionsElement.h"

namespace engine {
class CanvasGroup;
class RectTransform;
}

namespace Vask {

class CheatHandler;

ENUM(OptionsToggleType, SOUND, VIBRATION, BUFFBAR, HEALTHCIRCLE, GODMODE, DEBUG_DISPLAY, COMBAT_LOG, MOBILE_CONTROLS)

/// A switch. Switches for developers need a CheatHandler on a parent object.
class OptionsToggleElement : public OptionsElement {
public:
    using ToggleType = OptionsToggleType;

    ToggleType m_ToggleType = ToggleType::SOUND;
    Ref<engine::RectTransform> m_Knob;      // at the right end of its parent when the switch is on
    Ref<engine::CanvasGroup> m_OnLook;

    void ToggleOption();

    void ResetOptions() override;
    void Tick() override;

protected:
    void SetUp() override;
    bool OnPress() override { return ToggleOption(), true; }

private:
    bool ReadSetting() const;
    void WriteSetting() const;
    void ShowKnob(float place);

    Ref<CheatHandler> m_CheatHandler;
    bool isSwitchedOn = false;
    float knobPlace = 0;                    // 0 off, 1 on
};

} // namespace Vask
