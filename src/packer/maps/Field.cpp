/*
 * Smooths fields, measures distances in them and makes repeating noise. Field's methods return new
 * fields and lean on At, which wraps rows and clamps columns, so that they may read beyond the
 * map. The noise is worked out afresh for each place from Chance, without stored tables of random
 * values. Octave gives one layer, which Cloudy and Ridged add up in different ways, while PlateAt
 * cuts the plane into cells around scattered points.
 */
#include "packer/maps/Field.h"

namespace packer {

Field Field::Blurred(float radius) const {
    // Two passes with a box of 2 * reach + 1 samples make a slope that reaches about 2 * reach to
    // each side. A radius of 0.6 at 20 samples per unit gives a reach of 6 and a box of 13.
    const int reach = std::max(1, int(std::lround(radius * perUnit / 2)));
    const float part = 1.0f / float(2 * reach + 1);
    Field result = *this, across = *this;
    for (int pass = 0; pass < 2; ++pass) {
        for (int y = 0; y < height; ++y) {
            float sum = 0;
            // Starts one sample short of a full box, since the loop below adds the entering sample
            // before it writes and takes the leaving one off after.
            for (int x = -reach; x < reach; ++x) sum += result.At(x, y);
            for (int x = 0; x < width; ++x) {
                sum += result.At(x + reach, y);
                across.At(x, y) = sum * part;
                sum -= result.At(x - reach, y);
            }
        }
        // One running sum for each column, so the work goes row by row through memory. Doubles
        // keep rounding errors from piling up over many rows.
        std::vector<double> sums(width);
        for (int y = -reach; y < reach; ++y)
            for (int x = 0; x < width; ++x) sums[x] += across.At(x, y);
        for (int y = 0; y < height; ++y) {
            const float *entering = &across.At(0, y + reach), *leaving = &across.At(0, y - reach);
            float* row = &result.At(0, y);
            for (int x = 0; x < width; ++x) {
                row[x] = float(sums[x] + entering[x]) * part;
                sums[x] += entering[x] - leaving[x];
            }
        }
    }
    return result;
}

// First finds the distances of the samples right beside a change of sign. Two sweeps over all rows, one upwards and one
// downwards, work out the other distances from these. Each sweep goes further than once around the map, because the map
// repeats.
Field Field::DistanceToZero() const {
    constexpr float farthest = 6;
    const float step = 1 / perUnit, diagonal = step * 1.414f;
    Field distance = *this;
    Each([&](int x, int y, Vec2) {
        const float own = At(x, y);
        const auto differs = [&](int right, int up) { return (At(x + right, y + up) < 0) != (own < 0); };
        const bool isBeside = differs(1, 0) || differs(-1, 0) || differs(0, 1) || differs(0, -1);
        // The value divided by its slope estimates how far away zero is: 0.3 at a slope of 6 gives
        // 0.05 units. It cannot be more than one step, as the neighbour has the other sign.
        distance.At(x, y) = isBeside ? std::min(step, std::abs(own) / (glm::length(SlopeAt(x, y)) + 1e-6f)) : farthest;
    });
    for (int way : {1, -1}) {
        // The extra rows carry distances across the seam, as far as the 6 units that count.
        for (int row = 0; row < height + int(farthest * perUnit); ++row) {
            float* own = &distance.At(0, row * way);
            const float* before = &distance.At(0, (row - 1) * way);
            for (int x = way > 0 ? 0 : width - 1; x >= 0 && x < width; x += way) {
                const int left = std::max(x - 1, 0), right = std::min(x + 1, width - 1);
                own[x] = std::min({own[x], own[way > 0 ? left : right] + step, before[x] + step, std::min(before[left], before[right]) + diagonal});
            }
        }
    }
    // The sweeps take the least of several distances and so need them without a sign. It is put
    // back from the original values here.
    for (std::size_t i = 0; i < values.size(); ++i)
        if (values[i] < 0) distance.values[i] = -distance.values[i];
    return distance;
}

float Noise::Octave(Vec2 place, int octave) const {
    // The sines of 16 directions. A direction's cosine stands four entries after its sine.
    static constexpr float turns[20] = {0.2f, 0.56f, 0.83f, 0.98f, 0.98f, 0.83f, 0.56f, 0.2f, -0.2f, -0.56f,
                                        -0.83f, -0.98f, -0.98f, -0.83f, -0.56f, -0.2f, 0.2f, 0.56f, 0.83f, 0.98f};
    const int count = cells << octave;
    // The shift by octave keeps the lattices of the layers from lining up. Adding `count` moves x
    // by a whole period, which changes nothing but keeps indices from going negative within one
    // period left of 0.
    place = place * (perUnit * float(1 << octave)) + Vec2(0.37f, 0.61f) * float(octave) + Vec2(float(count), 0);
    const int x = Floor(place.x), y = Floor(place.y);
    const Vec2 inside = place - Vec2(x, y), blend = inside * inside * inside * (inside * (inside * 6.0f - 15.0f) + 10.0f);
    const int left = Wrap(x - count < 0 ? x : x - count, count), bottom = Wrap(y, count);
    const auto corner = [&](int right, int up) {
        // The corner after the last one is the first again, which makes the noise repeat. Chance
        // stays below 1, so `turn` is 15 at most and `turn + 4` fits the table.
        const int turn = int(Chance(left + right == count ? 0 : left + right, bottom + up == count ? 0 : bottom + up, seed + octave) * 16);
        return turns[turn] * (inside.x - float(right)) + turns[turn + 4] * (inside.y - float(up));
    };
    using engine::LerpUnclamped;
    return 1.6f * LerpUnclamped(LerpUnclamped(corner(0, 0), corner(1, 0), blend.x), LerpUnclamped(corner(0, 1), corner(1, 1), blend.x), blend.y);
}

float Noise::Cloudy(Vec2 place, int octaves, float gain) const {
    float sum = 0, strength = 1;
    for (int octave = 0; octave < octaves; ++octave, strength *= gain) sum += Octave(place, octave) * strength;
    return sum;
}

float Noise::Ridged(Vec2 place, int octaves) const {
    float sum = 0, strength = 0.6f, rugged = 1;
    for (int octave = 0; octave < octaves; ++octave, strength *= 0.46f) {
        const float crest = std::max(0.0f, 1 - std::abs(Octave(place, octave)));
        sum += crest * crest * strength * rugged;
        // A crest of 1 keeps the next octave at full strength, a crest of 0 cuts it to 0.45, so
        // valleys stay smooth.
        rugged = std::min(1.0f, rugged * (0.45f + crest * 0.75f));
    }
    return sum;
}

Noise::Plate Noise::PlateAt(Vec2 place) const {
    place *= perUnit;
    Vec2 middles[9];        // of the nine plates around, measured from `place`
    int nearest = 0;
    float chance = 0;
    for (int i = 0; i < 9; ++i) {
        const int x = Floor(place.x) + i % 3 - 1, y = Floor(place.y) + i / 3 - 1, column = Wrap(x, cells), row = Wrap(y, cells);
        // The factor 0.9 keeps the middles of neighbouring cells at least 0.1 apart, so the vector
        // normalised below is never zero.
        middles[i] = Vec2(x, y) + Vec2(Chance(column, row, seed), Chance(column, row, seed + 1)) * 0.9f - place;
        if (glm::dot(middles[i], middles[i]) > glm::dot(middles[nearest], middles[nearest])) continue;
        nearest = i;
        chance = Chance(column, row, seed + 2);
    }
    float edge = 1;
    // The edge between two plates runs halfway between their middles. With middles at -0.2 and 0.6
    // along a line through `place`, the edge is 0.2 away.
    for (int i = 0; i < 9; ++i)
        if (i != nearest) edge = std::min(edge, glm::dot((middles[i] + middles[nearest]) * 0.5f, glm::normalize(middles[i] - middles[nearest])));
    return {edge / perUnit, chance};
}

} // namespace packer
