/*
 * Switches one setting on or off and slides a knob to show it. ToggleOption flips isSwitchedOn and
 * writes the setting at once, while Tick moves the knob after it over the next frames.
 * ResetOptions reads the setting again and puts the knob in place without any motion. Some types
 * are stored in the options, others act through the CheatHandler.
 */
#include "frontend/options/OptionsToggleElement.h"

#include "audio/MainMenuSoundHandler.h"
#include "core/time/Waits.h"
#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"
#include "save/profile/CurrentProfile.h"
#include "save/profile/UserProfile.h"
#include "tools/debug/CheatHandler.h"

namespace Vask {

FIELDS(OptionsToggleElement, OptionsElement, m_ToggleType, m_Knob, m_OnLook)

void OptionsToggleElement::SetUp() {
    m_CheatHandler = object->GetInParents<CheatHandler>(engine::WithInactive);
    if (m_CheatHandler) m_CheatHandler->ToggleDebugHud();
    if (m_ToggleType == ToggleType::COMBAT_LOG) isSwitchedOn = UserProfile::Instance()->showDebugLog;
}

bool OptionsToggleElement::ReadSetting() const {
    const OptionsValueContainer& options = *CurrentOptions();
    switch (m_ToggleType) {
    case ToggleType::SOUND: return options.m_SoundToggle;
    case ToggleType::VIBRATION: return options.m_VibrationToggle;
    case ToggleType::BUFFBAR: return options.m_ShowBuffbar;
    case ToggleType::HEALTHCIRCLE: return options.m_ShowHealthCircle;
    case ToggleType::MOBILE_CONTROLS: return options.m_UseVirtualJoystick;
    case ToggleType::GODMODE: return CheatHandler::IsLeaderImmortal();
    // These two have no setting to read here, so the row's own flag is the answer.
    case ToggleType::DEBUG_DISPLAY:
    case ToggleType::COMBAT_LOG: break;
    }
    return isSwitchedOn;
}

void OptionsToggleElement::WriteSetting() const {
    OptionsValueContainer& options = *CurrentOptions();
    switch (m_ToggleType) {
    case ToggleType::SOUND: return options.SetSoundToggle(isSwitchedOn);
    case ToggleType::VIBRATION: return options.SetVibrationToggle(isSwitchedOn);
    case ToggleType::BUFFBAR: return options.SetShowBuffbar(isSwitchedOn);
    case ToggleType::HEALTHCIRCLE: return options.SetShowHealthCircle(isSwitchedOn);
    case ToggleType::MOBILE_CONTROLS: return options.SetUseVirtualJoystick(isSwitchedOn);
    // The cheat calls take no value but flip their state, so WriteSetting must run exactly once
    // for each flip of isSwitchedOn. They also need m_CheatHandler to be set.
    case ToggleType::GODMODE: return m_CheatHandler->CheatImmortal();
    case ToggleType::DEBUG_DISPLAY: return m_CheatHandler->ToggleDebugHud();
    case ToggleType::COMBAT_LOG: return m_CheatHandler->ToggleCombatLog();
    }
}

void OptionsToggleElement::ResetOptions() {
    if (!CurrentOptions()) return;
    isSwitchedOn = ReadSetting();
    ShowKnob(isSwitchedOn ? 1 : 0);
}

void OptionsToggleElement::ToggleOption() {
    if (!Changeable()) return;
    // The flip comes first, because WriteSetting stores the flag's new value.
    isSwitchedOn = !isSwitchedOn;
    WriteSetting();
    MainMenuSoundHandler::PlayButton();
    SomethingChanged = true;
}

void OptionsToggleElement::ShowKnob(float place) {
    // One number drives both the look and the knob, so they can't drift apart.
    knobPlace = m_OnLook->alpha = place;
    m_Knob->SetAnchorMin({place, 0.5f});
    m_Knob->SetAnchorMax({place, 0.5f});
}

void OptionsToggleElement::Tick() {
    constexpr float seconds = 0.12f;
    OptionsElement::Tick();
    const float way = (isSwitchedOn ? 1 : 0) - knobPlace, step = MenuDeltaTime() / seconds;
    // The last step is cut to the way that is left, so the knob doesn't overshoot. At 60 frames
    // per second a step is about 0.14, and the whole way takes eight frames.
    if (way != 0) ShowKnob(knobPlace + std::clamp(way, -step, step));
}

} // namespace Vask
