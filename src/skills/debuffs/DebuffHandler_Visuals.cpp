/*
 * Borrows effects from a shared pool for a debuff, spreads them over the unit and gives them back
 * to fade. TakeVisuals fills the debuff's list and, at first need, has ChooseSlots pick spots at
 * random. Those picks stay in m_VisualItemPos, so later debuffs show at the same spots.
 * PlaceVisuals then walks the same spots in the same order to hand out what was taken, so it has
 * to run after TakeVisuals.
 */
#include "skills/debuffs/DebuffHandler.h"

#include "core/types/SkillTypes.h"
#include "engine/base/Log.h"
#include "engine/particles/ParticleSystem.h"
#include "units/aircraft/Aircraft.h"
#include "wingmen/Wingman.h"
#include "world/effects/EffectsPool.h"
#include "world/layers/LayerManager.h"

namespace Vask {

// A type without a case of its own shows as fire, so a new debuff type needs an entry here to look
// different.
static FXPoolDict PoolKind(DebuffEffectType type) {
    switch (type) {
        case DebuffEffectType::ELECTRO: return FXPoolDict::DebuffElectro;
        case DebuffEffectType::WIND: return FXPoolDict::DebuffWind;
        case DebuffEffectType::ICE: return FXPoolDict::DebuffIce;
        case DebuffEffectType::EXPLOSIONS: return FXPoolDict::ImpactMiniExplosion;
        case DebuffEffectType::POISON: return FXPoolDict::DebuffPoison;
        case DebuffEffectType::SHOCK: return FXPoolDict::DebuffShock;
        case DebuffEffectType::LASER_SHOCK: return FXPoolDict::DebuffLaserShock;
        case DebuffEffectType::DARKNESS: return FXPoolDict::DebuffDarkness;
        case DebuffEffectType::GHOST: return FXPoolDict::DebuffGhost;
        case DebuffEffectType::FREEZE: return FXPoolDict::DebuffFreeze;
        case DebuffEffectType::FEAR: return FXPoolDict::DebuffFear;
        case DebuffEffectType::FIRE_BLUE: return FXPoolDict::DebuffFireBlue;
        case DebuffEffectType::ELECTRO_RED: return FXPoolDict::FX_Impact_ElectroRed;
        case DebuffEffectType::ELECTRO_ORANGE: return FXPoolDict::FX_Impact_ElectroOrange;
        default: return FXPoolDict::DebuffFire;
    }
}

// Returns whether the debuff shows as one effect in the middle of the unit. All others show at half of the unit's spots for
// effects, but at least at one.
static bool CoversUnit(DebuffEffectType type) { return type == DebuffEffectType::DARKNESS || type == DebuffEffectType::GHOST; }

// A carrier that draws itself comes first; otherwise the effects are sorted relative to the
// aircraft. The result is null if there is neither, which PlaceVisual checks before it sorts.
IHaveRenderer* DebuffHandler::RendererObject() const {
    if (auto* own = dynamic_cast<IHaveRenderer*>(m_DebuffHandler.Get())) return own;
    return m_Aircraft.Get();
}

void DebuffHandler::TakeVisuals(DebuffSystemData& debuff) {
    Ref effects = EffectsPool::Instance();
    if (!effects) return;
    const bool coversUnit = CoversUnit(debuff.data.debuffType);
    // The list is also empty if an earlier search found no free spot, in which case the search
    // runs again for the next debuff.
    if (!coversUnit && m_VisualItemPos.empty()) ChooseSlots();
    int count = coversUnit ? 1 : 0;
    // Each chosen spot asks for its own number of effects: two spots with fxVisualCount 2 and 1
    // make 3.
    if (!coversUnit)
        for (std::size_t spot : m_VisualItemPos) count += m_DebuffOffsetArray[spot].fxVisualCount;
    // Only effects that the pool really hands out are stored, so the list may be shorter than
    // `count`, and PlaceVisuals can use its entries without a null check.
    for (int i = 0; i < count; ++i)
        if (const auto visual = effects->Get(PoolKind(debuff.data.debuffType), RendererObject(), RelativeHeight::OVER,
                                             m_DebuffOffsetAnchor.Get(), false, RelativeHeight::SAME))
            debuff.visuals.push_back(visual);
}

// The list itself is left as it is, so the caller has to drop it; otherwise the debuff would still
// hold effects that are already fading.
void DebuffHandler::ReturnVisuals(const Visuals& visuals) {
    Ref effects = EffectsPool::Instance();
    if (!effects) return;
    for (const auto& visual : visuals)
        if (visual) effects->LetFade(visual, false);
}

// Makes the mist of the ghost debuff thicker, the closer the wingman is to becoming a ghost.
void DebuffHandler::ShowGhostCounter() const {
    const auto wingman = m_DebuffHandler.As<Wingman>();
    if (!wingman) return;
    const auto counter = float(wingman->ghostCourseCounter);
    for (const DebuffSystemData& debuff : m_CurActiveDebuff) {
        if (debuff.data.debuffType != DebuffEffectType::GHOST) continue;
        for (const auto& visual : debuff.visuals) {
            if (!visual || visual->effectParticleSystems.empty()) continue;
            engine::ParticleSystem& mist = *visual->effectParticleSystems.front();
            // A counter of 0 gives a rate of 10 and a radius of 0.01; a counter of 3 gives 37 and
            // 0.217.
            mist.emission.rate = 9 * counter + 10;
            mist.shape.radius = 0.069f * counter + 0.01f;
        }
    }
}

// ---- places of the visuals

void DebuffHandler::ChooseSlots() {
    // Five spots give 2, and a single spot gives 1 instead of 0.
    const int wanted = std::max(1, int(m_DebuffOffsetArray.size()) / 2);
    for (int i = 0; i < wanted; ++i) {
        const int spot = ChooseSpot();
        if (spot < 0) continue;
        // Blocked before the next draw, so that no spot is chosen twice.
        m_BlockedOffsets[std::size_t(spot)] = true;
        m_VisualItemPos.push_back(std::size_t(spot));
    }
}

// Returns the index of a free spot, chosen at random, or -1 if there is none. A weak spot uses only spots on its own part of the
// unit.
int DebuffHandler::ChooseSpot() const {
    std::vector<int> free;
    for (std::size_t i = 0; i < m_DebuffOffsetArray.size(); ++i) {
        const SceneObject* anchor = m_DebuffOffsetArray[i].IngameAnchor.Get();
        if (m_IsWeakspot && m_DebuffOffsetArray[i].customAnchor && !anchor) engine::LogWarning("Debuff Anchor not correctly set - ", object->name);
        // The anchor may lie below the weak spot in the scene tree or above it. For a weak spot, a
        // spot without an anchor does not count as near.
        const bool isNear = !m_IsWeakspot || (anchor && (anchor->IsChildOf(*object) || object->IsChildOf(*anchor)));
        if (!m_BlockedOffsets[i] && isNear) free.push_back(int(i));
    }
    return free.empty() ? -1 : free[std::size_t(engine::Random::Looks().Int(0, int(free.size())))];
}

void DebuffHandler::PlaceVisuals(const DebuffSystemData& debuff) const {
    if (CoversUnit(debuff.data.debuffType)) {
        for (const auto& visual : debuff.visuals) visual->effectObject->SetLocalPosition(Vec3(0));
        return;
    }
    // `next` runs on across the spots. With counts of 2 and 1, the first spot gets visuals 0 and
    // 1, the second gets visual 2. If the pool gave fewer, the last spots stay bare.
    std::size_t next = 0;
    for (std::size_t spot : m_VisualItemPos)
        for (int i = 0; i < m_DebuffOffsetArray[spot].fxVisualCount && next < debuff.visuals.size(); ++i)
            PlaceVisual(*debuff.visuals[next++], m_DebuffOffsetArray[spot]);
}

void DebuffHandler::PlaceVisual(EffectPoolItem& visual, const FXOffsetData& spot) const {
    engine::Random& random = engine::Random::Looks();
    SceneObject* parent = m_DebuffOffsetAnchor.Get();
    float scale = parent->LocalScale().x;
    // An animated anchor hangs the effect on the parent of this object, at three quarters of that
    // parent's scale. Without a parent, or if the anchor is not animated, the effect hangs on this
    // object itself.
    if (spot.customAnchor && spot.IngameAnchor) {
        const bool moves = spot.animatedAnchor && object->Parent();
        parent = moves ? object->Parent() : object;
        scale = parent->LocalScale().x * (moves ? 0.75f : 1);
    }
    // Zeroing first keeps offsets from adding up when a visual is placed again. KeepWorld then
    // turns the origin of the old parent into a local position under the new one, and the offset
    // below is added to that.
    visual.effectObject->SetLocalPosition(Vec3(0));
    visual.effectObject->SetParent(parent, engine::KeepWorld);
    // A donut keeps the effect between innerRadius and radius; otherwise it may land anywhere in
    // the disc. Scatter and offset are scaled in x and y, but z is not.
    const Vec2 scatter = spot.isDonut ? random.OnCircle() * random.Float(spot.innerRadius, spot.radius) : random.InsideDisc() * spot.radius;
    visual.effectObject->SetLocalPosition(visual.effectObject->LocalPosition() + Vec3((scatter + Vec2(spot.offset)) * scale, spot.offset.z));
    if (IHaveRenderer* carrier = RendererObject()) LayerManager::SortRelativeOverAndUnder(&visual, carrier, RelativeHeight::OVER, false);
    // Random tilt and delay keep several effects on one unit from running in step.
    for (const auto& system : visual.effectParticleSystems) {
        system->startRotation = random.Float(-15, 15);
        system->startDelay = random.Value();
    }
}

} // namespace Vask
