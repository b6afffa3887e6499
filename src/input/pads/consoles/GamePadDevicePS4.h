#pragma once

#include "core/types/ComponentTypes.h"
#include "input/pads/consoles/GamePadDeviceNamed.h"

#include <vector>

namespace engine {
class AudioSource;
class PlayedSound;
}

namespace Vask {

/// A pad with a speaker.
class GamePadDevicePS4 final : public GamePadDeviceNamed {
public:
    using GamePadDeviceNamed::GamePadDeviceNamed;

    float DeadZone = 0;             // of every axis

    float GetAxis(GamePadAxis axis) const override;
    bool GetAnyAxisMoved() const override { return IsAnyStickBeyond(0.07f); }

    /// Plays a sound at the place of the object `source` or, if that is null, of the battle area. Returns the pad's audio source
    /// that plays the sound.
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
