#pragma once

#include <memory>

namespace engine {
class SceneObject;
}

namespace Vask {

/// Decides when a unit wants to fire. Once a frame the unit's shooting handler asks the first behaviour in its queue.
class IShootBehaviour {
public:
    virtual ~IShootBehaviour() = default;
    virtual bool GetFireState() = 0;
    /// Makes the same behaviour for another unit, such as each aircraft of a formation. Returns null if it cannot be copied.
    virtual std::shared_ptr<IShootBehaviour> MakeFor(engine::SceneObject& /*unit*/) const { return nullptr; }
};

} // namespace Vask
