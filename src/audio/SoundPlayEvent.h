#pragma once

#include "audio/SoundInstance.h"

#include <vector>

namespace Vask {

enum class SoundFxLabel : std::int32_t;

/// Plays sounds when an animation clip or a button calls one of these methods.
class SoundPlayEvent : public Component {
public:
    std::vector<SoundFxLabel> soundIDs;
    Ref<SceneObject> soundAnchor;           // where the sounds are heard; null: at this object

    /// Plays the first sound of the list. PlayNextSound goes on from there.
    void PlayDefaultSound();
    void PlayNextSound();
    void PlayLastSound();
    void PlayRandomSound();
    void PlaySelectedSound(SoundFxLabel selectedSound) { Play(selectedSound); }

    /// Plays a sound that can be ended by the methods below.
    void PlaySelectedSoundAndStore(SoundFxLabel selectedSound) { storedSFX = Play(selectedSound); }
    void StopStoredSound();
    void FadeOutStoredSound();
    void StopStoredSoundInstant();
    /// Ends the stored sound's loop, and plays its end clip where its source is now.
    void EndSoundAtPosition();

private:
    SoundInstanceRef Play(SoundFxLabel label);

    std::size_t soundCounter = 0;           // index of the sound that PlayDefaultSound or PlayNextSound played last
    SoundInstanceRef storedSFX;
};

} // namespace Vask
