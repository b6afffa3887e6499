#pragma once

#include "engine/base/Text.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

enum class LogLevel : uint8_t { Info, Warning, Error };

/// Writes one line. Safe from any thread.
void Log(LogLevel level, std::string_view text);

// `LogError("Could not find Bundle: ", name)`: the parts are put together as by `ToText`.

template <class... Parts>
void LogInfo(const Parts&... parts) { Log(LogLevel::Info, ToText(parts...)); }
template <class... Parts>
void LogWarning(const Parts&... parts) { Log(LogLevel::Warning, ToText(parts...)); }
template <class... Parts>
void LogError(const Parts&... parts) { Log(LogLevel::Error, ToText(parts...)); }

struct LogLine {
    LogLevel level;
    std::string text;

    bool operator==(const LogLine&) const = default;
};

/// For tests: collects all lines instead of the console while it exists. If there are several, only the newest one does.
class LogCapture {
public:
    LogCapture();
    ~LogCapture();
    LogCapture(const LogCapture&) = delete;
    LogCapture& operator=(const LogCapture&) = delete;

    std::vector<LogLine> Lines() const;
    /// Whether a line of this level contains the text.
    bool Has(LogLevel level, std::string_view text) const;
    int Count(LogLevel level) const;
    void Clear();

private:
    friend void Log(LogLevel, std::string_view);
    std::vector<LogLine> lines;
    LogCapture* outer;
};

}  // namespace engine
