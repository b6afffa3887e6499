#pragma once

#include "frontend/widgets/MenuElement.h"
#include "input/menus/MenuStack.h"

namespace Vask {

class SkillScreenManager;
class YesNoButtons;

/// Asks whether to reset all learned skills, which returns the coins paid for them. With a pad, a yes counts only when the
/// question has been on the screen for m_Delay.
class ResetSkillConfirmElement : public MenuElement {
public:
    float m_Delay = 2;                  // seconds
    Ref<YesNoButtons> m_Buttons;

    void Open(SkillScreenManager& screenManager);
    /// Whether the question is open, or still fading away.
    bool IsAsking() const { return bool(asking); }
    /// Closes the question without an answer.
    void Dismiss();

private:
    Routine Ask();
    void Answer(bool yes) { answer = yes; }

    Ref<SkillScreenManager> m_ScreenManager;
    MenuStack::Layer layer{this};
    RoutineHandle asking;
    std::optional<bool> answer;
};

} // namespace Vask
