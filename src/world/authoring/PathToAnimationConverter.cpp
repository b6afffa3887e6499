/*
 * Turns a flight path into animation tracks for one object in a clip. The path is fitted to the
 * altitude, sampled into places with times, given a rotation and then a tilt, and thinned out into
 * curves. Turn has to run before Tilt, which works from the change in rotation. If the speed is
 * zero or the path yields fewer than two samples, the clip stays as it was.
 */
#include "world/authoring/PathToAnimationConverter.h"

#include "engine/animation/AnimationClip.h"
#include "engine/object/Fields.h"
#include "motion/formations/FormationPreloader.h"

#include <algorithm>
#include <cmath>

namespace Vask {

FIELDS(PathToAnimationConverter, Component, toMove, timeOffset, altitude, speed, flightPathID, flightVariantID)

namespace {

struct PathSample {
    float x, y, time;
    float rotation = 0, tilt = 0;       // degrees
};

// Returns places along the path with their times, or an empty list if a flight point lacks the curve to its next point.
std::vector<PathSample> SamplePath(const std::vector<FlightPoint>& points, float speed, float time) {
    constexpr int mostPoints = 6666;    // flight points after which a loop ends, in case it never comes back to its start
    std::vector<PathSample> samples;
    bool isWhole = true;
    const auto append = [&](const std::vector<Vec2>& places, const std::vector<float>& distances) {
        // Once one curve is missing or has too few distances, this stays false and nothing more is
        // added.
        isWhole &= !places.empty() && distances.size() >= places.size();
        // Each distance is the step to that place, so 5 units at speed 2 add 2.5 to the time. The
        // absolute value keeps time from running backwards at a negative speed.
        for (std::size_t i = 0; isWhole && i < places.size(); ++i)
            samples.push_back({places[i].x, places[i].y, time += std::abs(distances[i] / speed)});
    };
    // A negative index becomes a huge one and gives null, which is how a path or loop ends.
    const auto at = [&](int index) { return std::size_t(index) < points.size() ? &points[std::size_t(index)] : nullptr; };
    const FlightPoint* point = at(0);
    // Counting the passed points stops a path whose points lead back to each other.
    for (std::size_t passed = 0; point && at(point->nextPathPointIndex) && passed < points.size(); ++passed) {
        // With a loop from A over B and C, each round adds A's loop curve, then the curves of B
        // and C. The path to A's next point follows after the last round.
        for (int loop = 0; loop < point->totalLoopCount; ++loop) {
            append(point->toNextLoopPoint, point->toNextLoopPointDistance);
            const FlightPoint* inLoop = at(point->nextLoopPointIndex);
            for (int count = 0; inLoop && inLoop != point && count < mostPoints; ++count, inLoop = at(inLoop->nextPathPointIndex))
                append(inLoop->toNextPathPoint, inLoop->toNextPathPointDistance);
        }
        append(point->toNextPathPoint, point->toNextPathPointDistance);
        point = at(point->nextPathPointIndex);
    }
    return isWhole ? samples : std::vector<PathSample>();
}

void Turn(std::vector<PathSample>& samples, std::optional<float> fixedAngle) {
    // Ten full turns, so the start does not alter the direction. Adding the shortest difference
    // each time avoids jumps: from 170 to -170 degrees, the heading grows by 20 to 190 and does
    // not swing back by 340.
    float heading = -3600;
    for (std::size_t i = 0; i < samples.size(); ++i) {
        if (i + 1 < samples.size()) {
            const float direction = std::atan2(samples[i + 1].y - samples[i].y, samples[i + 1].x - samples[i].x) * engine::DegreesPerRadian;
            heading += engine::DeltaAngle(heading, direction);
        }
        // A direction straight up is 90 degrees and gives no rotation, apart from full turns. The
        // last sample has no successor and keeps the heading before it.
        samples[i].rotation = fixedAngle.value_or(heading - 90);
    }
}

void Tilt(std::vector<PathSample>& samples) {
    constexpr float steepest = 30;
    float wanted = 0;
    for (std::size_t i = 0; i < samples.size(); ++i) {
        if (i + 1 < samples.size()) {
            const PathSample &from = samples[i], &to = samples[i + 1];
            // Samples at the same time would divide by zero. A fixed angle makes all rotations
            // equal, so the tilt stays 0.
            const float turning = to.time == from.time ? 0 : (to.rotation - from.rotation) / (to.time - from.time);
            // A turn of 6 degrees in 0.1 gives 60 and is cut to 30. On the way down the sign is
            // reversed.
            wanted = std::clamp(to.y >= from.y ? turning : -turning, -steepest, steepest);
        }
        // The tilt changes by at most 1 degree per sample, so going from 0 to 30 takes 30 samples.
        samples[i].tilt = i == 0 ? wanted : engine::MoveTowards(samples[i - 1].tilt, wanted, 1);
    }
}

// Makes a curve from every hundredth sample. Each value gets the time of the sample a hundred places before it, so the object
// flies a little ahead of a formation on the same path.
engine::Curve CurveOf(const std::vector<PathSample>& samples, float PathSample::*value) {
    constexpr std::size_t stride = 100;
    std::vector<engine::CurveKey> keys;
    // With 250 samples, keys come from samples 0, 100 and 200, at time 0 and the times of samples
    // 0 and 100. The samples after 200 get no key.
    for (std::size_t i = 0; i < samples.size(); i += stride) keys.push_back({i == 0 ? 0 : samples[i - stride].time, samples[i].*value});
    return engine::Curve(std::move(keys));
}

} // namespace

void PathToAnimationConverter::AppendToAnimation(std::string_view objectPath, engine::AnimationClip& clip, std::vector<FlightPoint> flightPoint,
                                                 const ALTITUDE& altitude, float baseSpeed, std::optional<float> eulerAngle, float timeOffset) {
    if (baseSpeed == 0) return;
    // Works on this method's own copy of the points, so the caller's path is not changed.
    FormationPreloader::AdjustSplineToAltitude(flightPoint, &altitude);
    std::vector<PathSample> samples = SamplePath(flightPoint, altitude.scaleFactor * baseSpeed, timeOffset);
    if (samples.size() < 2) return;
    Turn(samples, eulerAngle);
    Tilt(samples);

    using Track = engine::ClipTrack;
    const auto set = [&](Track::Target target, std::vector<Track::Channel> channels) {
        // An older track for the same object and target is replaced, so repeated calls do not pile
        // up tracks. Tracks of other objects stay.
        std::erase_if(clip.tracks.list, [&](const Track& old) { return old.object == objectPath && old.target == target; });
        // The clip only grows, since other tracks may be longer. The channels have to be read
        // here, before they are moved into the track.
        clip.length = std::max(clip.length, channels.front().curve.Duration());
        Track& track = clip.tracks.list.emplace_back();
        track.object = objectPath;
        track.target = target;
        track.channels = std::move(channels);
    };
    set(Track::Target::Position, {{0, CurveOf(samples, &PathSample::x)}, {1, CurveOf(samples, &PathSample::y)}});
    set(Track::Target::Angles, {{2, CurveOf(samples, &PathSample::rotation)}, {1, CurveOf(samples, &PathSample::tilt)}});
    clip.OnAfterDeserialize();
}

} // namespace Vask
