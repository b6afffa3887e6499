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
    explicit AudioClip(std::shared_ptr<PackedSound> packed);
    ~AudioClip() override;

    /// Takes a WAV, Ogg or FLAC file. What is none of these gives one line in the log and false.
    bool Load(std::string bytes);
    bool Read(AssetSource& source);

    float Length() const;               // seconds
    std::int64_t Frames() const;        // samples of each channel
    int Channels() const;               // 1 or 2
    int Rate() const;                   // frames a second

    /// Gets the samples ready, so that the first play does not wait for them.
    void LoadData();
    LoadState State() const;

    /// What plays on when the clip has gone; null before it is loaded.
    const std::shared_ptr<PackedSound>& Packed() const { return packed; }

private:
    std::shared_ptr<PackedSound> packed;
};

} // namespace engine
