#pragma once

#include "engine/base/Math.h"

#include <vector>

namespace engine {

/// A colour that changes over a time of 0..1. Colour and alpha have separate keys; before the first key and after the last one
/// the value stays the same.
class Gradient {
public:
    struct ColorKey {
        Color color;  // its alpha does not count
        float time = 0;
        bool operator==(const ColorKey&) const = default;
    };
    struct AlphaKey {
        float alpha = 1;
        float time = 0;
        bool operator==(const AlphaKey&) const = default;
    };

    /// White.
    Gradient() = default;
    Gradient(Color from, Color to);
    /// The keys may come in any order.
    Gradient(std::vector<ColorKey> colors, std::vector<AlphaKey> alphas) { SetKeys(std::move(colors), std::move(alphas)); }

    Color Evaluate(float time) const;

    const std::vector<ColorKey>& ColorKeys() const { return colorKeys; }
    const std::vector<AlphaKey>& AlphaKeys() const { return alphaKeys; }
    void SetKeys(std::vector<ColorKey> colors, std::vector<AlphaKey> alphas);

    bool operator==(const Gradient&) const = default;

private:
    std::vector<ColorKey> colorKeys;  // sorted by time
    std::vector<AlphaKey> alphaKeys;  // sorted by time
};

}  // namespace engine
