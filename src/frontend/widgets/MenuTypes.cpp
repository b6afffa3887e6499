/*
 * Lists the fields of the navigation bar's prompts and the main menu's tags for FIELDS. A prompt's
 * m_BtnTemplate is left out, because the bar sets it.
 */
#include "frontend/widgets/MenuTypes.h"

#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "frontend/widgets/CanvasManager.h"
#include "frontend/widgets/MenuButtonPanel.h"

namespace Vask {

FIELDS(NavigationButton, void, m_SwitchOnly, m_Type, m_TextMacro, m_Horizontal)
FIELDS(NavigationButtonContainer, void, m_LeftButtons, m_RightButtons)
FIELDS(MenuTagReference, void, m_LabelMacro, m_Icon, m_AssociatedCanvasManager, m_TagType, m_Difficulty, m_BackgroundState,
       m_HighscoreType, m_NavigationButtons, m_StaticBackground, m_WindowsOnly)

} // namespace Vask
