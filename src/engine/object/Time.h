#pragma once

#include <cstdint>

namespace engine {

/// The clock of the frame loop. Each frame adds `step`, however long it really took, so that two runs with the same input are
/// equal; see `Loading::Hurry` for frames that add nothing. Within a frame, only `timeScale` may change.
struct Time {
    static constexpr float step = 1.0f / 60.0f;

    static std::int64_t frameCount;
    static float deltaTime;            // scaled; exactly 0 while timeScale is 0
    static float unscaledDeltaTime;
    static double time;                // scaled seconds since the start
    static double realTime;            // unscaled seconds since the start

    /// Takes effect with the next frame's delta.
    static float timeScale;

    /// Begins a frame of `delta` unscaled seconds.
    static void Advance(float delta = step);
    static void Reset();
};

} // namespace engine
