#pragma once

#include "engine/base/Math.h"

#include <iterator>
#include <utility>

namespace engine {

/// A generator of our own, so that a seed gives the same game on every machine.
class Random {
public:
    explicit Random(uint64_t seed) { Seed(seed); }

    /// For everything that decides the course of the game. Taking one random number more or fewer changes
    /// all later ones, and so the game.
    static Random& Play();
    /// For what is only seen or heard.
    static Random& Looks();

    void Seed(uint64_t newSeed);
    /// The last seed. Used again, it gives the same game.
    uint64_t GetSeed() const { return seed; }

    /// 0..1, both possible.
    float Value();
    /// low..high, both possible.
    float Float(float low, float high);
    /// low..high-1; low if there is nothing between them.
    int Int(int low, int high);

    /// Anywhere in the disc of radius 1.
    Vec2 InsideDisc();
    /// Directions of length 1.
    Vec2 OnCircle();
    Vec3 OnSphere();

    template <class List>
    void Shuffle(List& list) {
        using std::swap;
        for (int i = static_cast<int>(std::size(list)) - 1; i > 0; --i) swap(list[i], list[Int(0, i + 1)]);
    }

private:
    uint32_t Next();

    uint64_t seed = 0;
    uint64_t state = 0;
};

}  // namespace engine
