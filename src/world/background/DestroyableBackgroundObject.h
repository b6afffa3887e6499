#pragma once

#include "units/contacts/SimpleCollidingObject.h"

namespace engine {
class Sprite;
class SpriteRenderer;
}

namespace Vask {

/// Lets players shoot a picture on the map to pieces. The object moves to the place in the battle where players
/// see its parent, the picture.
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
