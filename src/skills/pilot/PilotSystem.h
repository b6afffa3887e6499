#pragma once

#include "core/Singleton.h"
#include "engine/base/BlockCount.h"
#include "engine/base/Static.h"

namespace Vask {

class Pilot;
class PlayerInput;
class Wingman;
enum class WINGMAN_NAME : std::int32_t;

/// The pilots in a level and what they have learned.
class PilotSystem : public Singleton<PilotSystem> {
public:
    // What skills make of computer pilots when they join the formation.
    static inline engine::Static<float> healthModifier = 1.0f;
    static inline engine::Static<float> damageModifier = 1.0f;

    bool dashEnabled = false;           // players may dash in this level

    void Initialize() {}

    /// Who flies this aircraft; null for who has learned nothing.
    Pilot* RegisterPilot(Wingman* /*wingman*/) { return nullptr; }
    Pilot* GetPilot(WINGMAN_NAME /*name*/) const { return nullptr; }
    /// Whether players can dash because of this one.
    bool IsDashEnabler(const Wingman* /*wingman*/) const { return false; }
    void SignalDashEnablerDeath() {}

    /// A player wants to dash to where they steer; their aircraft does it at once if it may.
    void DashAttempt(PlayerInput* /*input*/, Vec2 /*currentInput*/) {}
    /// Their dash is over.
    void ResetDashSignal(PlayerInput* /*input*/) {}

    engine::BlockCount enemiesFromSouth;        // every formation that comes from below holds a block
    bool thereAreEnemiesComingFromSouth() const { return enemiesFromSouth.Blocked(); }
};

} // namespace Vask
