/*
 * Runs lightning as a state machine: WAITING, then FLASH_IN and FLASH_OUT for each flash, with
 * BETWEEN separating two flashes. Update makes at most one transition per call, and adds the step
 * after it has measured the fade, so a new state starts at time 0.
 */
#include "world/weather/Thunder.h"

#include "audio/Sounds.h"
#include "core/types/SoundFxLabel.h"
#include "engine/base/Random.h"

namespace Vask {

float Thunder::Update(float step) {
    if (state == State::WAITING && timer >= pause) BeginSeries();
    else if (state == State::FLASH_IN && timer >= fadingTime) Enter(State::FLASH_OUT);
    else if (state == State::FLASH_OUT && timer >= fadingTime) Enter(--flashesLeft > 0 ? State::BETWEEN : State::WAITING);
    else if (state == State::BETWEEN && timer > timeToNextFlash) BeginFlash();

    const float part = engine::Clamp01(timer / fadingTime);
    timer += step;
    return state == State::FLASH_IN ? alpha * part : state == State::FLASH_OUT ? alpha * (1 - part) : 0;
}

void Thunder::DrawPause() { pause = engine::Random::Looks().Float(pauseMinMax.x, pauseMinMax.y); }

void Thunder::BeginSeries() {
    using enum SoundFxLabel;
    // The fraction is dropped, hence the 1 on top: {1, 5} draws from 1 to 6, which makes 5 as
    // likely as 1.
    flashesLeft = engine::Truncate(engine::Random::Looks().Float(flashesMinMax.x, flashesMinMax.y + 1));
    if (flashesLeft > 0) Sounds::Play(flashesLeft == 1 ? WeatherThunderWeak : flashesLeft <= 3 ? WeatherThunderMedium : WeatherThunderStrong);
    DrawPause();
    BeginFlash();
}

void Thunder::BeginFlash() {
    engine::Random& random = engine::Random::Looks();
    alpha = random.Float(alphaMinMax.x, alphaMinMax.y);
    fadingTime = random.Float(0.05f, 0.1f);
    // Pairs of flashes come about a second apart, because explosions flash too, and more than three flashes in a second can cause
    // an epileptic fit.
    timeToNextFlash = random.Float(0, 0.2f) + float(flashesLeft % 2);
    Enter(State::FLASH_IN);
}

void Thunder::Enter(State next) {
    state = next;
    timer = 0;
}

} // namespace Vask
