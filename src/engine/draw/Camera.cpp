/*
 * Shows 2 * size world units over the height of PixelRect, and uses that one scale for both
 * directions of the picture. The conversions and View read the object's position and rotation at
 * each call, so they follow a moving camera. All gathers the cameras that are on anew each time,
 * and Main chooses from its order.
 */
#include "engine/draw/Camera.h"

#include "engine/draw/Screen.h"
#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"

namespace engine {

FIELDS(Camera, Component, size, nearClip, farClip, order, viewport, layers, clear, background, target)

namespace {

std::uint32_t made = 0;

} // namespace

Camera::Camera() : serial(made++) {}

const std::vector<Camera*>& Camera::All() {
    // Main refills this vector too, so do not call it while going through the result.
    static std::vector<Camera*> cameras;
    cameras.clear();
    for (Component* component : ClassInfo::Of<Camera>().instances)
        if (component->IsOn()) cameras.push_back(static_cast<Camera*>(component));
    std::sort(cameras.begin(), cameras.end(), [](const Camera* a, const Camera* b) {
        // std::sort may swap equal elements; `serial` leaves none equal, so the order is the same
        // at each call.
        return a->order != b->order ? a->order < b->order : a->serial < b->serial;
    });
    return cameras;
}

Camera* Camera::Main() {
    Camera* first = nullptr;
    for (Camera* camera : All()) {
        // The tag wins even for a camera with a target, while the fallback must draw on the
        // screen.
        if (camera->object->tag == "MainCamera") return camera;
        if (!first && !camera->target) first = camera;
    }
    return first;
}

Rect Camera::PixelRect() const {
    const RenderTexture* texture = target.Get();
    const float width = float(texture ? texture->Width() : Screen::width);
    const float height = float(texture ? texture->Height() : Screen::height);
    return {viewport.x * width, viewport.y * height, viewport.width * width, viewport.height * height};
}

float Camera::Aspect() const {
    const Rect pixels = PixelRect();
    return pixels.height > 0 ? pixels.width / pixels.height : 1;
}

Vec3 Camera::WorldToScreen(Vec3 point) const {
    const Rect pixels = PixelRect();
    const Vec3 seen = glm::conjugate(object->Rotation()) * (point - object->Position());
    // With size 5 and 1080 pixels of height, a unit is 108 pixels.
    const float pixelsPerUnit = pixels.height / (2 * size);
    const Vec2 pixel = pixels.Center() + Vec2(seen) * pixelsPerUnit;
    return {pixel.x, pixel.y, seen.z};
}

Vec3 Camera::ScreenToWorld(Vec3 pixel) const {
    const Rect pixels = PixelRect();
    // Without any height, each pixel maps to the middle of the view instead of dividing by zero.
    const float unitsPerPixel = pixels.height > 0 ? 2 * size / pixels.height : 0;
    const Vec2 seen = (Vec2(pixel) - pixels.Center()) * unitsPerPixel;
    return object->Position() + object->Rotation() * Vec3(seen, pixel.z);
}

Vec3 Camera::ViewportToWorld(Vec3 point) const {
    const Rect pixels = PixelRect();
    return ScreenToWorld({pixels.x + point.x * pixels.width, pixels.y + point.y * pixels.height, point.z});
}

Bounds Camera::View() const {
    const Quat rotation = object->Rotation();
    // Absolute values of the turned half axes add up to the upright box around the view. With size
    // 5, aspect 2 and a 45 degree roll, x reaches 7.07 + 3.54 = 10.6 units each way.
    const Vec3 right = glm::abs(rotation * Vec3(1, 0, 0)) * size * Aspect();
    const Vec3 up = glm::abs(rotation * Vec3(0, 1, 0)) * size;
    const Vec3 forward = rotation * Vec3(0, 0, 1);
    const Vec3 middle = object->Position() + forward * ((nearClip + farClip) * 0.5f);
    return Bounds(middle, (right + up + glm::abs(forward) * ((farClip - nearClip) * 0.5f)) * 2.0f);
}

} // namespace engine
