#pragma once

#include "engine/object/Ref.h"

namespace engine {

class AudioClip;
class SceneObject;
class SoundGroup;
class Voice;

/// What one gets for playing a sound. Once that sound has ended it stands for nothing and ignores what it is told;
/// it never speaks for a later one. It ends by the length of its clip, or when it is stopped if it loops, whether
/// anybody can hear it or not.
class PlayedSound {
public:
    PlayedSound() = default;
    PlayedSound(Voice* started);

    /// Something was started and has not ended.
    explicit operator bool() const { return bool(voice); }
    /// Also true while it is paused.
    bool IsPlaying() const;

    AudioClip* Clip() const;        // null for none
    SoundGroup* Group() const;      // null for none
    float Position() const;         // seconds in its clip

    /// The volume it had of its own when it started: of the chosen variation, without that of its group.
    float BaseVolume() const;
    float Volume() const;
    void FadeTo(float volume, float seconds) const;

    void Stop() const;
    /// Stops it when all is quiet.
    void FadeOut(float seconds) const;

    float Pitch() const;
    void SetPitch(float pitch) const;

    /// From now on it is heard from there; from nowhere in particular if null.
    void Follow(SceneObject* object) const;

    friend bool operator==(const PlayedSound&, const PlayedSound&) = default;

private:
    Ref<Voice> voice;
};

} // namespace engine
