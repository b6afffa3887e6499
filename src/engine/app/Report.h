#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

namespace engine {

/// What `--report` tells about a run. The engine gives frames, errors, time, memory, objects, the scene, the most draw calls and
/// texture memory of a frame, and the most starts of one sound clip within a frame. The game adds values of its own. One of them,
/// "state", is also what the `at` lines of input scripts wait for.
class Report {
public:
    /// Adds a value, or replaces the one of the same name. The function is called whenever the value is needed.
    static void Add(std::string_view name, std::function<std::string()> text);
    static void Add(std::string_view name, std::function<std::int64_t()> number);
    static void AddMeasure(std::string_view name, std::function<double()> measure);

    /// Called by App: `Begin` when the program starts, before anything loads, and `NoteFrame` after every frame.
    static void Begin();
    static void NoteFrame(double milliseconds);
    static double LastFrameMs();
    /// Leaves time that was spent on measuring, not on the game, out of the current frame's time.
    static void LeaveOut(double milliseconds);

    /// The number of objects in all scenes, and the memory of the program, as they are now.
    static int CountObjects();
    static double MemoryMB();

    /// Returns the text of an added value as it is now. Empty for any other name, even that of one of the engine's own values.
    static std::string Text(std::string_view name);
    /// Writes all values to a file, as a JSON object. Returns false if that fails.
    static bool Write(const std::string& file);
};

} // namespace engine
