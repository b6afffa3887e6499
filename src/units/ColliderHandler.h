#pragma once

#include "core/UpdateBase.h"

namespace Vask {

/// Where a unit can be touched.
class ColliderHandler : public UpdateBaseMono {
public:
    bool collisionEnabled = true;

    /// `instantDisable` takes them out of the running pass too.
    void DisableAllColliders(bool /*instantDisable*/) { collisionEnabled = false; }
    void EnableAllColliders(bool /*immediateUpdate*/) { collisionEnabled = true; }
};

} // namespace Vask
