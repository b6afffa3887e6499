/*
 * Carries one part of the train and moves it relative to the anchor. Tick rocks a living part
 * about its place, and the same step draws in a part that SwapAnchoredObjet has taken over from
 * further back. Initialize must come first, since it sets the clock and the contraction speed that
 * Tick uses.
 */
#include "bosses/locomotive/MovingAnchor.h"

#include "core/time/VaskTime.h"
#include "engine/object/Fields.h"
#include "motion/MotionHandler.h"
#include "motion/motions/RelativeMotions.h"
#include "units/health/WeakSpot.h"

namespace Vask {

FIELDS(MovingAnchor, VaskModularUnit)

void MovingAnchor::Initialize(WeakSpot* part, float newContractionSpeed, ALTITUDE* newAltitude, float baseSpeed, float maxTilt, int index) {
    Initialize();
    if (maxTilt > 0) motionHandler->RegisterBehaviour(std::make_shared<TiltMotion>(this, 1.0f, maxTilt, false, 2.0f));
    anchoredWeakSpot = part;
    motionHandler->Initialize(this, baseSpeed, 1, std::nullopt, true, true, false);
    contractionSpeed = newContractionSpeed;
    altitude = newAltitude;
    idleTilt = 0.7f * maxTilt;
    timer = 0.7f * float(index);            // neighbours rock out of step
    timeRef = &VaskTime::gameplayAndFX;
}

WeakSpot* MovingAnchor::SwapAnchoredObjet(WeakSpot* newAnchoredObject) {
    WeakSpot* const former = anchoredWeakSpot.Get();
    anchoredWeakSpot = newAnchoredObject;
    if (newAnchoredObject) newAnchoredObject->object->SetParent(object, engine::KeepWorld);
    return former;
}

WeakSpot* MovingAnchor::LivingPart() const { return anchoredWeakSpot && !anchoredWeakSpot->isDead ? anchoredWeakSpot.Get() : nullptr; }

float MovingAnchor::Heading() const { return std::fmod(object->LocalAngles().z + object->Parent()->Angles().z, 360.0f); }

// The anchor's own angle is local, so the parent's is taken off: with the parent at 30 degrees, a
// heading of 90 sets 60.
void MovingAnchor::SetHeading(float degrees) { object->SetLocalAngles(Vec3(Vec2(object->LocalAngles()), degrees - object->Parent()->Angles().z)); }

float MovingAnchor::Approach(Vec2 place, float step) {
    const Vec2 next = engine::MoveTowards(Vec2(object->Position()), place, step);
    object->SetPosition(Vec3(next, 0));
    return glm::distance(next, place);
}

void MovingAnchor::Tick() {
    constexpr float IDLE_SPEED = 3, IDLE_OFFSET = 0.1f;
    if (!LivingPart()) return;
    timer += timeRef->deltaTime;
    SceneObject& part = *anchoredWeakSpot->object;
    const float sway = std::sin(IDLE_SPEED * timer);
    // Rocking asks for 0.1 units at most, so a larger offset is left from a swap. It shrinks by
    // contractionSpeed: 2.5 units at a speed of 5 take half a second. PlayMagneticCohesionEffects
    // waits for y to reach 0.
    part.SetLocalPosition(Vec3(engine::MoveTowards(Vec2(part.LocalPosition()), Vec2(sway * IDLE_OFFSET, 0), timeRef->deltaTime * contractionSpeed), 0));
    part.SetLocalAngles({std::sin(1.1f * IDLE_SPEED * timer + 0.9f) * idleTilt, sway * idleTilt, 0});
}

} // namespace Vask
