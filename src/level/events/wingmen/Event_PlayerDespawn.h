#pragma once

#include "database/events/EventData_Stage.h"
#include "engine/base/BlockCount.h"
#include "engine/base/Bounds.h"
#include "level/timeline/LevelEvent.h"

#include <vector>

namespace Vask {

class IHasMotion;
class Wingman;

/// The squad flies out of the picture, with the drones that accompany it. Then the level is won, unless a later event brings the
/// squad back.
class Event_PlayerDespawn : public LevelEventOf<EventData_PlayerDespawn> {
public:
    void UpdateMe() override;

protected:
    void Begin() override;

private:
    void FlyOut(IHasMotion& unit) const;
    /// Lets the players steer, fire and dodge again when a later event, such as Event_PlayerSpawn, brings them back to fight.
    void Return();
    static bool IsLeaving(const Wingman& wingman);
    bool IsInside(const Ref<Wingman>& wingman) const;
    bool IsAnybodyInside() const;

    engine::Bounds areaToLeave;
    Vec2 target;
    std::vector<Ref<Wingman>> goodGuys;
    std::vector<Ref<IHasMotion>> toMoveOut;
    /// Until the players fight again, these keep the squad from steering, dodging and being hurt, and everybody from firing.
    engine::Blocks taken;
};

} // namespace Vask
