/*
 * Every access goes through `Get`, which checks the state of the sound anew each time.
 */
#include "audio/HeldSound.h"

#include "audio/SoundInstance.h"

namespace Vask {

SoundInstance* HeldSound::Get() const {
    // The instance can still exist after its sound is over, so `inUse` is checked as well.
    return instance && instance->inUse && !instance->playsItsEnd ? instance.Get() : nullptr;
}

bool HeldSound::IsPlaying() const {
    const SoundInstance* sound = Get();
    return sound && sound->IsStillPlaying();
}

void HeldSound::StopNow() {
    if (SoundInstance* sound = Get()) sound->StopSound(false);
    *this = {};
}

void HeldSound::End(SceneObject* place, bool hardCut) {
    if (SoundInstance* sound = Get()) sound->EndSound(place, false, hardCut);
    *this = {};
}

} // namespace Vask
