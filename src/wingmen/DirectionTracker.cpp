/*
 * Samples the object's position into ring buffers and answers questions about its recent path.
 * Tick adds the position to the frame history in every call, and a save point with the step since
 * the last one whenever saveInterval has passed. The getters only read these buffers, so their
 * answers change no faster than Tick fills them.
 */
#include "wingmen/DirectionTracker.h"

#include "core/VaskMath.h"
#include "core/time/VaskTime.h"

namespace Vask {

FIELDS(DirectionTracker, Component)

void DirectionTracker::OnFirstTick() { lastPosition = Vec2(object->Position()); }

void DirectionTracker::Tick() {
    const Vec3 position = object->Position();
    directionSaveTimer += VaskTime::gameplayAndFX.deltaTime;
    if (directionSaveTimer >= saveInterval) {
        // The step needs the old lastPosition, so it is taken before that is overwritten.
        previousDirection.Add(Vec2(position) - lastPosition);
        previousPosition.Add(Vec2(position));
        lastPosition = Vec2(position);
        directionSaveTimer = 0;
    }
    positionForPreviousFrames.Add(position);
}

bool DirectionTracker::HasMoved(Vec2 referencePosition, float tolerance) const {
    const Vec2 way = glm::abs(referencePosition - lastPosition);
    return way.x > tolerance || way.y > tolerance;
}

Vec2 DirectionTracker::AverageDirection(int savePointsCount) const {
    const int count = VaskMath::Clamp(savePointsCount, 1, savePoints);
    Vec2 sum(0);
    // Reads the newest entries. Steps not yet recorded count as zero: with 2 of 4 recorded, the
    // average is half as long.
    for (int i = savePoints - count; i < savePoints; ++i) sum += previousDirection[i];
    return sum / float(count);
}

Vec2 DirectionTracker::GetAverageDirection(int savePointsCount) const {
    return VaskMath::Normalize(AverageDirection(savePointsCount));
}

Vec2 DirectionTracker::GetAverageMovementVector(int savePointsCount) const {
    return AverageDirection(savePointsCount) / saveInterval;
}

Vec3 DirectionTracker::GetInterpolatedPosition(int framesCount) const {
    const int count = VaskMath::Clamp(framesCount, 1, savedFrames);
    Vec3 sum(0);
    for (int i = 0; i < count; ++i) sum += positionForPreviousFrames[i];
    return sum / float(count);
}

Vec2 DirectionTracker::GetInterpolatedPosition(float interpolationStart, float interpolationEnd) const {
    const float start = engine::Clamp01(interpolationStart);
    const float end = std::max(engine::Clamp01(interpolationEnd), start);
    // With 10 save points, 0.4 and 0.8 would give 0.6 * 10, so index 6. Twice 1 would give 10,
    // which the cap below turns into the newest entry.
    const int index = int(engine::RoundHalfEven((start + (end - start) * 0.5f) * savePoints));
    return previousPosition[std::min(index, savePoints - 1)];
}

} // namespace Vask
