#pragma once

#include "core/Singleton.h"

namespace Vask {

/// Finds out who touches whom.
class CollisionSystem : public Singleton<CollisionSystem> {
public:
    /// Once a level.
    void Initialize() {}
    /// After the battle area has moved.
    void MoveQuadrants() {}
};

} // namespace Vask
