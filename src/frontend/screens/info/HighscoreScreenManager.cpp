#include "frontend/screens/info/HighscoreScreenManager.h"

#include "engine/object/Fields.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Text.h"
#include "frontend/widgets/MenuInput.h"
#include "frontend/widgets/MenuTypes.h"

namespace Vask {

FIELDS(HighscoreHolder, Component, m_TextPlacement, m_TextUserName, m_TextPoints, m_Placement, m_UserName, m_Points)
FIELDS(HighscoreScreenManager, CanvasManager, m_ScrollRect, m_ScrollSpeed, m_DoUpdate)

void HighscoreHolder::Feed(int placement, std::string name, int points) {
    constexpr int mostLetters = 16;
    int letters = 0;
    const auto end = std::ranges::find_if(name, [&](char byte) { return (byte & 0xC0) != 0x80 && ++letters > mostLetters; });
    m_TextUserName->text = std::string(name.begin(), end) + (end == name.end() ? "" : "...");
    m_TextPlacement->text = std::to_string(m_Placement = placement);
    m_TextPoints->text = std::to_string(m_Points = points);
    m_UserName = std::move(name);
}

void HighscoreScreenManager::Initialize(bool forceReinitialize, const MenuTagReference* tagReference) {
    CanvasManager::Initialize(forceReinitialize, tagReference);
    if (tagReference) m_HighscoreType = tagReference->m_HighscoreType;
}

void HighscoreScreenManager::Scroll(float value) { m_ScrollRect->SetVerticalPosition(m_ScrollRect->VerticalPosition() + m_ScrollSpeed * value); }

void HighscoreScreenManager::Tick() {
    CanvasManager::Tick();
    if (m_DoUpdate && IsUp() && MenuInput::Vertical() != 0) Scroll(float(MenuInput::Vertical()));
}

} // namespace Vask
