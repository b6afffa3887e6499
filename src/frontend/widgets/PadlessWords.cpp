/*
 * Picks the label's text key by whether a pad is connected, and sets the label only when the key
 * changes.
 */
#include "frontend/widgets/PadlessWords.h"

#include "engine/input/Pad.h"
#include "engine/object/Fields.h"
#include "story/text/NorviLocalize.h"

namespace Vask {

FIELDS(PadlessWords, Component, makroName)

void PadlessWords::Tick() {
    if (!label) {
        label = object->Get<NorviLocalize>();
        // Has to be kept before the first swap overwrites it.
        wordsWithPad = label->makroName;
    }
    const TextKey& wanted = engine::Pad::All().empty() ? makroName : wordsWithPad;
    if (label->makroName == wanted) return;
    label->makroName = wanted;
    label->SetMakro();
}

} // namespace Vask
