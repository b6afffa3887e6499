/*
 * Applies a text's layout for a language, and breaks its lines by counting where that is asked
 * for. Write changes the words and raises the manager's onTextUpdated event. AdjustText picks each
 * value from the language's changes or from the original layout, and writes the result to the text
 * and its rectangle. It calls UpdateLinebreakText last, since that works with the final width and
 * font size.
 */
#include "story/text/TextAdjustmentManager.h"

#include "engine/object/Fields.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GlobalController.h"
#include "hud/devices/NorviLayouts.h"
#include "story/text/LineBreaks.h"
#include "story/text/PlayerLanguage.h"

namespace Vask {

using TextAdjustmentData = TextAdjustmentManager::TextAdjustmentData;
FIELDS(TextAdjustmentData, void, language, textRectPosition, overwriteTextRectPosition, textRectSize, overwriteHgContentMinSize,
       hgContentFitMinSize, overwriteTextRectSize, textFontSize, overwriteTextFontSize, textFontSizeMin, textFontSizeMax,
       overwriteBestFitSize, useBestFit, textAlignment, overwriteTextAlignment, linebreakIgnore, textWrapModeHorizontal,
       overwriteTextWrapHorizontal, textWrapVertical, overwriteTextWrapVertical, textLineSpace, overwriteTextLineSpace,
       useCustomMaxWidth, customMaxWidth, useFixCharactersPerLine, maxCharactersPerLine)
FIELDS(TextAdjustmentManager, Component)

Ref<TextAdjustmentManager> TextAdjustmentManager::OfGame() {
    Ref global = GlobalController::Instance();
    return global ? global->textAdjustmentManager : nullptr;
}

void TextAdjustmentManager::Write(engine::Text& text, std::string words, bool forced) {
    text.text = std::move(words);
    // Without a manager the text still gets its words, but no event is raised.
    if (Ref manager = OfGame()) manager->UpdateText(&text, forced, false);
}

void TextAdjustmentManager::AdjustText(engine::Text& text, const TextAdjustmentData* adjustment, const TextAdjustmentData& original,
                                       const engine::ContentSizeFitter* contentSizeFitter, NorviContentSizeFitter* hgContentFitter) {
    // A null adjustment is replaced by a default one. None of its flags is set, so the original
    // supplies the values.
    const TextAdjustmentData own = adjustment ? *adjustment : TextAdjustmentData();
    const auto from = [&](bool isOverwritten) -> const TextAdjustmentData& { return isOverwritten ? own : original; };

    engine::RectTransform& rect = text.Rectangle();
    rect.SetAnchoredPosition3D(from(own.overwriteTextRectPosition).textRectPosition);
    Vec2 size = from(own.overwriteTextRectSize).textRectSize;
    // Along an axis that the fitter controls, the current size stays instead of the stored one.
    if (adjustment && contentSizeFitter) {
        if (contentSizeFitter->fitsWidth) size.x = rect.SizeDelta().x;
        if (contentSizeFitter->fitsHeight) size.y = rect.SizeDelta().y;
    }
    rect.SetSizeDelta(size);
    if (own.overwriteHgContentMinSize && hgContentFitter) hgContentFitter->rectMinSize = own.hgContentFitMinSize;

    const TextAdjustmentData& sizes = from(own.overwriteTextFontSize);
    text.fontSize = float(sizes.textFontSize);
    text.minSize = float(sizes.textFontSizeMin);
    text.maxSize = float(sizes.textFontSizeMax);
    text.alignment = from(own.overwriteTextAlignment).textAlignment;
    text.horizontalOverflow = from(own.overwriteTextWrapHorizontal).textWrapModeHorizontal;
    text.lineSpacing = from(own.overwriteTextLineSpace).textLineSpace;
    // An adjustment for Japanese never changes the best fit, and changes the vertical overflow only if it overwrites that. In
    // Japanese, the TextFontHandler sets both.
    if (own.overwriteTextWrapVertical || own.language != Languages::JAPANESE)
        text.verticalOverflow = from(own.overwriteTextWrapVertical).textWrapVertical;
    if (!adjustment || PlayerLanguage() != Languages::JAPANESE) text.bestFit = from(own.overwriteBestFitSize).useBestFit;

    if (own.linebreakIgnore) UpdateLinebreakText(text, own);
}

void TextAdjustmentManager::UpdateLinebreakText(engine::Text& text, const TextAdjustmentData& adjustment) {
    constexpr float tooNarrow = 25;
    // Feeds from an earlier run count too, so a text is broken anew only after they have been
    // removed.
    if (text.text.find('\n') != std::string::npos) return;
    // Stays in force if the rectangle turns out too narrow; otherwise Overflow replaces it at the
    // end.
    text.horizontalOverflow = engine::HorizontalOverflow::Wrap;
    if (auto* fitter = text.object->Get<NorviContentSizeFitter>()) fitter->UpdateSize();
    float width = text.Rectangle().SizeDelta().x;
    // A width of 0 or less counts as the difference from the parent's: -40 within a parent 400
    // wide gives 360.
    if (width <= 0) width += GetParentSize(*text.object).x;
    // Tests the rectangle's own width, before a custom one can replace it.
    if (width <= tooNarrow) return;

    if (adjustment.useCustomMaxWidth) width = adjustment.customMaxWidth;
    // A width of 360 at font size 24 makes 15 characters; a fixed number ignores the width. The
    // lower bound of 1 avoids a division by a font size of 0.
    const int perLine = adjustment.useFixCharactersPerLine ? adjustment.maxCharactersPerLine : int(width / std::max(text.fontSize, 1.0f));
    text.text = LineBreaks::Insert(text.text, perLine, adjustment.language);
    // Insert can make lines a character longer than counted, so they must not be wrapped a second
    // time at the rectangle's edge.
    text.horizontalOverflow = engine::HorizontalOverflow::Overflow;
}

Vec2 TextAdjustmentManager::GetParentSize(const SceneObject& child) {
    const engine::RectTransform* parent = child.Parent() ? engine::RectTransform::Find(*child.Parent()) : nullptr;
    if (!parent) return Vec2(0);
    // Only the width decides. A parent with a width of 0 or less passes the question on to its own
    // parent, and the height is returned unchecked.
    return parent->SizeDelta().x > 0 ? parent->SizeDelta() : GetParentSize(*parent->object);
}

} // namespace Vask
