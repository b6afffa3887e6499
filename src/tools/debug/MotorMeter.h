#pragma once

#include "core/types/ComponentTypes.h"

#include <vector>

namespace engine {
class Image;
}

namespace Vask {

/// Shows how strongly each pad is told to rumble: a bar for each of its two motors. With `--keyboard-pad`, no real pad is needed.
class MotorMeter : public Component {
public:
    void OnCreate() override;
    void LateTick() override;

private:
    std::vector<Ref<engine::Image>> bars;       // a left and a right one for each pad
};

} // namespace Vask
