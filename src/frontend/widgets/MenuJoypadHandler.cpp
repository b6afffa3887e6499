/*
 * Dresses the picture of a pad from m_Settings: ChangeJoypadType picks the sprites for the type,
 * and SetNumberAndColor adds the player's number and colour. The two do not depend on each other's
 * order.
 */
#include "frontend/widgets/MenuJoypadHandler.h"

#include "core/VaskUtil.h"
#include "core/constants/Player.h"
#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "input/ButtonSwapManager.h"

namespace Vask {

using JoypadSetting = MenuJoypadHandler::JoypadSetting;

FIELDS(JoypadSetting, void, m_Type, m_Outline, m_Joypad, m_NumberAnchor)
FIELDS(MenuJoypadHandler, Component, m_Settings, m_NumberAnchor, m_Joypad, m_Outline, m_Nr1, m_Nr2, m_Nr3, m_Nr4,
       m_PcMixedDisplay, m_PcKeyboardDisplay, m_ConsoleDisplay)

Color ColorOfPlayer(int number) {
    using namespace GameConstants::Player;
    static constexpr Color colors[] = {P1_COLOR, P2_COLOR, P3_COLOR, P4_COLOR};
    // Player 3 gets colors[2]. With 0, for nobody, a frame coloured by this function disappears.
    return number >= 1 && number <= 4 ? colors[number - 1] : VaskUtil::Invisible_Color;
}

void MenuJoypadHandler::Initialize(ControllerType type, int, bool) {
    ChangeJoypadType(type);
    if (m_ConsoleDisplay) m_ConsoleDisplay->SetActive(true);
    // The console display is the one in use, whatever the type.
    for (SceneObject* display : {m_PcMixedDisplay.Get(), m_PcKeyboardDisplay.Get()})
        if (display) display->SetActive(false);
}

void MenuJoypadHandler::ChangeJoypadType(ControllerType type) {
    // Comes before the search, so m_FreeSpot follows the type even if m_Settings lacks it.
    if (Ref buttons = ButtonSwapManager::Instance()) m_FreeSpot = buttons->GetJoypadFreeSpot(type);
    const auto setting = std::ranges::find(m_Settings, type, &JoypadSetting::m_Type);
    if (setting == m_Settings.end()) return;
    m_Joypad->sprite = setting->m_Joypad;
    m_Outline->sprite = setting->m_Outline;
    // A setting without an anchor leaves the number where the type before it had put it.
    if (setting->m_NumberAnchor) m_NumberAnchor->Rectangle().SetAnchoredPosition(setting->m_NumberAnchor->AnchoredPosition());
}

void MenuJoypadHandler::SetVisibility(bool visible) { object->GetOrAdd<engine::CanvasGroup>()->alpha = visible ? 1 : 0; }

void MenuJoypadHandler::SetNumberAndColor(int number) {
    // Any other number keeps the sprite and colour of the last valid call.
    if (number < 1 || number > 4) return;
    m_NumberAnchor->sprite = std::array{m_Nr1, m_Nr2, m_Nr3, m_Nr4}[std::size_t(number - 1)];
    m_Outline->color = ColorOfPlayer(number);
}

} // namespace Vask
