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
    /// The same for another unit, as formations give it to each of theirs. Null for a kind that cannot be given away.
    virtual std::shared_ptr<IShootBehaviour> MakeFor(engine::SceneObject& /*unit*/) const { return nullptr; }
};

} // namespace Vask
