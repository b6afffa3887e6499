/*
 * Reads the pad's axes and plays sounds through a pool of audio sources that grows on demand.
 * Sounds that follow an object are also kept in a list, by which UpdateDevice moves their sources.
 * Both containers refer to the same sources, so a reused source must lose its old entry.
 */
#include "input/pads/consoles/GamePadDevicePS4.h"

#include "engine/base/Text.h"
#include "engine/input/Input.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioSource.h"
#include "engine/sound/PlayedSound.h"
#include "world/camera/BattleArea.h"

#include <cmath>

namespace Vask {

float GamePadDevicePS4::GetAxis(GamePadAxis axis) const {
    const float value = engine::Input::Axis(NameOf(axis));
    // Larger values pass unscaled: with a DeadZone of 0.25, 0.25 gives 0, but 0.5 stays 0.5.
    if (std::abs(value) <= DeadZone) return 0;
    return axis == GamePadAxis::kAxisLeftAnalogY || axis == GamePadAxis::kAxisShoulderRight ? -value : value;
}

engine::AudioSource* GamePadDevicePS4::GetAudioSourceFromPool() {
    // Empty references have to go first, because the loop below dereferences each one.
    std::erase_if(audioSourcePool, [](const Ref<engine::AudioSource>& source) { return !source; });
    for (const Ref<engine::AudioSource>& source : audioSourcePool)
        if (!source->IsPlaying()) return source.Get();
    // Reached only when all pooled sources are playing, so a new sound does not cut off another.
    return audioSourcePool.emplace_back(SceneObject::Make(engine::ToText("PS4 Audio Source - ", Index()))->Add<engine::AudioSource>()).Get();
}

engine::AudioSource* GamePadDevicePS4::PlaySoundAtTransform(const engine::PlayedSound& sound, SceneObject* source, float volumePercentage) {
    engine::AudioSource* speaker = GetAudioSourceFromPool();
    speaker->clip = sound.Clip();
    speaker->pitch = sound.Pitch();
    speaker->volume = sound.Volume() * volumePercentage;
    // Without a battle area, `source` stays null and the sound is played unplaced.
    if (Ref area = BattleArea::Instance(); area && !source) source = area->object;
    speaker->isPlaced = source != nullptr;
    if (source) speaker->object->SetPosition(source->Position());
    speaker->Play();
    return speaker;
}

void GamePadDevicePS4::PlaySoundFollowTransform(const engine::PlayedSound& sound, SceneObject* source, float volumePercentage) {
    engine::AudioSource* speaker = PlaySoundAtTransform(sound, source, volumePercentage);
    // A reused source may still have the entry of its last sound. As it plays again, UpdateDevice
    // would keep that entry and move the source to the old object too.
    std::erase_if(followAudioSources, [&](const FollowAudioSource& entry) { return entry.audioSource.Get() == speaker; });
    if (source) followAudioSources.push_back({speaker, source});
}

void GamePadDevicePS4::UpdateDevice() {
    // If the followed object is gone, the sound is no longer moved, but it is not stopped.
    std::erase_if(followAudioSources, [](const FollowAudioSource& entry) {
        return !entry.audioSource || !entry.followTransform || !entry.audioSource->IsPlaying();
    });
    for (const FollowAudioSource& entry : followAudioSources) entry.audioSource->object->SetPosition(entry.followTransform->Position());
}

} // namespace Vask
