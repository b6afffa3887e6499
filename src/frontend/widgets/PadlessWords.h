#pragma once

#include "core/types/ComponentTypes.h"
#include "story/text/Language.h"

namespace Vask {

class NorviLocalize;

/// Gives the NorviLocalize beside it other words while no pad is there whose button they could name.
class PadlessWords : public Component {
public:
    TextKey makroName;

    void Tick() override;

private:
    Ref<NorviLocalize> label;
    TextKey wordsWithPad;
};

} // namespace Vask
