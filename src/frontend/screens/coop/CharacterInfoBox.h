#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/CoreTypes.h"

namespace engine {
class CanvasGroup;
class Image;
class Text;
}

namespace Vask {

class MenuJoypadHandler;
class MenuSelectable;

/// A pilot's picture and story, and who flies them: a player in their colour, or the computer.
class CharacterInfoBox : public Component {
public:
    Ref<engine::Image> m_Picture;
    Ref<MenuSelectable> m_Portrait;
    Ref<engine::Text> m_CharacterName, m_CharacterDesc;
    Ref<engine::CanvasGroup> m_NpcIcon;
    Ref<MenuJoypadHandler> m_MenuJoypadHandler;

    WINGMAN_NAME m_Wingmanname = WINGMAN_NAME::_MAX;

    void SetInfos(WINGMAN_NAME pilot);
    /// 0 for the computer.
    void SetOutlineColorAndController(int playerNumber);
    /// The picture swells for a moment.
    void Splash();

private:
    int m_PlayerNumber = 0;
};

} // namespace Vask
