#pragma once

#include "core/types/ComponentTypes.h"
#include "story/text/Language.h"

namespace engine { class Text; }

namespace Vask {

/// Fills a text in the player's language.
class NorviLocalize : public Component, public ILocalized {
public:
    Ref<engine::Text> labelText;        // null: the one on its object
    TextKey makroName;
    std::string optionalParam;          // a name such as "COUNT": optionalValue replaces "{COUNT}" in the text
    int optionalValue = 0;
    bool alwaysCapitals = false;
    bool autoStart = true;

    /// Shows the text of `makroName`. If there is none, shows nothing, or the key itself if there is an `optionalParam`.
    void SetMakro();

    void OnCreate() override;
    void OnActivated() override;
    void OnFirstTick() override;
    void ShowInCurrentLanguage() override { SetMakro(); }

private:
    std::optional<Locale> shownLocale;      // none before the first text
};

} // namespace Vask
