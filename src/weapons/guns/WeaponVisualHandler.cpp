/*
 * Puts the pictures of one side into a weapon's sprite renderers and its frame animation, or
 * blanks the renderers.
 */
#include "weapons/guns/WeaponVisualHandler.h"

#include "engine/draw/SpriteRenderer.h"
#include "motion/FrameAnimator.h"

namespace Vask {

FIELDS(WeaponVisualHandler::WeaponVisualInfo, void, weaponFaction, weaponSprites, weaponFrameAnimationSprites)
FIELDS(WeaponVisualHandler, Component, weaponFrameAnimator, isInvisible, weaponVisualInfos)

void WeaponVisualHandler::SetSprites(FACTION aircraftFaction) {
    // Renderers and sprites are paired by index. Inactive renderers are included, because leaving
    // them out would shift the pairs. A null sprite leaves its renderer's picture alone.
    const auto renderers = object->GetAllInChildren<engine::SpriteRenderer>(engine::WithInactive);
    for (const WeaponVisualInfo& info : weaponVisualInfos) {
        if (info.weaponFaction != aircraftFaction) continue;
        if (!renderers.empty() && renderers.front()->object->IsActive())
            for (std::size_t i = 0; i < std::min(renderers.size(), info.weaponSprites.size()); ++i)
                if (info.weaponSprites[i]) renderers[i]->sprite = info.weaponSprites[i];
        // Copies as many pictures as both lists have room for: 4 pictures for 6 frames leave the
        // last two frames as they were.
        if (weaponFrameAnimator && !info.weaponFrameAnimationSprites.empty())
            std::copy_n(info.weaponFrameAnimationSprites.begin(),
                        std::min(info.weaponFrameAnimationSprites.size(), weaponFrameAnimator->animationSprites.size()),
                        weaponFrameAnimator->animationSprites.begin());
    }
}

void WeaponVisualHandler::DisableSprites() {
    for (engine::SpriteRenderer* renderer : object->GetAllInChildren<engine::SpriteRenderer>(engine::WithInactive)) {
        renderer->sprite = nullptr;
        renderer->SetEnabled(false);
    }
}

} // namespace Vask
