/*
 * Swaps a text's font for the one the player's language needs, and in Japanese also turns best fit
 * off and lets the text overflow vertically. On creation a handler remembers the text's own
 * settings, subscribes to the manager's font event and updates once. Later events derive
 * everything from those remembered values again, so switching languages back and forth loses
 * nothing.
 */
#include "story/text/FontManager.h"

#include "engine/object/Fields.h"
#include "engine/ui/Text.h"
#include "flow/game/GlobalController.h"
#include "story/text/PlayerLanguage.h"

namespace Vask {

using LanguageFont = FontManager::LanguageFont;
FIELDS(LanguageFont, void, language, languageFont)
using FontDataObject = FontManager::FontDataObject;
FIELDS(FontDataObject, void, languageFonts, defaultFont, fontID)
FIELDS(FontManager, Component, fontDataObjects, exceptions)
FIELDS(TextFontHandler, Component, textComponent, defaultFontName)

static Ref<FontManager> FontsOfGame() {
    Ref global = GlobalController::Instance();
    return global ? global->fontManager : nullptr;
}

void FontManager::SwitchFont(TextFontHandler& handler) const {
    for (const FontDataObject& entry : fontDataObjects) {
        if (!handler.textComponent || entry.defaultFont != handler.defaultFontName) continue;
        // Empty both for a language without an entry and while no profile is selected; the default
        // font then comes back.
        const std::string font = GetFontByLanguage(entry);
        handler.textComponent->font = font.empty() ? entry.defaultFont : font;
    }
}

std::string FontManager::GetFontByLanguage(const FontDataObject& fontObject) {
    for (const LanguageFont& font : fontObject.languageFonts)
        if (font.language == PlayerLanguage()) return font.languageFont;
    return {};
}

void TextFontHandler::OnCreate() {
    if (!textComponent) textComponent = object->Get<engine::Text>();
    if (!textComponent) return;
    // Must be read before the first UpdateFont, which may replace the font. SwitchFont finds its
    // entries by this name.
    if (defaultFontName.empty()) defaultFontName = textComponent->font;
    keepBestFit = object->tag == "KeepBestFit";
    resizeTextDefaultValue = textComponent->bestFit;
    verticalWrapDefaultValue = textComponent->verticalOverflow;
    if (Ref fonts = FontsOfGame()) fonts->onFontSwitch.Add(this, &TextFontHandler::UpdateFont);
    UpdateFont();
}

void TextFontHandler::UpdateFont() {
    if (!textComponent) return;
    // Without a profile there is no language to compare, which counts as not Japanese.
    const bool keepsItsSize = !keepBestFit && PlayerLanguage() == Languages::JAPANESE;
    textComponent->bestFit = resizeTextDefaultValue && !keepsItsSize;
    textComponent->verticalOverflow = keepsItsSize ? engine::VerticalOverflow::Overflow : verticalWrapDefaultValue;
    if (Ref fonts = FontsOfGame()) fonts->SwitchFont(*this);
}

} // namespace Vask
