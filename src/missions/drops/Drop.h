#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

class ColliderHandler;
class Wingman;

/// Something that a destroyed enemy has left behind.
class Drop : public Component {
public:
    Ref<ColliderHandler> colliderHandler;

    bool IsReadyToBeCollected() const { return true; }
    /// It flies there from where it is, and grows. Times are seconds.
    void Emit(Vec3 /*emissionTarget*/, float /*emissionDuration*/, float /*resizeDuration*/, Vec3 /*emissionInitialScale*/,
              float /*emissionHighlightFactor*/, float /*rebounceFactor*/, bool /*manuallyEnableCollecability*/) {}
    /// It flies to this one.
    void CollectPreparation(Wingman* /*collector*/) {}
};

/// With aircraft, blueprints and coins inside.
class DropQualityCrate : public Drop {};

} // namespace Vask
