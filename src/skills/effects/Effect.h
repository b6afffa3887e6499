#pragma once

#include "core/update/UpdateBase.h"
#include "world/layers/IHaveRenderer.h"

#include <string>
#include <vector>

namespace engine {
class ParticleSystem;
}

namespace Vask {

/// Particles that show on a unit for a while. Their owner makes them once and shows them often. When the unit changes its
/// drawing layer, so do they.
class Effect : public UpdateBase, public IHaveRenderer {
public:
    explicit Effect(SceneObject* effectObject);

    /// Shows the effect on `parent`. If it is active already, only its time begins anew. With `deactivateAtEnd` it ends by itself.
    void ActivateEffect(IHaveRenderer* parent, bool deactivateAtEnd);
    virtual void DeActivateEffect();
    bool effectIsActive() const { return isActive; }
    SceneObject* effectObject() const { return effectPrefab.Get(); }

    void UpdateMe() override;

    ALTITUDE* Altitude() const override { return altitude; }
    void SetAltitude(ALTITUDE* newAltitude) override { altitude = newAltitude; }

protected:
    Ref<SceneObject> effectPrefab;
    std::vector<Ref<engine::ParticleSystem>> effectParticleSystems;

    void HideWithCarrier();

private:
    void Show(IHaveRenderer* parent);

    ALTITUDE* altitude = nullptr;
    Ref<IHaveRenderer> formerParent;
    float duration = 0;                 // seconds from the start until the last particle is gone
    float durationTimer = 0;
    bool deactivatesAtEnd = false;
    bool isActive = false;
    bool isHidden = false;
};

/// An effect of a skill, made from a template. Whenever it is shown, it becomes a child of the unit.
class SkillEffect : public Effect {
public:
    /// Without a template it shows nothing.
    SkillEffect(const SceneObject* prefab, const std::string& name);

    void ActivateEffect(Component& parent, bool deactivateAtEnd);
    /// Fades the effect out in 0.3 s.
    void DeActivateEffect() override;

    void UpdateMe() override;

private:
    float fadeTimer = 0;                // seconds until the effect has faded out
};

} // namespace Vask
