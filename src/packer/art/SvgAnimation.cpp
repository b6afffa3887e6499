/*
 * Works out the text of an attribute at one moment of its animation. ValueAt rewrites hex colours
 * as decimal ones, splits the list into values, finds the two key times around the moment and
 * blends the texts that belong to them, number by number. Numbers and Blend step through a text in
 * the same way, trying to read a number at a position and moving one character on where there is
 * none, so that they agree on what counts as a number.
 */
#include "packer/art/SvgAnimation.h"

#include "engine/base/Text.h"

#include <algorithm>
#include <charconv>
#include <vector>

namespace packer {
namespace {

std::vector<std::string> Split(const std::string& text) {
    constexpr const char* space = " \n\r\t";
    std::vector<std::string> parts;
    std::size_t start = 0;
    while (start < text.size()) {
        const auto end = std::min(text.find(';', start), text.size());
        const auto first = text.find_first_not_of(space, start);
        // A part without any text has `first` at or behind `end` and is dropped: " a ; b;" gives
        // "a" and "b".
        if (first < end) parts.push_back(text.substr(first, text.find_last_not_of(space, end - 1) + 1 - first));
        start = end + 1;
    }
    return parts;
}

/// Rewrites #rrggbb as rgb(r, g, b), so that colours blend like other numbers.
std::string WithPlainColours(std::string text) {
    for (auto hash = text.find('#'); hash != std::string::npos; hash = text.find('#', hash + 1)) {
        unsigned colour = 0;
        const char* start = text.data() + hash + 1;
        const char* end = text.data() + std::min(text.size(), hash + 7);
        // Fewer than six hex digits leave the text alone, so #fff stays. #ff8000 becomes rgb(255,
        // 128, 0).
        if (std::from_chars(start, end, colour, 16).ptr != start + 6) continue;
        text.replace(hash, 7, engine::ToText("rgb(", colour >> 16, ", ", colour >> 8 & 255, ", ", colour & 255, ")"));
    }
    return text;
}

std::string Number(float value) {
    char buffer[64];
    return {buffer, std::to_chars(buffer, buffer + sizeof buffer, value, std::chars_format::fixed, 3).ptr};
}

std::vector<float> Numbers(const std::string& text) {
    std::vector<float> numbers;
    const char* position = text.data();
    const char* end = position + text.size();
    while (position < end) {
        float value = 0;
        const auto result = std::from_chars(position, end, value);
        if (result.ec == std::errc()) numbers.push_back(value);
        position = result.ec == std::errc() ? result.ptr : position + 1;
    }
    return numbers;
}

std::string Blend(const std::string& from, const std::string& to, float share) {
    const std::vector<float> targets = Numbers(to);
    // Unequal counts cannot be paired, so the old text stays until the share reaches 1. Equal
    // counts also keep `target` within its list below.
    if (targets.size() != Numbers(from).size()) return share < 1 ? from : to;
    std::string result;
    auto target = targets.begin();
    const char* position = from.data();
    const char* end = position + from.size();
    while (position < end) {
        float value = 0;
        const auto number = std::from_chars(position, end, value);
        if (number.ec == std::errc()) {
            result += Number(value + (*target++ - value) * share);
            position = number.ptr;
        } else {
            result += *position++;
        }
    }
    return result;
}

}  // namespace

std::string ValueAt(float moment, const std::string& valueList, const std::string& keyTimes, bool isDiscrete) {
    const std::vector<std::string> values = Split(WithPlainColours(valueList));
    if (values.empty()) return {};
    std::vector<float> times = Numbers(keyTimes);
    if (times.size() != values.size()) {
        times.clear();
        // Three values get the times 0, 0.5 and 1. Discrete ones get 0, 1/3 and 2/3, because the
        // last value needs a stretch of time too.
        const float steps = std::max(1.0f, float(values.size()) - (isDiscrete ? 0 : 1));
        for (std::size_t i = 0; i < values.size(); ++i) times.push_back(float(i) / steps);
    }
    // The times must not fall. `next` is the first time after the moment, so the divisor below is
    // above 0 even where times are equal. "0;10;20" at 0.75 lies halfway between 0.5 and 1 and
    // gives "15.000".
    const std::size_t next = std::upper_bound(times.begin(), times.end(), moment) - times.begin();
    if (next == 0) return values.front();
    if (next == values.size() || isDiscrete) return values[next - 1];
    return Blend(values[next - 1], values[next], (moment - times[next - 1]) / (times[next] - times[next - 1]));
}

}  // namespace packer
