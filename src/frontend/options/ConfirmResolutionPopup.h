#pragma once

#include "frontend/widgets/MenuElement.h"
#include "input/menus/MenuStack.h"

namespace Vask {

class OptionsManager;
class YesNoButtons;

/// Asks whether to keep a new resolution or window mode. Without an answer the old one comes back.
class ConfirmResolutionPopup : public MenuElement {
public:
    float m_ResetTimer = 15;            // seconds that the player has to answer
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
    MenuStack::Layer layer{this};       // open until the question has faded out
    RoutineHandle countdown;
};

} // namespace Vask
