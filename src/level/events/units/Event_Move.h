#pragma once

#include "database/events/EventData_Units.h"
#include "level/timeline/LevelEvent.h"

#include <vector>

namespace Vask {

class Aircraft;
class AutopilotMotion;
class IHasMotion;

/// Flies a pilot, the leader, the boss, the mission's aircraft or the players' army of former enemies to a place: at once, in a
/// given time, or at its own speed. While the first player is moved like this, the other players follow, except with
/// `ignoreSlaves`.
class Event_Move : public LevelEventOf<EventData_Move, true> {
protected:
    void Begin() override;
    void GiveBack() override;

private:
    IHasMotion* FindUnit() const;
    Vec2 FindTarget() const;
    bool MovesFirstPlayer() const;
    bool IsAwaited() const;
    Routine SetOffWithNextLife();
    void SetOff();
    void TakeOver();
    void HoldState(std::vector<Ref<Aircraft>> held);
    void PlayAircraftSound() const;

    Routine FlyInTime();
    Routine FlyAtOwnSpeed();
    bool IsGone() const;
    void Scale(float part) const;
    void Turn() const;
    void Stay() const;
    void Release();
    void End();

    Ref<IHasMotion> movedObj;
    Vec2 battleAreaTarget{0};
    std::shared_ptr<AutopilotMotion> autopilot;     // null once the flight is over
    engine::Curve scaleCurve;
    Vec3 startScale{1};
    Vec2 previousLocalPosition{0};
    std::vector<Ref<Aircraft>> inMotionEvent;
    bool enslavementHappend = false;
};

} // namespace Vask
