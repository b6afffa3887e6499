#pragma once

#include "core/types/ComponentTypes.h"

namespace engine { class Camera; }

namespace Vask {

/// What was made for a view 16 units high stays as large on screen, however near the camera comes that it hangs on.
class FillsView : public Component {
public:
    void OnCreate() override;
    void Tick() override;

private:
    Ref<engine::Camera> camera;
};

} // namespace Vask
