#include "world/background/SpecialInterestObject.h"

#include "engine/animation/Animator.h"
#include "engine/object/Fields.h"
#include "engine/particles/ParticleSystem.h"

namespace Vask {

FIELDS(SpecialInterestObject, UpdateBaseMono, objectID, objectIDNumber, isMissionObject, specialInterestType, triggerType,
       swappedObject, swappedSprite, objectAnimTrigger, objectAnimator, objectFX, objectFxObj)

void SpecialInterestObject::CreateFX() {
    objectFX = object->GetInChildren<engine::ParticleSystem>(engine::WithInactive);
    if (objectFX) objectFX->playOnActivate = false;
}

} // namespace Vask
