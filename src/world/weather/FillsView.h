#pragma once

#include "core/types/ComponentTypes.h"

namespace engine { class Camera; }

namespace Vask {

/// Keeps an object as large on screen as in a view 16 units high, however far its parent camera zooms.
class FillsView : public Component {
public:
    void OnCreate() override;
    void Tick() override;

private:
    Ref<engine::Camera> camera;
};

} // namespace Vask
