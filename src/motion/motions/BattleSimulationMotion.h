#pragma once

#include "motion/motions/BasicFlightMotion.h"

#include <vector>

namespace Vask {

/// Flies a unit from place to place at given times. The unit stays at the last place.
class BattleSimulationMotion : public BasicFlightMotion {
public:
    /// x and y are fractions of the battle area's size, from its middle or, with `isRelative`, from where the unit is now. z
    /// tells how many seconds after the beginning the unit sets off for the place; for the first place it sets off at once.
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
