/*
 * Lets an object on the map perform an action, such as a swap, an effect or an animation, on
 * command or after the view has passed it. ActivateObjectAction or the camera watch sets
 * startSpecialAction, and UpdateMe then leads to CheckSpecialAction, which waits out the delay and
 * runs what specialInterestType names. Initialize must come first, since it collects the renderers
 * and prepares the effect that the actions use.
 */
#include "world/background/SpecialInterestObject.h"

#include "core/time/VaskTime.h"
#include "core/update/UpdateManager.h"
#include "engine/animation/Animator.h"
#include "engine/base/Random.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "story/cutscenes/SkipHandler.h"
#include "world/background/BackgroundObjectsManager.h"
#include "world/background/LevelBackgroundLayer.h"
#include "world/background/LevelBackgroundManager.h"

namespace Vask {

FIELDS(SpecialInterestObject, UpdateBaseMono, objectIDNumber, isMissionObject, disappearAtSkip, specialInterestType, triggerType,
       triggerCamCountRange, swappedObject, swappedSprite, objectAnimTrigger, objectAnimator, objectFX, objectFxObj)

// ---- set-up

void SpecialInterestObject::Initialize() {
    if (objectAnimator && objectAnimTrigger == "NONE" && specialInterestType == SpecialInterestType::TRIGGER_ANIM)
        animationDefaultSpeed = std::exchange(objectAnimator->speed, 0);
    // The clone may replace objectFX, so it is made before the effect is silenced, and before the
    // renderers are collected, so that RendererToggle reaches the clone's too.
    if (objectFxObj) CreateFXClone();
    if (objectFX) {
        objectFX->playOnActivate = false;
        objectFX->Stop();
    }
    const auto renderers = object->GetAllInChildren<engine::Renderer>(engine::WithInactive);
    myRenderers.assign(renderers.begin(), renderers.end());
    for (const auto* sprite : object->GetAllInChildren<engine::SpriteRenderer>(engine::WithInactive))
        if (!sprite->sprite) engine::LogInfo("No Sprite at ", sprite->object->name.Text());
    // Hidden until the action shows it. This needs myRenderers, filled above.
    if (specialInterestType == SpecialInterestType::TRIGGER_VISIBILITY) RendererToggle(false);
}

void SpecialInterestObject::CreateFXClone() {
    // Collected before the effect exists, so that its own renderers do not count towards `top`.
    const auto own = object->GetAllInChildren<engine::Renderer>(engine::ActiveOnly);
    SceneObject* effect = engine::Instantiate(objectFxObj.Get(), object);
    effect->SetLocalPosition(Vec3(0));
    effect->SetLocalScale(object->LocalScale());
    effect->SetLayerOfAll(object->Layer());
    const auto systems = effect->GetAllInChildren<engine::ParticleSystem>(engine::WithInactive);
    if (!systems.empty()) objectFX = systems.front();
    if (own.empty()) return;
    int top = 0;
    for (const engine::Renderer* renderer : own) top = std::max(top, renderer->sortingOrder);
    for (engine::ParticleSystem* system : systems) {
        system->sortingLayer = own.front()->sortingLayer;
        // Lifts the whole effect above the object but keeps the order within it: with sprites up
        // to 5, systems at 0 and 1 move to 5 and 6.
        system->sortingOrder += top;
    }
}

void SpecialInterestObject::CreateFX() {
    objectFX = object->GetInChildren<engine::ParticleSystem>(engine::WithInactive);
    if (objectFX) objectFX->playOnActivate = false;
}

void SpecialInterestObject::RendererToggle(bool visible) {
    for (const Ref<engine::Renderer>& renderer : myRenderers)
        if (renderer) renderer->SetEnabled(visible);
}

// ---- starting the action

void SpecialInterestObject::ActivateObjectAction(SpecialInterestType activation, float delay, bool checkVisible) {
    // Replaces the type set in the level, so one object can be told to do different things in
    // turn. A call before the action has run replaces it and restarts the delay.
    specialInterestType = activation;
    checkVisibility = checkVisible;
    startSpecialAction = true;
    delayTimer = delay;
    // A mission object is activated at once, without waiting for the delay or the view.
    if (activation != SpecialInterestType::MISSION) return;
    object->SetActive(true);
    GameController::Instance()->backgroundObjectsManager->ActivateSpecificBackgroundObject(*this);
}

void SpecialInterestObject::OnFirstTick() { UpdateManager::RegisterWhenAvaliable(this, UpdateType::UPDATE, UpdateCategory::System, true); }

void SpecialInterestObject::UpdateMe() {
    Ref game = GameController::Instance();
    if (!game) return;
    if (objectAnimator) objectAnimator->speed = GlobalController::Instance()->skipTimeScale;
    if (!levelBackgroundLayer && game->levelBackgroundManager) levelBackgroundLayer = game->levelBackgroundManager->mapBackgroundLayer;
    // Until the map's layer is known, nothing below runs, and the delay does not count down
    // either.
    if (!levelBackgroundLayer) return;

    // An object with the CAM trigger watches the view until an action is pending; any other does
    // so only if asked to check visibility.
    if (checkVisibility || (!startSpecialAction && triggerType == TriggerType::CAM)) WatchCamera();
    else CheckSpecialAction();
    if (disappearAtSkip && SkipHandler::IsSkippingActive(true)) {
        object->SetActive(false);
        SetEnabled(false);
    }
}

void SpecialInterestObject::WatchCamera() {
    // In view, a pending action may run at once. Without the CAM trigger, coming into view is
    // itself what starts the action, and the watch ends.
    if (isInArea) {
        if (triggerType == TriggerType::CAM) isCurrentlyVisible = true;
        else checkVisibility = false, startSpecialAction = true;
        return CheckSpecialAction();
    }
    // Goes on only in the tick in which the object leaves the view, so each pass counts once.
    if (!std::exchange(isCurrentlyVisible, false)) return;
    if (startSpecialAction) checkVisibility = false;
    else CountPass();
}

// Called when the object has just left the view.
void SpecialInterestObject::CountPass() {
    LevelBackgroundLayer& layer = *levelBackgroundLayer;
    // Too many objects: the pass only lowers the layer's counter and starts nothing. With a limit
    // of 3, a counter of 5 ends here, and one of 4 goes on.
    if (layer.GetObjectCounter() - 1 > layer.camTriggerMaxObjects) return layer.ModifyObjectCounter(-1);
    // The threshold is drawn anew at each pass while the counter grows, so the action becomes
    // likelier but its pass is not fixed beforehand.
    if (triggerCamCounter < engine::Random::Play().Int(int(triggerCamCountRange.x), int(triggerCamCountRange.y) + 1)) {
        ++triggerCamCounter;
        return;
    }
    checkVisibility = false;
    startSpecialAction = true;
}

// ---- the action

void SpecialInterestObject::CheckSpecialAction() {
    if (!startSpecialAction) return;
    // The action runs in the tick after the timer has run out: a delay of 0.5 with ticks of 0.2
    // goes to 0.3, 0.1 and -0.1, and the fourth tick acts.
    if (delayTimer > 0) {
        delayTimer -= VaskTime::levelExecution.deltaTime;
        return;
    }
    delayTimer = 0;
    // Cleared before the action, so that each start runs it once.
    startSpecialAction = false;
    switch (specialInterestType) {
        using enum SpecialInterestType;
        case TRIGGER_SWAP: return SwapObject();
        case TRIGGER_FX:
        case TRIGGER_NEW_FX: return PlayFX(true);
        case STOP_FX: return PlayFX(false);
        case TRIGGER_ANIM: return Animate();
        case TRIGGER_VISIBILITY: return RendererToggle(true);
        default: return;
    }
}

void SpecialInterestObject::PlayFX(bool play) {
    if (!objectFX) return engine::LogInfo("NO PARTICLESYSTEM FOUND!");
    if (play) objectFX->Restart();
    else objectFX->Stop();
}

void SpecialInterestObject::Animate() {
    if (!objectAnimator) return;
    objectAnimator->speed = animationDefaultSpeed * GlobalController::Instance()->skipTimeScale;
    // These two words are not passed on as triggers; they switch the animator on instead.
    if (objectAnimTrigger == "NONE" || objectAnimTrigger == "AWAKE") objectAnimator->SetEnabled(true);
    else objectAnimator->SetTrigger(objectAnimTrigger);
}

// An object takes precedence over a sprite if both are set. The old object is only deactivated,
// not destroyed.
void SpecialInterestObject::SwapObject() {
    if (swappedObject) {
        SceneObject* successor = engine::Instantiate(swappedObject.Get(), object->Parent(), object->Position());
        successor->SetLocalScale(object->LocalScale());
        // Must precede the search for renderers below, which skips inactive ones.
        successor->SetActive(true);
        successor->SetLayerOfAll(object->Layer());
        if (const auto* own = object->GetInChildren<engine::Renderer>(engine::WithInactive))
            for (auto* renderer : successor->GetAllInChildren<engine::Renderer>(engine::ActiveOnly)) renderer->sortingLayer = own->sortingLayer;
        object->SetActive(false);
    } else if (swappedSprite) {
        if (auto* renderer = object->GetInChildren<engine::SpriteRenderer>(engine::WithInactive)) renderer->sprite = swappedSprite;
        // The lamps belong to the old picture, so direct children with this name part go dark with
        // it.
        for (SceneObject& child : object->Children())
            if (child.name.Text().find("LIGHT_") != std::string::npos) child.SetActive(false);
    } else {
        engine::LogInfo("NO SWAPOBJECT SET!");
    }
}

} // namespace Vask
