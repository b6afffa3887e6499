/*
 * Lets the player set a volume or a touch control value with a slider, by pointer, key or stick. A
 * table gives each slider type its label, range, step and the member and setter of
 * OptionsValueContainer that it works on. ResetOptions loads the stored value into the slider, and
 * OnSliderValueChange carries later movements back to the options. A grip over the slider decides
 * for each touch whether it moves the slider or scrolls the list.
 */
#include "frontend/options/OptionsSliderElement.h"

#include "audio/MainMenuSoundHandler.h"
#include "core/constants/Player.h"
#include "engine/draw/Screen.h"
#include "engine/input/Touch.h"
#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventTrigger.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "save/profile/CurrentProfile.h"
#include "save/profile/OptionsValueContainer.h"
#include "story/text/NorviLocalize.h"

namespace Vask {

FIELDS(OptionsSliderElement, OptionsElement, m_SliderType, m_Slider, m_Grip)

namespace {

struct SliderSetting {
    const char* label;
    float least, most;
    float step;                                     // change per frame while a key or a stick is held
    float OptionsValueContainer::* value;
    void (OptionsValueContainer::*set)(float);
    void (*playSample)() = nullptr;
};

const SliderSetting& SettingOf(OptionsSliderType type) {
    using Row = OptionsSliderElement;
    using Values = OptionsValueContainer;
    using namespace GameConstants::Player;
    constexpr float full = -0.001f;
    // The entries are indexed by OptionsSliderType, so their order must match the enum. The
    // volumes start one below their lowest audible value, for example at -21 for music, which
    // gives the slider a place for silence.
    static constexpr SliderSetting settings[] = {
        {"T_OPTIONS_MASTER", Row::VOLUME_MUSIC_SLIDER_MIN_VALUE - 1, full, 1, &Values::m_MasterVolume, &Values::SetMasterVolume},
        {"T_OPTIONS_MUSIC", Row::VOLUME_MUSIC_SLIDER_MIN_VALUE - 1, full, 1, &Values::m_MusicVolume, &Values::SetMusicVolume},
        {"T_OPTIONS_SFX", Row::VOLUME_SFX_SLIDER_MIN_VALUE - 1, full, 1, &Values::m_SfxAndVocalsVolume, &Values::SetSfxAndVocalsVolume,
         &MainMenuSoundHandler::PlaySfxExample},
        {"T_OPTIONS_VOCALS", Row::VOLUME_VOCALS_SLIDER_MIN_VALUE - 1, full, 1, &Values::m_VocalsVolume, &Values::SetVocalsVolume,
         &MainMenuSoundHandler::PlayVocalsExample},
        {"T_MOBILE_OPTION_DISTANCE", MINIMUM_POSITION_OFFSET, MAXIMUM_POSITION_OFFSET, 0.025f, &Values::m_PlayerOffset, &Values::SetPlayerOffset},
        {"T_MOBILE_OPTIONS_JOYSTICK_SENSITIVITY", MINIMUM_JOYSTICK_SENSITIVITY, MAXIMUM_JOYSTICK_SENSITIVITY, 0.025f,
         &Values::m_VirtualJoystickSensitivity, &Values::SetVirtualJoystickSensitivity}};
    return settings[int(type)];
}

} // namespace

void OptionsSliderElement::SetUp() {
    if (!m_Slider) m_Slider = object->GetInChildren<engine::Slider>(engine::WithInactive);
    // Without a grip there are no swipes to tell apart, and OnGrip is never registered here.
    if (!m_Grip) return;
    for (const auto kind : {engine::PointerEventKind::Down, engine::PointerEventKind::Drag, engine::PointerEventKind::Up})
        m_Grip->GetOrAdd<engine::EventTrigger>()->Add(kind, this, &OptionsSliderElement::OnGrip);
}

void OptionsSliderElement::OnGrip(const engine::PointerEvent& event) {
    // A finger's direction counts once the finger has moved by this fraction of the screen's height.
    constexpr float decisive = 0.012f;
    const Vec2 way = glm::abs(event.position - event.pressPosition);
    // A mouse moves the slider from the first press. A finger stays undecided until it has moved
    // far enough, which is 12 pixels on a screen 1000 pixels high.
    if (event.kind == engine::PointerEventKind::Down) swipe = event.pointerId == engine::Touch::mouse ? Swipe::Slides : Swipe::Undecided;
    // Once made, the choice holds until the next press, so a curved swipe can't switch between
    // scrolling and sliding. An exact diagonal slides.
    if (swipe == Swipe::Undecided && glm::length(way) > decisive * float(engine::Screen::height)) swipe = way.y > way.x ? Swipe::Scrolls : Swipe::Slides;

    const bool isLifted = event.kind == engine::PointerEventKind::Up;
    engine::PointerEvent drag = event;
    // The slider and the list get presses and releases as drags, too, so one kind of event serves
    // for all of them.
    drag.kind = engine::PointerEventKind::Drag;
    if (swipe == Swipe::Scrolls && !isLifted) engine::Pointer::Send(object, drag);
    else if (swipe == Swipe::Slides || (swipe == Swipe::Undecided && isLifted)) m_Slider->OnPointer(drag);
}

void OptionsSliderElement::ResetOptions() {
    OptionsValueContainer* options = CurrentOptions();
    if (!options) return;
    if (IsVolume()) {
        // AddUnique, because ResetOptions runs again each time the list opens and must not pile up
        // handlers.
        options->OnToggleAudio.AddUnique(this, &OptionsElement::OnToggle);
        OnToggle(options->m_SoundToggle);
    } else {
        const InputStyles style = options->m_SelectedInputStyle;
        const bool hasStick = style == InputStyles::JOYSTICK_NORMAL || style == InputStyles::JOYSTICK_BIG;
        // The row picks its own type from the input style: the stick's sensitivity for both
        // joystick styles, otherwise the player's offset. This must happen before SettingOf is
        // asked below.
        m_SliderType = hasStick ? SliderType::JOYSTICK_SENSITIVITY : SliderType::PLAYER_OFFSET;
        OnToggle(style != InputStyles::RELATIVE);
    }

    const SliderSetting& setting = SettingOf(m_SliderType);
    if (auto* label = m_OptionsText->object->Get<NorviLocalize>()) {
        label->makroName = setting.label;
        label->SetMakro();
    }
    // The listener is off while range and value change, or loading would play samples and mark the
    // row as changed.
    m_Slider->onValueChanged.Remove(this, &OptionsSliderElement::OnSliderValueChange);
    m_Slider->SetWholeNumbers(IsVolume());
    m_Slider->SetMinValue(setting.least);
    m_Slider->SetMaxValue(setting.most);
    // The range is set before the value. The setter below then stores what the slider really
    // holds, so the option and the display agree.
    m_Slider->SetValue(options->*setting.value);
    (options->*setting.set)(m_Slider->Value());
    m_Slider->onValueChanged.Add(this, &OptionsSliderElement::OnSliderValueChange);
}

void OptionsSliderElement::ShowState() {
    OptionsElement::ShowState();
    if (!m_Slider) return;
    m_Slider->interactable = IsEnabled() && Changeable();
    m_Slider->object->GetOrAdd<engine::CanvasGroup>()->alpha = IsEnabled() ? 1 : 0.4f;
}

void OptionsSliderElement::OnLean(int direction) {
    // Moves only the slider. Storing the value is left to OnSliderValueChange.
    if (direction != 0) m_Slider->SetValue(m_Slider->Value() + float(direction) * SettingOf(m_SliderType).step);
}

void OptionsSliderElement::OnSliderValueChange(float value) {
    // While input is refused, the slider returns to the stored value. ResetOptions takes this
    // listener off first, so the correction doesn't call it again.
    if (!TakesInput()) return ResetOptions();
    const SliderSetting& setting = SettingOf(m_SliderType);
    (CurrentOptions()->*setting.set)(value);
    if (setting.playSample) setting.playSample();
    SomethingChanged = true;
}

} // namespace Vask
