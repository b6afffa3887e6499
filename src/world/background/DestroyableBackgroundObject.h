#pragma once

#include "units/contacts/SimpleCollidingObject.h"

namespace engine {
class Sprite;
class SpriteRenderer;
}

namespace Vask {

/// Lets a picture on the map be shot to pieces. It hangs below that picture, and stands in the battle where it is seen.
class DestroyableBackgroundObject : public SimpleCollidingObject {
public:
    Ref<engine::Sprite> defaultSprite, destroyedSprite;
    Ref<engine::SpriteRenderer> spriteRenderer;     // none: that of its parent
    Ref<SceneObject> collapse;                      // dust and smoke, switched on as it breaks
    int medals = 0;                                 // that were in it

    /// Once a level.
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
