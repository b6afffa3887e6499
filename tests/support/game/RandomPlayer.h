#pragma once

#include "engine/base/Random.h"

/// Somebody who presses anything anywhere: keys, fingers that tap or rest, pads that come and go, and who looks away at
/// times.
class RandomPlayer {
public:
    explicit RandomPlayer(std::uint64_t seed) : chance(seed) {}

    engine::Random chance;

    /// What the next frame is to see; often nothing.
    void Play();
    /// Lets go of everything, and looks at the game.
    static void Rest();

private:
    void PressPad();
};
