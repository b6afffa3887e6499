#pragma once

#include "audio/SoundInstance.h"

#include <vector>

namespace Vask {

enum class SoundFxLabel : std::int32_t;

/// Sounds for clips and buttons to play by calling a method.
class SoundPlayEvent : public Component {
public:
    std::vector<SoundFxLabel> soundIDs;
    Ref<SceneObject> soundAnchor;           // none: this object

    /// The first of the list, from which PlayNextSound goes on.
    void PlayDefaultSound();
    void PlayNextSound();
    void PlayLastSound();
    void PlayRandomSound();
    void PlaySelectedSound(SoundFxLabel selectedSound) { Play(selectedSound); }

    /// One that can be ended.
    void PlaySelectedSoundAndStore(SoundFxLabel selectedSound) { storedSFX = Play(selectedSound); }
    void StopStoredSound();
    void FadeOutStoredSound();
    void StopStoredSoundInstant();
    /// With its end, where it is now.
    void EndSoundAtPosition();

private:
    SoundInstanceRef Play(SoundFxLabel label);

    std::size_t soundCounter = 0;           // position of the last one played
    SoundInstanceRef storedSFX;
};

} // namespace Vask
