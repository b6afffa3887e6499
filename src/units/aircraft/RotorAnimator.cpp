#include "units/aircraft/RotorAnimator.h"

#include "core/time/VaskTime.h"
#include "core/update/UpdateManager.h"

namespace Vask {

FIELDS(RotorAnimator, UpdateBaseMono, scaleVector)

static constexpr float minimum = 0.9f, maximum = 1.3f;
static constexpr float speed = 6;               // change of the width in a second

void RotorAnimator::OnCreate() { UpdateManager::RegisterWhenAvaliable(this, UpdateType::UPDATE, UpdateCategory::System, true); }

void RotorAnimator::UpdateMe() {
    const float target = backwards ? minimum : maximum;
    if (scaleVector.x == target) backwards = !backwards;        // the width rests for this frame
    else scaleVector.x = engine::MoveTowards(scaleVector.x, target, speed * VaskTime::gameplayAndFX.deltaTime);
    object->SetLocalScale(scaleVector);
}

} // namespace Vask
