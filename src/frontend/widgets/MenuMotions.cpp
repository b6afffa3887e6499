/*
 * Computes simple motions from menu time: Pulse gives a height for each frame, and the two
 * routines write an object's scale until their Tween ends or the object is gone.
 */
#include "frontend/widgets/MenuMotions.h"

#include "core/time/Waits.h"
#include "engine/object/SceneObject.h"

namespace Vask {

float Pulse::Step(float speed) {
    // The timer can overshoot: 2.1 would give -0.1, which is clamped to 0 before the next round
    // starts.
    const float height = engine::Clamp01(timer <= 1 ? timer : 2 - timer);
    if (timer > 2) timer = 0;
    timer += MenuDeltaTime() * speed;
    return height;
}

Routine Pop(Ref<SceneObject> object, float factor, float seconds) {
    const Vec3 scale = object->LocalScale();
    for (Tween pop = Tween::InMenu(seconds); pop && object; co_await pop.Next())
        object->SetLocalScale(engine::Lerp(scale, scale * factor, std::min(pop.Part(), 1 - pop.Part())));
}

Routine Resize(Ref<SceneObject> object, Vec3 from, Vec3 to, float seconds) {
    for (Tween change = Tween::InMenu(seconds); change && object; co_await change.Next()) object->SetLocalScale(engine::Lerp(from, to, change.Part()));
}

} // namespace Vask
