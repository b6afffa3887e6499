#pragma once

#include "engine/base/Math.h"
#include "engine/object/Ref.h"
#include "engine/sound/Fade.h"

#include <memory>

namespace engine {

class AudioClip;
class AudioSource;
class MixerGroup;
class PackedSound;
class SceneObject;
class SoundBus;
class SoundGroup;

/// One sound from its start to its end. It keeps time whether anybody hears it or not; the loudest ones get a channel
/// of the sound card. Never used twice.
class Voice final : public Living {
public:
    explicit Voice(const Ref<AudioClip>& clip);
    ~Voice() override { End(false); }

    Ref<AudioClip> clip;
    std::shared_ptr<PackedSound> packed;
    Ref<SoundGroup> group;
    Ref<SoundBus> bus;
    Ref<MixerGroup> output;
    Ref<AudioSource> owner;         // has its settings from there

    double position = 0;            // seconds
    float length = 0;
    float baseVolume = 1;
    float volume = 1;
    float strength = 1;             // beside the volume, which fades
    float presence = 1;             // 0 once it is quiet in a pause
    float pitch = 1;
    bool isLooping = false;
    bool isPaused = false;
    bool stopsAfterFade = false;
    Fade fade;

    bool isPlaced = false;
    Ref<SceneObject> source;        // where it is heard from as long as that lives, then from its last place
    Vec3 place{0};

    int channel = -1;
    float loudness = 0;
    bool keepsPace = false;         // goes along with the sound card when the game falls behind: music and films

    void Place(SceneObject* at, bool follows);
    /// Nobody can reach it any more; its memory follows with the next frame.
    void End(bool ringsOut);
    void Advance(float seconds);
    bool StandsStill() const;

    static Voice* Start(std::unique_ptr<Voice> voice);
};

} // namespace engine
