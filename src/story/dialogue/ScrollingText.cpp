/*
 * Rolls a text of up to three columns upwards through a box within a given time.
 * SetupScrollingText looks up the rows, lets UpdateTexts turn them into one string per column,
 * fits fonts and columns to the box, and derives the start and end positions from the resulting
 * height. Tick then moves the box between these two positions for as long as isActive is set. The
 * time is fixed, so a longer text rolls faster.
 */
#include "story/dialogue/ScrollingText.h"

#include "core/time/VaskTime.h"
#include "database/DatabaseLoadingHelper.h"
#include "engine/base/Log.h"
#include "engine/object/Fields.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "level/timeline/EventDataPreloader.h"
#include "save/statistics/GlobalStatisticsManager.h"
#include "story/cutscenes/SkipHandler.h"
#include "story/text/FontManager.h"

namespace Vask {

FIELDS(ScrollingText, Component, scrollTextComponentCenter, scrollTextComponentLeft, scrollTextComponentRight, scrollBox, title, rollFont, myCanvasScaler)

void ScrollingText::SetupScrollingText(std::string_view scrollTextID, float duration, bool autostart, bool filterIntro, bool filterOutro) {
    constexpr float MIN_OFFSET = 100, CENTER_SPACE = 25, ROLL_WIDTH = 760, EDGE = 16;
    if (duration <= 0) return engine::LogError("No Duration Set for Scrolling Text!");
    scrollDuration = duration;
    Ref preloader = EventDataPreloader::Instance();
    // In a level the preloader supplies the data. Where there is no preloader, it comes from the
    // database helper.
    const Ref<GlobalData> global = preloader ? preloader->globalData : Ref<GlobalData>(DatabaseLoadingHelper::Instance()->GetGlobalData());
    const GlobalData::ScrollTextData* entry = global ? global->GetSpecificScrollText(scrollTextID) : nullptr;
    if (!entry) return;
    rows = entry->scrollTexts;
    UpdateTexts(filterIntro, filterOutro);
    // Texts of several rows are smaller on a narrow screen, otherwise they would cover the squad beside them.
    const float size = std::min(1.f, scrollBox->Width() / ROLL_WIDTH);
    const bool isParagraph = rows.size() == 1;
    if (!isParagraph)
        for (const auto& column : {scrollTextComponentLeft, scrollTextComponentCenter, scrollTextComponentRight}) SetRollFont(*column, size);

    // Measured only now, because texts and font sizes both change it. The height of the centre
    // column serves all three, since UpdateTexts gives them the same line feeds.
    const float height = scrollTextComponentCenter->PreferredHeight();
    const float top = scrollTextComponentCenter->Rectangle().AnchoredPosition().y;
    scrollTextComponentCenter->Rectangle().SetHeight(height);
    // The right column begins in the middle of the box. If a long name would be cut off there, both side columns move to the left.
    const float room = engine::RectTransform::Of(*object).Width() * (1 - (scrollBox->AnchorMin().x + scrollBox->AnchorMax().x) / 2);
    // With a room of 400 and a right column 420 wide, the excess is 25 + 420 + 16 - 400 = 61. The
    // left column then moves by -86 and the right one by -36, instead of -25 and 25.
    const float excess = std::max(0.f, CENTER_SPACE + scrollTextComponentRight->PreferredWidth() + EDGE - room);
    for (const auto& [column, shift] : {std::pair(scrollTextComponentLeft, -CENTER_SPACE - excess),
                                        std::pair(scrollTextComponentRight, CENTER_SPACE - excess)}) {
        engine::RectTransform& rect = column->Rectangle();
        rect.SetHeight(height);
        rect.SetAnchoredPosition({rect.AnchoredPosition().x + shift, top});
    }
    initialPosition = {0, -MIN_OFFSET};
    targetPosition = {0, height + myCanvasScaler->referenceResolution.y + top + MIN_OFFSET};
    // Needs initialPosition, and clears isActive, so autostart can be applied only afterwards.
    ResetScrolling(true);
    isActive = autostart;
}

void ScrollingText::SetRollFont(engine::Text& column, float size) const {
    // Factors on the font size: CAPITALS for rollFont, whose letters are narrow, WIDE for the Japanese font that replaces it.
    constexpr float CAPITALS = 1.25f, WIDE = 0.8f;
    column.fontSize *= size;
    auto* handler = column.object->Get<TextFontHandler>();
    // The size above applies in any case. Leaving here when the font is already set keeps the
    // factor below from being applied twice.
    if (!handler || rollFont.empty() || handler->defaultFontName == rollFont) return;
    handler->defaultFontName = column.font = rollFont;
    handler->UpdateFont();
    // UpdateFont may have put another font in place of rollFont, so the factor is chosen by the
    // font the column has now. A size of 40 becomes 50 or 32.
    column.fontSize *= column.font == rollFont ? CAPITALS : WIDE;
}

void ScrollingText::UpdateTexts(bool filterIntro, bool filterOutro) {
    const auto isFiltered = [](const GlobalData::ScrollTextInfo& row, bool& filter, const char* word) {
        // The filter is used up by the first row that contains the word, so later rows with the
        // same word stay.
        return row.centerString.find(word) != std::string::npos && std::exchange(filter, false);
    };
    const auto translated = [](const std::string& key) { return key.empty() ? key : Language::Get(key); };
    Ref statistics = GlobalStatisticsManager::Instance();

    std::string left, center, right;
    for (std::size_t i = 0; i < rows.size(); ++i) {
        const GlobalData::ScrollTextInfo& row = rows[i];
        if (isFiltered(row, filterIntro, "INTRO") || isFiltered(row, filterOutro, "OUTRO")) continue;
        // Without a statistic the row falls back on its own strings.
        const auto statistic = statistics ? statistics->GetStatisticsContainerByValue(row.rightStringStatistics, false, false, false) : std::nullopt;
        // A following row without a statistic starts a new group, and three line feeds leave two
        // blank lines before it. All columns get the same feeds, otherwise their rows would no
        // longer line up.
        const bool endsGroup = i + 1 < rows.size() && rows[i + 1].rightStringStatistics == StatisticsValues::NONE;
        const char* feeds = endsGroup ? "\n\n\n" : "\n";
        left += translated(statistic ? statistic->m_Name : row.leftString) + feeds;
        right += (statistic ? statistic->m_Value : translated(row.rightString)) + feeds;
        // In a NAME row the centre string is the text itself and not a key, so it isn't looked up.
        center += (row.rightStringStatistics == StatisticsValues::NAME ? row.centerString : translated(row.centerString)) + feeds;
    }
    if (title) title->SetActive(!rows.empty() && rows.front().centerString == "T_CREDITS_GAME");
    scrollTextComponentLeft->text = left;
    scrollTextComponentCenter->text = center;
    scrollTextComponentRight->text = right;
}

void ScrollingText::ResetScrolling(bool stopScrolling) {
    if (stopScrolling) isActive = false;
    scrollTimer = 0;
    scrollBox->SetAnchoredPosition(initialPosition);
}

void ScrollingText::Tick() {
    if (!isActive) return;
    // The text lies over the black bars, so it ends when they have covered a skipped cutscene.
    if (SkipHandler::IsSkippingActive(true)) scrollTimer = std::max(scrollTimer, scrollDuration);
    // A skip raises the timer to exactly scrollDuration, which still counts as running, so the box
    // is first put at targetPosition. The timer grows after that, and a later Tick stops the
    // scrolling.
    if (scrollTimer > scrollDuration) isActive = false;
    else scrollBox->SetAnchoredPosition(engine::Lerp(initialPosition, targetPosition, scrollTimer / scrollDuration));
    scrollTimer += VaskTime::levelExecution.deltaTime;
}

} // namespace Vask
