/*
 * Gives a text component the layout that content sets for the player's language. OnCreate finds
 * the component, settles the default layout and lays the text out once. From then on the
 * TextAdjustmentManager's two events lead to AdjustText, which looks up the entry for the language
 * and hands it to the manager together with the default. lastText remembers the result, so that an
 * unchanged text is not laid out again unless forced.
 */
#include "story/text/TextLanguageAdjuster.h"

#include "engine/object/Fields.h"
#include "engine/ui/RectTransform.h"
#include "hud/devices/NorviLayouts.h"
#include "story/text/PlayerLanguage.h"

#include <algorithm>

namespace Vask {

FIELDS(TextLanguageAdjuster, Component, defaultAdjustmentData, textAdjustmentData)

void TextLanguageAdjuster::OnCreate() {
    textComponent = object->Get<engine::Text>();
    if (!textComponent) return;
    // Must come before the first AdjustText, which may change the component: read later, the
    // default could be the layout of one language.
    if (!defaultAdjustmentData) defaultAdjustmentData = SetAdjustmentData(*textComponent);
    Register();
    AdjustText(true, false);
}

// Runs at creation and again at the first tick, in case there was no manager yet. AddUnique keeps
// the second run from adding the handlers twice.
void TextLanguageAdjuster::Register() {
    Ref manager = TextAdjustmentManager::OfGame();
    if (!manager) return;
    manager->onLanguageSwitched.AddUnique(this, &TextLanguageAdjuster::AdjustText);
    manager->onTextUpdated.AddUnique(this, &TextLanguageAdjuster::UpdateAdjustText);
}

void TextLanguageAdjuster::AdjustText(bool forced, bool replaceCurrentLineBreaks) {
    if (!textComponent || !TextAdjustmentManager::OfGame() || (textComponent->text == lastText && !forced)) return;
    if (replaceCurrentLineBreaks) std::erase(textComponent->text, '\n');
    TextAdjustmentManager::AdjustText(*textComponent, GetAdjustmentDataByLanguage(), *defaultAdjustmentData,
                                      object->Get<engine::ContentSizeFitter>(), object->Get<NorviContentSizeFitter>());
    lastText = textComponent->text;     // with its line breaks, so that the same words without them are laid out again
}

void TextLanguageAdjuster::UpdateAdjustText(engine::Text* updatedComponent, bool forced, bool replaceCurrentLineBreaks) {
    // The event names the text that changed; a text other than this object's own is ignored.
    if (updatedComponent == textComponent.Get()) AdjustText(forced, replaceCurrentLineBreaks);
}

const TextLanguageAdjuster::TextAdjustmentData* TextLanguageAdjuster::GetAdjustmentDataByLanguage() const {
    const std::optional<Languages> language = PlayerLanguage();
    return language ? GetAdjustmentData(*language) : nullptr;
}

const TextLanguageAdjuster::TextAdjustmentData* TextLanguageAdjuster::GetAdjustmentData(Languages language) const {
    // If a language has two entries, the first one counts. The pointer returned leads into
    // textAdjustmentData and lasts until that vector changes.
    const auto found = std::ranges::find(textAdjustmentData, language, &TextAdjustmentData::language);
    return found == textAdjustmentData.end() ? nullptr : &*found;
}

TextLanguageAdjuster::TextAdjustmentData TextLanguageAdjuster::SetAdjustmentData(const engine::Text& text) {
    TextAdjustmentData layout;
    layout.textRectPosition = text.Rectangle().AnchoredPosition3D();
    layout.textRectSize = text.Rectangle().SizeDelta();
    // The casts cut fractions off, so a size of 18.7 is kept as 18.
    layout.textFontSize = int(text.fontSize);
    layout.textFontSizeMin = int(text.minSize);
    layout.textFontSizeMax = int(text.maxSize);
    layout.useBestFit = text.bestFit;
    layout.textAlignment = text.alignment;
    layout.textWrapModeHorizontal = text.horizontalOverflow;
    layout.textWrapVertical = text.verticalOverflow;
    layout.textLineSpace = text.lineSpacing;
    return layout;
}

void TextLanguageAdjuster::PreviewText(const TextAdjustmentData* adjustmentData) {
    if (textComponent) TextAdjustmentManager::AdjustText(*textComponent, adjustmentData, *defaultAdjustmentData);
}

} // namespace Vask
