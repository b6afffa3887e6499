#pragma once

#include "frontend/widgets/MenuElement.h"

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
    /// Until it has faded away the options and the hub rest, so that its answer is not theirs too.
    bool IsInFront() const { return IsInitialized() && (IsShown() || m_TransitionActive); }
    void Confirm();
    void Cancel();

    void Tick() override;

private:
    void Answer(bool yes) { yes ? Confirm() : Cancel(); }
    void StartCountdown();
    Routine CountDown();
    void ShowSeconds(float seconds) const;
    void Block(bool block) const;
    void Unblock() { Block(false); }

    Ref<OptionsManager> m_Manager;
    RoutineHandle countdown;
};

} // namespace Vask
