#pragma once

#include "frontend/options/OptionsElement.h"

namespace engine {
class Slider;
}

namespace Vask {

ENUM(OptionsSliderType, VOLUME_MASTER, VOLUME_MUSIC, VOLUME_SFX, VOLUME_VOCALS, PLAYER_OFFSET, JOYSTICK_SENSITIVITY)

/// A slider for a volume, or for the touch controls: the aircraft's distance from the finger, or the virtual stick's sensitivity.
class OptionsSliderElement : public OptionsElement {
public:
    using SliderType = OptionsSliderType;

    // The lowest volumes that can be heard, in decibels. One decibel less is silence.
    static constexpr float VOLUME_MUSIC_SLIDER_MIN_VALUE = -20, VOLUME_SFX_SLIDER_MIN_VALUE = -15, VOLUME_VOCALS_SLIDER_MIN_VALUE = -20;

    SliderType m_SliderType = SliderType::VOLUME_MASTER;
    Ref<engine::Slider> m_Slider;       // if null, the first slider among the row's children
    Ref<SceneObject> m_Grip;            // covers the slider, so that a swipe up or down scrolls the list

    void ResetOptions() override;

protected:
    void SetUp() override;
    void OnLean(int direction) override;
    void ShowState() override;

private:
    bool IsVolume() const { return m_SliderType < SliderType::PLAYER_OFFSET; }
    void OnSliderValueChange(float value);
    void OnGrip(const engine::PointerEvent& event);

    enum class Swipe { Undecided, Slides, Scrolls };
    Swipe swipe = Swipe::Undecided;
};

} // namespace Vask
