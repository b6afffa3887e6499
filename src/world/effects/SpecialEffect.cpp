/*
 * Plays a prepared particle object on demand. SetupFX has to come first, because it collects the
 * particle systems and the two times that OnUpdate compares with the timer. PlayFX activates the
 * object and registers the effect with ParticleEffectManager, whose tick then drives OnUpdate
 * until End unregisters it.
 */
#include "world/effects/SpecialEffect.h"

#include "core/VaskUtil.h"
#include "core/time/VaskTime.h"
#include "engine/base/Log.h"
#include "engine/object/Fields.h"
#include "engine/particles/ParticleSystem.h"
#include "world/camera/ALTITUDE.h"
#include "world/layers/LayerManager.h"

namespace Vask {

FIELDS(SpecialEffect, UpdateBaseMono, fxObject)

void SpecialEffect::SetupFX(SceneObject* defaultParent) {
    fxSystems.clear();
    for (auto* system : fxObject->GetAllInChildren<engine::ParticleSystem>(engine::WithInactive)) {
        fxSystems.push_back(system);
        // Both times are the longest over all systems. One that emits for 2 seconds with lifetimes
        // up to 1, and one that emits for 1 with lifetimes up to 3, give 2 and 4.
        fxDuration = std::max(fxDuration, system->duration);
        fxDurationWithEnd = std::max(fxDurationWithEnd, system->duration + system->startLifetime.max);
    }
    LayerManager::SetupBaseRenderers(*this, fxObject.Get());
    if (defaultParent) VaskUtil::SetParent(fxObject.Get(), defaultParent);
    fxObject->SetActive(false);
}

void SpecialEffect::PlayFX(SceneObject* atParent, const IHaveRenderer* reference, bool updateLayers, RelativeHeight) {
    if (!fxObject) return;
    isTriggered = true;
    fxTimer = 0;
    if (atParent) VaskUtil::SetParent(fxObject.Get(), atParent);
    fxObject->SetActive(true);
    // Needed on every start, since the previous run switched emission off when it reached
    // `fxDuration`.
    SetEmitting(true);
    if (updateLayers) {
        altitude = reference ? reference->Altitude() : &ALTITUDE::LOW;
        if (reference) LayerManager::SortRelative(this, reference, RelativeHeight::OVER, RelativeHeight::SAME, false);
        else LayerManager::SetSortingLayer(this, SortingLayers::ALTITUDE_LOW, RelativeSorting::BOTTOM, true);
        if (atParent) fxObject->SetLayerOfAll(atParent->Layer());
    }
    if (Ref effects = ParticleEffectManager::Instance()) effects->RegisterUpdateEffect(this);
}

void SpecialEffect::OnUpdate() {
    if (!isTriggered) return;
    if (!fxObject) {
        engine::LogInfo("FX Object was null! Forced End!");
        return End();
    }
    fxTimer += VaskTime::gameplayAndFX.deltaTime;
    // The later time is tested first. In the other order the test against `fxDuration` would catch
    // every later frame too, and End would not be reached.
    if (fxTimer >= fxDurationWithEnd) End();
    else if (fxTimer >= fxDuration) SetEmitting(false);
}

void SpecialEffect::SetEmitting(bool isEmitting) const {
    for (const auto& system : fxSystems)
        if (system) system->emission.enabled = isEmitting;
}

void SpecialEffect::End() {
    isTriggered = false;
    if (fxObject) fxObject->SetActive(false);
    if (Ref effects = ParticleEffectManager::Instance()) effects->UnregisterUpdateEffect(this);
}

} // namespace Vask
