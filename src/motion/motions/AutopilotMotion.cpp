/*
 * Brings a unit to a target in one of three ways: at once, on a timed curve, or damped at the
 * unit's own speed. Approach picks the way, and UpdateBaseMotion decides when the flight is over,
 * gives back the camera and raises onPositionReached. The camera's focus is held from the
 * constructor until arrival, ReleaseMotion or destruction, whichever comes first.
 */
#include "motion/motions/AutopilotMotion.h"

#include "core/VaskMath.h"
#include "core/time/VaskTime.h"
#include "motion/MotionHandler.h"
#include "story/cutscenes/SkipHandler.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

AutopilotMotion::AutopilotMotion(IHasMotion* movingObject, const Flight& flight) : movingObject(movingObject), flight(flight) {
    returnsGlobalPosition = true;
    Restart(movingObject->motionHandler->realPosition);
    Ref camera = CameraSystem::Instance();
    // Takes the focus away only if the camera is on this very unit.
    if (!flight.pauseCamFocus || !camera || camera->focusTarget != movingObject->transform()) return;
    camera->DisableFocus(true);
    holdsCameraFocus = true;
}

void AutopilotMotion::Restart(Vec3 from) {
    startPosition = from;
    newPosition = from;
    timer = 0;
}

// Clearing the flag first makes repeated calls harmless: one DisableFocus(true) is answered by one
// DisableFocus(false).
void AutopilotMotion::ReleaseCamera() {
    if (!std::exchange(holdsCameraFocus, false)) return;
    if (Ref camera = CameraSystem::Instance()) camera->DisableFocus(false);
}

void AutopilotMotion::ReleaseMotion() {
    ReleaseCamera();
    if (movingObject) movingObject->motionHandler->UnregisterSpecificMotion(this);
}

void AutopilotMotion::UpdateBaseMotion() {
    constexpr float arrived = 0.01f;
    const Vec3 position = movingObject->transform()->Position();
    newPosition = Vec3(Approach(position), position.z);
    const bool isThere = VaskMath::SqrDistance(Vec2(newPosition), flight.target) <= arrived * arrived;
    // A duration of 0 passes here in the first update, even far from the target, and the next line
    // then puts the unit there.
    if (flight.duration != 0 && (!isThere || flight.holdPositionAtTheEnd)) return;
    newPosition = Vec3(flight.target, position.z);
    // Later updates still pin the unit to the target, but the event is raised on the first arrival
    // only.
    if (std::exchange(reachedEnd, true)) return;
    ReleaseCamera();
    onPositionReached();
}

Vec2 AutopilotMotion::Approach(Vec2 position) {
    constexpr float smoothTime = 0.1f;
    const float step = movingObject->timeRef->deltaTime;
    if (flight.isInstant || SkipHandler::IsSkippingActive(true)) return flight.target;
    if (flight.duration <= 0)
        return engine::SmoothDamp(position, flight.target, currentSpeed, smoothTime,
                                  movingObject->motionHandler->GetSpeed() * flight.speedMod, step);
    timer += step;
    // With a duration of 2, a timer of 0.5 gives 0.25. Without a camera there is no curve, and the
    // flight is linear.
    const float progress = engine::Clamp01(timer / flight.duration);
    Ref camera = CameraSystem::Instance();
    return engine::Lerp(startPosition, flight.target, camera ? camera->zoomEaseInOutCurve.Evaluate(progress) : progress);
}

float AutopilotMotion::GetRotation() { return movingObject->transform()->LocalAngles().z; }

} // namespace Vask
