/*
 * Hands the calls of animation clips on to the scorpion bosses listed in each component. The
 * body's handler has two modes for most sounds: with scorpionAircraft set it plays them on its own
 * object, otherwise it tells the bosses to play theirs. Its Tick also keeps the idle sound of such
 * an aircraft going.
 */
#include "bosses/scorpion/ScorpionAnimationEvents.h"

#include "audio/Sounds.h"
#include "bosses/scorpion/Boss_Scorpion.h"
#include "core/types/SoundFxLabel.h"
#include "story/cutscenes/SkipHandler.h"
#include "units/aircraft/Aircraft.h"
#include "units/health/HealthHandler.h"

namespace Vask {

FIELDS(ScorpionBodyAnimtionEventHandler, Component, scorpionAircraft, scorpion)
METHODS(ScorpionBodyAnimtionEventHandler, LaunchPoisonRockets, PlaySoundArmorClonk, PlaySoundLegs1, PlaySoundLegs2, HeadExplosion)
FIELDS(ScorpionTailAnimtionEventHandler, Component, scorpion)
METHODS(ScorpionTailAnimtionEventHandler, EnableTailGun, DisableTailGun)

static void TellScorpions(const std::vector<Ref<Boss_Scorpion>>& bosses, void (Boss_Scorpion::*event)()) {
    // Null and disabled bosses are passed over, so the list may name bosses that aren't in play.
    for (const Ref<Boss_Scorpion>& boss : bosses)
        if (boss && boss->IsEnabled()) (boss.Get()->*event)();
}

void ScorpionBodyAnimtionEventHandler::LaunchPoisonRockets() {
    if (SkipHandler::IsSkippingActive()) return;
    TellScorpions(scorpion, &Boss_Scorpion::LaunchPoisonRockets);
    TellScorpions(scorpion, &Boss_Scorpion::PlaySoundLaunchPoisonRockets);
}

void ScorpionBodyAnimtionEventHandler::PlaySoundArmorClonk() { PlaySound(SoundFxLabel::BossScorpionArmorClose, &Boss_Scorpion::PlaySoundArmorClonk); }
void ScorpionBodyAnimtionEventHandler::PlaySoundLegs1() { PlaySound(SoundFxLabel::BossScorpionLegsP1, &Boss_Scorpion::PlaySoundLegs1); }
void ScorpionBodyAnimtionEventHandler::PlaySoundLegs2() { PlaySound(SoundFxLabel::BossScorpionLegsP2, &Boss_Scorpion::PlaySoundLegs2); }
// This goes past PlaySound and its check for a skip, and it tells the bosses even if
// scorpionAircraft is set.
void ScorpionBodyAnimtionEventHandler::HeadExplosion() { TellScorpions(scorpion, &Boss_Scorpion::PlaySoundHeadExplosion); }

void ScorpionBodyAnimtionEventHandler::PlaySound(SoundFxLabel ofAircraft, void (Boss_Scorpion::*ofBoss)()) {
    if (SkipHandler::IsSkippingActive()) return;
    if (scorpionAircraft) Sounds::Play(ofAircraft, {.source = object, .alwaysHearable = true});
    else TellScorpions(scorpion, ofBoss);
}

void ScorpionBodyAnimtionEventHandler::Tick() {
    // The sound is started anew whenever it has ended. After the aircraft's death no new one
    // starts, but one that is still playing goes on.
    if (!scorpionAircraft || scorpionAircraft->healthHandler->IsDead() || idleSound.IsPlaying()) return;
    idleSound = Sounds::Play(SoundFxLabel::BossScorpionIdle, {.source = object, .alwaysHearable = true});
}

void ScorpionTailAnimtionEventHandler::EnableTailGun() { TellScorpions(scorpion, &Boss_Scorpion::EnableTailGun); }
void ScorpionTailAnimtionEventHandler::DisableTailGun() { TellScorpions(scorpion, &Boss_Scorpion::DisableTailGun); }

} // namespace Vask
