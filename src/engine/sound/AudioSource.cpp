/*
 * Turns the settings of a source into a Voice and controls that voice from then on. Play ends the
 * previous voice and sets up the new one before Voice::Start gets it; the other calls act on
 * `voice` and do nothing without one. Active listeners enter themselves in the shared
 * SoundRegister.
 */
#include "engine/sound/AudioSource.h"

#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioMixer.h"
#include "engine/sound/SoundBus.h"
#include "engine/sound/SoundRegister.h"
#include "engine/sound/Voice.h"

namespace engine {

FIELDS(AudioSource, Component, clip, output, volume, pitch, isLooping, isPlaced)
METHODS(AudioSource, Play, Stop, Pause, Unpause)
FIELDS(AudioListener, Component, reach)

void AudioSource::Play() {
    Stop();
    // Stop has already run, so a Play that is refused here still ends the previous sound.
    if (!clip || !IsEnabled() || !object->IsActive()) return;
    auto started = std::make_unique<Voice>(clip);
    started->owner = this;
    started->output = output;
    started->isLooping = isLooping;
    started->strength = volume;
    started->pitch = pitch;
    started->Place(isPlaced ? object : nullptr, true);
    voice = Voice::Start(std::move(started));
}

void AudioSource::Stop() {
    if (voice) voice->End(false);
}

void AudioSource::Pause() {
    if (voice) voice->isPaused = true;
}

void AudioSource::Unpause() {
    if (voice) voice->isPaused = false;
}

bool AudioSource::IsPlaying() const { return voice && !voice->isPaused; }
float AudioSource::Position() const { return voice ? float(voice->position) : 0.0f; }

// The newest listener stands at the end; when it leaves, the one activated before it is last
// again.
void AudioListener::OnActivated() { SoundRegister::Get().listeners.push_back(this); }
void AudioListener::OnDeactivated() { std::erase(SoundRegister::Get().listeners, this); }

} // namespace engine
