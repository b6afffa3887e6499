#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

class WeakSpot;

/// A child of a weak spot, which marks the spot while it can be hurt, and lets it smoke when it is damaged.
class WeakSpotSigns : public Component {
public:
    Ref<SceneObject> mark;          // seen while shots can hurt the weak spot
    Ref<SceneObject> smoke;         // seen from half of its health until it is destroyed

    void Tick() override;

private:
    Ref<WeakSpot> spot;
};

} // namespace Vask
