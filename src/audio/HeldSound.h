#pragma once

#include "core/types/EngineTypes.h"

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
    /// It is forgotten.
    void StopNow();

private:
    Ref<SoundInstance> instance;
};

} // namespace Vask
