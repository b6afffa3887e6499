/*
 * Moves an object at a steady 0.1 units a frame and checks what the tracker's history says about
 * its direction, speed and earlier places.
 */
#include "core/time/VaskTime.h"
#include "support/SceneTest.h"
#include "wingmen/DirectionTracker.h"

using namespace Vask;

using DirectionTrackerTest = SceneTest;

// The object stands still in the first frame, then flies to the right at 6 units a second.
TEST_F(DirectionTrackerTest, OthersLearnWhereAnObjectWasAndWhereItGoes) {
    Make<VaskTime>();
    auto* tracker = Make<DirectionTracker>();
    const auto fly = [&](int frames) {
        for (int i = 0; i < frames; ++i) {
            tracker->object->SetPosition(tracker->object->Position() + Vec3(0.1f, 0, 0));
            Step();
        }
    };
    Step();
    // Without movement the direction has to be zero, not the result of normalizing a zero vector.
    EXPECT_EQ(tracker->GetAverageDirection(5), Vec2(0));
    EXPECT_FALSE(tracker->HasMoved(Vec2(0), 0.01f));

    fly(180);
    const float now = tracker->object->Position().x;
    EXPECT_NEAR(tracker->GetAverageMovementVector(10).x, 6, 0.5f);
    EXPECT_EQ(tracker->GetAverageDirection(0), Vec2(1, 0));
    EXPECT_EQ(tracker->AverageDirection(100), tracker->AverageDirection(40));
    // The ten latest frames lie 0 to 0.9 behind, so the oldest three average (0.9 + 0.8 + 0.7) / 3
    // = 0.8.
    EXPECT_NEAR(tracker->GetInterpolatedPosition(3).x, now - 0.8f, 0.01f) << "the oldest three of ten frames";
    // Start and end are shares of a history of two seconds: 0 is its oldest moment and 1 is now,
    // so 0 to 1 averages to one second ago.
    const struct { float start, end, secondsAgo; } moments[] = {{0, 0, 2}, {0, 1, 1}, {1, 1, 0}};
    for (const auto& moment : moments)
        EXPECT_NEAR(tracker->GetInterpolatedPosition(moment.start, moment.end).x, now - 6 * moment.secondsAgo, 0.8f) << moment.secondsAgo;
}
