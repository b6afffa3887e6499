#pragma once

#include "engine/object/Asset.h"

#include <cstdint>
#include <memory>
#include <string>

namespace engine {

struct AssetSource;
class PackedSound;

/// A recorded sound. Its measures are known at once; its samples are unpacked when somebody listens.
class AudioClip : public Asset {
public:
    enum class LoadState : std::uint8_t { Unloaded, Loading, Loaded, Failed };

    AudioClip();
    ~AudioClip() override;

    /// Takes a WAV, Ogg or FLAC file. What is none of these gives one line in the log and false.
    bool Load(std::string bytes);
    bool Read(AssetSource& source);

    float Length() const { return rate > 0 ? float(double(frames) / rate) : 0.0f; }     // seconds
    std::int64_t Frames() const { return frames; }                                      // samples of each channel
    int Channels() const { return channels; }                                           // 1 or 2
    int Rate() const { return rate; }                                                   // frames a second

    /// Gets the samples ready, so that the first play does not wait for them.
    void LoadData();
    LoadState State() const;

    /// What plays on when the clip has gone; null before it is loaded.
    const std::shared_ptr<PackedSound>& Packed() const { return packed; }

protected:
    std::int64_t frames = 0;
    int channels = 0;
    int rate = 0;
    std::shared_ptr<PackedSound> packed;
};

} // namespace engine
