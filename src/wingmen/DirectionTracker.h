#pragma once

#include "core/constants/Enemies.h"
#include "core/types/ComponentTypes.h"

#include <array>

namespace Vask {

/// Remembers where its object has been in the last two seconds, so that others can aim where it was or will be. The positions
/// are saved at intervals, as save points.
class DirectionTracker : public Component {
public:
    static constexpr int savePoints = GameConstants::Enemies::DIRECTION_STORAGE_SIZE;
    static constexpr int savedFrames = GameConstants::Enemies::FRAME_POSITION_STORAGE_SIZE;
    static constexpr float saveInterval = GameConstants::Enemies::TIME_WHEN_SAVING_DIRECTION;        // seconds

    /// Returns whether the reference position is farther than the tolerance from the last save point, in x or in y.
    bool HasMoved(Vec2 referencePosition, float tolerance) const;

    /// Returns the average step between the newest save points, in units.
    Vec2 AverageDirection(int savePointsCount) const;
    Vec2 GetAverageDirection(int savePointsCount) const;            // of length 1; zero if the object stands still
    Vec2 GetAverageMovementVector(int savePointsCount) const;       // units a second
    /// Returns the average position over the oldest `framesCount` of the last ten frames.
    Vec3 GetInterpolatedPosition(int framesCount) const;
    /// Returns where the object was halfway between two moments: 0 is the oldest save point, 1 the newest.
    Vec2 GetInterpolatedPosition(float interpolationStart, float interpolationEnd) const;

    void OnFirstTick() override;
    void Tick() override;

private:
    /// The last N values; index 0 is the oldest.
    template<class T, int N>
    class History {
    public:
        void Add(T value) {
            values[std::size_t(next)] = value;
            next = (next + 1) % N;
        }
        T operator[](int index) const { return values[std::size_t((next + index) % N)]; }

    private:
        std::array<T, N> values{};
        int next = 0;
    };

    History<Vec2, savePoints> previousDirection;        // steps between save points
    History<Vec2, savePoints> previousPosition;
    History<Vec3, savedFrames> positionForPreviousFrames;
    float directionSaveTimer = 0;
    Vec2 lastPosition{0};
};

} // namespace Vask
