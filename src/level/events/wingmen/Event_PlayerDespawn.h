#pragma once

#include "database/events/EventData_Stage.h"
#include "engine/base/BlockCount.h"
#include "engine/base/Bounds.h"
#include "level/timeline/LevelEvent.h"

#include <vector>

namespace Vask {

class IHasMotion;
class Wingman;

/// The players' flight leaves the view, with all that goes along. Then the level is won.
class Event_PlayerDespawn : public LevelEventOf<EventData_PlayerDespawn> {
public:
    void UpdateMe() override;

protected:
    void Begin() override;

private:
    void FlyOut(IHasMotion& unit) const;
    /// The level sends the players out once more, and they fight as before.
    void Return();
    static bool IsLeaving(const Wingman& wingman);
    bool IsInside(const Ref<Wingman>& wingman) const;
    bool IsAnybodyInside() const;

    engine::Bounds areaToLeave;
    Vec2 target;
    std::vector<Ref<Wingman>> goodGuys;
    std::vector<Ref<IHasMotion>> toMoveOut;
    engine::Blocks taken;           // until they fight again
};

} // namespace Vask
