#pragma once

#include <memory>
#include <string>

namespace engine {

class PackedSound;

/// What the sound card can play at once: a number of channels, each for one sound. Sound decides who gets them. The
/// only place that knows the sound library. A thread of its own unpacks and feeds, so that music goes on while the
/// game loads.
class SoundDevice {
public:
    static constexpr int channelCount = 48;

    /// False when there is none; that is said once.
    static bool Open();
    /// Plays into a WAV file instead, a frame of the game with each Update.
    static bool OpenFile(const std::string& wavFile);
    static void Close();
    static bool IsOpen();

    /// How a channel is heard.
    struct Manner {
        float gain = 1;
        float pitch = 1;
        float side = 0;             // -1 left to 1 right
        float muffle = 0;           // 0 to 1
        bool isPlaced = false;      // a stereo sound too comes from one side
        bool operator==(const Manner&) const = default;
    };

    /// The number of its channel; -1 when all are taken.
    static int Start(std::shared_ptr<PackedSound> sound, double seconds, bool loops, const Manner& manner);
    static void Change(int channel, const Manner& manner);
    /// Seconds of the sound that have been heard; not for loops.
    static double Position(int channel);
    /// Falls silent without a click. The channel is no longer the caller's.
    static void Stop(int channel);
    /// The little that is left rings out. The channel is no longer the caller's.
    static void Leave(int channel);

    /// Gets its samples ready; without a device they count as ready with the next Update.
    static void Unpack(const std::shared_ptr<PackedSound>& sound);

    static void Update();
};

} // namespace engine
