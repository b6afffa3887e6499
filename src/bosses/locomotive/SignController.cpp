/*
 * Takes a warning sign through its states: START pops it in, ONGOING blinks, END pops it out, and
 * INACTIVE leaves it at scale 0. `timer` runs up in the first two and down in END. ActivateSign
 * may be called in any state, and the end of the game cuts a sign short.
 */
#include "bosses/locomotive/SignController.h"

#include "audio/Sounds.h"
#include "core/VaskMath.h"
#include "core/time/VaskTime.h"
#include "core/types/SoundFxLabel.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "hud/AntiObfuscator.h"
#include "world/camera/BattleArea.h"

namespace Vask {

FIELDS(SignController, Component, popAnim, highlightObject, pointerObject)

void SignController::ActivateSign(Vec2 pointingDirection, float displayDuration, float newPopDuration, std::optional<SoundFxLabel> label, float frequency) {
    constexpr float pointerDistance = 150;
    state = SignState::START;
    popDuration = newPopDuration;
    // Both pops are taken off the display time: 3 seconds with pops of 0.25 leave 2.5 for
    // blinking.
    blinkDuration = std::max(displayDuration - 2 * popDuration, 1.0f);
    blinkingFrequency = frequency;
    soundLabel = label;
    timer = 0;
    trainStart = false;
    AntiObfuscator::KeepInSight(*object);
    // The pointer sits on the side from which the train comes. For direction (1, 0) it is at x =
    // -150 and turned by 90 degrees, so the arrow points right.
    pointerObject->SetLocalPosition(Vec3(VaskMath::Normalize(pointingDirection) * -pointerDistance, 0));
    pointerObject->SetLocalAngles({0, 0, std::atan2(pointingDirection.y, pointingDirection.x) * engine::DegreesPerRadian + 90});
}

void SignController::Tick() {
    if (state == SignState::INACTIVE) return;
    const GameState game = GameController::Instance()->currentGameState();
    if ((game == GameState::GAME_OVER || game == GameState::LEVEL_SUCCESS) && state != SignState::END) End();

    const float step = VaskTime::gameplayAndFX.deltaTime;
    if (state == SignState::START) {
        Pop(step);
        if (timer < popDuration) return;
        state = SignState::ONGOING;
        timer = 0;
        // The sound needs a source in the world, and the sign itself is on the HUD.
        SceneObject* const source = BattleArea::Instance()->object;
        if (soundLabel) sound = Sounds::Play(*soundLabel, {.source = source});
    } else if (state == SignState::ONGOING) {
        timer = std::min(timer + step, blinkDuration);
        // The absolute cosine repeats every 1 / blinkingFrequency seconds, so the scale swings
        // between 1.2 and 0.6 at that rate.
        highlightObject->SetLocalScale(std::abs(std::cos(timer * engine::Pi * blinkingFrequency)) * 0.6f + 0.6f);
        pointerObject->SetActive(true);
        trainStart = timer >= blinkDuration - 0.5f;
        if (timer >= blinkDuration) End();
    } else {
        Pop(-step);
        if (timer > 0) return;
        state = SignState::INACTIVE;
        object->SetLocalScale(0);
    }
}

void SignController::Pop(float step) {
    timer = std::clamp(timer + step, 0.0f, popDuration);
    object->SetLocalScale(popAnim.Evaluate(popDuration > 0 ? timer / popDuration : 1));
}

void SignController::End() {
    state = SignState::END;
    // A full timer makes Pop run backwards from the end of the curve, even if the sign was still
    // popping in.
    timer = popDuration;
    pointerObject->SetActive(true);
    sound.StopNow();
}

} // namespace Vask
