#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/SaveTypes.h"
#include "engine/object/Event.h"
#include "engine/text/TextStyle.h"

namespace engine {
class ContentSizeFitter;
class Text;
}

namespace Vask {

class NorviContentSizeFitter;

/// Lays texts out for a language, and tells them when they may need a new layout. With `forced` even unchanged texts get one.
class TextAdjustmentManager : public Component {
public:
    /// A text's usual layout, or what one language changes about it: there, a value counts only if its `overwrite…` is set.
    struct TextAdjustmentData {
        Languages language = Languages::ENGLISH;
        Vec3 textRectPosition;
        bool overwriteTextRectPosition = false;
        Vec2 textRectSize;
        bool overwriteHgContentMinSize = false;
        Vec2 hgContentFitMinSize;
        bool overwriteTextRectSize = false;
        int textFontSize = 0;
        bool overwriteTextFontSize = false;     // also sets the smallest and the largest size for best fit
        int textFontSizeMin = 0, textFontSizeMax = 0;
        bool overwriteBestFitSize = false;
        bool useBestFit = false;                // the font gets the largest size at which the whole text fits
        engine::TextAlignment textAlignment = engine::TextAlignment::UpperLeft;
        bool overwriteTextAlignment = false;
        bool linebreakIgnore = false;           // lines are broken by counting characters, each a font size wide
        engine::HorizontalOverflow textWrapModeHorizontal = engine::HorizontalOverflow::Wrap;
        bool overwriteTextWrapHorizontal = false;
        engine::VerticalOverflow textWrapVertical = engine::VerticalOverflow::Truncate;
        bool overwriteTextWrapVertical = false;
        float textLineSpace = 0;
        bool overwriteTextLineSpace = false;
        bool useCustomMaxWidth = false;
        float customMaxWidth = 0;
        bool useFixCharactersPerLine = false;
        int maxCharactersPerLine = 0;
    };

    // The flags are `forced` and `replaceCurrentLineBreaks`. The second removes all line feeds from a text before its new layout.
    engine::Event<bool, bool> onLanguageSwitched;
    engine::Event<engine::Text*, bool, bool> onTextUpdated;

    /// Returns the GlobalController's manager. Null if there is no GlobalController.
    static Ref<TextAdjustmentManager> OfGame();
    /// Gives a text new words, and has it laid out for them.
    static void Write(engine::Text& text, std::string words, bool forced = false);

    void AdjustTexts() { onLanguageSwitched(true, true); }
    void UpdateText(engine::Text* text, bool forced, bool replaceCurrentLineBreaks) {
        onTextUpdated(text, forced, replaceCurrentLineBreaks);
    }

    /// Lays the text out as in `original`, except for what `adjustment` overwrites. `adjustment` may be null.
    static void AdjustText(engine::Text& text, const TextAdjustmentData* adjustment, const TextAdjustmentData& original,
                           const engine::ContentSizeFitter* contentSizeFitter = nullptr, NorviContentSizeFitter* hgContentFitter = nullptr);
    /// Breaks lines by counting characters. A text that has line feeds already stays as it is.
    static void UpdateLinebreakText(engine::Text& text, const TextAdjustmentData& adjustment);
    /// Returns the first SizeDelta that is wider than 0, going up from the child's parent. Returns zero if there is none.
    static Vec2 GetParentSize(const SceneObject& child);
};

} // namespace Vask
