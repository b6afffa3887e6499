#pragma once

#include "core/ComponentTypes.h"

namespace Vask {

/// Where pilots talk during a level.
class DialogueBox : public Component {
public:
    void Initialize() {}
};

} // namespace Vask
