#pragma once

#include <memory>
#include <string>

namespace engine {

class PackedSound;

/// The channels of the sound card, each for one sound at a time; class Sound gives them to the loudest sounds. A thread of its
/// own unpacks and feeds the sounds, so that music goes on while the game loads. No other class calls OpenAL.
class SoundDevice {
public:
    static constexpr int channelCount = 48;

    /// Returns false, and logs it, if there is no sound device.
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
        float muffle = 0;           // 0 to 1: how much of the high tones is taken away
        bool isPlaced = false;      // lets stereo sounds, too, come from one side
        bool operator==(const Manner&) const = default;
    };

    /// Plays a sound from `seconds` after its beginning. Returns the number of its channel; -1 if all are taken.
    static int Start(std::shared_ptr<PackedSound> sound, double seconds, bool loops, const Manner& manner);
    static void Change(int channel, const Manner& manner);
    /// Returns how far the sound has got, in seconds from its beginning. For a sound that loops, the number is of no use.
    static double Position(int channel);
    /// Silences the channel without a click. Forget its number: it may get another sound.
    static void Stop(int channel);
    /// Lets the channel play its sound to the end, without looping. Forget its number, too.
    static void Leave(int channel);

    /// Gets the samples of a sound ready; without a device they count as ready with the next Update.
    static void Unpack(const std::shared_ptr<PackedSound>& sound);

    static void Update();
};

} // namespace engine
