#pragma once

#include "frontend/widgets/MenuElement.h"
#include "input/menus/MenuStack.h"

namespace Vask {

class OptionsManager;
class YesNoButtons;

/// Asks whether a new picture is to stay. Who cannot read it any more gets the old one back when the time is up.
class ConfirmResolutionPopup : public MenuElement {
public:
    float m_ResetTimer = 15;            // seconds
    Ref<YesNoButtons> m_Buttons;
    Ref<engine::Text> m_CountdownText;

    using MenuElement::Initialize;
    void Initialize(OptionsManager* optionsManager);
    bool FadeIn(bool skipDelay = false, bool skipShownCheck = false, float duration = -1) override;
    bool FadeOut(bool skipDelay = false, bool force = false) override;
    void Confirm();
    void Cancel();

private:
    void Answer(bool yes) { yes ? Confirm() : Cancel(); }
    void StartCountdown();
    Routine CountDown();
    void ShowSeconds(float seconds) const;
    void Block(bool block);
    void Unblock() { Block(false); }

    Ref<OptionsManager> m_Manager;
    MenuStack::Layer layer{this};       // until it has faded away
    RoutineHandle countdown;
};

} // namespace Vask
