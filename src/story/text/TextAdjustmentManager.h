#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/object/Event.h"

namespace engine { class Text; }

namespace Vask {

/// Tells the texts that they may need another layout. `forced` lays out also what has not changed.
class TextAdjustmentManager : public Component {
public:
    engine::Event<bool, bool> onLanguageSwitched;               // forced, replaceCurrentLineBreaks
    engine::Event<engine::Text*, bool, bool> onTextUpdated;

    void AdjustTexts() { onLanguageSwitched(true, true); }
    void UpdateText(engine::Text* text, bool forced, bool replaceCurrentLineBreaks) {
        onTextUpdated(text, forced, replaceCurrentLineBreaks);
    }
};

} // namespace Vask
