#pragma once

#include "core/types/WorldTypes.h"
#include "core/update/UpdateBase.h"

#include <string>

namespace engine {
class Animator;
class ParticleSystem;
class Sprite;
}

namespace Vask {

class FocusObjectGameplayRepresentation;

ENUM(TriggerType, NONE, CAM, EVENT)

/// A thing on the map that cameras, missions or events care about.
class SpecialInterestObject : public UpdateBaseMono {
public:
    std::string objectID;
    int objectIDNumber = 0;
    bool isMissionObject = false;
    SpecialInterestType specialInterestType = SpecialInterestType::NONE;
    TriggerType triggerType = TriggerType::NONE;
    Ref<SceneObject> swappedObject;             // takes its place; or
    Ref<engine::Sprite> swappedSprite;
    std::string objectAnimTrigger = "NONE";
    Ref<engine::Animator> objectAnimator;
    Ref<engine::ParticleSystem> objectFX;
    Ref<SceneObject> objectFxObj;               // an effect to put on it
    Ref<FocusObjectGameplayRepresentation> gameplayRepresentation;

    void Initialize() {}
    /// The first effect below it becomes its own, and waits.
    void CreateFX();
};

} // namespace Vask
