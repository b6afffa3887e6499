#pragma once

#include "core/types/SaveTypes.h"
#include "frontend/screens/info/InstructionElement.h"

namespace engine {
class Image;
class Text;
}

namespace Vask {

/// A row: what was counted, and how much.
class StatisticsText : public Component {
public:
    Ref<engine::Image> m_Background;
    Ref<engine::Text> m_Title, m_Value;

    /// NONE leaves a gap.
    void FillWithInformation(StatisticsValues value, Color bgColor);
    /// Updates the numbers and the language.
    void ReInitializeLanguage();

private:
    StatisticsValues m_StatValue = StatisticsValues::NONE;
};

/// Shows what the game has counted for the player in the current campaign, such as kills.
class StatisticsScreenManager : public PagedScreen {
public:
    struct StatisticPage {
        std::vector<StatisticsValues> m_Content;
    };

    std::vector<StatisticPage> m_Pages;
    Ref<engine::Template> m_PagePrefab, m_TextPrefab;
    Color m_Color0, m_Color1;           // backgrounds of the rows, alternating

protected:
    void FillPages() override;

private:
    std::vector<Ref<StatisticsText>> m_Texts;
};

} // namespace Vask
