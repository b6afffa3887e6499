#pragma once

#include "core/ComponentTypes.h"

namespace Vask {

/// How much of the level is left.
class HUD_LevelProgress : public Component {
public:
    void Initialize() {}
};

} // namespace Vask
