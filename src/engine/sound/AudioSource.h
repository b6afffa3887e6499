#pragma once

#include "engine/object/Component.h"

namespace engine {

class AudioClip;
class MixerGroup;
class Voice;

/// Plays one clip at a time. It stops when it is disabled or its object becomes inactive.
class AudioSource : public Component {
public:
    Ref<AudioClip> clip;        // for the next Play; a sound that is playing goes on
    Ref<MixerGroup> output;     // none: the sound runs through no mixer group
    float volume = 1;
    float pitch = 1;
    bool isLooping = false;
    bool isPlaced = false;      // heard from where its object is, not from everywhere

    /// Plays the clip from its beginning, and stops what it played before.
    void Play();
    void Stop();
    void Pause();
    /// Continues a paused sound. Does not start a stopped one.
    void Unpause();
    /// False while it is paused.
    bool IsPlaying() const;
    float Position() const;     // seconds

    void OnDeactivated() override { Stop(); }

private:
    Ref<Voice> voice;
};

/// The player's ear. If there are several, the one activated last counts. Without any, only sounds without a place are heard.
class AudioListener : public Component {
public:
    float reach = 16;           // units; nearer sounds are only panned to the left or right, farther ones get quieter, too

    void OnActivated() override;
    void OnDeactivated() override;
};

} // namespace engine
