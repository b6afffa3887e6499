#include "core/update/FrameOrder.h"

#include "engine/object/ClassInfo.h"

namespace Vask {

void SetFrameOrder() {
    // Lower numbers run first, in Tick and in LateTick. All other classes have 0. The clocks have advanced before anything ticks.
    engine::SetClassOrders({
        {"InputMaster", -30},       // first, so that all others know what is pressed in this frame
        {"UpdateManager", -20},     // units fly, shoot and collide
        {"CameraSystem", -10},      // after the units, which it follows; before all that keeps its place relative to the camera
    });
}

} // namespace Vask
