/*
 * Checks and measures sound files, and holds on to their contents only as long as needed. Read,
 * Load and Measure fill in the length and rate; a clip with a `readFile` then drops its contents,
 * and Packed fetches them again on demand. `packed` and `readFile` together decide what State
 * returns.
 */
#include "engine/sound/AudioClip.h"

#include "engine/base/Log.h"
#include "engine/content/AssetKind.h"
#include "engine/object/Fields.h"
#include "engine/sound/PackedSound.h"
#include "engine/sound/SoundDevice.h"

namespace engine {

FIELDS(AudioClip, Asset)
ASSET_KIND(AudioClip, &AudioClip::Read, ".wav", ".ogg", ".flac")

static std::vector<AudioClip*>& ClipsOfBundles() {
    static auto* clips = new std::vector<AudioClip*>;       // outlives every clip
    return *clips;
}

const std::vector<AudioClip*>& AudioClip::All() { return ClipsOfBundles(); }

AudioClip::AudioClip() = default;
AudioClip::AudioClip(std::shared_ptr<PackedSound> packed) : packed(std::move(packed)) { Measure(); }
AudioClip::~AudioClip() { std::erase(ClipsOfBundles(), this); }

void AudioClip::Measure() {
    const SoundMeasures measures = packed ? packed->measures : SoundMeasures();
    frames = measures.frames;
    channels = measures.channels;
    rate = measures.rate;
}

bool AudioClip::Load(std::string bytes) {
    std::string problem;
    packed = PackedSound::FromBytes(std::move(bytes), problem);
    Measure();
    if (!packed) {
        LogError("Sound ", path, " cannot be played: ", problem);
        return false;
    }
    return true;
}

bool AudioClip::Read(AssetSource& source) {
    if (!Load(std::move(source.bytes))) return false;
    if (!source.readAgain) return true;
    // Load has run first although its result is dropped here: it rejects a damaged file and leaves
    // the measures behind, so Length works without the bytes.
    readFile = std::move(source.readAgain);
    packed = nullptr;
    ClipsOfBundles().push_back(this);
    return true;
}

std::int64_t AudioClip::Frames() const { return frames; }
int AudioClip::Channels() const { return channels; }
int AudioClip::Rate() const { return rate; }
// Divides as doubles, because a float counts exactly only up to 16,777,216: at 48,000 frames a
// second, that is less than six minutes.
float AudioClip::Length() const { return rate ? float(double(frames) / rate) : 0.0f; }

const std::shared_ptr<PackedSound>& AudioClip::Packed() const {
    std::string toldByTheBundle;
    if (!packed && readFile) packed = PackedSound::FromBytes(readFile(), toldByTheBundle);
    return packed;
}

AudioClip::LoadState AudioClip::State() const {
    if (packed) return packed->state.load();
    return readFile ? LoadState::Unloaded : LoadState::Failed;
}

void AudioClip::LoadData() {
    isAskedFor = true;
    if (!Packed()) readFile = nullptr;      // its bundle was damaged meanwhile, so the clip counts as failed
    if (State() != LoadState::Unloaded) return;
    packed->state = LoadState::Loading;
    SoundDevice::Unpack(packed);
}

void AudioClip::LetGoUnlessAskedFor() {
    // The exchange comes first so that every call clears the flag: one LoadData protects the
    // samples once. A clip without `readFile` keeps them, as it could not get them back.
    if (!std::exchange(isAskedFor, false) && readFile) packed = nullptr;
}

} // namespace engine
