#include "bosses/snake/SnakeEgg.h"

#include "engine/animation/Animator.h"

namespace Vask {

FIELDS(SnakeEgg, Component)

void SnakeEgg::StopEggAnimation() {
    for (engine::Animator* animator : object->GetAllInChildren<engine::Animator>(engine::WithInactive)) animator->SetEnabled(false);
}

} // namespace Vask
