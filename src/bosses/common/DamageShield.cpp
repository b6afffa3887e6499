/*
 * Keeps a pool of shield flashes and lends them out in turn. Make fills the pool, NextFor picks a
 * flash for a shot or none, and the caller then starts it with ShieldAgainst. Picking does not
 * reserve a flash: it counts as playing only once ShieldAgainst has restarted its effect.
 */
#include "bosses/common/DamageShield.h"

#include "audio/Sounds.h"
#include "content/ResourceUtil.h"
#include "core/VaskMath.h"
#include "core/types/SoundFxLabel.h"
#include "engine/particles/ParticleSystem.h"
#include "weapons/shots/Projectile.h"
#include "world/layers/LayerManager.h"

namespace Vask {

FIELDS(DamageShield, Component)

DamageShield::Flashes DamageShield::Make(const char* path, int count, SceneObject* parent) {
    Flashes flashes;
    const SceneObject* pattern = ResourceUtil::LoadResourcePrefab(path, DLC::BASE_GAME);
    for (int i = 0; pattern && i < count; ++i) flashes.emplace_back(engine::Instantiate(pattern, parent)->GetOrAdd<DamageShield>())->Initialize();
    return flashes;
}

DamageShield* DamageShield::NextFor(Flashes& flashes, const Projectile& shot) {
    constexpr float sameSpot = 1.5f;        // a shot gets no flash if another plays this close to it; squared units
    const auto isThere = [&](const Ref<DamageShield>& flash) {
        return flash->shieldEffect->IsPlaying() && VaskMath::SqrDistanceTo2D(flash->object->Position(), shot.object->Position()) < sameSpot;
    };
    if (shot.continousShot || flashes.empty() || std::ranges::any_of(flashes, isThere)) return nullptr;
    // Moves the flash handed out longest ago from the front to the back and returns it: A, B, C
    // becomes B, C, A, and A is used. If all are playing, that one restarts early.
    std::rotate(flashes.begin(), flashes.begin() + 1, flashes.end());
    return flashes.back().Get();
}

void DamageShield::Initialize() {
    shieldEffect = object->GetOrAdd<engine::ParticleSystem>();
    LayerManager::SetupBaseRenderers(*this, object);
}

void DamageShield::ShieldAgainst(const IHaveRenderer& attack) {
    LayerManager::SortRelative(this, &attack, RelativeHeight::OVER, RelativeHeight::OVER, false);
    shieldEffect->Restart();
    Sounds::Play(SoundFxLabel::ImpactShield, {.source = object});
}

} // namespace Vask
