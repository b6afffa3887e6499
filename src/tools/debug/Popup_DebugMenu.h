#pragma once

#include "frontend/popups/Popup.h"
#include "input/HeldInput.h"

namespace engine {
class Text;
}

namespace Vask {

class OptionsButtonElement;
class OptionsElement;

ENUM(SpecialButtonType, RESTART, WEAPON_UP, WEAPON_DOWN, TURRET_UP, TURRET_DOWN, CANCEL, SKILLS)

/// The developers' menu over a paused level. Its object needs a CheatHandler too.
class Popup_DebugMenu : public Popup {
public:
    struct SpecialButton {
        Ref<OptionsButtonElement> m_Button;
        SpecialButtonType m_Type = SpecialButtonType::CANCEL;
    };

    std::vector<SpecialButton> m_SpecialButtons;
    Ref<engine::Text> m_CurWeaponLevel, m_CurTurretLevel;
    Ref<SceneObject> m_PopupRoot;
    Ref<SceneObject> m_SkillScreen;                 // shown in place of `m_PopupRoot`

    void Initalize() override;
    void Close();
    void CloseSkills();
    void Tick() override;

private:
    void OnBeginOpen() override;
    void OnFullyOpened() override;
    void OnBeginClose() override;
    void OnButtonPress();
    void Run(SpecialButtonType action);
    void ShowLabels();
    OptionsElement* CurSelected() const;

    std::vector<Ref<OptionsElement>> m_OptionsElements;     // all rows in `m_PopupRoot`
    Routine BlockInput();

    HeldInput held;
    RoutineHandle m_BlockInput;
};

} // namespace Vask
