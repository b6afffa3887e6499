#pragma once

#include "core/types/EngineTypes.h"

namespace Vask {

/// Says where a unit is to be and where it heads. Its motion handler follows the first one in the queue.
class BaseMotionBehaviour : public engine::Living {
public:
    bool reachedEnd = false;                    // the next one may take over
    bool returnsGlobalPosition = false;         // else a position below the unit's parent

    /// One frame of the unit's time. Then it is asked for what came out.
    virtual void UpdateBaseMotion() = 0;
    virtual Vec3 GetPosition() = 0;
    /// Degrees about z; 0 is nose up.
    virtual float GetRotation() = 0;
    /// It comes to its turn because another one has gone.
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
