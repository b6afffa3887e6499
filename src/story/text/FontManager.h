#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/SaveTypes.h"
#include "engine/object/Event.h"
#include "engine/text/TextStyle.h"

#include <string>
#include <vector>

namespace engine { class Text; }

namespace Vask {

/// Gives the text on its object the font of the player's language. Japanese is not shrunk to fit, unless the object has the
/// tag KeepBestFit.
class TextFontHandler : public Component {
public:
    Ref<engine::Text> textComponent;
    std::string defaultFontName;            // the text's own font, which some languages replace

    void UpdateFont();
    void OnCreate() override;

private:
    bool resizeTextDefaultValue = false;
    engine::VerticalOverflow verticalWrapDefaultValue = engine::VerticalOverflow::Overflow;
    bool keepBestFit = false;
};

/// Knows which font replaces another in a language, and tells the texts when they may need a new one.
class FontManager : public Component {
public:
    struct LanguageFont {
        Languages language = Languages::ENGLISH;
        std::string languageFont;
    };
    struct FontDataObject {
        std::vector<LanguageFont> languageFonts;
        std::string defaultFont;
        int fontID = 0;
    };

    std::vector<FontDataObject> fontDataObjects;
    std::vector<std::string> exceptions;    // has no effect
    engine::Event<> onFontSwitch;

    void SwitchFonts() { onFontSwitch(); }
    void SwitchFont(TextFontHandler& handler) const;
    /// Returns the font for the player's language, or an empty text for the default font.
    static std::string GetFontByLanguage(const FontDataObject& fontObject);
};

} // namespace Vask
