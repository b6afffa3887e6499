#pragma once

#include "core/ComponentTypes.h"

namespace Vask {

/// Where pilots talk during a level. So far they are silent.
class DialogueBox : public Component {
public:
    bool dialogueIsActive = false;

    void Initialize() {}
    void InterruptDialogue() {}
};

} // namespace Vask
