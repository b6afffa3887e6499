#pragma once

#include "core/Singleton.h"
#include "engine/base/BlockCount.h"

namespace Vask {

class PlayerInput;

/// The pilots in a level and what they have learned.
class PilotSystem : public Singleton<PilotSystem> {
public:
    bool dashEnabled = false;           // players may dash in this level

    void Initialize() {}

    /// A player wants to dash to where they steer; their aircraft does it at once if it may.
    void DashAttempt(PlayerInput* /*input*/, Vec2 /*currentInput*/) {}
    /// Their dash is over.
    void ResetDashSignal(PlayerInput* /*input*/) {}

    engine::BlockCount enemiesFromSouth;        // every formation that comes from below holds a block
    bool thereAreEnemiesComingFromSouth() const { return enemiesFromSouth.Blocked(); }
};

} // namespace Vask
