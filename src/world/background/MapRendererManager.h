#pragma once

#include "core/Singleton.h"

#include <vector>

namespace engine {
class Camera;
class SpriteRenderer;
}

namespace Vask {

/// Switches the sprites of the map on and off, row by row, so that only those near the view cost anything.
class MapRendererManager : public Singleton<MapRendererManager> {
public:
    static constexpr int rows = 500;            // units; the content builder refuses a higher map

    /// Called once per level.
    void Initialize(engine::Camera* mainBackgroundCam, engine::Camera* auxCam, const std::vector<Ref<engine::SpriteRenderer>>& mapSprites);
    /// Called late in every frame, once the cameras have moved.
    void UpdateMap();

private:
    /// The sprites within one unit of height.
    struct RenderLine {
        std::vector<Ref<engine::SpriteRenderer>> m_SpriteRenderer;
        bool m_Enabled = false;
    };

    std::vector<RenderLine> m_RenderLines;
    Ref<engine::Camera> m_CamRef;
    Ref<engine::Camera> m_AuxCamRef;
};

} // namespace Vask
