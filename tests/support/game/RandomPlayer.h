#pragma once

#include "engine/base/Random.h"

/// Presses anything anywhere: keys, fingers that tap or rest, pads that come and go. At times the window loses the focus.
class RandomPlayer {
public:
    explicit RandomPlayer(std::uint64_t seed) : chance(seed) {}

    engine::Random chance;

    /// Presses something for the next frame; often nothing.
    void Play();
    /// Lets go of everything, and gives the window its focus back.
    static void Rest();

private:
    void PressPad();
};
