/*
 * Plays the named sound group at this component's object on request, and keeps the resulting
 * sound.
 */
#include "audio/PlaySoundGroupEffect.h"

#include "engine/object/Fields.h"
#include "engine/sound/Sound.h"

namespace Vask {

FIELDS(PlaySoundGroupEffect, Component, soundEffectGroup)
METHODS(PlaySoundGroupEffect, PlaySound3DFollow)

void PlaySoundGroupEffect::PlaySound3DFollow() { soundeffect = engine::Sound::Play(soundEffectGroup, object); }

} // namespace Vask
