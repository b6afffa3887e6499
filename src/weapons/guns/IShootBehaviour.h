#pragma once

#include <memory>

namespace engine {
class SceneObject;
}

namespace Vask {

/// Says when a unit wants to fire. The first one in its shooting handler's queue is asked once a frame.
class IShootBehaviour {
public:
    virtual ~IShootBehaviour() = default;
    virtual bool GetFireState() = 0;
    /// Makes the same behaviour for another unit, such as each aircraft of a formation. Null for a kind that cannot be copied.
    virtual std::shared_ptr<IShootBehaviour> MakeFor(engine::SceneObject& /*unit*/) const { return nullptr; }
};

} // namespace Vask
