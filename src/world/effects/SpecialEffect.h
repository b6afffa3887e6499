#pragma once

#include "core/types/WorldTypes.h"
#include "world/effects/ParticleEffectManager.h"
#include "world/layers/IHaveRenderer.h"

namespace engine { class ParticleSystem; }

namespace Vask {

/// Particles that their owner keeps and plays again and again. They switch themselves off when the last one has died.
class SpecialEffect : public UpdateBaseMono, public IUpdateEffect, public IHaveRenderer {
public:
    Ref<SceneObject> fxObject;
    bool isTriggered = false;               // the effect is playing

    /// Call this after setting `fxObject`. With a null parent, here or in PlayFX, `fxObject` keeps the parent that it has.
    void SetupFX(SceneObject* defaultParent);
    /// With `updateLayers` the effect is drawn over `reference`, or if that is null, under everything that flies. Nothing reads
    /// `relativeHeight`.
    void PlayFX(SceneObject* atParent, const IHaveRenderer* reference, bool updateLayers, RelativeHeight relativeHeight);

    void OnUpdate() override;
    ALTITUDE* Altitude() const override { return altitude; }
    void SetAltitude(ALTITUDE* newAltitude) override { altitude = newAltitude; }

private:
    void SetEmitting(bool isEmitting) const;
    void End();

    std::vector<Ref<engine::ParticleSystem>> fxSystems;
    float fxDuration = 0;                   // seconds of emission
    float fxDurationWithEnd = 0;            // until the last particle is gone
    float fxTimer = 0;
    ALTITUDE* altitude = nullptr;
};

} // namespace Vask
