#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/InputTypes.h"

namespace engine {
class CanvasGroup;
class EventTrigger;
class Image;
}

namespace Vask {

/// The small picture beside an action. The game is played by touch, so it shows a finger for every button, or the dodge icon with
/// `m_DodgeButton`. It is invisible for LEFT_SHOULDER_1 and RIGHT_SHOULDER_1.
class ButtonSwapper : public Component {
public:
    ButtonType m_ButtonType = ButtonType::NONE;
    // Replaces m_ButtonType by m_NotSwitchVariant, unless ButtonSwapManager tries out the look of the SWITCH platform.
    bool m_UseNonSwitchVariant = false;
    ButtonType m_NotSwitchVariant = ButtonType::NONE;
    Ref<engine::Image> m_ButtonImage;               // if null, the image on the same object
    bool m_DodgeButton = false;

    // Components of the button that the picture belongs to.
    Ref<engine::EventTrigger> m_EventTrigger;
    Ref<engine::CanvasGroup> m_CanvasGroup;

    /// Sets the picture up again.
    void Inizialize();
    void SetNativeSize();
    /// Hides the picture until ShowButton is called, whatever UpdateButton does.
    void HideButton();
    void ShowButton();
    void UpdateButton();
    void UpdateButton(ButtonType newButtonType);
    /// Sets the button that the picture belongs to. In the main menu that button then takes presses even if
    /// the canvas groups of its parent objects block them.
    void SetEventTriggerAndCanvasGroup(engine::EventTrigger* eventTrigger, engine::CanvasGroup* canvasGroup);

    void OnActivated() override { SetUp(); }
    void OnFirstTick() override { SetUp(); }

private:
    void SetUp();
    engine::Image* Image();
    void OnLastInputTypeChanged(InputType) { UpdateButton(); }

    bool m_Initialized = false;
    bool m_IsHidden = false;
};

} // namespace Vask
