/*
 * Moves an object from its launch point to a moving target within a set time, scaling it by a
 * curve.
 */
#include "missions/kinds/ThrownObject.h"

#include "core/time/VaskTime.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/ALTITUDE.h"
#include "world/layers/LayerManager.h"

namespace Vask {

FIELDS(ThrownObject, Component, scaleCurve)

void ThrownObject::InitializeThrownObject() {
    LayerManager::SetupBaseRenderers(*this, object);
    object->SetActive(false);
}

void ThrownObject::ThrowMeAt(SceneObject* newTarget, float seconds, Vec2 from) {
    target = newTarget;
    timeTillImpact = seconds;
    launchPosition = from;
    altitude = WingmanManager::Instance()->leader->altitude;
    timer = 0;
    object->SetPosition(Vec3(from, 0));
    object->SetLocalScale(0);
    object->SetActive(true);
}

void ThrownObject::Tick() {
    timer += VaskTime::gameplayAndFX.deltaTime;
    // Leaving here also keeps a flight time of 0 from reaching the division below.
    if (!target || timer >= timeTillImpact) return object->SetActive(false);
    const float part = timer / timeTillImpact;
    object->SetLocalScale(scaleCurve.Evaluate(part));
    // Mixes towards the target's present position, so the object arrives even if the target has
    // moved since the throw.
    object->SetPosition(Vec3(glm::mix(launchPosition, Vec2(target->Position()), part), 0));
}

} // namespace Vask
