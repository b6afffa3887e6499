/*
 * Plays sounds from a list or by label, and controls one stored sound afterwards. Sounds started
 * here are heard at any distance, at the anchor if one is set. Only PlaySelectedSoundAndStore
 * fills the stored reference, which reads as null once that sound is over, so the methods that end
 * it check it first.
 */
#include "audio/SoundPlayEvent.h"

#include "audio/Sounds.h"
#include "core/VaskUtil.h"
#include "core/types/SoundFxLabel.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(SoundPlayEvent, Component, soundIDs, soundAnchor)
METHODS(SoundPlayEvent, PlayDefaultSound, PlayNextSound, PlayLastSound, PlayRandomSound, PlaySelectedSound, PlaySelectedSoundAndStore,
        StopStoredSound, FadeOutStoredSound, StopStoredSoundInstant, EndSoundAtPosition)

SoundInstanceRef SoundPlayEvent::Play(SoundFxLabel label) {
    return Sounds::Play(label, {.source = soundAnchor ? soundAnchor.Get() : object, .alwaysHearable = true});
}

void SoundPlayEvent::PlayDefaultSound() {
    soundCounter = 0;
    if (!soundIDs.empty()) Play(soundIDs.front());
}

void SoundPlayEvent::PlayNextSound() {
    // The counter rises before it is used and does not wrap. With three sounds, PlayDefaultSound
    // plays index 0, the next calls play 1 and 2, and further calls stay silent until
    // PlayDefaultSound resets it.
    if (++soundCounter < soundIDs.size()) Play(soundIDs[soundCounter]);
}

void SoundPlayEvent::PlayLastSound() {
    if (!soundIDs.empty()) Play(soundIDs.back());
}

void SoundPlayEvent::PlayRandomSound() {
    if (!soundIDs.empty()) Play(soundIDs[std::size_t(engine::Random::Looks().Int(0, int(soundIDs.size())))]);
}

void SoundPlayEvent::StopStoredSound() {
    if (storedSFX) storedSFX->StopSound(false);
}

void SoundPlayEvent::FadeOutStoredSound() {
    if (storedSFX) storedSFX->StopSound(true);
}

void SoundPlayEvent::StopStoredSoundInstant() {
    if (storedSFX) storedSFX->StopSoundNow();
}

void SoundPlayEvent::EndSoundAtPosition() {
    if (storedSFX) storedSFX->EndSound(storedSFX->source.Get(), false, false);
}

} // namespace Vask
