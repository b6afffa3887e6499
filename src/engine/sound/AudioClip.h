#pragma once

#include "engine/object/Asset.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine {

struct AssetSource;
class PackedSound;

/// A recorded sound. Its length is known at once; its samples are read when it is first played, or by LoadData.
class AudioClip : public Asset {
public:
    enum class LoadState : std::uint8_t { Unloaded, Loading, Loaded, Failed };

    AudioClip();
    explicit AudioClip(std::shared_ptr<PackedSound> packed);
    ~AudioClip() override;
    AudioClip(const AudioClip&) = delete;
    AudioClip& operator=(const AudioClip&) = delete;

    /// All clips that came from bundles.
    static const std::vector<AudioClip*>& All();

    /// Takes the bytes of a WAV, Ogg or FLAC file. Returns false, and logs why, if they cannot be played.
    bool Load(std::string bytes);
    bool Read(AssetSource& source);

    float Length() const;               // seconds
    std::int64_t Frames() const;        // samples of each channel
    int Channels() const;               // 1 or 2
    int Rate() const;                   // samples of each channel in a second

    /// Gets the samples ready, so that the first play does not wait for them.
    void LoadData();
    LoadState State() const;
    /// Called for clips that no open scene uses. Frees the samples, unless LoadData was called since the last call of this
    /// function. Sounds that are playing go on.
    void LetGoUnlessAskedFor();

    /// Returns the sound itself, reading it if needed; null if it can't be read. Sounds that are playing share it, so they go on
    /// even after the clip is destroyed.
    const std::shared_ptr<PackedSound>& Packed() const;

private:
    void Measure();

    mutable std::shared_ptr<PackedSound> packed;
    std::function<std::string()> readFile;      // reads the file from its bundle again
    std::int64_t frames = 0;
    int channels = 0, rate = 0;
    bool isAskedFor = false;
};

} // namespace engine
