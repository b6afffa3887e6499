#pragma once

#include "motion/motions/BasicFlightMotion.h"

#include <vector>

namespace Vask {

/// From place to place as a clock says. It stays at the last one.
class BattleSimulationMotion : public BasicFlightMotion {
public:
    /// x and y are parts of the battle area's size, from its middle or from where the unit is now; z is the second in which the
    /// unit sets off for the place. The first one counts at once.
    BattleSimulationMotion(IHasMotion* movingObject, std::vector<Vec3> targetPositionAndTime, bool isRelative);

    void UpdateBaseMotion() override;

private:
    std::vector<Vec3> targets;
    std::size_t currentTarget = 0;
    bool isRelative;
    Vec2 relativeStart;
    Vec2 currentSpeed{0};
    float timer = 0;
};

} // namespace Vask
