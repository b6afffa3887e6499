#pragma once

#include "core/types/ComponentTypes.h"
#include "story/text/Language.h"

#include <vector>

namespace engine { class Text; }

namespace Vask {

// These components show texts in the player's language. Where a key has no text, they show the key itself.

/// Translates a text whose original content is a text key.
class MenuLocalizer : public Component, public ILocalized {
public:
    Ref<engine::Text> m_Text;           // null: the one on its object

    void UpdateText();

    void OnCreate() override;
    void ShowInCurrentLanguage() override { UpdateText(); }

private:
    std::string m_Localizingtmp;        // the key
};

/// Fills a text with several translated ones in a row.
class MassLocalizer : public Component, public ILocalized {
public:
    Ref<engine::Text> m_TextField;
    std::vector<TextKey> m_LocalizeMakros;
    std::string m_StringBetween;
    bool toUpper = false;

    void UpdateText();

    void OnFirstTick() override { UpdateText(); }
    void ShowInCurrentLanguage() override { UpdateText(); }
};

/// A text that says how many small medals a big one is worth.
class SpecialLocalizerMedalValue : public Component, public ILocalized {
public:
    Ref<engine::Text> m_Text;
    TextKey m_Makro;

    void UpdateText();

    void OnFirstTick() override { UpdateText(); }
    void ShowInCurrentLanguage() override { UpdateText(); }
};

} // namespace Vask
