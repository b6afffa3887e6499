#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

class SoundInstance;

/// Holds a sound for somebody who will want to end it. Reads as null once the sound has ended, or plays its end.
class HeldSound {
public:
    HeldSound() = default;
    HeldSound(std::nullptr_t) {}
    HeldSound(Ref<SoundInstance> instance) : instance(instance) {}

    SoundInstance* Get() const;
    explicit operator bool() const { return Get(); }
    SoundInstance* operator->() const { return Get(); }
    bool IsPlaying() const;
    // After these, it holds no sound.
    void StopNow();
    /// Ends the loop, and plays the sound's end at `place`. Without an end, the loop fades in 1 s, or in 0.1 s with a hard cut.
    void End(SceneObject* place, bool hardCut = false);

private:
    Ref<SoundInstance> instance;
};

} // namespace Vask
