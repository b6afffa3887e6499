#pragma once

#include "core/types/ComponentTypes.h"
#include "input/pads/consoles/GamePadDeviceNamed.h"

#include <vector>

namespace engine {
class AudioSource;
class PlayedSound;
}

namespace Vask {

/// A pad that can also play sounds. They are heard like the game's other sounds, and do not come from the pad itself.
class GamePadDevicePS4 final : public GamePadDeviceNamed {
public:
    using GamePadDeviceNamed::GamePadDeviceNamed;

    float DeadZone = 0;             // an axis that is no farther from rest than this counts as at rest

    float GetAxis(GamePadAxis axis) const override;
    bool GetAnyAxisMoved() const override { return IsAnyStickBeyond(0.07f); }

    /// Plays a sound where the object `source` is or, if that is null, in the middle of the battle area. `volumePercentage` is a
    /// factor: 1 leaves the volume as it is. Returns the audio source that plays the sound.
    engine::AudioSource* PlaySoundAtTransform(const engine::PlayedSound& sound, SceneObject* source, float volumePercentage);
    void PlaySoundFollowTransform(const engine::PlayedSound& sound, SceneObject* source, float volumePercentage);
    /// Moves sounds with the objects that they follow. Called once a frame.
    void UpdateDevice();

private:
    struct FollowAudioSource {
        Ref<engine::AudioSource> audioSource;
        Ref<SceneObject> followTransform;
    };

    engine::AudioSource* GetAudioSourceFromPool();

    std::vector<Ref<engine::AudioSource>> audioSourcePool;
    std::vector<FollowAudioSource> followAudioSources;
};

} // namespace Vask
