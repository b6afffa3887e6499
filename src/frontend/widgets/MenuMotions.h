#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

// Small helpers for many screens. Their motions go on in a paused level.

/// White or invisible, to show or hide frames and signs.
inline Color WhiteIf(bool isSeen) { return {1, 1, 1, isSeen ? 1.0f : 0.0f}; }

/// From 0 up to 1 and down again, for ever.
class Pulse {
public:
    /// Call it once a frame. At a speed of 1 each way takes a second.
    float Step(float speed);
    void Restart() { timer = 0; }

private:
    float timer = 0;
};

/// Bumps the object: scales it half the way to `factor` times its size, and back. Start only one Pop at a time on an object.
Routine Pop(Ref<SceneObject> object, float factor, float seconds);
/// Changes the scale at a constant speed.
Routine Resize(Ref<SceneObject> object, Vec3 from, Vec3 to, float seconds);

} // namespace Vask
