/*
 * Slows the gameplay clock and, if the record asks for it, the player's clock, waits, and then
 * ends both changes. The changes have no end of their own, so their tasks are kept until GiveBack
 * ends them.
 */
#include "level/events/world/Event_SlowMotion.h"

#include "audio/Sounds.h"
#include "core/types/SoundFxLabel.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"

namespace Vask {

FIELDS(Event_SlowMotion, LevelEvent)

void Event_SlowMotion::Begin() { Start(Play()); }

Routine Event_SlowMotion::Play() {
    constexpr float untilEnded = -1;
    // Ends changes still held from before; overwriting their tasks would leave them without an
    // end.
    GiveBack();
    PlaySound(SoundFxLabel::SlowdownStart);
    gameplayAndFXTimeChange = VaskTime::gameplayAndFX.ChangeTimeScale(record->slowMoFactor, record->eventTransitionIn, untilEnded);
    if (record->setting == SlowMoEffectTarget::GameplayAndPlayer)
        playerTimeChange = VaskTime::player.ChangeTimeScale(record->slowMoFactor, record->eventTransitionIn, untilEnded);
    co_await Wait(record->duration);
    PlaySound(SoundFxLabel::SlowdownEnd);
    GiveBack();
    OnEventFinished(0);
}

void Event_SlowMotion::PlaySound(SoundFxLabel sound) const {
    // Without the flag there is no sound at all, and with it there is none during a cutscene.
    if (record->playSoundOutsideCutscene && GameController::Instance()->currentGameState() != GameState::CUTSCENE) Sounds::Play(sound);
}

void Event_SlowMotion::GiveBack() {
    VaskTime::gameplayAndFX.EndModification(std::exchange(gameplayAndFXTimeChange, nullptr));
    VaskTime::player.EndModification(std::exchange(playerTimeChange, nullptr));
}

} // namespace Vask
