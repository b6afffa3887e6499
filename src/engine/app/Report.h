#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

namespace engine {

/// What a run without a player tells about itself at its end. The engine knows frames, errors, time, memory, objects, scene,
/// the most draw calls and textures that a picture took, or would have taken, and the most starts of one sound clip within
/// a frame; the game adds what it knows, such as "state". Scripted input follows "state" too.
class Report {
public:
    /// The value is asked for when it is needed. A second one of the same name takes the first one's place.
    static void Add(std::string_view name, std::function<std::string()> text);
    static void Add(std::string_view name, std::function<std::int64_t()> number);
    static void AddMeasure(std::string_view name, std::function<double()> measure);

    /// The main loop tells of its beginning and of every frame.
    static void Begin();
    static void NoteFrame(double milliseconds);
    static double LastFrameMs();
    /// Time of the running frame that a tool took, and a player's game would not.
    static void LeaveOut(double milliseconds);

    /// What is there now: game objects in all scenes, and the memory of the program.
    static int CountObjects();
    static double MemoryMB();

    /// The text of a value as it is now; empty when there is none of this name.
    static std::string Text(std::string_view name);
    /// As a JSON object.
    static bool Write(const std::string& file);
};

} // namespace engine
