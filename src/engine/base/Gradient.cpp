/*
 * Computes colours between keys. SetKeys sorts both lists once, so that Evaluate can find the
 * neighbours of a time by binary search, separately for colour and alpha.
 */
#include "engine/base/Gradient.h"

#include <algorithm>

namespace engine {

namespace {

// Keys with equal times keep their given order, which makes a hard step from the first to the last
// of them.
template <class Key>
void SortByTime(std::vector<Key>& keys) {
    std::stable_sort(keys.begin(), keys.end(), [](const Key& a, const Key& b) { return a.time < b.time; });
}

template <class Key, class Value>
Value At(const std::vector<Key>& keys, Value Key::*value, float time) {
    if (keys.empty()) return Key().*value;
    // The first key later than `time`, so the divisor below is above 0. Between keys at 0.2 and
    // 0.6, a time of 0.3 blends a quarter of the way.
    auto right = std::upper_bound(keys.begin(), keys.end(), time, [](float t, const Key& key) { return t < key.time; });
    if (right == keys.begin()) return (*right).*value;
    auto left = right - 1;
    if (right == keys.end()) return (*left).*value;
    return Lerp((*left).*value, (*right).*value, (time - left->time) / (right->time - left->time));
}

}  // namespace

Gradient::Gradient(Color from, Color to)
    : colorKeys{{from, 0}, {to, 1}}, alphaKeys{{from.a, 0}, {to.a, 1}} {}

Color Gradient::Evaluate(float time) const {
    return At(colorKeys, &ColorKey::color, time).WithAlpha(At(alphaKeys, &AlphaKey::alpha, time));
}

void Gradient::SetKeys(std::vector<ColorKey> colors, std::vector<AlphaKey> alphas) {
    colorKeys = std::move(colors);
    alphaKeys = std::move(alphas);
    SortByTime(colorKeys);
    SortByTime(alphaKeys);
}

}  // namespace engine
