#pragma once

#include "engine/base/Math.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace packer {

using engine::Vec2;
using engine::Vec3;

inline constexpr float mapHalfWidth = 22;       // units

/// 0 up to `from`, 1 from `to` on, and smooth between them; `to` may be the lesser.
inline float Ramp(float from, float to, float value) {
    const float part = engine::Clamp01((value - from) / (to - from));
    return part * part * (3 - 2 * part);
}

inline int Floor(float value) { return int(value) - (value < float(int(value))); }

/// Wraps any index into 0..count-1, also one below 0.
inline int Wrap(int index, int count) { return unsigned(index) < unsigned(count) ? index : (index % count + count) % count; }

/// Returns a random value of 0..1, always the same for the same numbers.
inline float Chance(int first, int second, int third) {
    std::uint32_t mixed = std::uint32_t(first) * 0x9E3779B1u ^ std::uint32_t(second) * 0x85EBCA77u ^ std::uint32_t(third) * 0xC2B2AE3Du;
    mixed = (mixed ^ mixed >> 15) * 0x2C1B3C6Du;
    mixed = (mixed ^ mixed >> 13) * 0x297A2D39u;
    return float(mixed >> 8) / 16777216.0f;
}

/// A number for every place of a map, on a grid of samples. It repeats upwards; beyond the sides, the values at the edge go on.
class Field {
public:
    Field() = default;
    Field(float mapHeight, int perUnit, float value = 0)
        : perUnit(float(perUnit)), width(int(2 * mapHalfWidth) * perUnit), height(int(mapHeight) * perUnit),
          values(std::size_t(width) * height, value) {}

    float perUnit = 1;              // samples
    int width = 0, height = 0;      // samples; rows from the bottom

    float& At(int x, int y) { return values[Index(x, y)]; }
    float At(int x, int y) const { return values[Index(x, y)]; }
    Vec2 PlaceOf(int x, int y) const { return {(float(x) + 0.5f) / perUnit - mapHalfWidth, (float(y) + 0.5f) / perUnit}; }
    /// Returns the value at any place, blended from the four samples around it.
    float operator()(Vec2 place) const {
        const float across = (place.x + mapHalfWidth) * perUnit - 0.5f, up = place.y * perUnit - 0.5f;
        const int x = Floor(across), y = Floor(up);
        const auto row = [&](int at) { return engine::LerpUnclamped(At(x, at), At(x + 1, at), across - float(x)); };
        return engine::LerpUnclamped(row(y), row(y + 1), up - float(y));
    }
    /// Returns how much the value rises for each unit to the right, and for each unit upwards.
    Vec2 SlopeAt(int x, int y) const { return Vec2(At(x + 1, y) - At(x - 1, y), At(x, y + 1) - At(x, y - 1)) * (perUnit / 2); }

    /// Calls `see(x, y, place)` for all samples.
    template<class See>
    void Each(const See& see) const {
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x) see(x, y, PlaceOf(x, y));
    }
    /// Calls `see(value, place)` for the samples in a box. Where the box reaches over the top or the bottom of the map, so does
    /// `place`, and `value` is the sample at the map's other end.
    template<class See>
    void Within(Vec2 low, Vec2 high, const See& see) {
        const int left = std::max(0, Floor((low.x + mapHalfWidth) * perUnit)), right = std::min(width - 1, Floor((high.x + mapHalfWidth) * perUnit));
        for (int y = Floor(low.y * perUnit); y <= Floor(high.y * perUnit); ++y)
            for (int x = left; x <= right; ++x) see(At(x, y), PlaceOf(x, y));
    }
    template<class Make>
    static Field Of(float mapHeight, int perUnit, const Make& make) {
        Field field(mapHeight, perUnit);
        field.Each([&](int x, int y, Vec2 place) { field.At(x, y) = make(place); });
        return field;
    }

    /// Returns a smoothed copy, in which an edge becomes a slope of about `radius` units to both sides.
    Field Blurred(float radius) const;
    /// Returns the distance to the nearest change of sign, 6 units at most. It is below 0 where the value is below 0.
    Field DistanceToZero() const;

private:
    std::size_t Index(int x, int y) const { return std::size_t(Wrap(y, height)) * width + std::clamp(x, 0, width - 1); }

    std::vector<float> values;
};

/// Smooth noise of about -1..1 with bumps of about `size`. It repeats after `period`, upwards and sideways.
class Noise {
public:
    Noise(float period, float size, int seed) : cells(std::max(1, int(std::lround(period / size)))), perUnit(float(cells) / period), seed(seed) {}

    /// Returns the sum of several octaves. Each is half as large as the one before, and `gain` times as strong.
    float Cloudy(Vec2 place, int octaves, float gain = 0.5f) const;
    /// Returns about 0..1: sharp crests with spurs, and smooth valleys.
    float Ridged(Vec2 place, int octaves) const;

    /// One of the plates that the noise can cut the ground into, like dry mud.
    struct Plate {
        float edge;         // units to the plate's nearest edge
        float chance;       // 0..1, the same on the whole plate
    };
    Plate PlateAt(Vec2 place) const;

private:
    float Octave(Vec2 place, int octave) const;

    int cells;
    float perUnit;
    int seed;
};

} // namespace packer
