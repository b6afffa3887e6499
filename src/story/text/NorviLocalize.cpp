/*
 * Shows the text of a key, with a number in it if wanted, and remembers the locale it used. The
 * label stays empty from creation until SetMakro runs, at the first tick with autoStart or else
 * when called.
 */
#include "story/text/NorviLocalize.h"

#include "engine/base/Text.h"
#include "engine/object/Fields.h"
#include "engine/text/Utf.h"
#include "engine/ui/Text.h"
#include "story/text/TextAdjustmentManager.h"

namespace Vask {

FIELDS(NorviLocalize, Component, labelText, makroName, optionalParam, optionalValue, alwaysCapitals, autoStart)

void NorviLocalize::OnCreate() {
    if (!labelText) labelText = object->Get<engine::Text>();
    if (labelText) labelText->text.clear();
}

// Shows the text anew if the language has changed while the object was inactive.
void NorviLocalize::OnActivated() {
    // No locale means nothing was shown yet, so activation does not get ahead of autoStart.
    if (shownLocale && shownLocale != Language::GetCurrentLocale()) SetMakro();
}

void NorviLocalize::OnFirstTick() {
    if (autoStart) SetMakro();
}

void NorviLocalize::SetMakro() {
    if (!labelText) labelText = object->Get<engine::Text>();
    if (!labelText) return;
    shownLocale = Language::GetCurrentLocale();
    std::string text = Language::Get(makroName);
    // COUNT with 3 turns "{COUNT} left" into "3 left".
    if (!optionalParam.empty()) text = Language::GetStringWithParams(makroName, {{optionalParam, engine::ToText(optionalValue)}});
    else if (text == makroName) text.clear();
    // Capitals come last, since the names in braces and the comparison with the key depend on
    // case.
    TextAdjustmentManager::Write(*labelText, alwaysCapitals ? engine::ToUpper(text) : text);
}

} // namespace Vask
