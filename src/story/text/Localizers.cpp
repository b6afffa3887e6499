/*
 * Looks up keys in Language and puts the results into text components, at the start and again when
 * the language changes. The menu and mass texts go through TextAdjustmentManager::Write, which
 * also announces them for a new layout; the medal text is set directly.
 */
#include "story/text/Localizers.h"

#include "engine/object/Fields.h"
#include "engine/text/Utf.h"
#include "engine/ui/Text.h"
#include "story/text/TextAdjustmentManager.h"

namespace Vask {

FIELDS(MenuLocalizer, Component, m_Text)
FIELDS(MassLocalizer, Component, m_TextField, m_LocalizeMakros, m_StringBetween, toUpper)
FIELDS(SpecialLocalizerMedalValue, Component, m_Text, m_Makro)

void MenuLocalizer::OnCreate() {
    if (!m_Text) m_Text = object->Get<engine::Text>();
    // Must be kept before UpdateText overwrites it with the translation.
    if (m_Text) m_Localizingtmp = m_Text->text;
    UpdateText();
}

void MenuLocalizer::UpdateText() {
    if (m_Text) TextAdjustmentManager::Write(*m_Text, Language::Get(m_Localizingtmp));
}

void MassLocalizer::UpdateText() {
    std::string all;
    for (const TextKey& key : m_LocalizeMakros) {
        all += Language::Get(key);
        // Compares addresses, since the same key may stand in the list twice.
        if (&key != &m_LocalizeMakros.back()) all += m_StringBetween;
    }
    if (m_TextField) TextAdjustmentManager::Write(*m_TextField, toUpper ? engine::ToUpper(all) : all);
}

void SpecialLocalizerMedalValue::UpdateText() {
    if (m_Text) m_Text->text = Language::GetStringWithParams(m_Makro, {{"BIGMEDALVALUE", "10"}});
}

} // namespace Vask
