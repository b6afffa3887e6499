#pragma once

#include "engine/object/Ref.h"

namespace engine {

class AudioClip;
class SceneObject;
class SoundGroup;
class Voice;

/// A handle to a sound that was started. Once that has ended, the handle is false, and its methods do nothing. A sound ends
/// after the length of its clip, heard or not; one that loops ends only when it is stopped.
class PlayedSound {
public:
    PlayedSound() = default;
    PlayedSound(Voice* started);

    /// Whether a sound was started and has not ended.
    explicit operator bool() const { return bool(voice); }
    /// Also true while it is paused.
    bool IsPlaying() const;

    AudioClip* Clip() const;        // null once the sound has ended, and for speech, which is in no bank
    SoundGroup* Group() const;      // likewise
    float Position() const;         // seconds in its clip

    /// Returns the volume of the variation that was chosen, without that of its group.
    float BaseVolume() const;
    float Volume() const;
    void FadeTo(float volume, float seconds) const;

    void Stop() const;
    /// Fades the sound to silence, then stops it.
    void FadeOut(float seconds) const;

    float Pitch() const;
    void SetPitch(float pitch) const;

    /// Makes the sound follow an object from now on; if null, it is heard from the middle.
    void Follow(SceneObject* object) const;

    friend bool operator==(const PlayedSound&, const PlayedSound&) = default;

private:
    Ref<Voice> voice;
};

} // namespace engine
