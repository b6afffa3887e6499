/*
 * Turns a unit's health ratio into smoke and fire, and its hits into a short dip of the sprites'
 * alpha. TranslateHealthToState changes the effects only when the health state changes; they come
 * from the EffectsPool, and healthStateEffects lists those that the unit holds. For the blink,
 * ReinitializeHighlighting collects the renderers. Starting a blink merely sets a timer and a
 * flag, so PlayOnHitEffect has to run frame by frame afterwards to write the alpha and to end the
 * blink.
 */
#include "units/health/HealthHandler.h"

#include "core/VaskMath.h"
#include "core/types/SkillTypes.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GlobalController.h"
#include "world/effects/EffectsPool.h"

#include <cmath>

namespace Vask {

// ---- smoke and fire

void HealthHandler::CheckForHealthStates() {
    if (healthStatesUsed) TranslateHealthToState(hp / currentMaxHp);
}

// The values of HealthStates are percentages: a ratio of 0.25 is within a state whose value is 25
// or more.
void HealthHandler::TranslateHealthToState(float currentHealthRatio) {
    const auto isWithin = [currentHealthRatio](HealthStates state) { return currentHealthRatio <= float(state) / 100; };
    if (!isWithin(HealthStates::FULL)) return;                 // more than full, or the maximum is 0
    HealthStates state = HealthStates::FULL;
    // The last match wins, so the states must stand here from the highest threshold to the lowest.
    for (HealthStates lower : {HealthStates::SMOKING, HealthStates::BURNING, HealthStates::DYING})
        if (isWithin(lower)) state = lower;
    // RemoveAllHealthEffects and HandOverHealthEffects leave myHealthState alone, so no check
    // brings the effects back until the state changes again.
    if (std::exchange(myHealthState, state) != state) UpdateHealthStateEffects();
}

void HealthHandler::UpdateHealthStateEffects() {
    switch (myHealthState) {
        case HealthStates::FULL: RemoveAllHealthEffects(true); break;
        case HealthStates::SMOKING:
            // A unit that heals out of BURNING arrives here too: its fire fades while its smoke
            // stays.
            RemoveEffect(fireEffectName, true);
            AddEffect(smokeEffectName);
            break;
        case HealthStates::BURNING:
            AddEffect(smokeEffectName);
            if (!healthStateOnlySmoke) AddEffect(fireEffectName);
            break;
        // Keeps the effects that are already there and adds none.
        case HealthStates::DYING: break;
    }
}

static bool Takes(FxOffsetType spot, bool fire) {
    switch (spot) {
        case FxOffsetType::ALL_FX:
        case FxOffsetType::HEALTHSTATE_FX: return true;
        case FxOffsetType::ALL_WITHOUT_SMOKE:                   // despite this name, the spot takes smoke, but no fire
        case FxOffsetType::HEALTHSTATE_SMOKE_FX: return !fire;
        case FxOffsetType::HEALTHSTATE_FIRE_FX: return fire;
        default: return false;
    }
}

// Puts one effect on each spot that takes this kind. A kind that is already shown is not added
// twice, so the step from SMOKING to BURNING keeps its smoke. With fewer than two spots nothing
// appears.
void HealthHandler::AddEffect(FXPoolDict kind) {
    Ref pool = EffectsPool::Instance();
    const Ref<IHaveRenderer> carrier = unit ? unit->rootUnit.As<IHaveRenderer>() : nullptr;
    const bool isShown = std::ranges::any_of(healthStateEffects, [kind](const ShownEffect& shown) { return shown.kind == kind; });
    if (!pool || !carrier || isShown || fxOffsetInfos.size() < 2) return;
    for (std::size_t i = 0; i < fxOffsetInfos.size(); ++i) {
        const FXOffsetData& spot = fxOffsetInfos[i];
        if (!Takes(spot.fxOffsetType, kind == fireEffectName)) continue;
        const EffectPoolItemRef item = pool->Get(kind, carrier.Get(), RelativeHeight::OVER, object, false, RelativeHeight::SAME);
        if (!item) continue;
        engine::Random& random = engine::Random::Looks();
        // With radius 3 and innerRadius 1, a donut spot places the effect 1 to 3 away from its
        // offset, another spot 0 to 3.
        const Vec2 place = Vec2(spot.offset) + random.OnCircle() * random.Float(spot.isDonut ? spot.innerRadius : 0, spot.radius);
        // Place and seed are set while the object is off, so that the particles start with them
        // when it is switched on.
        item->effectObject->SetActive(false);
        item->effectObject->SetLocalPosition(Vec3(place, 0.01f));
        item->effectObject->SetLocalAngles(Vec3(0));
        if (!item->effectParticleSystems.empty()) item->effectParticleSystems.front()->seed = std::uint32_t(i) + 1;
        item->effectObject->SetActive(true);
        healthStateEffects.push_back({kind, item});
    }
}

void HealthHandler::RemoveEffect(FXPoolDict kind, bool burnsDown) {
    Ref pool = EffectsPool::Instance();
    // The predicate also gives the item back as it drops the entry. Without a pool the entry is
    // just forgotten.
    std::erase_if(healthStateEffects, [&](const ShownEffect& shown) {
        if (shown.kind != kind) return false;
        if (pool && burnsDown) pool->LetFade(shown.item, false);
        else if (pool) pool->BackToPool(shown.item, false);
        return true;
    });
}

void HealthHandler::RemoveAllHealthEffects(bool burnDown) {
    RemoveEffect(fireEffectName, burnDown);
    RemoveEffect(smokeEffectName, burnDown);
}

void HealthHandler::LeaveHealthEffects() {
    Ref pool = EffectsPool::Instance();
    for (const auto& item : HandOverHealthEffects())
        if (pool) pool->LetFade(item, true);
}

std::vector<Ref<EffectPoolItem>> HealthHandler::HandOverHealthEffects() {
    std::vector<Ref<EffectPoolItem>> items;
    for (const ShownEffect& shown : std::exchange(healthStateEffects, {})) items.push_back(shown.item);
    return items;
}

// ---- the blink

void HealthHandler::ReinitializeHighlighting(const std::vector<SceneObject*>& targets) {
    renderers.clear();
    for (const SceneObject* target : targets)
        for (engine::SpriteRenderer* renderer : target->GetAllInChildren<engine::SpriteRenderer>(engine::WithInactive))
            if (renderer->object->tag != "KeepMaterial") renderers.push_back(renderer);
    Ref global = GlobalController::Instance();
    // The list of renderers is complete even if this returns early; only materials and colours
    // stay as they were.
    if (!(currentMaxHp > 0) || !global) return;
    for (const auto& renderer : renderers) {
        const bool isGhost = renderer->material && renderer->material == global->GhostSpriteDefaultHighlightMaterial;
        if (!isGhost) renderer->material = global->whiteningMaterial;
        renderer->color = {};
    }
}

void HealthHandler::StartBlink() {
    onHitTimer = 1;
    showHitHighlight = true;
}

void HealthHandler::ForceBlink(const std::vector<engine::SpriteRenderer*>& specificRenderers) {
    StartBlink();
    tempSpecificRenderers.assign(specificRenderers.begin(), specificRenderers.end());
}

static void SetAlpha(const std::vector<Ref<engine::SpriteRenderer>>& renderers, float alpha) {
    for (const auto& renderer : renderers)
        if (renderer) renderer->color.a = alpha;
}

// At 60 frames a second the timer falls by about 0.17 a frame, so a blink lasts about 0.1 seconds.
// The sine is cut at 0.8, which holds the alpha at its lowest for the first frames: 0.2 if
// maxHitAlpha is 1. At a timer of 0.5 the dip is 0.71.
void HealthHandler::PlayOnHitEffect() {
    if (!showHitHighlight) return;
    constexpr float deepest = 0.8f, speed = 10;
    float dip = 0;
    if (onHitTimer > 0) {
        dip = VaskMath::Clamp(std::sin(onHitTimer * engine::Pi / 2), 0.0f, deepest);
        onHitTimer -= engine::Clamp01(engine::Time::deltaTime * speed);
    } else {
        showHitHighlight = false;
    }
    // The last pass has no dip and restores the alpha. The specific renderers may be cleared only
    // after it, or they would stay faded.
    SetAlpha(tempSpecificRenderers.empty() ? renderers : tempSpecificRenderers, maxHitAlpha - dip);
    if (!showHitHighlight) tempSpecificRenderers.clear();
}

void HealthHandler::ResetToMaxAlpha() { SetAlpha(renderers, maxHitAlpha); }

// Sets the flag without the timer: if no blink runs, the next PlayOnHitEffect writes the new alpha
// once and stops.
void HealthHandler::SetNewMaxHitAlpha(float newHitMaxAlpha) {
    maxHitAlpha = newHitMaxAlpha;
    showHitHighlight = true;
}

// Swaps the list only. Unlike ReinitializeHighlighting, it gives the new renderers no whitening
// material.
void HealthHandler::ExchangeHighlightRenderer(const std::vector<engine::SpriteRenderer*>& newRenderers) {
    renderers.assign(newRenderers.begin(), newRenderers.end());
}

} // namespace Vask
