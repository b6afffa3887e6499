/*
 * Passes calls on a handle to the voice behind it, and answers with null, 0 or a pitch of 1 when
 * there is none. Volume fades and pitch are only written into the voice here; Sound::Update
 * carries them out and hands the result to the device.
 */
#include "engine/sound/PlayedSound.h"

#include "engine/object/SceneObject.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/SoundBank.h"
#include "engine/sound/Voice.h"

namespace engine {

PlayedSound::PlayedSound(Voice* started) : voice(started) {}

bool PlayedSound::IsPlaying() const { return voice && voice->length > 0; }
AudioClip* PlayedSound::Clip() const { return voice ? voice->clip.Get() : nullptr; }
SoundGroup* PlayedSound::Group() const { return voice ? voice->group.Get() : nullptr; }
float PlayedSound::Position() const { return voice ? float(voice->position) : 0.0f; }
float PlayedSound::BaseVolume() const { return voice ? voice->baseVolume : 0.0f; }
float PlayedSound::Volume() const { return voice ? voice->volume : 0.0f; }
float PlayedSound::Pitch() const { return voice ? voice->pitch : 1.0f; }

void PlayedSound::FadeTo(float volume, float seconds) const {
    // A fade-out cannot be replaced: stopsAfterFade stays set, so the voice would end when the new
    // fade does.
    if (!voice || voice->stopsAfterFade) return;
    voice->fade.Start(voice->volume, volume, seconds);
}

void PlayedSound::Stop() const {
    if (voice) voice->End(false);
}

void PlayedSound::FadeOut(float seconds) const {
    if (!voice) return;
    voice->fade.Start(voice->volume, 0, seconds);
    voice->stopsAfterFade = true;
    // Ends the voice at once, even if it is paused, when Voice::Advance would not get as far as
    // its fade.
    if (seconds <= 0) Stop();
}

void PlayedSound::SetPitch(float pitch) const {
    if (voice) voice->pitch = pitch;
}

void PlayedSound::Follow(SceneObject* object) const {
    if (voice) voice->Place(object, true);
}

} // namespace engine
