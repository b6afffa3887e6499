#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// Armour over a weak spot: its object shrinks away while the spot can be hurt.
class WeakSpotLid : public Component {
public:
    Ref<SceneObject> covered;           // the weak spot; null if it is a parent of this object

    void Tick() override;
};

} // namespace Vask
