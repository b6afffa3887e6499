#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

class SoundInstance;

/// Holds a sound that its owner will end later, such as one that loops. Some of these sounds have a clip for their end. Reads as
/// null once this end clip plays, or the sound is over.
class HeldSound {
public:
    HeldSound() = default;
    HeldSound(std::nullptr_t) {}
    HeldSound(Ref<SoundInstance> instance) : instance(instance) {}

    SoundInstance* Get() const;
    explicit operator bool() const { return Get(); }
    SoundInstance* operator->() const { return Get(); }
    bool IsPlaying() const;
    /// Ends the sound without its end clip, and lets go of it.
    void StopNow();
    /// Ends the loop, plays the sound's end clip at `place`, and lets go of the sound. Without an end clip, the loop fades out
    /// in 1 s, or in 0.1 s with `hardCut`.
    void End(SceneObject* place, bool hardCut = false);

private:
    Ref<SoundInstance> instance;
};

} // namespace Vask
