#pragma once

#include "units/contacts/SimpleCollidingObject.h"

namespace engine {
class Sprite;
class SpriteRenderer;
}

namespace Vask {

/// Lets players destroy a building, which is a sprite on the map. The map has coordinates of its own, so shots cannot hit the
/// sprite. They hit this object instead, which always moves to the place in the battle where players see the sprite.
class DestroyableBackgroundObject : public SimpleCollidingObject {
public:
    Ref<engine::Sprite> defaultSprite, destroyedSprite;
    Ref<engine::SpriteRenderer> spriteRenderer;     // null: the parent's
    Ref<SceneObject> collapse;                      // dust and smoke, switched on as it breaks
    int medals = 0;                                 // dropped when it is destroyed

    /// Called by LevelBackgroundManager when it has loaded the level's map.
    void SetupDestroyableObject();

    void Tick() override;
    void LateTick() override;
    void Movement() override {}
    void OnDeath(int forcedDeathType) override;

private:
    void SetTarget(bool value);

    bool isTarget = false;
};

} // namespace Vask
