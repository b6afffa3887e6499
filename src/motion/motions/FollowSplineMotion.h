#pragma once

#include "core/types/ComponentTypes.h"
#include "database/levels/FlightPathData.h"
#include "motion/motions/BasicFlightMotion.h"

#include <memory>

namespace Vask {

/// Flies a unit along a designed flight path, and straight on after its end. The path has points, joined by curves, which are
/// stored as lists of samples. At a point, a unit can pause, fly a loop several times, or jump: it vanishes, and appears at
/// another point.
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
    /// Takes the facing and the table for SetSpeedOverTime from the record.
    FollowSplineMotion(IHasMotion* movingObject, const SpawnUnitData& spawnUnitData, FlightData flightData, const Options& options);

    /// Returns a copy for another unit, at the same point of the path.
    std::shared_ptr<FollowSplineMotion> CopyCurrent(IHasMotion* newMovingObject, Vec2 newOffset) const;
    /// Begins the path at its second point, from wherever the unit is.
    void ResetButWithoutSpawnPosition();

    /// Each entry has a duration in seconds, and the speed factor that is reached at its end. The last factor stays. If an
    /// entry's factor is 0, the unit stops as soon as the entry begins.
    void SetSpeedOverTime(SpeedTable table, float currentFactor = 1);
    /// While stops are ignored, a unit with a speed factor of 0 flies on slowly. Each call with true needs one with false to
    /// undo it.
    void IgnoreStops(bool ignore);
    bool MovementIsStopped() const { return speedOverTimeStop && stopsIgnored == 0; }

    void UpdateBaseMotion() override;
    float GetRotation() override;
    /// Returns where the nose has to point when the unit appears after a jump.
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
    std::size_t pathIndex = 1;                  // the sample that the unit has passed last, on the curve to the next point
    std::vector<int> currentLoopCount;          // for each point, how often its loop has been flown
    float stayAtPointTimer = 0;                 // seconds of the pause that are over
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
