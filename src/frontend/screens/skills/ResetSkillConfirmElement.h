#pragma once

#include "frontend/widgets/MenuElement.h"
#include "input/menus/MenuStack.h"

namespace Vask {

class ClickButton;
class SkillScreenManager;

/// Asks whether all skills shall be given back. While its buttons cannot be clicked, a yes counts only after a while.
class ResetSkillConfirmElement : public MenuElement {
public:
    float m_Delay = 2;                  // seconds
    Ref<ClickButton> m_ClickButtonsCancel, m_ClickButtonsConfirm;
    Color m_TextHighlightColor;

    void Open(SkillScreenManager& screenManager);
    void Close() { Answer(false); }
    void TryResetSkills() { Answer(true); }
    /// From the question until it has faded away.
    bool IsAsking() const { return bool(asking); }
    /// Without an answer.
    void Dismiss();

private:
    Routine Ask();
    void Answer(bool yes);

    Ref<SkillScreenManager> m_ScreenManager;
    MenuStack::Layer layer{this};
    RoutineHandle asking;
    std::optional<bool> answer;
};

} // namespace Vask
