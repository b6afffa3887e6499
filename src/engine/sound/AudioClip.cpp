#include "engine/sound/AudioClip.h"

#include "engine/base/Log.h"
#include "engine/content/AssetKind.h"
#include "engine/object/Fields.h"
#include "engine/sound/PackedSound.h"
#include "engine/sound/SoundDevice.h"

namespace engine {

FIELDS(AudioClip, Asset)
ASSET_KIND(AudioClip, &AudioClip::Read, ".wav", ".ogg", ".flac")

AudioClip::AudioClip() = default;
AudioClip::AudioClip(std::shared_ptr<PackedSound> packed) : packed(std::move(packed)) {}
AudioClip::~AudioClip() = default;

bool AudioClip::Load(std::string bytes) {
    std::string problem;
    packed = PackedSound::FromBytes(std::move(bytes), problem);
    if (!packed) {
        LogError("Sound ", path, " cannot be played: ", problem);
        return false;
    }
    return true;
}

bool AudioClip::Read(AssetSource& source) { return Load(std::move(source.bytes)); }

std::int64_t AudioClip::Frames() const { return packed ? packed->measures.frames : 0; }
int AudioClip::Channels() const { return packed ? packed->measures.channels : 0; }
int AudioClip::Rate() const { return packed ? packed->measures.rate : 0; }
float AudioClip::Length() const { return packed ? float(double(Frames()) / Rate()) : 0.0f; }

AudioClip::LoadState AudioClip::State() const { return packed ? packed->state.load() : LoadState::Failed; }

void AudioClip::LoadData() {
    if (State() != LoadState::Unloaded) return;
    packed->state = LoadState::Loading;
    SoundDevice::Unpack(packed);
}

} // namespace engine
