/*
 * Plays a set of particle systems on a unit, keeps them in that unit's drawing layer and ends them
 * by a timer if asked to. Activation lists the renderers with the parent and starts the updates,
 * which count the time down and follow the visibility of the carrier; deactivation undoes both.
 * SkillEffect puts its own scene object around this, hangs it on the unit when shown, and goes on
 * updating after deactivation until its particles have faded.
 */
#include "skills/effects/Effect.h"

#include "core/VaskUtil.h"
#include "core/time/VaskTime.h"
#include "core/update/UpdateManager.h"
#include "engine/particles/ParticleSystem.h"
#include "wingmen/Wingman.h"
#include "world/camera/BattleArea.h"
#include "world/layers/LayerManager.h"

namespace Vask {

Effect::Effect(SceneObject* effectObject) : effectPrefab(effectObject) {
    // Inactive children count too, because SkillEffect hands over an object that is already
    // switched off. The slowest system sets the duration: 2 s of emission and particles that live
    // 1.5 s make 3.5 s.
    for (engine::ParticleSystem* system : effectObject->GetAllInChildren<engine::ParticleSystem>(engine::WithInactive)) {
        effectParticleSystems.push_back(system);
        duration = std::max(duration, system->duration + system->startLifetime.Evaluate(0, 1));
    }
    LayerManager::SetupBaseRenderers(*this, effectObject);
    UpdateManager::RegisterWhenAvaliable(this, UpdateType::UPDATE, UpdateCategory::PlayerAircraft, false);
}

void Effect::ActivateEffect(IHaveRenderer* parent, bool deactivateAtEnd) {
    // While the effect is active, a call with another parent does not move it; only the timer and
    // `deactivateAtEnd` are taken over.
    if (!std::exchange(isActive, true)) Show(parent);
    deactivatesAtEnd = deactivateAtEnd;
    durationTimer = duration;
    UpdateManager::StartUpdatingWhenAvailable(updateListNode);
}

void Effect::Show(IHaveRenderer* parent) {
    for (const auto& system : effectParticleSystems) {
        if (!system) continue;
        system->emission.enabled = true;
        system->Play(false);
    }
    // Without a parent the particles still play, but they join no unit's drawing layer.
    if (!parent) return;
    altitude = parent->Altitude();
    parent->temporaryRenderer.Add(baseRenderer);
    // Remembered so that DeActivateEffect takes the renderers off the same parent that got them.
    formerParent = parent;
}

void Effect::DeActivateEffect() {
    isActive = false;
    for (const auto& system : effectParticleSystems)
        if (system) system->Stop(false);
    if (formerParent) formerParent->temporaryRenderer.Remove(baseRenderer);
    formerParent = nullptr;
    if (Ref updates = UpdateManager::Instance()) updates->StopUpdating(updateListNode);
}

// Hides the effect while its aircraft is invisible, as when the pilot is a ghost.
void Effect::HideWithCarrier() {
    const SceneObject* carrier = effectPrefab ? effectPrefab->Parent() : nullptr;
    const auto* wingman = carrier ? carrier->Get<Wingman>() : nullptr;
    const bool hides = wingman && !wingman->isVisible;
    // The renderers are touched only when the visibility changes, not in every update.
    if (std::exchange(isHidden, hides) == hides) return;
    for (const auto& entry : baseRenderer)
        if (entry.renderer) entry.renderer->SetEnabled(!hides);
}

void Effect::UpdateMe() {
    // Comes before the early return, because effects without an end must follow the visibility of
    // their carrier as well.
    HideWithCarrier();
    if (!deactivatesAtEnd) return;
    durationTimer -= VaskTime::gameplayAndFX.deltaTime;
    if (durationTimer <= 0) DeActivateEffect();
}

// ---- effects of skills

static constexpr float fadeSeconds = 0.3f;

static SceneObject* Make(const SceneObject* prefab, const std::string& name) {
    Ref battleArea = BattleArea::Instance();
    SceneObject* parent = battleArea ? battleArea->PilotSystemEffects.Get() : nullptr;
    // Without a template, an empty object stands in. It has no particle systems and so a duration
    // of 0, and with `deactivateAtEnd` it ends in its first update.
    SceneObject* made = prefab ? engine::Instantiate(prefab, parent) : SceneObject::Make(name, parent);
    made->name = name;
    made->SetLocalPosition(Vec3(0));
    made->SetActive(false);
    return made;
}

SkillEffect::SkillEffect(const SceneObject* prefab, const std::string& name) : Effect(Make(prefab, name)) {}

void SkillEffect::ActivateEffect(Component& parent, bool deactivateAtEnd) {
    if (!effectPrefab) return;          // destroyed together with the unit that it hung on
    if (!effectIsActive()) {
        effectPrefab->SetActive(false);         // ends a fade that is still running
        VaskUtil::SetParentReset(effectPrefab.Get(), parent.object);
        effectPrefab->SetActive(true);
    }
    Effect::ActivateEffect(dynamic_cast<IHaveRenderer*>(&parent), deactivateAtEnd);
}

// Fades the effect out, because a shield or flames must not vanish in one frame.
void SkillEffect::DeActivateEffect() {
    // The base call stops the updates, so it must come before they are started again; in the other
    // order the fade would not run.
    Effect::DeActivateEffect();
    fadeTimer = fadeSeconds;
    UpdateManager::StartUpdatingWhenAvailable(updateListNode);
}

void SkillEffect::UpdateMe() {
    if (effectIsActive()) return Effect::UpdateMe();
    HideWithCarrier();
    const float former = std::exchange(fadeTimer, std::max(fadeTimer - VaskTime::gameplayAndFX.deltaTime, 0.0f));
    bool isSeen = false;
    for (const auto& system : effectParticleSystems) {
        if (!system) continue;
        // Scaling by the ratio of new to former time keeps differences between particles and adds
        // up to a linear fade. With steps of 0.1 s, the factors 2/3 and then 1/2 leave a third of
        // the alpha, as 0.1 of 0.3 s remain.
        for (engine::Particle& particle : system->Particles()) particle.startColor.a *= fadeTimer / former;
        isSeen |= fadeTimer > 0 && system->IsPlaying();
    }
    // Reached with nothing to see once the time is up or no system plays any more. The object is
    // then switched off and the updates end.
    if (isSeen) return;
    if (effectPrefab) effectPrefab->SetActive(false);
    if (Ref updates = UpdateManager::Instance()) updates->StopUpdating(updateListNode);
}

} // namespace Vask
