#pragma once

#include "core/types/ComponentTypes.h"

#include <vector>

namespace Vask {

/// Lets a chain of parts trail after a target, each at its distance from the one before, like a short tail.
class SnakeMovement : public Component {
public:
    Ref<SceneObject> target;
    std::vector<Ref<SceneObject>> segmentTransform;     // the first one next to the target
    float headRadius = 1;                               // units from the target to the first

    void OnCreate() override;
    void OnActivated() override;
    void LateTick() override;

private:
    struct Link {
        Ref<SceneObject> transform;
        float radius;
        Vec3 startingLocalPosition;
        Vec2 place;                                     // in the world, where it was in the last frame
    };
    std::vector<Link> links;
};

} // namespace Vask
