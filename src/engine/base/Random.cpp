/*
 * Draws random numbers from a 64-bit state that `Next` moves on. The other methods build on
 * `Next`, so the order and number of their calls decide all later results. `Play` and `Looks` are
 * separate generators, so numbers taken from one don't shift the other.
 */
#include "engine/base/Random.h"

#include "engine/base/Static.h"

#include <algorithm>
#include <cmath>

namespace engine {

Random& Random::Play() {
    static Static<Random> play(Random(1));
    return *play;
}

Random& Random::Looks() {
    static Static<Random> looks(Random(2));
    return *looks;
}

void Random::Seed(uint64_t newSeed) {
    seed = newSeed;
    // Mixed, so that the first numbers of neighbouring seeds differ.
    newSeed = (newSeed ^ (newSeed >> 30)) * 0xBF58476D1CE4E5B9u;
    newSeed = (newSeed ^ (newSeed >> 27)) * 0x94D049BB133111EBu;
    state = newSeed ^ (newSeed >> 31);
    Next();
}

/// PCG32: a linear congruence whose high bits choose how the rest is mixed.
uint32_t Random::Next() {
    uint64_t old = state;
    state = old * 6364136223846793005u + 1442695040888963407u;
    uint32_t mixed = static_cast<uint32_t>(((old >> 18) ^ old) >> 27);
    uint32_t turn = static_cast<uint32_t>(old >> 59);
    // Rotates right by `turn`. The mask turns a left shift by 32, which is undefined, into one by
    // 0 when `turn` is 0.
    return mixed >> turn | mixed << (-turn & 31);
}

// A float holds these 24 bits exactly; dividing by 2^24 - 1 lets 1 come out.
float Random::Value() { return static_cast<float>(Next() >> 8) / 16777215.0f; }

float Random::Float(float low, float high) {
    auto [least, most] = std::minmax(low, high);
    return std::clamp(LerpUnclamped(low, high, Value()), least, most);
}

int Random::Int(int low, int high) {
    if (high <= low) return low;
    // Unsigned, so that the span from the lowest int to the highest doesn't overflow. For Int(0,
    // 6), a `Next` of 2^31 gives 2^31 * 6 >> 32 = 3.
    uint64_t range = static_cast<uint32_t>(high) - static_cast<uint32_t>(low);
    return static_cast<int>(static_cast<uint32_t>(low) + static_cast<uint32_t>(Next() * range >> 32));
}

Vec2 Random::InsideDisc() {
    for (;;) {
        float x = Float(-1, 1), y = Float(-1, 1);
        if (x * x + y * y <= 1) return {x, y};
    }
}

// Directions use square roots alone, because sine and cosine differ between machines.

Vec2 Random::OnCircle() {
    for (;;) {
        Vec2 point = InsideDisc();
        float square = point.x * point.x + point.y * point.y;
        // Points near the centre are drawn again, because dividing by a length near 0 is inexact
        // or impossible.
        if (square > 0.0001f) return point / std::sqrt(square);
    }
}

Vec3 Random::OnSphere() {
    Vec2 point = InsideDisc();
    float square = std::min(point.x * point.x + point.y * point.y, 1.0f);
    // The result has length 1, because 4s(1 - s) + (1 - 2s)^2 = 1 for a square s.
    float width = 2 * std::sqrt(1 - square);
    return {point.x * width, point.y * width, 1 - 2 * square};
}

}  // namespace engine
