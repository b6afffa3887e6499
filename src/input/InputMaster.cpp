#include "input/InputMaster.h"

#include <algorithm>

namespace Vask {

bool InputMaster::WentDown(std::initializer_list<engine::PadControl> buttons) {
    return std::ranges::any_of(engine::Pad::All(), [&](const engine::Pad* pad) {
        return std::ranges::any_of(buttons, [&](engine::PadControl button) { return pad->WentDown(button); });
    });
}

} // namespace Vask
