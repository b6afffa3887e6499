#pragma once

#include "core/types/ComponentTypes.h"

#include <vector>

namespace engine {
class Image;
}

namespace Vask {

/// Shows what the motors of every pad are told, for whoever has none to feel it with: a pair of bars for each slot.
class MotorMeter : public Component {
public:
    void OnCreate() override;
    void LateTick() override;

private:
    std::vector<Ref<engine::Image>> bars;       // left and right of the first slot, then of the second
};

} // namespace Vask
