#pragma once

namespace engine {

/// Finishes the loads that were asked for in earlier frames.
class Loading {
public:
    /// Called once a frame. Opens the scenes that are ready, whose objects get OnCreate, and unloads those given to
    /// `Scenes::UnloadAsync`.
    static void Finish();

    /// If set, what a scene needs is read over several frames, so that the loading screen keeps moving for a player. Otherwise
    /// every load ends in the frame after it began, so that two runs are equal.
    static void SetSpread(bool isSpread);
    static bool IsSpread();
};

} // namespace engine
