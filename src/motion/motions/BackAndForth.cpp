#include "motion/motions/BackAndForth.h"

#include "core/VaskMath.h"
#include "core/time/VaskTime.h"
#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"

namespace Vask {

FIELDS(BackAndForth, Component, extent, speed)

void BackAndForth::OnFirstTick() { localStartingPosition = object->LocalPosition(); }

void BackAndForth::Tick() {
    const float way = speed * VaskTime::gameplayAndFX.deltaTime;
    const Vec3 direction = object->Right() * (back ? -1.0f : 1.0f);
    object->SetLocalPosition(object->LocalPosition() + direction * way);
    const Vec2 offset = Vec2(object->LocalPosition()) - localStartingPosition;
    // Turns round only while the object moves outwards, because a long frame may leave it beyond the end.
    if (glm::length(offset) > extent && glm::dot(offset, Vec2(direction)) > 0) back = !back;
}

} // namespace Vask
