/*
 * Keeps one effect object as a child of an aircraft and matches its visibility and draw order to
 * that aircraft. Make comes first: it sets the owner and the renderers that the other methods use,
 * and subscribes UpdateSorting to altitude changes. The effect then stays hidden until SetVisible
 * or FollowOwner shows it.
 */
#include "skills/tools/AttachedEffect.h"

#include "engine/particles/ParticleSystem.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/layers/LayerManager.h"

namespace Vask {

void AttachedEffect::Make(const SceneObject* prefab, Wingman& newOwner, RelativeHeight newHeight) {
    owner = &newOwner;
    height = newHeight;
    object = prefab ? engine::Instantiate(prefab, newOwner.object) : SceneObject::Make("Effect", newOwner.object);
    object->ResetLocalPose();
    object->SetActive(false);
    int top = 0, bottom = 0;
    renderers = LayerManager::SetupBaseRenderers(object.Get(), top, bottom);
    if (Ref wingmen = WingmanManager::Instance()) wingmen->onAltitudeChange.Add(this, &AttachedEffect::UpdateSorting);
}

void AttachedEffect::SetVisible(bool isVisible) {
    if (!object) return;
    object->SetActive(isVisible);
    if (isVisible) UpdateSorting(nullptr);
}

bool AttachedEffect::IsVisible() const { return object && object->IsActiveSelf(); }

bool AttachedEffect::FollowOwner() {
    if (IsVisible() != owner->isVisible) SetVisible(owner->isVisible);
    return owner->isVisible;
}

engine::ParticleSystem* AttachedEffect::Particles() const { return object ? object->Get<engine::ParticleSystem>() : nullptr; }

void AttachedEffect::UpdateSorting(ALTITUDE*) {
    // A hidden effect skips altitude changes, so SetVisible must sort it again when it appears.
    if (IsVisible() && owner->altitude) LayerManager::SortRelative(renderers, owner.Get(), height, height);
}

} // namespace Vask
