#pragma once

#include "engine/base/BlockCount.h"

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

    /// Most loads wait for many frames. While the returned block is held, the game runs further frames between two pictures, in
    /// which no time passes, so that a player waits less.
    static Block Hurry();
    static bool IsHurried();
};

} // namespace engine
