#pragma once

#include "core/Singleton.h"

namespace engine {
class Camera;
}

namespace Vask {

/// Moves the camera through which the battle is seen.
class CameraSystem : public Singleton<CameraSystem> {
public:
    Ref<engine::Camera> gameCamera;
    Ref<SceneObject> BattleAreaFocusAnchor;     // what it looks at when nobody asks for anything else
    Ref<SceneObject> focusTarget;

    /// Once a level.
    void Initialize() { FocusBattleArea(0); }

    /// Seconds; it follows for ever when `followDuration` is negative.
    void Focus(SceneObject* target, float moveDuration, float followDuration, float returnDuration, bool enslaveBattleArea);
    void FocusBattleArea(float moveDuration) { Focus(BattleAreaFocusAnchor.Get(), moveDuration, -1, 1, false); }
    void AddZoomPattern(float finalZoomFactor, float zoomInDuration, float zoomStayDuration, float zoomOutDuration, bool relativeZoom);
};

} // namespace Vask
