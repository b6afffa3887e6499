#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// Loops the clip of the Animator beside it in the menus' time, without its events: the game's stands still while a level loads.
class ClipInPause : public Component {
public:
    void Tick() override;

private:
    float time = 0;         // seconds
};

} // namespace Vask
