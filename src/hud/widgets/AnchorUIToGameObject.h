#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// Keeps a widget over something in the battle, or on the map, which is the ground that scrolls by below the battle.
class AnchorUIToGameObject : public Component {
public:
    Ref<SceneObject> anchor;
    Vec3 offset{0};                     // units of the world
    bool backgroundObject = false;      // the anchor lies on the map

    void LateTick() override;
};

} // namespace Vask
