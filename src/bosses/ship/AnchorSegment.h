#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// One link of a chain that swings link by link.
class AnchorSegment {
public:
    /// The link swings by `deltaAngle` degrees to each side, and from one side to the other in pi / `speed` seconds.
    AnchorSegment(SceneObject* link, float deltaAngle, float speed, bool left) : segment(link), deltaAngleMax(deltaAngle), swingSpeed(speed), swingLeft(left) {}

    bool finished = false;

    /// Returns true when the link has reached its side or, after EndSwing, hangs straight.
    bool Update(float deltaTime);
    void StartSwing() { finished = endSwing = false; }
    void EndSwing();
    void ChangeSwingDirection(bool left);
    void SetDeltaAngle(float newAngle) { deltaAngleMax = newAngle; }

private:
    Ref<SceneObject> segment;
    float deltaAngleMax, swingSpeed;
    float currentAngle = 0;
    bool swingLeft;
    bool endSwing = false;
};

} // namespace Vask
