#pragma once

#include "core/types/ComponentTypes.h"

#include <string>

namespace engine {
class Text;
}

namespace Vask {

class ButtonSwapper;
class MenuSkillButton;
class MenuSkillIcon;
class SkillScreenManager;

/// Tells what the selected skill does. Also shows its price until it is learned and, while it is locked, which skills must be
/// learned and which chapter finished to unlock it.
class MenuSkillInfoPanel : public Component {
public:
    Ref<MenuSkillIcon> m_SkillIcon;
    Ref<engine::Text> m_SkillName, m_SkillDescription, m_SkillAttributes, m_SkillCost, m_SkillDependencies;
    Ref<SceneObject> m_SkillCostGroup;
    Ref<ButtonSwapper> m_SkillActiveButton;         // a picture of a pad's B button, shown for the dash only

    void SetInfo(const SkillScreenManager& screen, const MenuSkillButton& button);

    /// Returns an empty text for values outside 1 to 3999.
    static std::string ToRoman(int value);
};

} // namespace Vask
