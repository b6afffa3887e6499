#pragma once

#include "core/types/ComponentTypes.h"
#include "database/levels/FlightPathData.h"
#include "motion/motions/BasicFlightMotion.h"

#include <memory>

namespace Vask {

/// Flies a unit along a designed flight path, with its loops, pauses and jumps, and straight on after its end.
class FollowSplineMotion : public BasicFlightMotion {
public:
    using FlightData = std::shared_ptr<const std::vector<FlightPoint>>;
    using SpeedTable = std::shared_ptr<const std::vector<Vec2>>;

    struct Options {
        bool isRelativeMotion = false;          // the path begins where the unit is
        bool slowTurn = false;                  // the nose needs time to follow the path
        Vec2 offset{0};                         // shifts the whole path
        bool resetAfterSkip = false;            // stops while a cutscene is skipped, and begins anew afterwards
        float skipResetStartTime = -1;          // seconds into the path at which the unit begins after a skip; -1: at its start
    };

    FollowSplineMotion(IHasMotion* movingObject, FACING facing, float facingAngle, FlightData flightData, const Options& options);
    /// Takes facing and speeds from the record.
    FollowSplineMotion(IHasMotion* movingObject, const SpawnUnitData& spawnUnitData, FlightData flightData, const Options& options);

    /// Returns a copy for another unit, at the same point of the path.
    std::shared_ptr<FollowSplineMotion> CopyCurrent(IHasMotion* newMovingObject, Vec2 newOffset) const;
    /// Begins the path at its second point, from wherever the unit is.
    void ResetButWithoutSpawnPosition();

    /// Each entry is a duration in seconds, and the speed factor at its end. The last factor stays. 0 stops the unit at once.
    void SetSpeedOverTime(SpeedTable table, float currentFactor = 1);
    /// While stops are ignored, the unit flies on slowly at a factor of 0. Each call with true needs one with false to undo it.
    void IgnoreStops(bool ignore);
    bool MovementIsStopped() const { return speedOverTimeStop && stopsIgnored == 0; }

    void UpdateBaseMotion() override;
    float GetRotation() override;
    /// Returns where the nose points while the unit jumps.
    float GetJumpRotation();

private:
    const FlightPoint& CurrentPoint() const;
    bool IsFlyingLoop() const;
    bool IsHeldBySkip();
    void ResetToStartAfterSkip();
    static Routine ResetAfterDelay(Ref<FollowSplineMotion> motion);
    void BeginAnew();

    void UpdateSpeedOverTime(float step);
    float WaitAtPoint(float step);
    void Advance(float step);
    bool Jump();
    Vec2 GetNextPosition(Vec2 position, float distance);
    Vec2 MoveOnSegment(Vec2 position, float& distance);
    void ArriveAt(int nextPoint);

    FlightData flightData;
    Options options;
    Vec2 positionOffset;                        // from the path to the unit
    bool initialisationDone = false;            // the start of a relative path is known

    std::size_t currentPointIndex = 0;          // the point that the unit has reached last
    std::size_t pathIndex = 1;                  // the sample that the unit has passed last
    std::vector<int> currentLoopCount;          // loops flown, by point
    float stayAtPointTimer = 0;                 // seconds paused
    Vec2 finalDirection{0};

    SpeedTable speedOverTime;
    std::size_t speedOverTimePointer = 0;
    float speedOverTimeTimer = 0;
    float speedOverTimeFactorCurrent = 1;
    bool speedOverTimeStop = false;
    int stopsIgnored = 0;

    bool skipRegistrationDone = false;
    bool skippingActive = false;
    Vec2 splineStartPosition;
};

} // namespace Vask
