#pragma once

#include "story/text/TextAdjustmentManager.h"

#include <optional>
#include <vector>

namespace Vask {

/// Gives the text on its object another layout in some languages.
class TextLanguageAdjuster : public Component {
public:
    using TextAdjustmentData = TextAdjustmentManager::TextAdjustmentData;

    std::optional<TextAdjustmentData> defaultAdjustmentData;    // for all other languages; if content gives none, the text's own
    std::vector<TextAdjustmentData> textAdjustmentData;

    void AdjustText(bool forced, bool replaceCurrentLineBreaks);
    void UpdateAdjustText(engine::Text* updatedComponent, bool forced, bool replaceCurrentLineBreaks);

    /// Returns the layout for the player's language, or null if the text has none for it.
    const TextAdjustmentData* GetAdjustmentDataByLanguage() const;
    const TextAdjustmentData* GetAdjustmentData(Languages language) const;
    /// Returns the layout that a text has now.
    static TextAdjustmentData SetAdjustmentData(const engine::Text& text);

    // For those who edit content.
    void ResetText() { PreviewText(nullptr); }
    void PreviewText(const TextAdjustmentData* adjustmentData);

    void OnCreate() override;
    void OnFirstTick() override { Register(); }

private:
    void Register();

    Ref<engine::Text> textComponent;
    std::string lastText;
};

} // namespace Vask
