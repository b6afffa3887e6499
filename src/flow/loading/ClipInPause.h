#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// Loops the clip of the Animator on the same object by the menus' clock, because the game's stands still while a level loads.
/// The clip's events do not fire.
class ClipInPause : public Component {
public:
    void Tick() override;

private:
    float time = 0;         // seconds
};

} // namespace Vask
