#pragma once

#include "core/Singleton.h"
#include "core/types/InputTypes.h"

#include <vector>

namespace engine { class Sprite; }

namespace Vask {

class ButtonSwapper;

ENUM(SwitchControllerType, SWITCH_DUAL, SWITCH_LEFT, SWITCH_RIGHT, SWITCH_PRO)

/// The pictures for prompts, which show what to press. The game is played by touch, so prompts show a finger or, if their
/// `m_DodgeButton` is set, the sign for a dodge. The pictures of pads, buttons and free places are never shown.
class ButtonSwapManager : public Singleton<ButtonSwapManager> {
public:
    using ButtonType = Vask::ButtonType;
    using PlattformType = Vask::PlattformType;
    using ControllerType = Vask::ControllerType;
    using SwitchControllerType = Vask::SwitchControllerType;
    using PcButtonType = Vask::PcButtonType;

    struct JoypadButtonImage {
        ButtonType m_Type = ButtonType::NONE;
        Ref<engine::Sprite> m_Sprite;
    };
    struct PcButtonImage {
        PcButtonType m_Type = PcButtonType::SPACE;
        Ref<engine::Sprite> m_Sprite;
    };
    /// The picture for a place where another player may join with a pad of this type.
    struct JoypadFreeSpot {
        ControllerType m_JoypadType = ControllerType::PS4;
        Ref<engine::Sprite> m_FreeSpotSprite;
    };

    static inline engine::Static<bool> s_HideButtons = false;
    static inline engine::Static<bool> s_ForceSwitch = false;

    bool m_HideButtons = false;
    Ref<engine::Sprite> m_touchIcon, m_DodgeIcon;
    std::vector<JoypadFreeSpot> m_FreeSpots;
    std::vector<JoypadButtonImage> m_JoypadPS4, m_JoypadXBOX, m_JoypadSWITCH, m_JoypadPC;
    std::vector<PcButtonImage> m_PcButtons;
    Ref<engine::Sprite> m_PS4Joypad, m_XBoxJoypad, m_PCJoypad, m_SwitchDualJoypad, m_SwitchLeftJoypad, m_SwitchRightJoypad, m_SwitchProJoypad;

    // For trying out how the screens look on another platform.
    bool m_ForceIt = false;
    PlattformType m_ForcePlattform = PlattformType::PS4;
    SwitchControllerType m_ForceController = SwitchControllerType::SWITCH_DUAL;

    /// Returns PS4 for all players, unless `m_ForceIt` forces XBOX or SWITCH: then a pad of that platform.
    ControllerType GetCurrentPlattformControllerType(int playerNumber) const;

    // These return null if there is no such picture.
    engine::Sprite* GetButtonImage(ButtonType button, const ButtonSwapper& prompt) const;
    engine::Sprite* GetJoypadFreeSpot(ControllerType type) const;
    static engine::Sprite* GetButtonByPlattform(const std::vector<JoypadButtonImage>& buttons, ButtonType button);
    engine::Sprite* GetPcButton(PcButtonType button) const;
    engine::Sprite* GetControllerTypeSprite(ControllerType type) const;

    void OnCreate() override;
};

} // namespace Vask
