#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

class SoundInstance;

/// A sound, for whoever wants to end it. It reads as none once it has ended, or plays its end.
class HeldSound {
public:
    HeldSound() = default;
    HeldSound(std::nullptr_t) {}
    HeldSound(Ref<SoundInstance> instance) : instance(instance) {}

    SoundInstance* Get() const;
    explicit operator bool() const { return Get(); }
    SoundInstance* operator->() const { return Get(); }
    bool IsPlaying() const;
    // Both forget it.
    void StopNow();
    /// Its loop ends, and what follows that is heard at this place. A hard cut leaves the loop no time to fade.
    void End(SceneObject* place, bool hardCut = false);

private:
    Ref<SoundInstance> instance;
};

} // namespace Vask
