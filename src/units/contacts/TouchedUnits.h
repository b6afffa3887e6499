#pragma once

#include "core/VaskUtil.h"
#include "units/VaskModularUnit.h"

namespace Vask {

/// The units that something has touched in this frame, so that a unit with several colliders is hurt only once.
class TouchedUnits {
public:
    /// Returns false if the unit was added before in this frame.
    bool Add(const Ref<VaskModularUnit>& unit) {
        if (std::exchange(frame, engine::Time::frameCount) != engine::Time::frameCount) units.clear();
        return VaskUtil::AddUnique(units, unit);
    }

private:
    std::int64_t frame = -1;
    std::vector<Ref<VaskModularUnit>> units;
};

} // namespace Vask
