#pragma once

#include "core/types/EngineTypes.h"

namespace Vask {

/// Tells where a unit flies, and where its nose points. A unit's MotionHandler follows the first motion in its queue.
class BaseMotionBehaviour : public engine::Living {
public:
    bool reachedEnd = false;                    // the next motion in the queue may take over
    bool returnsGlobalPosition = false;         // GetPosition is in the world; otherwise it is relative to the unit's parent

    /// Advances the motion by a frame of the unit's time, before GetPosition and GetRotation are called.
    virtual void UpdateBaseMotion() = 0;
    virtual Vec3 GetPosition() = 0;
    /// Degrees about z; 0 is nose up.
    virtual float GetRotation() = 0;
    /// Called when this motion takes over because the one before it has ended or was removed, but not after
    /// MotionHandler::UnregisterAllBaseMotionOfType.
    virtual void Reset() {}
};

/// Sways a unit about the place where its base motion has put it. What it adds in a frame is taken off in the next.
class IRelativeMotionBehaviour : public engine::Living {
public:
    virtual void UpdateRelativeMotion() = 0;
    virtual Vec3 GetDeltaPosition() { return Vec3(0); }
    virtual Vec3 GetDeltaRotation() { return Vec3(0); }         // degrees
    virtual float GetDeltaScale() { return 1; }
    virtual void Reset() {}
};

} // namespace Vask
