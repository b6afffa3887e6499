#pragma once

#include "motion/BasicFlightMotion.h"

#include <string>

namespace Vask {

/// Circles a thing on the map, and hides while that is far out of view. It never ends.
class SpotCircleMotion : public BasicFlightMotion {
public:
    SpotCircleMotion(IHasMotion* movingObject, std::string mapTargetName, float radius);

    float currentAngle = 0;             // degrees

    void UpdateBaseMotion() override;
    float GetRotation() override { return currentAngle; }

private:
    std::string mapTargetName;
    float radius;
    Ref<engine::SceneObject> mapTarget;
};

} // namespace Vask
