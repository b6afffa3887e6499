/*
 * Moves a unit in each late update by laying swaying over a base motion. First the swaying of the
 * last frame is taken back, then the first motion in the queue sets place and heading, and then
 * the relative motions are summed, limited and added again. Initialize must come first, because
 * nothing moves without objectMoved and myTransform. Stops are counted blocks, so the queue rests
 * until all of them are released, while swaying goes on.
 */
#include "motion/MotionHandler.h"

#include "core/VaskMath.h"
#include "core/time/VaskTime.h"
#include "core/update/UpdateManager.h"
#include "motion/formations/SubFormation.h"
#include "world/camera/CameraSystem.h"

#include <algorithm>

namespace Vask {

FIELDS(MotionHandler, VaskModularUnitModule, parallaxModifier, useHover)

// Swaying that fades out counts as gone at this strength.
static constexpr float MIN_RELATIVE_DEVIATION = 0.001f;
static constexpr float defaultMaxTilt = 40;

void MotionHandler::Initialize(IHasMotion* unit, float speed, float speedMod, std::optional<Vec2> maxTilt, bool baseMotion,
                               bool relativeMotion, bool startUpdating) {
    objectMoved = unit;
    baseSpeed = speed;
    speedModifier = initialSpeedModifier = speedMod;
    StandStill(!baseMotion);
    motionHasEnded = false;
    useRelativeMotion = relativeMotion;
    maxTiltAmplitude = currentMaxTiltAmplitude = Vec3(maxTilt.value_or(Vec2(defaultMaxTilt)), 360);
    currentMaxAmplitude = maxAmplitude;
    xTilt = yTilt = xAmplitude = yAmplitude = {};
    // Set anew here, so a class that moves another object must set its own after this call.
    myTransform = object;
    const bool isFormation = dynamic_cast<SubFormation*>(unit);
    UpdateManager::RegisterWhenAvaliable(this, UpdateType::LATE,
                                         isFormation ? UpdateCategory::LateFormationMotionHandler : UpdateCategory::LateMotionHandler,
                                         startUpdating);
}

// ---- the queue

void MotionHandler::ImmediateBehaviourChange(Motion motion) {
    // The motion that was first stays queued behind the new one. It is reset when it becomes first
    // again through UnregisterCurrentBaseMotion, so it does not go on from where it was.
    baseMotionBehaviours.insert(baseMotionBehaviours.begin(), std::move(motion));
}

void MotionHandler::UnregisterSpecificMotion(const BaseMotionBehaviour* motion) {
    // Remembered so that only a new first motion is reset. In a queue of A, B and C, removing B
    // leaves A undisturbed, while removing A resets B.
    const Motion former = GetCurrentBaseMotion();
    std::erase_if(baseMotionBehaviours, [motion](const Motion& other) { return other.get() == motion; });
    if (!baseMotionBehaviours.empty() && baseMotionBehaviours.front() != former) GetCurrentBaseMotion()->Reset();
}

void MotionHandler::UnregisterCurrentBaseMotion() {
    if (baseMotionBehaviours.empty()) return;
    baseMotionBehaviours.erase(baseMotionBehaviours.begin());
    if (Motion next = GetCurrentBaseMotion()) next->Reset();
}

void MotionHandler::UnregisterAllBaseMotionOfType(const std::type_info& type) {
    std::erase_if(baseMotionBehaviours, [&type](const Motion& motion) { return typeid(*motion) == type; });
}

bool MotionHandler::Has(const BaseMotionBehaviour* motion) const {
    return std::ranges::any_of(baseMotionBehaviours, [motion](const Motion& other) { return other.get() == motion; });
}

// Requests add up: after two calls with false it takes two with true, and no other block, before
// the unit flies on.
void MotionHandler::SetUseBaseMotion(bool value) {
    if (value) baseMotionBlocked.Release();
    else baseMotionBlocked.Add();
}

// ---- relative motions

void MotionHandler::UnregisterRelativeMotion(const IRelativeMotionBehaviour* motion) {
    std::erase_if(relativeMotionBehaviours, [motion](const RelativeMotion& other) { return other.get() == motion; });
}

void MotionHandler::UnregisterAllRelativeMotionOfType(const std::type_info& type) {
    std::erase_if(relativeMotionBehaviours, [&type](const RelativeMotion& motion) { return typeid(*motion) == type; });
}

void MotionHandler::ResetRelativeMotion(bool resetCurrentDeviation) {
    for (const RelativeMotion& motion : relativeMotionBehaviours) motion->Reset();
    // Must come before the deltas are set to zero, which forgets how far the unit has swayed.
    // Without this step the swayed place becomes the one it sways about.
    if (resetCurrentDeviation) TakeBackDeviation();
    deltaPosition = deltaRotation = Vec3(0);
    deltaScale = 1;
}

// Only starts the fade. UpdateRelativeMotions switches swaying off once all four strengths have
// come down to this target.
void MotionHandler::FadeOutRelativeMotion(float speed) {
    fadingSpeed = speed;
    SetMaxTargetValues(MIN_RELATIVE_DEVIATION);
    fadeOutRelativeMotion = true;
}

void MotionHandler::FadeInRelativeMotion(float speed) {
    fadingSpeed = speed;
    // Passes on the pending request, because ActivateRelativeMotion overwrites it and a ResetState
    // of the same frame would be lost.
    ActivateRelativeMotion(resetState);
}

void MotionHandler::ActivateRelativeMotion(bool resetRotation) {
    resetState = resetRotation;
    SetMaxTargetValues(1);
    useRelativeMotion = true;
    fadeOutRelativeMotion = false;
}

void MotionHandler::SetMaxTargetValues(float newValue) {
    xTilt.target = yTilt.target = newValue;
    SetMaxHoverAmplitude(newValue);
}

void MotionHandler::SetMaxHoverAmplitude(float newValue) { xAmplitude.target = yAmplitude.target = newValue; }

// Angles above 180 count as negative, so that 350 means -10. With a current angle of 350 and a
// maximum of 40, a tilt may lie between -30 and 50: a tilt of 60 becomes 50, and both together
// give 40.
float MotionHandler::ClampSingleRotationValue(float tilt, float current, float max) {
    const auto signedAngle = [](float angle) { return angle > 180 ? angle - 360 : angle; };
    return VaskMath::Clamp(signedAngle(tilt), -max - signedAngle(current), max - signedAngle(current));
}

Vec3 MotionHandler::ClampRotationToMaxTilt(Vec3 tilt) const {
    const Vec3 angles = myTransform->LocalAngles();
    return {ClampSingleRotationValue(tilt.x, angles.x, currentMaxTiltAmplitude.x),
            ClampSingleRotationValue(tilt.y, angles.y, currentMaxTiltAmplitude.y), tilt.z};
}

Vec3 MotionHandler::ClampDeviationToMaxAmplitude(Vec3 deviation) const {
    const Vec3 max = currentMaxAmplitude;
    return {VaskMath::Clamp(deviation.x, -max.x, max.x), VaskMath::Clamp(deviation.y, -max.y, max.y), deviation.z};
}

// ---- speed

float MotionHandler::GetSpeed() const {
    // Without an altitude of its own the unit takes the camera's, and without a camera the
    // highest. A base speed of 10, a modifier of 1.5 and a scale factor of 0.8 give 12.
    const ALTITUDE* altitude = objectMoved ? objectMoved->altitude : nullptr;
    if (!altitude) {
        engine::LogInfo(objectMoved ? "objectMoved.altitude is Null: " : "objectMoved is Null: ", object->name.Text());
        Ref camera = CameraSystem::Instance();
        altitude = camera ? camera->currentAltitude : &ALTITUDE::HIGH;
    }
    return baseSpeed * speedModifier * altitude->scaleFactor;
}

void MotionHandler::ResetModifiers(float newSpeedModifier, float newAccelerationModifier, float newParallaxModifier) {
    speedModifier = newSpeedModifier;
    accelerationModifier = newAccelerationModifier;
    parallaxModifier = newParallaxModifier;
}

// The last swaying is forgotten, not taken back, so the unit's present place counts as its own.
// Swaying is on afterwards, even if Initialize had switched it off.
void MotionHandler::Renew() {
    StandStill(false);
    ResetModifiers(initialSpeedModifier, 1, parallaxModifier);
    useRelativeMotion = true;
    hover = motionHasEnded = resetState = fadeOutRelativeMotion = false;
    xTilt = yTilt = xAmplitude = yAmplitude = {};
    layerchangeY = layerchangeYModifierTarget = 1;
    ResetRelativeMotion(false);
}

// ---- every frame

bool MotionHandler::globalMotionControl() const {
    return objectMoved && (objectMoved->faction == FACTION::PLAYER || IsMotionForRestAllowed());
}

void MotionHandler::LateUpdateMe() {
    if (!globalMotionControl() || !myTransform) return;
    const float deltaTime = objectMoved->timeRef->deltaTime;
    UpdateMaxRelativeDeviations(deltaTime);
    // Leaves before the swaying is taken back, so that a unit keeps its swayed pose during a
    // pause.
    if (VaskTime::isPaused || deltaTime == 0) return;

    // Without this, swaying would add up from frame to frame wherever no base motion sets the
    // place anew.
    TakeBackDeviation();
    deltaPosition = deltaRotation = Vec3(0);
    deltaScale = 1;
    if (std::exchange(resetState, false)) myTransform->SetLocalAngles(Vec3(0));
    if (useBaseMotion()) {
        UpdateMotion();
        if (useBaseMotion()) UpdateQueue();     // asked again because the motion may have stopped the unit
    }
    // Read after the base motion and before the swaying, the only moment when the position is free
    // of it.
    realPosition = myTransform->Position();
    if (useRelativeMotion) UpdateRelativeMotions();
    Ref camera = CameraSystem::Instance();
    if (hover && camera) {
        // Not part of deltaPosition, so the next frame does not take it back and the drift adds
        // up. With 0.02 seconds, a scroll speed of 5 and a modifier of 1 the unit sinks by 0.1.
        const float drift = deltaTime * camera->GetLevelScrollSpeed() * parallaxModifier;
        myTransform->SetLocalPosition(myTransform->LocalPosition() - Vec3(0, drift, 0));
    }
}

void MotionHandler::Strength::Approach(float step) {
    if (!VaskMath::Approximately(current, target)) current = VaskMath::MoveTowards(current, target, step);
}

void MotionHandler::UpdateMaxRelativeDeviations(float deltaTime) {
    for (Strength* strength : {&xTilt, &yTilt, &xAmplitude, &yAmplitude}) strength->Approach(deltaTime * fadingSpeed);
    // Changes by 1 a second, whatever the fading speed, and limits only the y tilt: a maximum of
    // 40 with both factors at 0.5 leaves 10.
    layerchangeY = VaskMath::MoveTowards(layerchangeY, layerchangeYModifierTarget, deltaTime);
    currentMaxTiltAmplitude.x = maxTiltAmplitude.x * xTilt.current;
    currentMaxTiltAmplitude.y = maxTiltAmplitude.y * yTilt.current * layerchangeY;
    currentMaxAmplitude.x = maxAmplitude.x * xAmplitude.current;
    currentMaxAmplitude.y = maxAmplitude.y * yAmplitude.current;
}

// The exact reverse of ApplyDeviation. The scale is divided, so no relative motion may return a
// scale of 0.
void MotionHandler::TakeBackDeviation() {
    if (!myTransform) return;
    myTransform->SetLocalPosition(myTransform->LocalPosition() - deltaPosition);
    myTransform->SetLocalAngles(myTransform->LocalAngles() - deltaRotation);
    myTransform->SetLocalScale(myTransform->LocalScale() / deltaScale);
}

void MotionHandler::ApplyDeviation() {
    myTransform->SetLocalPosition(myTransform->LocalPosition() + deltaPosition);
    myTransform->SetLocalAngles(myTransform->LocalAngles() + deltaRotation);
    myTransform->SetLocalScale(myTransform->LocalScale() * deltaScale);
}

void MotionHandler::UpdateMotion() {
    const Motion motion = GetCurrentBaseMotion();      // a copy, because it may remove itself from the queue
    if (!motion) return;
    motion->UpdateBaseMotion();
    if (!useBaseMotion()) return;
    const Vec3 position = motion->GetPosition();
    const SceneObject* parent = myTransform->Parent();
    myTransform->SetLocalPosition(motion->returnsGlobalPosition && parent ? parent->ToLocal(position) : position);
    // A base motion sets only the heading, z; the tilts about x and y stay.
    const Vec3 angles = myTransform->LocalAngles();
    myTransform->SetLocalAngles({angles.x, angles.y, motion->GetRotation()});
}

// Removes the first motion if it has ended and another one is queued. At most one motion is removed in a frame.
void MotionHandler::UpdateQueue() {
    // The last motion stays in the queue after its end and still sets the place, so motionHasEnded
    // is the sign that nothing follows.
    motionHasEnded = baseMotionBehaviours.empty() || (baseMotionBehaviours.size() == 1 && baseMotionBehaviours.front()->reachedEnd);
    if (baseMotionBehaviours.size() > 1 && baseMotionBehaviours.front()->reachedEnd) UnregisterCurrentBaseMotion();
}

void MotionHandler::UpdateRelativeMotions() {
    for (const RelativeMotion& motion : relativeMotionBehaviours) {
        motion->UpdateRelativeMotion();
        deltaPosition += motion->GetDeltaPosition();
        deltaRotation += motion->GetDeltaRotation();
        deltaScale *= motion->GetDeltaScale();
    }
    if (!relativeMotionBehaviours.empty()) {
        // The limits hold for the sum, not for each motion: three that add 0.5 each give 1.5, cut
        // to 1 at full strength. The tilt limit reads the unit's own angles, so it must come
        // before ApplyDeviation.
        deltaRotation = ClampRotationToMaxTilt(deltaRotation);
        deltaPosition = ClampDeviationToMaxAmplitude(deltaPosition);
        ApplyDeviation();
    }
    const auto isGone = [](const Strength& strength) { return VaskMath::Approximately(strength.current, MIN_RELATIVE_DEVIATION); };
    if (fadeOutRelativeMotion && isGone(xTilt) && isGone(yTilt) && isGone(xAmplitude) && isGone(yAmplitude))
        useRelativeMotion = fadeOutRelativeMotion = false;
}

} // namespace Vask
