#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/InputTypes.h"

#include <vector>

namespace engine {
class Image;
class RectTransform;
class Sprite;
}

namespace Vask {

/// The picture of a player's pad, with their number and in their colour.
class MenuJoypadHandler : public Component {
public:
    struct JoypadSetting {
        ControllerType m_Type = ControllerType::PS4;
        Ref<engine::Sprite> m_Outline, m_Joypad;
        Ref<engine::RectTransform> m_NumberAnchor;
    };

    std::vector<JoypadSetting> m_Settings;
    Ref<engine::Image> m_NumberAnchor, m_Joypad, m_Outline;
    Ref<engine::Sprite> m_Nr1, m_Nr2, m_Nr3, m_Nr4;
    Ref<SceneObject> m_PcMixedDisplay, m_PcKeyboardDisplay, m_ConsoleDisplay;

    Ref<engine::Sprite> m_FreeSpot;     // sign of a place that waits for a pad of the shown type; nothing uses it

    /// Shows the picture for this type of pad. Ignores the other parameters.
    void Initialize(ControllerType type, int playerNumber, bool multiplayerScreen);
    /// Keeps the picture if m_Settings lacks the type.
    void ChangeJoypadType(ControllerType type);
    void SetVisibility(bool visible);
    /// 1 to 4.
    void SetNumberAndColor(int number);
};

/// Returns the colour of player 1, 2, 3 or 4, and an invisible one for any other number.
Color ColorOfPlayer(int number);

} // namespace Vask
