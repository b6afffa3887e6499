#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

class SoundInstance;

/// Holds a sound that its owner will end later. Reads as null once the sound's end plays, or the sound is over.
class HeldSound {
public:
    HeldSound() = default;
    HeldSound(std::nullptr_t) {}
    HeldSound(Ref<SoundInstance> instance) : instance(instance) {}

    SoundInstance* Get() const;
    explicit operator bool() const { return Get(); }
    SoundInstance* operator->() const { return Get(); }
    bool IsPlaying() const;
    // After these two calls, the object holds no sound.
    void StopNow();
    /// Ends the loop, and plays the sound's end at `place`. Without an end, the loop fades out within 1 s, or 0.1 s with a hard cut.
    void End(SceneObject* place, bool hardCut = false);

private:
    Ref<SoundInstance> instance;
};

} // namespace Vask
