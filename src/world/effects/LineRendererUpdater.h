#pragma once

#include "core/types/ComponentTypes.h"

namespace engine { class LineRenderer; }

namespace Vask {

/// Keeps the second point of a line at an anchor.
class LineRendererUpdater : public Component {
public:
    Ref<engine::LineRenderer> line;
    Ref<SceneObject> anchorTransform;
    float offset = 0;                       // how far the line goes on beyond the anchor: units, times the anchor's scale

    void Tick() override;
};

} // namespace Vask
