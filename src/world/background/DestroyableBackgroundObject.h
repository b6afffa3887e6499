#pragma once

#include "units/contacts/SimpleCollidingObject.h"

namespace engine {
class Sprite;
class SpriteRenderer;
}

namespace Vask {

/// Lets players destroy a building, which is a sprite on the map. This object is a child of the sprite's object, but moves to the
/// place in the battle where players see the sprite, so that shots can hit it.
class DestroyableBackgroundObject : public SimpleCollidingObject {
public:
    Ref<engine::Sprite> defaultSprite, destroyedSprite;
    Ref<engine::SpriteRenderer> spriteRenderer;     // null: the parent's
    Ref<SceneObject> collapse;                      // dust and smoke, switched on as it breaks
    int medals = 0;                                 // dropped when it is destroyed

    /// Called once per level.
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
