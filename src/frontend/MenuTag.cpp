/*
 * Sets the texts of a tag to the font size kept in the global controller.
 */
#include "frontend/MenuTag.h"

#include "core/GlobalController.h"
#include "engine/object/Fields.h"
#include "engine/ui/Text.h"

namespace Vask {

FIELDS(MenuTag, Component, m_Texts)

void MenuTag::Resize() {
    for (Ref text : m_Texts) {
        // Best fit would choose a size for each text and override the shared one.
        text->bestFit = false;
        text->fontSize = float(GlobalController::Instance()->TagFontSize);
        text->horizontalOverflow = engine::HorizontalOverflow::Overflow;
        text->verticalOverflow = engine::VerticalOverflow::Overflow;
    }
}

} // namespace Vask
