/*
 * Each late tick projects the anchor's position through a camera and puts the widget at that
 * screen point.
 */
#include "hud/widgets/AnchorUIToGameObject.h"

#include "engine/draw/Camera.h"
#include "engine/object/Fields.h"
#include "world/background/LevelBackgroundLooper.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

FIELDS(AnchorUIToGameObject, Component, anchor, offset, backgroundObject)

void AnchorUIToGameObject::LateTick() {
    Ref cameras = CameraSystem::Instance();
    Ref looper = LevelBackgroundLooper::Instance();
    if (!anchor || !cameras || !cameras->IsEnabled()) return;
    const Ref<engine::Camera> camera = backgroundObject && looper ? looper->backgroundCamera : cameras->gameCamera;
    // The offset is added before the projection, so its size on screen follows the camera; the
    // depth is dropped.
    if (camera) object->SetPosition(Vec3(Vec2(camera->WorldToScreen(anchor->Position() + offset)), 0));
}

} // namespace Vask
