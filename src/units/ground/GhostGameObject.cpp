/*
 * Shows a copy of another object's look and keeps it in step with the source. AssignObjectToCopy
 * clears the former copy, builds the new one and lets Pair record matching nodes, whose poses
 * UpdateMe then compares with the last ones. Weapons of the source can be drawn through the copy
 * until UnlinkWeapons gives them their own look back.
 */
#include "units/ground/GhostGameObject.h"

#include "core/update/UpdateManager.h"
#include "engine/object/Fields.h"
#include "weapons/guns/Weapon.h"
#include "world/layers/LayerManager.h"

namespace Vask {

FIELDS(GhostGameObject, UpdateBaseMono)

ALTITUDE* GhostGameObject::WeaponLook::Altitude() const { return weapon ? weapon->Altitude() : nullptr; }

void GhostGameObject::OnFirstTick() { UpdateManager::RegisterWhenAvaliable(this, UpdateType::UPDATE, UpdateCategory::System, true); }

void GhostGameObject::AssignObjectToCopy(SceneObject* objToBeCopied, bool ghostbuster) {
    // Must come before the destruction, because the looks belong to the old copy. A null object
    // just clears the ghost.
    UnlinkWeapons();
    if (ghost.gameObject) engine::Destroy(ghost.gameObject.Get());
    original = {objToBeCopied, {}};
    ghost = {objToBeCopied ? engine::InstantiateLook(objToBeCopied, object) : nullptr, {}};
    poses.clear();
    if (!ghost.gameObject) return;
    Pair(*objToBeCopied, *ghost.gameObject, true, !ghostbuster);
    ghost.gameObject->SetLocalPosition(Vec3(0));
}

// Walks both trees in step and relies on equal child order. Index i means the same node in both
// transform lists and in poses. A child that is inactive now is not mirrored, nor is anything
// below it, but its weapons can still be linked.
void GhostGameObject::Pair(SceneObject& source, SceneObject& copy, bool isMirrored, bool linksWeapons) {
    if (isMirrored) {
        original.transforms.push_back(&source);
        ghost.transforms.push_back(&copy);
        poses.push_back({source.LocalPosition(), source.LocalAngles(), source.LocalScale()});
    }
    if (Weapon* weapon = linksWeapons ? source.Get<Weapon>() : nullptr) LinkWeapon(*weapon, copy);
    auto twin = copy.Children().begin();
    for (SceneObject& child : source.Children()) {
        if (!(twin != copy.Children().end())) break;
        Pair(child, *twin, isMirrored && child.IsActiveSelf(), linksWeapons);
        ++twin;
    }
}

void GhostGameObject::LinkWeapon(Weapon& weapon, SceneObject& copy) {
    // Held by pointer, so that the look keeps its address while the vector grows, as the weapon
    // refers to it.
    WeaponLook& look = *weaponLooks.emplace_back(std::make_unique<WeaponLook>());
    look.weapon = &weapon;
    LayerManager::SetupBaseRenderers(look, &copy);
    weapon.baseRenderer = look.baseRenderer;
    weapon.visualWeaponTransform = &copy;
    weapon.visualRenderer = &look;
}

void GhostGameObject::UnlinkWeapons() {
    for (const auto& look : std::exchange(weaponLooks, {})) {
        Weapon* weapon = look->weapon.Get();
        // A weapon that has been given another look since then keeps that one.
        if (!weapon || weapon->visualRenderer.Get() != look.get()) continue;
        weapon->visualWeaponTransform = weapon->object;
        weapon->visualRenderer = weapon;
        LayerManager::SetupBaseRenderers(*weapon, weapon->object);
    }
}

// Copies only what has moved in the source. The rest is left to the copy's own animator.
void GhostGameObject::UpdateMe() {
    if (!original.gameObject || !ghost.gameObject) return;
    for (std::size_t i = 0; i < original.transforms.size(); ++i) {
        const SceneObject* source = original.transforms[i].Get();
        SceneObject* copy = ghost.transforms[i].Get();
        if (!copy) continue;
        // Also hides the copy of a source node that is gone.
        copy->SetActive(source && source->IsActiveSelf());
        if (!source) continue;
        const Pose now{source->LocalPosition(), source->LocalAngles(), source->LocalScale()}, last = std::exchange(poses[i], now);
        // Index 0 is the root, which stays at the zero position that AssignObjectToCopy gave it.
        if (now.position != last.position && i > 0) copy->SetLocalPosition(now.position);
        if (now.angles != last.angles) copy->SetLocalAngles(now.angles);
        if (now.scale != last.scale) copy->SetLocalScale(now.scale);
    }
}

void GhostGameObject::OnTeardown() {
    UnlinkWeapons();
    if (Ref updates = UpdateManager::Instance(); updates && updateListNode) updates->StopUpdating(updateListNode);
}

} // namespace Vask
