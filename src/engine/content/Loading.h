#pragma once

namespace engine {

/// Loads that were asked for in earlier frames.
class Loading {
public:
    /// Called once a frame: what was asked for before this frame becomes visible, its OnCreates have run.
    static void Finish();

    /// With a player watching, what a scene needs is read over several frames, so that the loading screen keeps moving.
    /// Off, every load ends in the frame after it began, and two runs are equal.
    static void SetSpread(bool isSpread);
    static bool IsSpread();
};

} // namespace engine
