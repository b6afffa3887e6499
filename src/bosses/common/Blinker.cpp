/*
 * Fades a sprite by writing its alpha from accumulated gameplay time.
 */
#include "bosses/common/Blinker.h"

#include "core/time/VaskTime.h"
#include "engine/draw/SpriteRenderer.h"

namespace Vask {

FIELDS(Blinker, Component, frequency, toBlink)

void Blinker::Tick() {
    if (!toBlink) return;
    timer += VaskTime::gameplayAndFX.deltaTime;
    // Squaring keeps alpha within 0 and 1: at frequency 2 it peaks after 0.25 seconds and is back
    // at 0 after 0.5.
    const float wave = std::sin(timer * frequency * engine::Pi);
    toBlink->color.a = wave * wave;
}

} // namespace Vask
