#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

// Small things that many screens share. What moves goes on in a paused level.

/// Frames and signs are hidden by their colour.
inline Color WhiteIf(bool isSeen) { return {1, 1, 1, isSeen ? 1.0f : 0.0f}; }

/// From 0 up to 1 and down again, for ever.
class Pulse {
public:
    /// Once a frame. At a speed of 1 each way takes a second.
    float Step(float speed);
    void Restart() { timer = 0; }

private:
    float timer = 0;
};

/// The object heads for `factor` times its size, turns back half way, and is as before. Start it only when none runs.
Routine Pop(Ref<SceneObject> object, float factor, float seconds);
/// From one scale to another, at one speed.
Routine Resize(Ref<SceneObject> object, Vec3 from, Vec3 to, float seconds);

} // namespace Vask
