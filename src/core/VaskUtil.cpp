/*
 * Helpers for scene objects: changing parents and children, turning and moving objects step by
 * step, and converting between the world and the main camera's pixels. The functions that move
 * keep no state of their own. The caller calls them once a frame with that frame's time, and stops
 * when they return true.
 */
#include "core/VaskUtil.h"

#include "core/VaskMath.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Layers.h"
#include "engine/draw/Renderer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"

namespace Vask::VaskUtil {

// ---- parents and children

void SetParentReset(SceneObject* child, SceneObject* parent) {
    child->SetParent(parent, engine::KeepLocal);
    child->ResetLocalPose();
}

void SetParent(SceneObject* child, SceneObject* parent) {
    if (child->Parent() != parent) SetParentReset(child, parent);
}

void DestroyChildren(const SceneObject& root, std::string_view exceptionName) {
    // Destroy waits until the end of the frame, so the list of children stays intact during the
    // loop.
    for (SceneObject& child : root.Children())
        if (exceptionName.empty() || child.name != exceptionName) engine::Destroy(&child);
}

// Each DestroyNow removes a child from the list, so the loop takes the first one anew instead of
// iterating.
void DestroyChildrenImmediate(const SceneObject& root) {
    while (SceneObject* child = root.Children().First()) engine::DestroyNow(child);
}

static void CollectByName(SceneObject& object, std::string_view name, std::vector<SceneObject*>& found) {
    if (object.name == name) found.push_back(&object);
    for (SceneObject& child : object.Children()) CollectByName(child, name, found);
}

std::vector<SceneObject*> GetChildrenByName(const SceneObject& parent, std::string_view name) {
    std::vector<SceneObject*> found;
    // The search starts with the parent itself, which comes first in the result if its name
    // matches. The cast is needed because the result holds objects that can be changed.
    CollectByName(const_cast<SceneObject&>(parent), name, found);
    return found;
}

void SetLayerRecursively(SceneObject* object, std::string_view layerName) {
    const int layer = engine::LayerNames::Find(layerName);
    if (layer >= 0) object->SetLayerOfAll(layer);
}

void SetSortingLayerNameRecursively(const SceneObject& parent, std::string_view sortingLayerName) {
    // Includes inactive children, so that they have the right sorting layer when they are
    // activated later.
    for (engine::Renderer* renderer : parent.GetAllInChildren<engine::Renderer>(engine::WithInactive))
        renderer->SetSortingLayer(sortingLayerName);
}

// ---- moving and turning

bool RotateTowards(SceneObject* toRotate, Vec3 target, float rotationSpeed, float deltaTime, float maxAngle, float initialAngle) {
    Vec3 angles = toRotate->Angles();
    // The present angle plus the turn that is still missing. The sum can lie below 0 or above 360.
    float wanted = angles.z + engine::SignedAngle(Vec2(toRotate->Up()), Vec2(target - toRotate->Position()));
    if (maxAngle > 0 && maxAngle < 360) {
        // Brings the angle to the same turn as the limits before clamping. With initialAngle 0,
        // maxAngle 45 and a wanted angle of 330, this gives -30, which is within -45 to 45. Left
        // at 330, it would be clamped to 45, on the wrong side.
        if (wanted > 360 || (initialAngle - maxAngle <= 0 && wanted >= initialAngle + 180)) wanted -= 360;
        wanted = VaskMath::Clamp(wanted, initialAngle - maxAngle, initialAngle + maxAngle);
    }
    angles.z = engine::MoveTowardsAngle(angles.z, wanted, rotationSpeed * deltaTime);
    toRotate->SetAngles(angles);
    // Compares around the circle, so 330 and -30 count as the same angle.
    return VaskMath::ApproximatelyZero(engine::DeltaAngle(angles.z, wanted));
}

bool Move(SceneObject* movingObject, Vec3 target, float currentSpeed, float deltaTime) {
    const Vec3 position = engine::MoveTowards(movingObject->Position(), target, currentSpeed * deltaTime);
    movingObject->SetPosition(position);
    // The distance is compared as a square: 0.3 stands for about 0.55 units.
    return VaskMath::SqrDistance(position, target) <= 0.3f;
}

bool MoveSmoothOverDistance(SceneObject* movingObject, Vec3 target, float& currentSpeed, float maxSpeed, float deltaTime,
                            float accelerationDistance) {
    // The braking that brings maxSpeed to 0 over accelerationDistance, v * v / (2 * d). A speed of
    // 10 and a distance of 5 give 10, which stops the object after one second and 5 units.
    const float acceleration = maxSpeed * maxSpeed / (2 * accelerationDistance);
    const bool isClose = VaskMath::SqrDistance(movingObject->Position(), target) < accelerationDistance * accelerationDistance;
    currentSpeed += (isClose ? -acceleration : acceleration) * deltaTime;
    // The speed must not fall below 0, or Move would get a negative step. The caller keeps
    // currentSpeed from one frame to the next.
    currentSpeed = VaskMath::Clamp(currentSpeed, 0.0f, maxSpeed);
    return Move(movingObject, target, currentSpeed, deltaTime);
}

// ---- the main camera's view

Vec3 WorldToScreenPoint(Vec3 position) {
    const engine::Camera* camera = engine::Camera::Main();
    return camera ? camera->WorldToScreen(position) : Vec3(0);
}

Vec3 ScreenToWorldPoint(Vec3 pixel) {
    const engine::Camera* camera = engine::Camera::Main();
    return camera ? camera->ScreenToWorld(pixel) : Vec3(0);
}

int GetBestFitFontSize(const engine::Text* text) {
    if (!text) return 30;
    const engine::Canvas* canvas = text->Rectangle().Canvas();
    // Converts pixels to canvas units: 45 pixels at a scale factor of 2 are 22.5, which rounds to
    // the even 22. Without a canvas the scale is 1.
    return int(engine::RoundHalfEven(float(text->PixelSize()) / (canvas ? canvas->ScaleFactor() : 1)));
}

} // namespace Vask::VaskUtil
