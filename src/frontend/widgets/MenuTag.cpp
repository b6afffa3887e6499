#include "frontend/widgets/MenuTag.h"

#include "engine/object/Fields.h"
#include "engine/ui/Text.h"
#include "flow/game/GlobalController.h"

namespace Vask {

FIELDS(MenuTag, Component, m_Texts)

void MenuTag::Resize() {
    for (Ref text : m_Texts) {
        text->bestFit = false;
        text->fontSize = float(GlobalController::Instance()->TagFontSize);
        text->horizontalOverflow = engine::HorizontalOverflow::Overflow;
        text->verticalOverflow = engine::VerticalOverflow::Overflow;
    }
}

} // namespace Vask
