#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

namespace engine {

/// What a run without a player tells about itself at its end. The engine knows frames, time, memory, objects and scene;
/// the game adds "state", "score" and "checksum". Scripted input follows "state" too.
class Report {
public:
    /// The value is asked for when it is needed. A second one of the same name takes the first one's place.
    static void Add(std::string_view name, std::function<std::string()> text);
    static void Add(std::string_view name, std::function<std::int64_t()> number);

    /// The text of a value as it is now; empty when there is none of this name.
    static std::string Text(std::string_view name);
    /// As a JSON object.
    static bool Write(const std::string& file, double msPerFrame);
};

} // namespace engine
