#pragma once

#include "engine/sound/AudioClip.h"

#include <atomic>
#include <memory>
#include <string>
#include <vector>

namespace engine {

/// Reads the samples of a sound one after the other. Each SoundDevice channel that plays has a reader of its own.
class SampleReader {
public:
    virtual ~SampleReader() = default;
    /// Reads up to `frames` frames of interleaved samples, and returns how many; fewer only at the end.
    virtual int Read(std::int16_t* samples, int frames) = 0;
    virtual bool Seek(std::int64_t frame) = 0;
};

struct SoundMeasures {
    std::int64_t frames = 0;
    int channels = 0;
    int rate = 0;
};

/// The bytes of a sound file, mostly compressed, or the samples that were unpacked from them. Its clip shares it with the thread
/// that feeds the sound device. Once the sound is played or unpacked, only that thread reads its samples.
class PackedSound : public std::enable_shared_from_this<PackedSound> {
public:
    /// Returns null, and sets `problem`, if the bytes are no sound that the game can play.
    static std::shared_ptr<PackedSound> FromBytes(std::string bytes, std::string& problem);
    virtual ~PackedSound() = default;

    SoundMeasures measures;
    std::atomic<AudioClip::LoadState> state = AudioClip::LoadState::Unloaded;

    /// Replaces the bytes of a short sound by its samples. A long sound keeps its bytes, and is unpacked each time it plays.
    void Unpack();
    /// Returns a new reader, at the beginning of the sound; null if the sound cannot be read.
    virtual std::unique_ptr<SampleReader> Open();

private:
    std::string bytes;
    std::vector<std::int16_t> samples;
};

} // namespace engine
