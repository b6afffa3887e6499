#pragma once

#include "core/Singleton.h"

#include <vector>

namespace Vask {

class IUpdateEffect {
public:
    virtual ~IUpdateEffect() = default;
    virtual void OnUpdate() = 0;
};

/// Updates the effects that belong to no pool while they play.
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
