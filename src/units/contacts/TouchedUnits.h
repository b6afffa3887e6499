#pragma once

#include "core/VaskUtil.h"
#include "units/VaskModularUnit.h"

namespace Vask {

/// Whom something has touched in this frame. A unit has a contact for each of its colliders, and is hurt once.
class TouchedUnits {
public:
    /// False for one that was there already.
    bool Add(const Ref<VaskModularUnit>& unit) {
        if (std::exchange(frame, engine::Time::frameCount) != engine::Time::frameCount) units.clear();
        return VaskUtil::AddUnique(units, unit);
    }

private:
    std::int64_t frame = -1;
    std::vector<Ref<VaskModularUnit>> units;
};

} // namespace Vask
