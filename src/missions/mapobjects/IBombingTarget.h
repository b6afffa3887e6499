#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// What a DroppedBomb can hit. In every frame in which a player touches the target, it calls `StartDrop` of that player's bomb.
class IBombingTarget {
public:
    virtual ~IBombingTarget() = default;

    /// Returns the object to which the explosion is attached.
    virtual SceneObject* objectForExplosion() const = 0;
    /// Returns the object on which the bomb falls. For a target on the map, this is not its picture there, but the object that
    /// represents it in the battle.
    virtual SceneObject* objectForInteraction() const = 0;
    virtual void Hit(int hitValue) = 0;
    /// Whether the target is drawn on the map.
    virtual bool IsGroundUnit() const = 0;
};

} // namespace Vask
