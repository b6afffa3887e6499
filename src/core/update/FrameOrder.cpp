#include "core/update/FrameOrder.h"

#include "engine/object/ClassInfo.h"

namespace Vask {

void SetFrameOrder() {
    // Lower numbers run first, in Tick and in LateTick. All other classes have 0. The clocks have advanced before anything ticks.
    engine::SetClassOrders({
        {"InputMaster", -30},       // pads and vibration are up to date
        {"UpdateManager", -20},     // units fly, shoot and collide
        {"CameraSystem", -10},      // follows the units; what sticks to the screen follows the camera
    });
}

} // namespace Vask
