#pragma once

#include "core/types/ComponentTypes.h"

namespace engine {
class Camera;
}

namespace Vask {

/// Keeps its object over an anchor that another camera shows: sourceCam shows the anchor, targetCam the object. For canvases
/// without a camera there is AnchorUIToGameObject.
class PositionLinkerForCamToCam : public Component {
public:
    Ref<SceneObject> anchor;
    Ref<engine::Camera> sourceCam, targetCam;
    Vec3 offset{0};         // in the target camera's world

    void Initialize(SceneObject* newAnchor, engine::Camera* source, engine::Camera* target, Vec3 newOffset);
    void LateTick() override;
};

} // namespace Vask
