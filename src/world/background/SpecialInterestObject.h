#pragma once

#include "core/types/WorldTypes.h"
#include "core/update/UpdateBase.h"

#include <string>
#include <vector>

namespace engine {
class Animator;
class ParticleSystem;
class Renderer;
class Sprite;
}

namespace Vask {

class FocusObjectGameplayRepresentation;
class LevelBackgroundLayer;

ENUM(TriggerType, NONE, CAM, EVENT)

/// An object on the map with a role for cameras, missions or events. An event starts its action, or the camera does when it
/// has passed often enough.
class SpecialInterestObject : public UpdateBaseMono {
public:
    int objectIDNumber = 0;
    bool isMissionObject = false;
    bool disappearAtSkip = false;
    SpecialInterestType specialInterestType = SpecialInterestType::NONE;    // the action
    TriggerType triggerType = TriggerType::NONE;
    Vec2 triggerCamCountRange;                  // passes of the camera before the one that starts the action, from and to
    Ref<SceneObject> swappedObject;             // replaces this object
    Ref<engine::Sprite> swappedSprite;          // the new picture, if `swappedObject` is null
    std::string objectAnimTrigger = "NONE";     // with "NONE" or "AWAKE" the animator is only switched on
    Ref<engine::Animator> objectAnimator;
    Ref<engine::ParticleSystem> objectFX;
    Ref<SceneObject> objectFxObj;               // an effect; this object gets a copy

    Ref<FocusObjectGameplayRepresentation> gameplayRepresentation;
    std::vector<Ref<engine::Renderer>> myRenderers;

    const std::string& objectID() const { return object->name.Text(); }

    /// Called once per level.
    void Initialize();
    /// Starts the action after `delay` seconds. With `checkVisible` the delay begins when the object is seen.
    void ActivateObjectAction(SpecialInterestType activation, float delay, bool checkVisible);
    void SetVisibility(bool isVisible) { isInArea = isVisible; }
    void RendererToggle(bool visible);
    /// Takes the first particle system below this object as `objectFX`, which then waits for the action.
    void CreateFX();

    void OnFirstTick() override;
    void UpdateMe() override;

private:
    void CreateFXClone();
    void WatchCamera();
    void CountPass();
    void CheckSpecialAction();
    void PlayFX(bool play);
    void Animate();
    void SwapObject();

    Ref<LevelBackgroundLayer> levelBackgroundLayer;
    float animationDefaultSpeed = 1;
    float delayTimer = 0;                       // seconds until the action
    int triggerCamCounter = 0;                  // passes so far
    bool startSpecialAction = false;            // the action is due after `delayTimer`
    bool checkVisibility = false;               // the action waits until the object is seen
    bool isInArea = false;                      // the object is seen
    bool isCurrentlyVisible = false;            // the object has been seen since the last pass
};

} // namespace Vask
