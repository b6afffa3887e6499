#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

class WeakSpot;

/// Somewhere below a weak spot: shows where to shoot, and that it hurts.
class WeakSpotSigns : public Component {
public:
    Ref<SceneObject> mark;          // there while shots can harm it
    Ref<SceneObject> smoke;         // there from half of its health to its end

    void Tick() override;

private:
    Ref<WeakSpot> spot;
};

} // namespace Vask
