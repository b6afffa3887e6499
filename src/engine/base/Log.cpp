/*
 * Sends a line to the newest LogCapture or, if there is none, to a coloured spdlog logger on
 * stderr. Captures form a stack linked through `outer`, with newestCapture on top. One mutex
 * guards this stack and the lines of the captures, while the error count is atomic and needs no
 * lock.
 */
#include "engine/base/Log.h"

#include "engine/base/ErrorCount.h"

#include <spdlog/sinks/stdout_color_sinks.h>
#include <spdlog/spdlog.h>

#include <algorithm>
#include <atomic>
#include <mutex>

namespace engine {

namespace {

std::mutex captureMutex;
LogCapture* newestCapture = nullptr;
std::atomic<std::int64_t> errors = 0;

spdlog::logger& Console() {
    // Never destroyed: the last lines come from destructors at the very end.
    static spdlog::logger& console = *[] {
        auto* logger = new spdlog::logger("", std::make_shared<spdlog::sinks::stderr_color_sink_mt>());
        logger->set_pattern("%H:%M:%S.%e %^%l%$ %v");
        return logger;
    }();
    return console;
}

}  // namespace

std::int64_t ErrorCount() { return errors; }

void Log(LogLevel level, std::string_view text) {
    if (level == LogLevel::Error) ++errors;
    {
        std::lock_guard lock(captureMutex);
        if (newestCapture) {
            newestCapture->lines.push_back({level, std::string(text)});
            return;
        }
    }
    // Indexed by LogLevel, so the order must stay that of the enum.
    constexpr spdlog::level::level_enum levels[] = {spdlog::level::info, spdlog::level::warn, spdlog::level::err};
    // Passed as a string view, the text is written as it is: braces in it are not taken for
    // placeholders.
    Console().log(levels[static_cast<int>(level)], spdlog::string_view_t(text.data(), text.size()));
}

LogCapture::LogCapture() {
    std::lock_guard lock(captureMutex);
    outer = std::exchange(newestCapture, this);
}

LogCapture::~LogCapture() {
    std::lock_guard lock(captureMutex);
    // Captures must end in the reverse order of their making, as local variables do, because this
    // puts `outer` on top without looking at what is there.
    newestCapture = outer;
}

std::vector<LogLine> LogCapture::Lines() const {
    std::lock_guard lock(captureMutex);
    // A copy, because other threads may add lines once the lock is released.
    return lines;
}

bool LogCapture::Has(LogLevel level, std::string_view text) const {
    std::lock_guard lock(captureMutex);
    return std::any_of(lines.begin(), lines.end(), [&](const LogLine& line) {
        return line.level == level && line.text.find(text) != std::string::npos;
    });
}

int LogCapture::Count(LogLevel level) const {
    std::lock_guard lock(captureMutex);
    return static_cast<int>(std::count_if(lines.begin(), lines.end(), [&](const LogLine& line) { return line.level == level; }));
}

void LogCapture::Clear() {
    std::lock_guard lock(captureMutex);
    lines.clear();
}

}  // namespace engine
