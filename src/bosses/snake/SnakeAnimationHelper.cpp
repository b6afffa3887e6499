/*
 * Looks the snake up anew at each clip event, through the boss that the preloader holds, so the
 * animator's object needs no reference to it. Without a preloader, a boss of this type or its
 * snake, the event does nothing.
 */
#include "bosses/snake/SnakeAnimationHelper.h"

#include "audio/Sounds.h"
#include "bosses/snake/Boss_Snake.h"
#include "bosses/snake/Snake.h"
#include "core/types/SoundFxLabel.h"
#include "units/pools/BossPreloader.h"

namespace Vask {

FIELDS(SnakeAnimationHelper, Component)
METHODS(SnakeAnimationHelper, ReadyToSwallowAgain, PlayMoutClosingSFX)

static Ref<Snake> SnakeOfFight() {
    Ref preloader = BossPreloader::Instance();
    const Ref<Boss_Snake> boss = preloader ? preloader->bossReference.As<Boss_Snake>() : nullptr;
    return boss ? boss->snake : nullptr;
}

void SnakeAnimationHelper::ReadyToSwallowAgain() {
    if (const Ref<Snake> snake = SnakeOfFight()) snake->ReadyToSwallowAgain();
}

void SnakeAnimationHelper::PlayMoutClosingSFX() {
    if (const Ref<Snake> snake = SnakeOfFight()) Sounds::Play(SoundFxLabel::BossSpecial, {.source = snake->head, .alwaysHearable = true});
}

} // namespace Vask
