#include "core/update/FrameOrder.h"

#include "engine/object/ClassInfo.h"

namespace Vask {

void SetFrameOrder() {
    // Lower ones run first, in Tick as in LateTick. All others have 0. The time channels have gone on before anybody ticks.
    engine::SetClassOrders({
        {"InputMaster", -30},       // pads and vibration are up to date
        {"UpdateManager", -20},     // units fly, shoot and collide
        {"CameraSystem", -10},      // follows where they are now; what sticks to the screen follows the camera
    });
}

} // namespace Vask
