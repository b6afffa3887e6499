#pragma once

#include "core/types/ComponentTypes.h"
#include "story/text/Language.h"

namespace Vask {

class NorviLocalize;

/// While no pad is connected, replaces the text of the NorviLocalize on its object, which names a pad's button.
class PadlessWords : public Component {
public:
    TextKey makroName;      // the text without a pad

    void Tick() override;

private:
    Ref<NorviLocalize> label;
    TextKey wordsWithPad;
};

} // namespace Vask
