/*
 * Gives objects of a map a special role, takes it away again, and keeps the layer's lists and the
 * sprites' materials in step with it. The setters go through GiveRole, which adds or reuses the
 * component and rebuilds the lists, and then fill in what their kind of role needs. Their target
 * is `contextGameObject`, unless SetSpecialInterestAttribute is handed another object; without a
 * target they change nothing. UpdateSpecialInterestMaterials reads `isMissionObject`, so it has to
 * run after that flag changes.
 */
#include "world/background/LevelBackgroundLayer.h"

#include "engine/animation/Animator.h"
#include "engine/draw/SpriteRenderer.h"
#include "world/authoring/MapParts.h"
#include "world/background/DestroyableBackgroundObject.h"
#include "world/background/LevelBackgroundColorizer.h"
#include "world/background/SpecialInterestObject.h"

#include <algorithm>

namespace Vask {

using engine::SpriteRenderer;
using engine::WithInactive;

// A second call for the same object reuses its component and replaces only the type, so settings
// from an earlier role stay. The result is null only for a null target, which callers have to
// check.
SpecialInterestObject* LevelBackgroundLayer::GiveRole(SceneObject* target, SpecialInterestType interestType) {
    if (!target) return nullptr;
    auto* interest = target->GetOrAdd<SpecialInterestObject>();
    interest->specialInterestType = interestType;
    hasBeenChanged = true;
    UpdateSpecialInterestObjects();
    return interest;
}

void LevelBackgroundLayer::SetSpecialInterest(SpecialInterestType interestType, engine::Living* swapObj, SceneObject* fxObj,
                                              TriggerType triggerType) {
    SpecialInterestObject* interest = GiveRole(contextGameObject.Get(), interestType);
    if (!interest) return;
    interest->triggerType = triggerType;
    UpdateSpecialInterestMaterials(*interest);
    if (auto* sprite = dynamic_cast<engine::Sprite*>(swapObj)) {
        interest->swappedSprite = sprite;
    } else if (const auto* other = dynamic_cast<SceneObject*>(swapObj)) {
        // The object's own renderer is looked up before the copy becomes a child, so the copy
        // cannot be found in its place. The copy takes over the sorting layer but keeps its own
        // sorting orders.
        const auto* look = interest->object->GetInChildren<SpriteRenderer>(WithInactive);
        SceneObject* swap = engine::Instantiate(other, interest->object);
        swap->SetLayerOfAll(interest->object->Layer());
        if (look)
            for (engine::Renderer* renderer : swap->GetAllInChildren<engine::Renderer>(WithInactive)) renderer->sortingLayer = look->sortingLayer;
        swap->SetActive(false);
        interest->swappedObject = swap;
    }
    if (fxObj) interest->objectFxObj = fxObj;
    else if (interestType == SpecialInterestType::TRIGGER_FX) interest->CreateFX();
}

void LevelBackgroundLayer::SetSpecialInterestAttribute(SpecialInterestType interestType, SceneObject* objectToSet) {
    SpecialInterestObject* interest = GiveRole(objectToSet ? objectToSet : contextGameObject.Get(), interestType);
    if (!interest) return;
    // This is a switch: one call makes the object a mission target and the next one undoes that,
    // while the type stays MISSION.
    if (interestType == SpecialInterestType::MISSION) interest->isMissionObject = !interest->isMissionObject;
    UpdateSpecialInterestMaterials(*interest);
}

void LevelBackgroundLayer::SetSpecialInterestAnimObject(std::string_view triggerString) {
    SpecialInterestObject* interest = GiveRole(contextGameObject.Get(), SpecialInterestType::TRIGGER_ANIM);
    if (!interest) return;
    interest->objectAnimator = interest->object->GetInChildren<engine::Animator>(WithInactive);
    // "AWAKE" leaves the stored trigger name as it was.
    if (triggerString != "AWAKE") interest->objectAnimTrigger = triggerString;
}

static Ref<engine::Material> ColorableMaterial(LevelBackgroundLayer& layer) {
    const LevelBackgroundColorizer* colorizer = layer.SetBackgroundColorizer();
    return colorizer ? colorizer->spriteSaturationMaterial : layer.spriteDefaultSaturationMaterial;
}

void LevelBackgroundLayer::RemoveSpecialInterest() {
    auto* interest = contextGameObject ? contextGameObject->Get<SpecialInterestObject>() : nullptr;
    if (!interest) return;
    ReleaseDecoObject();
    for (SpriteRenderer* sprite : contextGameObject->GetAllInChildren<SpriteRenderer>(WithInactive)) sprite->material = ColorableMaterial(*this);
    if (interest->swappedObject && interest->swappedObject.Get() == contextGameObject->Children().First())
        engine::DestroyNow(interest->swappedObject.Get());
    engine::Destroy(interest);
    UpdateSpecialInterestObjects();
    // The call above has still found the component, because it is not destroyed before the frame ends.
    std::erase(levelInterestObjects, Ref(interest));
    hasBeenChanged = true;
}

// Lets the object's sprites follow the level's light, except lamps, mission targets and sprites tagged to keep their material.
void LevelBackgroundLayer::UpdateSpecialInterestMaterials(SpecialInterestObject& sio) {
    // A mission object with a tag of its own does not count as a target here, so its sprites
    // follow the light.
    const bool isTarget = sio.isMissionObject && sio.object->tag == "Untagged";
    HighlightObject& highlight = currentHighlightObject;
    for (SpriteRenderer* sprite : sio.object->GetAllInChildren<SpriteRenderer>(WithInactive)) {
        if (sprite->object->tag == MapParts::keepMaterial) continue;
        const bool isLight = MapParts::IsLight(*sprite->object);
        // Lamps and targets share the plain material, but only a target's other sprites lose their
        // tint. A lamp keeps its colour.
        sprite->material = isLight || isTarget ? spriteDefaultMaterial : ColorableMaterial(*this);
        if (isTarget && !isLight) sprite->color = Color();
        // The two highlight lists run in parallel. If this sprite is renderer 2 of the highlighted
        // object, original material 2 is replaced as well, so the stored one does not go out of
        // date.
        for (std::size_t i = 0; i < highlight.objectRenderers.size(); ++i)
            if (highlight.objectRenderers[i].Get() == sprite) highlight.originalMaterials[i] = sprite->material;
    }
}

void LevelBackgroundLayer::UpdateSpecialInterestObjects() {
    // Both lists are built anew, so nothing is entered twice. Objects that are inactive now are
    // left out until a later call finds them active.
    const auto interests = Map().GetAllInChildren<SpecialInterestObject>(engine::ActiveOnly);
    const auto destroyables = Map().GetAllInChildren<DestroyableBackgroundObject>(engine::ActiveOnly);
    levelInterestObjects.assign(interests.begin(), interests.end());
    levelDestroyables.assign(destroyables.begin(), destroyables.end());
}

} // namespace Vask
