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

/// One sound from its start to its end; each start makes a new voice. A voice keeps time even while it is not heard. The loudest
/// voices get a channel of the sound card.
class Voice final : public Living {
public:
    explicit Voice(const Ref<AudioClip>& clip);
    ~Voice() override { End(false); }

    Ref<AudioClip> clip;
    std::shared_ptr<PackedSound> packed;
    Ref<SoundGroup> group;
    Ref<SoundBus> bus;
    Ref<MixerGroup> output;
    Ref<AudioSource> owner;         // decides strength and pitch, if there is one

    double position = 0;            // seconds
    float length = 0;
    float baseVolume = 1;
    float volume = 1;
    float strength = 1;             // multiplies the volume; not changed by `fade`
    float presence = 1;             // falls to 0 in a pause or while the game has no focus, and rises to 1 afterwards
    float pitch = 1;
    bool isLooping = false;
    bool isPaused = false;
    bool stopsAfterFade = false;
    Fade fade;

    bool isPlaced = false;          // heard from `place`, else the same everywhere
    Ref<SceneObject> source;        // moves `place` along while it is active
    Vec3 place{0};

    int channel = -1;               // of SoundDevice; -1 while it has none
    float loudness = 0;             // decides which voices get a channel
    // Set for music and films. If the game runs slower than the sound card, `position` jumps ahead to what is heard.
    bool keepsPace = false;

    void Place(SceneObject* at, bool follows);
    /// Ends the voice, so that every Ref to it becomes null. `ringsOut`: its channel still plays what is left of the clip.
    void End(bool ringsOut);
    void Advance(float seconds);
    bool StandsStill() const;

    static Voice* Start(std::unique_ptr<Voice> voice);
};

} // namespace engine
