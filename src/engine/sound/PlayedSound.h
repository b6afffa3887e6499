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

    AudioClip* Clip() const;        // null once the sound has ended, and for computer speech, which has no clip
    SoundGroup* Group() const;      // null once the sound has ended, and for computer speech, which has no group
    float Position() const;         // seconds in its clip

    /// Returns the volume that content gives to the clip that was chosen from the group, without the volume of the group.
    float BaseVolume() const;
    float Volume() const;
    void FadeTo(float volume, float seconds) const;

    void Stop() const;
    /// Fades the sound to silence, then stops it.
    void FadeOut(float seconds) const;

    float Pitch() const;
    void SetPitch(float pitch) const;

    /// Makes the sound follow an object from now on. With null, the sound has no place: it is heard the same everywhere.
    void Follow(SceneObject* object) const;

    friend bool operator==(const PlayedSound&, const PlayedSound&) = default;

private:
    Ref<Voice> voice;
};

} // namespace engine
