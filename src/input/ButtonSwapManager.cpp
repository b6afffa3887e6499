/*
 * Finds the pictures for input prompts in its fields and lists, and tells which type of controller
 * to assume. OnCreate copies settings into static flags, which ButtonSwapper reads without needing
 * an instance. The lookups change nothing. When GetButtonImage returns null, ButtonSwapper makes
 * its image invisible.
 */
#include "input/ButtonSwapManager.h"

#include "engine/base/Log.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "input/ButtonSwapper.h"

#include <algorithm>

namespace Vask {

using JoypadButtonImage = ButtonSwapManager::JoypadButtonImage;
FIELDS(JoypadButtonImage, void, m_Type, m_Sprite)
using PcButtonImage = ButtonSwapManager::PcButtonImage;
FIELDS(PcButtonImage, void, m_Type, m_Sprite)
using JoypadFreeSpot = ButtonSwapManager::JoypadFreeSpot;
FIELDS(JoypadFreeSpot, void, m_JoypadType, m_FreeSpotSprite)
FIELDS(ButtonSwapManager, UpdateBaseMono, m_HideButtons, m_touchIcon, m_DodgeIcon, m_FreeSpots, m_JoypadPS4, m_JoypadXBOX, m_JoypadSWITCH,
       m_JoypadPC, m_PcButtons, m_PS4Joypad, m_XBoxJoypad, m_PCJoypad, m_SwitchDualJoypad, m_SwitchLeftJoypad, m_SwitchRightJoypad,
       m_SwitchProJoypad, m_ForceIt, m_ForcePlattform, m_ForceController)

void ButtonSwapManager::OnCreate() {
    const bool isHandheld = m_ForceIt && m_ForcePlattform == PlattformType::SWITCH;
    // With this flag set, ButtonSwapper::SetUp keeps a prompt's own button type instead of taking
    // its m_NotSwitchVariant.
    if (isHandheld) s_ForceSwitch = true;
    // ButtonSwapper::ShowButton checks this copy and then refuses to show a prompt.
    s_HideButtons = m_HideButtons;
    Singleton::OnCreate();
    // The rest only reports a forced platform; the controller type is added to the text for SWITCH
    // alone.
    if (!m_ForceIt) return;
    const std::string kind = isHandheld ? engine::ToText("  - ControllerType: ", m_ForceController) : "";
    const std::string text = engine::ToText("---> !!! Button Swapper is forced to Use: ", m_ForcePlattform, kind, " !!! <---");
    engine::LogWarning(text);
    engine::LogError(text);
}

// The player number is ignored, so all players get the same answer.
ControllerType ButtonSwapManager::GetCurrentPlattformControllerType(int) const {
    if (m_ForceIt && m_ForcePlattform == PlattformType::XBOX) return ControllerType::XBOX;
    // This also catches forced platforms other than XBOX and SWITCH: they give PS4, just as no
    // forcing does.
    if (!m_ForceIt || m_ForcePlattform != PlattformType::SWITCH) return ControllerType::PS4;
    switch (m_ForceController) {
    case SwitchControllerType::SWITCH_LEFT: return ControllerType::SWITCH_LEFT;
    case SwitchControllerType::SWITCH_RIGHT: return ControllerType::SWITCH_RIGHT;
    case SwitchControllerType::SWITCH_PRO: return ControllerType::SWITCH_PRO;
    default: return ControllerType::SWITCH_DUAL;
    }
}

engine::Sprite* ButtonSwapManager::GetButtonImage(ButtonType button, const ButtonSwapper& prompt) const {
    using enum Vask::ButtonType;
    // These buttons have no picture. For the others the type makes no difference; only the
    // prompt's m_DodgeButton decides.
    if (m_HideButtons || button == NONE || button == LEFT_SHOULDER_1 || button == RIGHT_SHOULDER_1) return nullptr;
    return (prompt.m_DodgeButton ? m_DodgeIcon : m_touchIcon).Get();
}

engine::Sprite* ButtonSwapManager::GetJoypadFreeSpot(ControllerType type) const {
    // The first entry of a type wins, so a later duplicate has no effect.
    const auto found = std::ranges::find(m_FreeSpots, type, &JoypadFreeSpot::m_JoypadType);
    return found == m_FreeSpots.end() ? nullptr : found->m_FreeSpotSprite.Get();
}

// Static, because the caller passes the list to search, such as m_JoypadPS4, and so chooses the
// platform.
engine::Sprite* ButtonSwapManager::GetButtonByPlattform(const std::vector<JoypadButtonImage>& buttons, ButtonType button) {
    const auto found = std::ranges::find(buttons, button, &JoypadButtonImage::m_Type);
    return found == buttons.end() ? nullptr : found->m_Sprite.Get();
}

engine::Sprite* ButtonSwapManager::GetPcButton(PcButtonType button) const {
    const auto found = std::ranges::find(m_PcButtons, button, &PcButtonImage::m_Type);
    return found == m_PcButtons.end() ? nullptr : found->m_Sprite.Get();
}

engine::Sprite* ButtonSwapManager::GetControllerTypeSprite(ControllerType type) const {
    // Without a default, a compiler can warn when a new ControllerType has no case here. The
    // return at the end covers values outside the enumeration.
    switch (type) {
    case ControllerType::PS4: return m_PS4Joypad.Get();
    case ControllerType::XBOX: return m_XBoxJoypad.Get();
    case ControllerType::PC: return m_PCJoypad.Get();
    case ControllerType::SWITCH_DUAL: return m_SwitchDualJoypad.Get();
    case ControllerType::SWITCH_LEFT: return m_SwitchLeftJoypad.Get();
    case ControllerType::SWITCH_RIGHT: return m_SwitchRightJoypad.Get();
    case ControllerType::SWITCH_PRO: return m_SwitchProJoypad.Get();
    }
    return nullptr;
}

} // namespace Vask
