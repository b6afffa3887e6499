/*
 * Lists the player's statistics in pages of striped rows. The rows are created once, each
 * remembering which value it shows, and their texts are looked up anew at every opening, so that
 * they follow the current values and language.
 */
#include "frontend/screens/info/StatisticsScreenManager.h"

#include "core/VaskUtil.h"
#include "engine/content/Template.h"
#include "engine/object/Fields.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "frontend/widgets/ClickButton.h"
#include "save/statistics/GlobalStatisticsManager.h"
#include "story/text/Language.h"

namespace Vask {

FIELDS(StatisticsText, Component, m_Background, m_Title, m_Value)
using StatisticPage = StatisticsScreenManager::StatisticPage;
FIELDS(StatisticPage, void, m_Content)
FIELDS(StatisticsScreenManager, PagedScreen, m_Pages, m_PagePrefab, m_TextPrefab, m_Color0, m_Color1)

void StatisticsText::FillWithInformation(StatisticsValues value, Color bgColor) {
    m_StatValue = value;
    // NONE makes an empty row that separates others, so it gets no visible background.
    m_Background->color = value == StatisticsValues::NONE ? VaskUtil::Invisible_Color : bgColor;
}

void StatisticsText::ReInitializeLanguage() {
    // Without an entry for the value, both texts are emptied.
    const auto line = GlobalStatisticsManager::Instance()->GetStatisticsContainerByValue(m_StatValue, false, true, false);
    m_Title->text = line ? Language::Get(line->m_Name) : "";
    m_Value->text = line ? line->m_Value : "";
}

void StatisticsScreenManager::FillPages() {
    if (m_Texts.empty())
        for (std::size_t page = 0; page < m_Pages.size(); ++page) {
            SceneObject* sheet = engine::Instantiate(m_PagePrefab->Root(), m_ElementToUse->object);
            // Starting at the page's index lets neighbouring pages begin with different colors:
            // the first with m_Color1, the second with m_Color0.
            std::size_t filled = page;
            for (const StatisticsValues value : m_Pages[page].m_Content) {
                m_Texts.push_back(engine::Instantiate(m_TextPrefab->Root(), sheet)->Get<StatisticsText>());
                m_Texts.back()->FillWithInformation(value, filled % 2 == 0 ? m_Color1 : m_Color0);
                // Gaps do not count, so the stripes go on alternating across them. On the first
                // page, a value, a gap and a value get m_Color1, no color and m_Color0.
                filled += value != StatisticsValues::NONE;
            }
        }
    for (const Ref<StatisticsText>& row : m_Texts) row->ReInitializeLanguage();
}

} // namespace Vask
