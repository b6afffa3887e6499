#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// Armour over a weak spot: its object shrinks away while the spot can be hurt.
class WeakSpotLid : public Component {
public:
    Ref<SceneObject> covered;           // null for the weak spot above this object

    void Tick() override;
};

} // namespace Vask
