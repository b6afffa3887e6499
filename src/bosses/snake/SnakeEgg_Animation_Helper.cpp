/*
 * Hands both clip events on unchanged; the despawn event only switches the egg's two animators off
 * and doesn't return the egg.
 */
#include "bosses/snake/SnakeEgg_Animation_Helper.h"

#include "bosses/snake/SnakeEgg.h"

namespace Vask {

FIELDS(SnakeEgg_Animation_Helper, Component, snakeEgg)
METHODS(SnakeEgg_Animation_Helper, AnimTriggerHatch, AnimTriggerDespawn)

void SnakeEgg_Animation_Helper::AnimTriggerHatch() { snakeEgg->AnimTriggerHatch(); }

void SnakeEgg_Animation_Helper::AnimTriggerDespawn() { snakeEgg->StopEggAnimation(); }

} // namespace Vask
