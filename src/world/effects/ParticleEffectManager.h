#pragma once

#include "core/Singleton.h"

#include <vector>

namespace Vask {

class IUpdateEffect {
public:
    virtual ~IUpdateEffect() = default;
    virtual void OnUpdate() = 0;
};

/// Updates effects that do not come from EffectsPool. They are registered here as long as they play.
class ParticleEffectManager : public Singleton<ParticleEffectManager> {
public:
    /// Does nothing for an effect that is registered already.
    void RegisterUpdateEffect(Ref<IUpdateEffect> updateEffect);
    void UnregisterUpdateEffect(Ref<IUpdateEffect> updateEffect);

    void Tick() override;

private:
    std::vector<Ref<IUpdateEffect>> updatedEffects;
};

} // namespace Vask
